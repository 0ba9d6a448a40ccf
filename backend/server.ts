import type { IncomingMessage, ServerResponse } from 'node:http';
import fastify from 'fastify';

/** Where the web service and the stand-in's own switches live. */
const OWN_ADDRESSES = /^\/(svc|standin)\//;

/** The stand-in for the firm's web service, ready to be mounted into another server. */
export async function createBackend() {
  const app = fastify({ ignoreTrailingSlash: true });
  await app.ready();
  return {
    handles: (address: string) => OWN_ADDRESSES.test(address),
    handle: (request: IncomingMessage, response: ServerResponse) => app.routing(request, response),
  };
}
