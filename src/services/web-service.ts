import { connection } from '../lib/connection';
import { FailedResponse, type Method, type SendOptions, send } from '../lib/http';

/** Asks the firm's web service; `path` follows its root, as in "inbox/". */
export const callService = (method: Method, path: string, options: SendOptions = {}) =>
  callAddress(method, connection.serviceRoot + path, options);

const headersFor = (address: string) => (address.startsWith(connection.baseUrl) ? connection.headers() : {});

/** Asks any address; only the firm's own service learns who asks. */
export async function callAddress(method: Method, address: string, options: SendOptions = {}): Promise<unknown> {
  const headers = headersFor(address);
  try {
    return await send(method, address, { ...options, headers: { ...headers, ...options.headers } });
  } catch (error) {
    const { PXAuth, PXRDUserNo } = headersFor(address);
    if (!(error instanceof FailedResponse) || error.status !== 401 || PXAuth === headers.PXAuth) throw error;
    // Somebody has logged in since: who sent it need not be asked again, and nobody else sends it.
    if (PXRDUserNo === headers.PXRDUserNo) return callAddress(method, address, options);
    throw new FailedResponse(403, 'Sent by another user');
  }
}
