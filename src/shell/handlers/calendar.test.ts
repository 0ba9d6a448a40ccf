import { beforeAll, expect, test, vi } from 'vitest';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { load } from '../../services/load';
import type { RouteRun } from '../route-run';
import { calendarHandlers } from './calendar';

vi.mock('../../services/load');
vi.mock('../../services/abandoned-work');

beforeAll(() => loadLocalizedStrings('en-US'));

test.each([
  ['calendar', 'employeeno=42'],
  ['storecalendar', 'storeno=7'],
] as const)('a %s whose code comes after the user has gone on loads nothing', async (name, query) => {
  const run = { shell: {}, isCurrent: () => false, show: vi.fn() };
  await calendarHandlers[name](run as unknown as RouteRun, query);
  expect(load).not.toHaveBeenCalled();
  expect(run.show).not.toHaveBeenCalled();
});
