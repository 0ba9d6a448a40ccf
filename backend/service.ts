import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import { type User, users } from './data/users.ts';
import type { World } from './data/world.ts';
import type { LocalTime } from './local-time.ts';
import { Refusal } from './refusal.ts';
import { sessionOf } from './sessions.ts';
import type { Standin } from './standin.ts';
import { type Acceptable, type PhotoEntry, receiveFile, type Upload, uploadFailed, uploadReply } from './uploads.ts';

const ROOT = '/svc/kelterra.svc/';

/** One request, as the families see it. */
export interface Call<Body = unknown> {
  readonly world: World;
  readonly user: User;
  /** The device's present time. */
  readonly now: LocalTime;
  /** What came as JSON, else the bare text. Its type is the client's promise: nothing checks it. */
  readonly body: Body;
  readonly request: FastifyRequest;
  readonly reply: FastifyReply;
  /** A part of the path by its name, "storeNo" of "storeinfo/:storeNo". */
  text(part: string): string;
  number(part: string): number;
  /** A query value by its name in lower case; "" when it was not sent. */
  query(name: string): string;
  /** Answers with a file instead of JSON. */
  file(bytes: Buffer, type: string, downloadName?: string): Buffer;
}

type Handler<Body> = (call: Call<Body>) => unknown;

/** Registers requests by their path behind the service's root, "inbox/"; one that begins with "/" is taken as it is. */
export interface Service {
  get(path: string, handler: Handler<undefined>): void;
  post<Body = unknown>(path: string, handler: Handler<Body>): void;
  put<Body = unknown>(path: string, handler: Handler<Body>): void;
  delete(path: string, handler: Handler<undefined>): void;
  /** Receives one file; the answer names the number under which it was stored. */
  upload(path: string, acceptable: Acceptable, handler: (call: Call, file: Upload) => PhotoEntry): void;
  /** The same registrations for requests that need no session. Asking for their `user` then answers 401. */
  readonly open: Pick<Service, 'get' | 'post' | 'delete'>;
}

export type Family = (service: Service, standin: Standin) => void;

export function createService(app: FastifyInstance, standin: Standin): Service {
  const addressOf = (path: string) => (path.startsWith('/') ? path : ROOT + path);

  const callOf = <Body>(request: FastifyRequest, reply: FastifyReply, needsSession: boolean): Call<Body> => {
    const session = sessionOf(request, standin.sessions);
    if (needsSession && !session) throw new Refusal(401);
    const parts = request.params as Record<string, string>;
    return {
      get world() {
        return standin.world(request, session);
      },
      get user() {
        if (!session) throw new Refusal(401);
        return users(this.world).need(session.RDUserNo);
      },
      now: standin.now(request, session),
      body: request.body as Body,
      request,
      reply,
      text: part => parts[part],
      number: part => {
        const number = Number(parts[part]);
        if (!Number.isInteger(number)) throw new Refusal(400, `"${parts[part]}" is not a number.`);
        return number;
      },
      query: name => (request.query as Record<string, string>)[name] ?? '',
      file: (bytes, type, downloadName) => {
        reply.type(type);
        if (downloadName)
          reply.header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(downloadName)}`);
        return bytes;
      },
    };
  };

  const register =
    (method: HTTPMethods, needsSession = true) =>
    <Body>(path: string, handler: Handler<Body>) => {
      app.route({
        method,
        url: addressOf(path),
        handler: async (request, reply) => {
          const answer = await handler(callOf(request, reply, needsSession));
          if (Buffer.isBuffer(answer)) return answer;
          // Some answers are a bare true, false or number, which would go out as text.
          return reply.type('application/json; charset=utf-8').send(JSON.stringify(answer ?? {}));
        },
      });
    };

  const upload: Service['upload'] = (path, acceptable, handler) => {
    app.post(addressOf(path), async (request, reply) => {
      reply.type('text/xml; charset=utf-8');
      try {
        const file = await receiveFile(request, acceptable);
        return uploadReply(handler(callOf(request, reply, true), file));
      } catch (problem) {
        // A form posted by the browser into a frame cannot read the status, so the reply tells it.
        const isForm = (request.query as Record<string, string>).html === '1';
        if (problem instanceof Refusal && problem.status === 401 && !isForm) throw problem;
        return uploadFailed(problem);
      }
    });
  };

  return {
    get: register('GET'),
    post: register('POST'),
    put: register('PUT'),
    delete: register('DELETE'),
    upload,
    open: { get: register('GET', false), post: register('POST', false), delete: register('DELETE', false) },
  };
}

/** The envelope of most lists. */
export const collection = <Row>(Collection: Row[]) => ({ Collection });
