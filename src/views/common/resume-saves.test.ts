import { beforeEach, expect, test, vi } from 'vitest';
import { write } from '../../device/files';
import { actAsPhone } from '../../device/testing';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { OpportunityModel } from '../../models/opportunity';
import { BlackoutModel, TimeOffModel } from '../../models/time-off';
import { TravelModel } from '../../models/travel';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { turn } from '../calendar/testing';
import { OpportunityView } from '../scheduling/opportunity';
import { RescheduleDialog } from '../scheduling/reschedule';
import { answer, prepare, SAVED, sentTo } from '../scheduling/testing';
import { TimeOffDialog } from '../timeoff/timeoff';
import { TravelView } from '../travel/travel';
import type { PageView } from './page';

vi.mock('../../services/web-service', { spy: true });

beforeEach(async () => {
  await prepare();
  AppModel.set({ TimeInterval: 15 }, { silent: true });
});

const at = (time: string) => `2024-05-14T${time}:00`;
const hours = { EmployeeNo: 43, BeginDate: at('00:00'), BeginTime: at('08:00'), EndTime: at('09:00') };

function openTravel() {
  const places = { FromAddress: { PK: 1 }, ToAddress: { PK: 2 } };
  return new TravelView({ model: new TravelModel({ PK: 7, ...hours, ...places, BreakTimes: [] }) });
}

const openReschedule = () => new RescheduleDialog({ sjamodel: new SJAModel({ PK: 7, ...hours }) });

function openTimeOff() {
  const blackoutmodel = new BlackoutModel({ PK: 7, ...hours, EndDate: at('00:00') });
  return new TimeOffDialog({ blackoutmodel, timeoffmodel: new TimeOffModel({ DaysofWeekList: { Items: [] } }) });
}

function openOffer() {
  const model = new OpportunityModel({ OpportunityNo: 7, Assignment: { PK: 8, ...hours, JobInfo: { PK: 5 } } });
  return new OpportunityView({ model });
}

test.each<[string, () => PageView, string, string?]>([
  ['travel', openTravel, 'time/travel/7'],
  ['moved work', openReschedule, 'time/assignment/7'],
  ['time off', openTimeOff, 'blackout/7'],
  ['an offer, once it is accepted again,', openOffer, 'opportunity/7', '.actions .main'],
])('a photo that had cost the application goes out with the justification of %s', async (_case, open, path, button) => {
  answer('justificationreasons', { Collection: [{ JustificationReasonNo: 3 }] });
  answer('overlapping', { OverlappingAssignments: [] });
  answer('validateemployeeskills', false);
  answer(path, SAVED);
  const page = open();
  pages.changePage(page);
  actAsPhone();
  const photo = await write('Evidence', '1798731223123.jpg', 'photo');
  const justificationModel = { JustificationType: "Edit Other Employee's Time", JustificationReasonNo: 3 };
  EventDispatcher.trigger('photo_captured', photo, '', { fromRestore: true, justificationModel });
  for (const popup of ['add-justification-evidence', 'justification-evidence', 'justification']) {
    const isReady = () => popups.open?.id === popup && popups.open.el.querySelector<HTMLButtonElement>('.main:enabled');
    (await vi.waitUntil(isReady)).click();
  }
  actAsPhone(false);
  if (button) {
    await vi.waitUntil(() => !popups.open);
    await turn();
    page.el.querySelector<HTMLButtonElement>(button)?.click();
  }
  const saves = () => sentTo(path).filter(({ body }) => body);
  await vi.waitFor(() => expect(saves()).toHaveLength(1));
  const Justifications = [{ ...justificationModel, JustificationEvidences: [{ FileName: '1798731223123.jpg' }] }];
  expect(saves()[0].body).toMatchObject({ Justifications });
});
