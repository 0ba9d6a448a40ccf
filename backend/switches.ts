import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { surveyLocks } from './data/survey-locks.ts';
import { localTime } from './local-time.ts';
import { withoutSecrets } from './request-log.ts';
import type { Standin } from './standin.ts';
import { uploadFailed } from './uploads.ts';

const LOCAL_ADDRESSES = ['127.0.0.1', '::1', '::ffff:127.0.0.1'];

/** What the next request whose path holds `path` gets in place of its answer. */
export interface PreparedAnswer {
  path: string;
  method?: string;
  /** Without a status the request is answered as usual, after the delay. */
  status?: number;
  /** Told to the user with a 403. */
  reason?: string;
  /** Sent as `ErrorMessage` in a JSON body; without it the answer has no JSON. */
  message?: string;
  delayMs?: number;
  /** Ends the connection without an answer. */
  drop?: boolean;
  /** Refuses an upload with this text. */
  refuseUpload?: string;
  /** How many requests get it; 1 when not given. */
  times?: number;
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

async function answer(prepared: PreparedAnswer, request: FastifyRequest, reply: FastifyReply) {
  if (prepared.delayMs) await wait(prepared.delayMs);
  if (prepared.drop) {
    reply.hijack();
    request.raw.socket.destroy();
  } else if (prepared.refuseUpload) {
    reply.type('text/xml; charset=utf-8').send(uploadFailed(new Error(prepared.refuseUpload)));
  } else if (prepared.status) {
    reply.code(prepared.status);
    if (prepared.reason) reply.header('reasonforforbidden', prepared.reason);
    if (prepared.message) reply.send({ ErrorMessage: prepared.message });
    else reply.type('text/plain').send('');
  }
}

/** Lets a test or a curious developer arrange what is hard to meet by chance. */
export function addSwitches(app: FastifyInstance, standin: Standin) {
  let prepared: PreparedAnswer[] = [];

  app.addHook('preHandler', async (request, reply) => {
    if (request.url.startsWith('/standin/')) {
      if (!LOCAL_ADDRESSES.includes(request.ip)) return reply.code(403).send('');
      return;
    }
    const entry = standin.log.add(request.method, request.url);
    entry.body = withoutSecrets(request.body);
    reply.raw.once('close', () => {
      entry.status = reply.raw.statusCode;
    });
    const next = prepared.find(
      ({ path, method }) => request.url.includes(path) && (!method || method === request.method),
    );
    if (!next) return;
    next.times = (next.times ?? 1) - 1;
    if (!next.times) prepared = prepared.filter(other => other !== next);
    await answer(next, request, reply);
    if (reply.sent) return reply;
  });

  app.post<{ Body: PreparedAnswer }>('/standin/next', async ({ body }) => {
    prepared.push(body);
    return {};
  });

  /** Ends all sessions, as a long pause would. */
  app.post('/standin/expire', async () => {
    standin.sessions.clear();
    return {};
  });

  /** {"storeJobNo": 5001, "editor": "Ruth Ashdown"} makes somebody else hold the survey; without an editor nobody. */
  app.post<{ Body: { storeJobNo: number; editor?: string } }>('/standin/lock', async request => {
    const locks = surveyLocks(standin.world(request));
    const { storeJobNo, editor } = request.body;
    if (editor) locks.add({ StoreJobNo: storeJobNo, editor, RDUserNo: 0 });
    else locks.delete(storeJobNo);
    return {};
  });

  /** {"now": "2024-07-04T09:00:00"} stops the clock there; {} gives it back to the devices. */
  app.post<{ Body: { now?: string } }>('/standin/now', async ({ body }) => {
    standin.fixedNow = localTime(body?.now) || undefined;
    return {};
  });

  app.post('/standin/reset', async () => {
    standin.reset();
    standin.fixedNow = undefined;
    standin.log.clear();
    prepared = [];
    return {};
  });

  app.get('/standin/requests', async () => standin.log.requests);
}
