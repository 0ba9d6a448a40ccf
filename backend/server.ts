import type { IncomingMessage, ServerResponse } from 'node:http';
import multipart from '@fastify/multipart';
import fastify, { type FastifyInstance } from 'fastify';
import { families } from './families/index.ts';
import { Refusal } from './refusal.ts';
import { createService } from './service.ts';
import { demoPassword } from './settings.ts';
import { createStandin } from './standin.ts';
import { addSwitches } from './switches.ts';

/** Where the web service and the stand-in's own switches live. */
const OWN_ADDRESSES = /^\/(svc|standin)\//;
const LARGEST_BODY_BYTES = 64 * 1024 * 1024;
const LONGEST_PATH_PART = 500;

/** Some requests call themselves JSON and carry bare text, so what cannot be parsed is taken as it is. */
function readBody(text: string): unknown {
  if (!text) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** The clients write query names in any letter case. */
const readQuery = (text: string) =>
  Object.fromEntries([...new URLSearchParams(text)].map(([name, value]) => [name.toLowerCase(), value]));

function answerProblems(app: FastifyInstance) {
  app.setErrorHandler((problem: Error & { statusCode?: number }, _request, reply) => {
    const status = problem instanceof Refusal ? problem.status : (problem.statusCode ?? 500);
    if (status === 500) console.error(problem);
    if (status === 403 && problem.message) reply.header('reasonforforbidden', problem.message);
    reply.code(status).send({ ErrorMessage: problem.message });
  });
  app.setNotFoundHandler((request, reply) => {
    reply.code(404).send({ ErrorMessage: `${request.method} ${request.url.split('?')[0]} does not exist.` });
  });
}

/** The stand-in for the firm's web service. */
export async function createApp() {
  const app = fastify({
    bodyLimit: LARGEST_BODY_BYTES,
    routerOptions: {
      ignoreTrailingSlash: true,
      maxParamLength: LONGEST_PATH_PART,
      querystringParser: readQuery,
    },
  });
  app.removeAllContentTypeParsers();
  await app.register(multipart, { limits: { fileSize: LARGEST_BODY_BYTES } });
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, text, done) => done(null, readBody(String(text))));
  app.addHook('onRequest', async (_request, reply) => {
    reply.header('cache-control', 'no-store');
  });
  answerProblems(app);

  const standin = createStandin();
  addSwitches(app, standin);
  const service = createService(app, standin);
  for (const family of families) family(service, standin);
  await app.ready();
  return app;
}

/** Ready to be mounted into another server. */
export async function createBackend() {
  const app = await createApp();
  return {
    handles: (address: string) => OWN_ADDRESSES.test(address),
    handle: (request: IncomingMessage, response: ServerResponse) => app.routing(request, response),
  };
}

/** Whom to log in as, for the start script to print beside the address. */
export const demoUsers = () => [
  `User "mara" (field employee) or "ruth" (manager), password "${demoPassword()}"`,
  'Set DEMO_PASSWORD to choose the password.',
];
