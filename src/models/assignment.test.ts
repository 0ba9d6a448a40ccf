import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { Input } from '../lib/record';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { SJAModel, type StoreJobAssignment } from './assignment';

const DAY = '2024-05-14T00:00:00';
const at = (time: string) => `2024-05-14T${time}:00`;
const sja = (data: Input<StoreJobAssignment> = {}) =>
  new SJAModel({ PK: 7, BreakTimes: [{ PK: 1 }], AdminTimes: [], Punches: [], ...data });

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.serviceRoot = '/';
  connection.isOnline = () => true;
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 4, 15, 2, 0, 0));
});

const firstBreak = (assignment: SJAModel) => assignment.get('BreakTimes').models[0];

test.each<[string, (assignment: SJAModel) => void, string[]]>([
  ['an edit', it => it.set('Status', 'Projected'), ['IsDirty']],
  ['bookkeeping', it => it.set('selected', true), []],
  ['a silent edit', it => it.clearTime(), []],
  [
    'a silent edit, then a punch',
    it => {
      it.clearTime();
      it.get('Punches').add({ PK: 1 });
    },
    ['IsDirty'],
  ],
  ['a punch', it => it.get('Punches').add({ PK: 1 }), []],
  ['an edited break', it => firstBreak(it).set('EndTime', 'b'), ['IsBreakTimesDirty']],
  ['an added break', it => it.get('BreakTimes').add({ PK: -1 }), ['IsBreakTimesDirty']],
  ['a reset of the breaks', it => it.get('BreakTimes').reset(), ['IsBreakTimesDirty']],
  ['bookkeeping of a break', it => firstBreak(it).set('FromEditmode', false), []],
  [
    'a removed break that was only noted on before',
    it => it.get('BreakTimes').remove(firstBreak(it).set('FromEditmode', false)),
    ['IsBreakTimesDirty'],
  ],
  ['an added admin time', it => it.get('AdminTimes').add({ PK: -1 }), ['IsAdminTimesDirty']],
])('%s marks what it has to', (_, edit, marks) => {
  const assignment = sja();
  edit(assignment);
  const { IsDirty, IsBreakTimesDirty, IsAdminTimesDirty } = assignment.attributes;
  const set = Object.entries({ IsDirty, IsBreakTimesDirty, IsAdminTimesDirty }).filter(([, value]) => value);
  expect(set.map(([name]) => name)).toEqual(marks);
  expect(assignment.IsOnlyAdminTimesDirty()).toBe(marks[0] === 'IsAdminTimesDirty');
});

test('the total of breaks from the web service goes with the first edit of a break', () => {
  const assignment = sja({ BreakDuration: 30, BreakTimes: [] });
  assignment.get('BreakTimes').add({ PK: -1, BeginTime: at('12:00'), EndTime: at('12:10') });
  expect([assignment.has('BreakDuration'), assignment.breakDuration()]).toEqual([false, 10]);
});

test('a copy is as edited as its source, has its own cards, and shares the records of its lists', () => {
  const source = sja({ OriginalSJA: { PK: 7 }, JobInfo: { PK: 3 }, CardActivation: { RampCardStatus: 'Active' } });
  const copy = source.clone();
  expect([copy.get('IsDirty'), copy.toJSON()]).toEqual([undefined, source.toJSON()]);
  expect(firstBreak(copy)).toBe(firstBreak(source));
  expect(copy.get('OriginalSJA')).toBe(source.get('OriginalSJA'));
  expect(copy.get('JobInfo')).not.toBe(source.get('JobInfo'));
  expect([copy.get('CardActivation').sjaModel, source.get('CardActivation').sjaModel]).toEqual([copy, source]);
  expect(source.set('Status', 'Projected').clone().get('IsDirty')).toBe(true);
});

test('an answer renews the cards, keeps what the user started from, and is no edit', async () => {
  const assignment = sja({ OriginalSJA: { PK: 7 }, CardActivation: { RampCardStatus: 'Active' } });
  const original = assignment.get('OriginalSJA');
  const addresses: string[] = [];
  connection.request = async (_method, address) => {
    addresses.push(address);
    return { PK: 7, Status: 'Completed', Odd: [1], OriginalSJA: { PK: 8 } };
  };
  await assignment.fetch();
  await assignment.fetchByTravel(5);
  await assignment.fetchWithPunches(6);
  assignment.triggerBaseChange();
  expect(addresses).toEqual(['/time/assignment/7', '/travel/assignment/5', '/time/assignmentwithpunch/6']);
  expect(assignment.get('OriginalSJA')).toBe(original);
  expect(assignment.get('CardActivation').get('RampCardStatus')).toBeNull();
  expect(assignment.toJSON()).toMatchObject({ Status: 'Completed', Odd: [1] });
  expect(assignment.get('IsDirty')).toBeUndefined();
});

test.each<[Input<StoreJobAssignment>, boolean]>([
  [{ Status: 'Scheduled' }, true],
  [{ Status: 'Skip Requested', OriginalBeginDate: '', OriginalBeginTime: at('08:00') }, false],
  [{ Status: 'Skip Denied', OriginalBeginDate: DAY, OriginalBeginTime: at('08:00') }, true],
  [{ Status: 'Skip Approved', OriginalBeginDate: DAY, OriginalBeginTime: at('08:00') }, false],
])('%j is scheduled: %s', (data, isScheduled) => expect(sja(data).isScheduled()).toBe(isScheduled));

test('skips are asked for, approved and taken back', () => {
  const assignment = sja({ BeginDate: DAY });
  const state = () => [assignment.get('Status'), assignment.get('StatusReasonNo'), assignment.get('StatusReason')];
  assignment.skipRequest(4, 'ill');
  expect([...state(), assignment.get('IsDirty')]).toEqual(['Skip Requested', 4, 'ill', true]);
  assignment.skipApprove(5, 'ok');
  expect(state()).toEqual(['Skip Approved', 5, 'ok']);
  assignment.skipCancel();
  expect(state()).toEqual(['Scheduled', -1, '']);
  assignment.set('BeginDate', '');
  assignment.skipCancel();
  expect(assignment.get('Status')).toBe('Projected');
});

const NOW = '2024-05-15T00:00:00';
const NIGHT = { Status: 'Completed', BeginTime: at('22:00'), EndTime: at('02:00') } as const;
const signature = "capture store manager's signature";

test.each<[string, Input<StoreJobAssignment>, object, string]>([
  ['ended 24 hours ago', { ...NIGHT, BeginDate: '2024-05-13T00:00:00' }, {}, `Evidence allowed - ${signature}`],
  [
    'ended a minute earlier',
    { ...NIGHT, BeginDate: '2024-05-13T00:00:00', EndTime: at('01:59') },
    { EvidenceRequired: true },
    'Required evidence missing',
  ],
  ['today', { Status: 'Scheduled', BeginDate: NOW }, { EvidenceRequired: true }, `Evidence required - ${signature}`],
  ['tomorrow', { Status: 'Scheduled', BeginDate: '2024-05-16T00:00:00' }, {}, ''],
  ['with evidence', { Status: 'Scheduled', BeginDate: NOW, HasEvidence: true }, {}, ''],
  ['without evidence allowed', { ...NIGHT, BeginDate: DAY }, { EvidenceRequired: true, EvidenceAllowed: false }, ''],
])('the evidence line of work %s', (_, data, job, text) =>
  expect(sja({ ...data, JobInfo: { EvidenceAllowed: true, ...job } }).EvidenceAllowedText()).toBe(text),
);

test('without its signature, work is still proved by other evidence', () => {
  const signed = [0, 1].map(EvidenceCount => sja({ EvidenceCount, HasSignature: true, HasEvidence: true }));
  for (const each of signed) each.markSigned(false);
  expect(signed.map(each => [each.get('HasSignature'), each.get('HasEvidence')])).toEqual([
    [false, false],
    [false, true],
  ]);
});

test('a signature needs a job with evidence, no lock, and work that ended within a day', () => {
  const JobInfo = { EvidenceRequired: true };
  const ready = (data: Input<StoreJobAssignment>) => {
    const assignment = sja({ JobInfo, ...data });
    return [assignment.isOpenSJAReadyForSignature(), assignment.isUnopenSJAReadyForSignature()];
  };
  expect(ready({ ...NIGHT, BeginDate: DAY })).toEqual([true, true]);
  expect(ready({ ...NIGHT, BeginDate: DAY, Locked: true })).toEqual([false, false]);
  expect(ready({ ...NIGHT, BeginDate: '2024-05-12T00:00:00' })).toEqual([false, false]);
  expect(ready({ ...NIGHT, BeginDate: DAY, Status: 'Scheduled', IsDirty: true })).toEqual([true, false]);
  connection.isOnline = () => false;
  expect(ready({ ...NIGHT, BeginDate: DAY, Status: 'Scheduled', IsDirty: true })).toEqual([true, true]);
});

test.each<[Input<StoreJobAssignment>, string, string]>([
  [{}, '[Any Date]', ''],
  [{ BeginDate: DAY, BeginTime: at('08:00') }, '05/14/2024 - ', '8:00 AM'],
  [{ BeginDate: DAY, BeginTime: at('08:00'), EndTime: at('09:00') }, '05/14/2024', '8:00 AM to 9:00 AM'],
  [{ EarliestBeginDate: DAY, LatestEndDate: NOW, LatestEndTime: at('09:00') }, '05/14/2024 - 05/15/2024', ''],
])('the date and time of %j', (data, date, time) =>
  expect([sja(data).DisplayDate(), sja(data).DisplayTime()]).toEqual([date, time]),
);

test('attributes of all four owners are shown in one order, those meant for the card on the card', () => {
  const shown = { AllowView: true, DisplayOnTCC: true };
  const assignment = sja({
    AssignmentAttributes: [
      { PK: 1, Entity: '', SequenceNo: 2, Attribute: 'unowned' },
      { PK: 2, Entity: 'A', Attribute: 'last', ValueString: 'x' },
    ],
    StoreJobAttributes: [{ PK: 1, Entity: 'S', SequenceNo: 2, Attribute: 'c', ValueString: ' ', ...shown }],
    EmployeeInfo: {
      EmployeeAttributes: [{ PK: 1, Entity: 'E', SequenceNo: 2, Attribute: 'b', ValueString: '2', ...shown }],
    },
    JobInfo: {
      JobAttributes: [
        { PK: 1, Entity: 'E', SequenceNo: 2, Attribute: 'a', ValueString: '1', ...shown },
        { PK: 2, Entity: 'J', SequenceNo: 1, Attribute: 'first', ValueString: 'y' },
      ],
    },
  });
  expect(assignment.getAttributeModels().map(value => value.get('Attribute'))).toEqual([
    'first',
    'a',
    'b',
    'c',
    'unowned',
    'last',
  ]);
  expect(assignment.DisplayTCCAttributes()).toBe('a: 1 | b: 2');
});

const punch = (Type: string, Cause: string, time: string, OptedIn = true) => ({
  Type,
  Cause,
  Location: { ClientDateTime: time, OptedIn, LocationCompliance: 'Compliant' },
});
const [GREEN, RED] = ['css/images/GreenPushPin.png', 'css/images/RedPushPin.png'];

test('a time that was punched at the store gets a green pin, one that was rounded a red one', () => {
  const assignment = sja({
    BeginTime: at('09:00'),
    EndTime: at('17:00'),
    BreakTimes: [{ BeginTime: at('12:00'), EndTime: at('12:30') }],
    Punches: [
      punch('Start', 'Start Work Punch', '2024-05-14T09:07:00'),
      punch('Stop', 'Begin Meal Break Punch', '2024-05-14T12:00:59'),
      punch('Stop', 'Stop Work Punch', '2024-05-14T17:00:20'),
    ],
  });
  expect(assignment.preparePushPinIcons()).toEqual({ WorkBeginTimePushPin: RED, WorkEndTimePushPin: GREEN });
  expect(firstBreak(assignment).preparePushPinIcons()).toEqual({ BreakBeginPushPin: GREEN, BreakEndTimePushPin: RED });
  expect([assignment.get('IsDirty'), assignment.get('IsBreakTimesDirty')]).toEqual([undefined, undefined]);
  const stored = new SJAModel(assignment.toJSON());
  expect(firstBreak(stored).preparePushPinIcons().BreakBeginPushPin).toBe(GREEN);
});

test('a punch in the second of the two hours that autumn repeats is found', () => {
  const assignment = sja({
    EndTime: '2024-11-03T01:30:00',
    Punches: [punch('Stop', 'Stop Work Punch', '2024-11-03T01:30:20-06:00')],
  });
  expect(assignment.preparePushPinIcons().WorkEndTimePushPin).toBe(GREEN);
});

test('without a located punch there are no pins', () => {
  const Punches = [punch('Start', 'Start Work Punch', at('09:00'), false)];
  const assignment = sja({ BeginTime: at('09:00'), Punches });
  expect(assignment.preparePushPinIcons()).toEqual({ WorkBeginTimePushPin: '', WorkEndTimePushPin: '' });
  expect(firstBreak(assignment).preparePushPinIcons()).toEqual({ BreakBeginPushPin: '', BreakEndTimePushPin: '' });
});
