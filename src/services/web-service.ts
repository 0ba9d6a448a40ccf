import { connection } from '../lib/connection';
import { type Method, type SendOptions, send } from '../lib/http';

/** Asks the firm's web service; `path` follows its root, as in "inbox/". */
export const callService = (method: Method, path: string, options: SendOptions = {}) =>
  callAddress(method, connection.serviceRoot + path, options);

/** Asks any address; only the firm's own service learns who asks. */
export function callAddress(method: Method, address: string, options: SendOptions = {}) {
  const headers = address.startsWith(connection.baseUrl) ? connection.headers() : {};
  return send(method, address, { ...options, headers: { ...headers, ...options.headers } });
}
