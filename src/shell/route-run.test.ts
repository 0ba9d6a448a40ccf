import { expect, test, vi } from 'vitest';
import { application, type FramedPage, type Reauthentication } from '../services/application';
import type { AppRouter } from './app-router';
import { startRun } from './route-run';

test('a page that comes too late hears no more of what happens, and leads nobody back', () => {
  application.Authenticator = { authenticating: false } as Reauthentication;
  const [changePage, remove, back] = [vi.fn(), vi.fn(), vi.fn()];
  let isCurrent = true;
  const run = startRun({ changePage, back } as Partial<AppRouter> as AppRouter, () => isCurrent);
  const page = { remove } as Partial<FramedPage> as FramedPage;
  run.show(page);
  isCurrent = false;
  run.show(page);
  run.back();
  expect([changePage, remove, back].map(each => each.mock.calls.length)).toEqual([1, 1, 0]);
});
