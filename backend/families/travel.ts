import { storeAddressNo } from '../data/address-book.ts';
import { assignments, type Break } from '../data/assignments.ts';
import { homeNoOf } from '../data/contact-addresses.ts';
import { employees } from '../data/employees.ts';
import { requireAuthority } from '../data/permissions.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { commuteOverrideReasons, type Travel, travels } from '../data/travels.ts';
import type { World } from '../data/world.ts';
import { dayOf, type LocalTime, localTime, type Span, spanOf } from '../local-time.ts';
import { error, type SaveRequest, save, warning } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';
import { roadMiles, travelRecord } from '../views/travel.ts';
import { breaksOf } from './call-report-save.ts';

const LONG_WAY_MILES = 500;

interface SentTravel extends SaveRequest, Span {
  DeleteMe?: boolean;
  EmployeeNo?: number | null;
  ParentTimeNo?: number | null;
  FromAddress?: { PK?: number };
  ToAddress?: { PK?: number };
  BreakTimes?: Break[];
  Drove?: boolean;
  Commute?: boolean;
  IsFromMyHome?: boolean;
  IsToMyHome?: boolean;
  CommuteOverrideReasonNo?: number | string | null;
}

const BLANK = {
  Type: 'Travel',
  PK: 0,
  EmployeeNo: null,
  ParentTimeNo: null,
  JobNo: null,
  BeginDate: '',
  BeginTime: '',
  EndTime: '',
  FromAddress: {},
  ToAddress: {},
  BreakTimes: [],
  Drove: false,
  Commute: false,
  IsFromMyHome: false,
  IsToMyHome: false,
  CommuteOverrideReasonNo: null,
  TimeLocked: false,
  MileageLocked: false,
  IsMileageOrTimeLocked: false,
  MileageApprovable: false,
};

function saveTravel(call: Call<SentTravel>) {
  const { world, user, now, body } = call;
  const known = travels(world).get(call.number('travel'));
  const EmployeeNo = known?.EmployeeNo ?? (Number(body.EmployeeNo) || user.EmployeeNo);
  requireAuthority(user, EmployeeNo);
  const locked = known?.isPaid ? [error('This travel has been paid and can no longer be changed.')] : [];
  if (body.DeleteMe)
    return save(body, locked, () => {
      travels(world).delete(known?.PK ?? 0);
      return {};
    });

  const fromNo = Number(body.FromAddress?.PK);
  const toNo = Number(body.ToAddress?.PK);
  const isLong = roadMiles(world, fromNo, toNo) > LONG_WAY_MILES;
  const messages = isLong ? [warning(`The way is longer than ${LONG_WAY_MILES} miles.`)] : [];
  return save(body, [...locked, ...messages], () => {
    const span = spanOf(body);
    const travel: Travel = {
      PK: known?.PK ?? world.newKey(),
      EmployeeNo,
      ParentTimeNo: Number(body.ParentTimeNo) || null,
      ...span,
      BreakTimes: breaksOf(world, span.BeginTime, body.BreakTimes),
      fromNo,
      toNo,
      Drove: Boolean(body.Drove),
      Commute: Boolean(body.Commute),
      IsFromMyHome: Boolean(body.IsFromMyHome),
      IsToMyHome: Boolean(body.IsToMyHome),
      CommuteOverrideReasonNo: Number(body.CommuteOverrideReasonNo) || null,
      isPaid: false,
      createdAt: now,
    };
    travels(world).add(travel);
    return {};
  });
}

/** Between the work before and the work after it; where there is none, home. */
function proposeAddresses(world: World, employeeNo: number, begin: LocalTime, end: LocalTime) {
  const work = assignments(world)
    .where(other => other.EmployeeNo === employeeNo && other.BeginDate === dayOf(begin))
    .sort((one, other) => one.BeginTime.localeCompare(other.BeginTime));
  const before = work.filter(({ EndTime }) => EndTime <= begin).at(-1);
  const after = work.find(({ BeginTime }) => BeginTime >= end);
  const home = homeNoOf(employees(world).need(employeeNo));
  const addressOf = (place: typeof after) => ({
    PK: place ? storeAddressNo(storeJobs(world).need(place.StoreJobNo).StoreNo) : home,
  });
  return { IsFromHome: !before, IsToHome: !after, FromAddress: addressOf(before), ToAddress: addressOf(after) };
}

export default function travelFamily(service: Service) {
  service.get('time/travel/:travel', call => {
    if (!call.number('travel')) return BLANK;
    const travel = travels(call.world).need(call.number('travel'));
    requireAuthority(call.user, travel.EmployeeNo);
    return travelRecord(call, travel);
  });

  service.put<SentTravel>('time/travel/:travel', saveTravel);

  service.post<{ BeginDateTime: string; EndDateTime: string; EmployeeNo: number }>(
    'travel/addresses/',
    ({ world, user, body }) => {
      const employeeNo = Number(body.EmployeeNo);
      requireAuthority(user, employeeNo);
      return proposeAddresses(world, employeeNo, localTime(body.BeginDateTime), localTime(body.EndDateTime));
    },
  );

  service.get('travel/assignment/:travel', call => {
    const parent = assignments(call.world).get(travels(call.world).need(call.number('travel')).ParentTimeNo ?? 0);
    return parent ? assignmentRecord(call, parent) : { PK: 0 };
  });

  service.get('commuteoverridereasons/', () => collection(commuteOverrideReasons));
}
