import { type Query, withQuery } from './address';
import { Emitter } from './emitter';

export const REQUEST_TIMEOUT_MS = 120_000;

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

export interface SendOptions {
  query?: Query;
  /** A text is sent as it is, a form as a form, anything else as JSON. */
  body?: unknown;
  headers?: Record<string, string>;
  timeoutMs?: number;
  /** False asks the server itself, whatever the browser keeps. */
  cache?: boolean;
  /** Whoever waits for no answer takes any text, also none. */
  answer?: 'json' | 'text' | 'blob';
}

/** A request that brought no usable answer; status 0 means that none came at all. */
export class FailedResponse extends Error {
  /** The sender has dealt with a refusal itself, so the app-wide handling keeps out. */
  forbiddenResponseHandled = false;

  constructor(
    readonly status: number,
    readonly statusText: string,
    readonly address = '',
    readonly body?: { ErrorMessage?: string },
    readonly headers = new Headers(),
  ) {
    super(`${status} ${statusText}`);
  }
}

/** Raises "failed"(response) for every failed request, after the sender's own handling has run. */
export const failures = new Emitter();

export const announceFailure = (failure: FailedResponse) => setTimeout(() => failures.trigger('failed', failure));

const HIDDEN_PARTS = /([?&]sessionID=)[^&]*/gi;

function fail(...parts: ConstructorParameters<typeof FailedResponse>): never {
  const [status, statusText, address = '', ...rest] = parts;
  const failure = new FailedResponse(status, statusText, address.replace(HIDDEN_PARTS, '$1'), ...rest);
  announceFailure(failure);
  throw failure;
}

function parseJson(text: string) {
  try {
    return { value: JSON.parse(text) };
  } catch {
    return undefined;
  }
}

function toBody(body: unknown): BodyInit | undefined {
  if (body === undefined || typeof body === 'string' || body instanceof FormData) return body;
  return JSON.stringify(body);
}

/** The native requests of a phone do not hear of the signal, so the waiting ends by itself. */
const tooLate = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));

/** Sends one request and gives its answer; every failure is a `FailedResponse`. */
export async function send(method: Method, address: string, options: SendOptions = {}): Promise<unknown> {
  const { body, timeoutMs = REQUEST_TIMEOUT_MS, answer = 'json' } = options;
  const isJson = method !== 'GET' && !(body instanceof FormData); // the service wants to know it of an empty body too
  const target = withQuery(address, options.query);
  try {
    const signal = AbortSignal.timeout(timeoutMs);
    const answered = fetch(target, {
      method,
      body: toBody(body),
      headers: { ...(isJson && { 'Content-Type': 'application/json; charset=utf-8' }), ...options.headers },
      cache: options.cache === false ? 'reload' : 'default',
      signal,
    });
    const response = await Promise.race([answered, tooLate(signal)]);
    if (response.ok && answer === 'blob') return await response.blob();
    const text = await response.text();
    if (response.ok && answer === 'text') return text;
    const json = parseJson(text);
    if (response.ok && json) return json.value;
    const statusText = response.ok ? 'parsererror' : response.statusText || 'error'; // HTTP/2 names no reason
    fail(response.status, statusText, target, json?.value, response.headers);
  } catch (error) {
    if (error instanceof FailedResponse) throw error;
    fail(0, (error as Error).name === 'TimeoutError' ? 'timeout' : 'error', target);
  }
}
