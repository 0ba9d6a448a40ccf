import { expect, test, vi } from 'vitest';
import { connection } from '../lib/connection';
import { callAddress } from './web-service';

test.each([
  ['https://firm.example/svc/inbox/', true],
  ['https://elsewhere.example/?from=https://firm.example/', false],
  ['https://firm.example.elsewhere.example/', false],
])('%s learns who asks: %s', async (address, isTold) => {
  Object.assign(connection, { baseUrl: 'https://firm.example/', headers: () => ({ Session: 'secret' }) });
  const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(Response.json({}));
  await callAddress('GET', address);
  expect('Session' in (fetched.mock.lastCall?.[1]?.headers ?? {})).toBe(isTold);
});
