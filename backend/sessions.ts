import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';

export interface Session {
  id: string;
  RDUserNo: number;
  AppSessionNo: number;
  /** How far the device's clock is ahead of UTC, for requests that do not tell its time. */
  aheadMs: number;
}

export type Sessions = Map<string, Session>;

export const SESSION_COOKIE = 'session';

export function startSession(sessions: Sessions, about: Omit<Session, 'id'>): Session {
  const session = { id: randomUUID(), ...about };
  sessions.set(session.id, session);
  return session;
}

export function cookieOf(request: FastifyRequest): string | undefined {
  const cookies = (request.headers.cookie ?? '').split(';').map(cookie => cookie.trim().split('='));
  return cookies.find(([name]) => name === SESSION_COOKIE)?.[1];
}

/** Images and files opened by the browser itself carry no header, and a posted form has only the cookie. */
export function sessionIdOf(request: FastifyRequest): string | undefined {
  const { pxauth } = request.headers;
  const { sessionid } = request.query as Record<string, string>;
  return (typeof pxauth === 'string' && pxauth) || sessionid || cookieOf(request);
}

export const sessionOf = (request: FastifyRequest, sessions: Sessions) => sessions.get(sessionIdOf(request) ?? '');
