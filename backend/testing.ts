import { createApp } from './server.ts';
import { demoPassword } from './settings.ts';

/** Thursday noon of a quiet week, the same for every run. */
export const NOW = '2024-07-04T12:00:00';

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** A client of a server of its own, logged in as one of the demo users. */
export async function clientOf(name: string, now = NOW, language = 'en') {
  const app = await createApp();
  let session = '';

  const ask = async (method: Method, path: string, payload?: unknown) => {
    const answer = await app.inject({
      method,
      url: path.startsWith('/') ? path : `/svc/kelterra.svc/${path}`,
      headers: {
        pxauth: session,
        pxtimezone: `${now}+02:00`,
        'accept-language': language,
        ...(payload === undefined ? {} : { 'content-type': 'application/json; charset=utf-8' }),
      },
      payload: payload === undefined ? undefined : JSON.stringify(payload),
    });
    return answer;
  };

  const logIn = async () => {
    const answer = await ask('POST', 'auth/', { Username: name, Password: demoPassword() });
    session = answer.json().SessionID ?? '';
    return answer.json();
  };

  /** The answer's JSON; anything but success fails the test. */
  const send = async <Answer = Record<string, unknown>>(method: Method, path: string, payload?: unknown) => {
    const answer = await ask(method, path, payload);
    if (answer.statusCode !== 200) throw new Error(`${method} ${path}: ${answer.statusCode} ${answer.body}`);
    return answer.json() as Answer;
  };

  const upload = async (path: string, field: string, bytes: Buffer) => {
    const form = new FormData();
    form.append(field, new Blob([new Uint8Array(bytes)], { type: 'image/jpeg' }), 'a.jpg');
    const sent = new Response(form);
    const answer = await app.inject({
      method: 'POST',
      url: `/svc/kelterra.svc/${path}`,
      headers: { pxauth: session, 'content-type': sent.headers.get('content-type') ?? '' },
      payload: Buffer.from(await sent.arrayBuffer()),
    });
    return answer.body;
  };

  await logIn();
  return {
    upload,
    ask,
    logIn,
    get: <Answer>(path: string) => send<Answer>('GET', path),
    post: <Answer>(path: string, payload?: unknown) => send<Answer>('POST', path, payload ?? {}),
    put: <Answer>(path: string, payload: unknown) => send<Answer>('PUT', path, payload),
  };
}
