import { randomBytes } from 'node:crypto';

/** One password for all demo users. Kept in the environment, so that a reloaded server goes on with the same one. */
export function demoPassword(): string {
  process.env.DEMO_PASSWORD ??= randomBytes(4).toString('hex');
  return process.env.DEMO_PASSWORD;
}
