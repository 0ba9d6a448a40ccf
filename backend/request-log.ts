const KEPT_REQUESTS = 2000;
const SECRET_NAME = /password|pxauth|sessionid|token|carddigits/i;
const SECRET_IN_ADDRESS = /([?&](?:sessionid|tokenid)=)[^&]*/gi;

interface LoggedRequest {
  method: string;
  address: string;
  body: unknown;
  status?: number;
}

/** What was asked for, in order, so that a test can tell what the client sent. */
export function createRequestLog() {
  const requests: LoggedRequest[] = [];
  return {
    requests,
    add(method: string, address: string): LoggedRequest {
      const request: LoggedRequest = { method, address: address.replace(SECRET_IN_ADDRESS, '$1***'), body: undefined };
      requests.push(request);
      if (requests.length > KEPT_REQUESTS) requests.shift();
      return request;
    },
    clear: () => requests.splice(0),
  };
}

/** A copy without passwords, session ids, push tokens and card numbers, at any depth. */
export function withoutSecrets(body: unknown): unknown {
  if (body === undefined) return undefined;
  return JSON.parse(JSON.stringify(body, (name, value) => (value && SECRET_NAME.test(name) ? '***' : value)));
}
