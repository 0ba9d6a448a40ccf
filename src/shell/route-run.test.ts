import { expect, test, vi } from 'vitest';
import { application, type FramedPage, type Reauthentication } from '../services/application';
import type { AppRouter } from './app-router';
import { startRun } from './route-run';

test('a page that comes too late hears no more of what happens', () => {
  application.Authenticator = { authenticating: false } as Reauthentication;
  const [changePage, remove] = [vi.fn(), vi.fn()];
  let isCurrent = true;
  const run = startRun({ changePage } as Partial<AppRouter> as AppRouter, () => isCurrent);
  const page = { remove } as Partial<FramedPage> as FramedPage;
  run.show(page);
  isCurrent = false;
  run.show(page);
  expect([changePage.mock.calls.length, remove.mock.calls.length]).toEqual([1, 1]);
});
