import { beforeAll, expect, test, vi } from 'vitest';
import { DataRecord } from '../../lib/record';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { showTimePicker } from '../../services/pickers';
import { WorkTimeView } from './worktime';

vi.mock('../../services/pickers', { spy: true });

beforeAll(() => loadLocalizedStrings('en-US'));

const textOf = ({ el }: WorkTimeView) => el.textContent?.replace(/\s+/g, ' ').trim();

test('a time is picked, cleared, and follows the record', async () => {
  const model = new DataRecord({ BeginDate: '2026-12-24T00:00:00', BeginTime: '', Duration: 1530 });
  const view = new WorkTimeView({ model }).render({ showEndTime: false, showDuration: true });
  expect(textOf(view)).toBe('Date: 12/24/2026 Begin Time: Total Duration: 25:30');

  vi.mocked(showTimePicker).mockResolvedValueOnce(new Date(2026, 11, 24, 8, 30));
  view.el.querySelectorAll('button')[2].click();
  await vi.waitFor(() => expect(model.get('BeginTime')).toMatch(/T08:30:00/));
  model.set('BeginDate', '2026-12-25T00:00:00');
  expect(textOf(view)).toBe('Date: 12/25/2026 Begin Time: 8:30 AM Total Duration: 25:30');

  view.el.querySelectorAll('button')[3].click();
  expect(model.get('BeginTime')).toBe('');
});

test('it may be read only, or out of use', () => {
  const model = new DataRecord({ BeginTime: '2026-12-24T08:00:00', EndTime: '' });
  const view = new WorkTimeView({ model }).render({ readOnly: true, showBeginDate: false });
  expect([textOf(view), view.el.querySelector('button')]).toEqual(['Begin Time: 8:00 AM End Time:', null]);
  view.render({ disabled: true });
  const buttons = [...view.el.querySelectorAll('button')];
  expect([buttons.length > 0, buttons.every(({ disabled }) => disabled)]).toEqual([true, true]);
});
