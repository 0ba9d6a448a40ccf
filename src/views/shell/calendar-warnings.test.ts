import { beforeAll, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { openText, press, setUp, turn } from '../calendar/testing';
import { tellCalendarLimit, warnOfManyOpportunities } from './calendar-warnings';

vi.mock('../../services/web-service', { spy: true });

beforeAll(setUp);

async function warn(OpportunitiesCount: number, limit: string | number) {
  UserModel.set('Permissions', { SL_View_Opportunities: '1' }, { silent: true });
  const Features = { Max_Opportunities_Displayed: limit, Max_CalendarItems_Displayed: 500 };
  AppModel.set({ OpportunityThresholdWarningDisplayed: false, MaxCalendarItemsReached: false, Features });
  vi.mocked(callService).mockResolvedValue({ OpportunitiesCount });
  await warnOfManyOpportunities(42);
}

test.each([
  [8, 10, undefined],
  [9, ' ', undefined],
  [9, '0', undefined],
  [9, 10, /You have 9 opportunities. After 10 offers .* 9\/10 You have 90% of/],
  [9, '11', / 9\/11 You have 82% of/],
  [12, 10, /You currently have 12 opportunities. You are limited to viewing 10 .* 12\/10 You have over 100%/],
])('%s offers with room for "%s" bring the warning %s', async (count, limit, text) => {
  await warn(count, limit);
  expect(openText()).toMatch(text ?? /^$/);
  popups.open?.close();
});

test('the limit of the calendar is told once, after the warning, which comes once too', async () => {
  const isWarned = warn(9, 10);
  AppModel.set('MaxCalendarItemsReached', true);
  const isTold = tellCalendarLimit(); // by the calendar itself
  await isWarned;
  await turn();
  expect(openText()).toContain('You have 9 opportunities');
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('the first 500 items'));
  await press('OK');
  await isTold;
  await turn();
  expect([popups.open, AppModel.get('MaxCalendarItemsReached')]).toEqual([undefined, false]);
  await warnOfManyOpportunities(42);
  expect(popups.open).toBeUndefined();
});
