import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { write } from '../../device/files';
import { actAsPhone } from '../../device/testing';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { adminView } from './admin';
import { answer, authenticate, back, control, isOff, navigate, openReport, prepare, reset, service } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const at = (time: string) => `2024-07-04T${time}:00`;
const ADMIN = { PK: 1, Type: 'Time' as const, BeginDate: at('00:00'), BeginTime: at('09:30'), EndTime: at('09:45') };

async function open(assignment: object = {}, report: object = {}, showValidationMessages = false) {
  const model = await openReport(report, { AdminTimes: [ADMIN], ...assignment });
  const page = new adminView({ model, selectedSJA: '7', showValidationMessages });
  pages.changePage(page);
  return page;
}

const save = (page: adminView) => control(page, 'btnSave')?.click();
const edit = ({ sja }: adminView) => sja.get('AdminTimes').at(0)?.set('EndTime', at('10:00'));

test('admin time of open work is saved with its schedule, which it may overlap, and again after a failure', async () => {
  const page = await open();
  expect(isOff(control(page, 'btnSave'))).toBe(true);
  edit(page);
  const warning = { IsWarning: true, Message: 'Sure?' };
  service.answers = [() => ({ SaveSucceeded: false }), () => ({ SaveSucceeded: false, ValidationMessages: [warning] })];
  save(page);
  await answer('Admin Times (saveCallReport - Online)', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  save(page);
  await answer('Sure?', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const [assignment] = service.sent[2].body.Assignments as object[];
  expect(assignment).toMatchObject({
    BeginTime: at('09:00'),
    EndTime: at('10:00'),
    AdminTimes: [{ EndTime: at('10:00') }],
  });
  expect(service.sent.map(({ body }) => body.IgnoreWarnings)).toEqual([false, false, true]);
});

/** What the web service has by now. */
function hold(AdminTimes: object[]) {
  service.present = () => ({ Assignments: [{ PK: 7, AdminTimes }] });
}

test('admin times that were changed elsewhere since stay so, and one sent without a reply is not doubled', async () => {
  const span = (PK: number, begin: string, end: string) => ({ ...ADMIN, PK, BeginTime: at(begin), EndTime: at(end) });
  const [deletedHere, deletedThere, changedThere] = [
    span(2, '11:00', '11:15'),
    span(3, '12:00', '12:15'),
    span(4, '13:00', '13:15'),
  ];
  const page = await open({ AdminTimes: [ADMIN, deletedHere, deletedThere, changedThere] });
  edit(page);
  const times = page.sja.get('AdminTimes');
  times.remove(times.models[1]);
  times.add(span(-1, '15:00', '15:15'));
  const [changed, added] = [span(4, '13:00', '13:30'), span(5, '14:00', '14:15')];
  hold([ADMIN, deletedHere, changed, added, span(6, '15:00', '15:15')]);
  save(page);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const [assignment] = service.sent[0].body.Assignments as object[];
  const AdminTimes = [span(1, '09:30', '10:00'), changed, span(-1, '15:00', '15:15'), added];
  expect(assignment).toMatchObject({ AdminTimes });
});

test('admin times that are corrected or removed after a save without a reply do not stay as they were sent', async () => {
  const span = (PK: number, begin: string, end: string) => ({ ...ADMIN, PK, BeginTime: at(begin), EndTime: at(end) });
  const page = await open();
  const times = page.sja.get('AdminTimes');
  times.add([span(-1, '15:00', '15:15'), span(-2, '16:00', '16:15')]);
  edit(page);
  service.answers = [() => ({ SaveSucceeded: false })];
  save(page);
  await answer('Admin Times (saveCallReport - Online)', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  hold([span(1, '09:30', '10:00'), span(8, '15:00', '15:15'), span(9, '16:00', '16:15')]);
  times.get(1)?.set('EndTime', ADMIN.EndTime);
  times.get(-1)?.set({ BeginTime: at('17:00'), EndTime: at('17:15') });
  times.remove(times.models[2]);
  save(page);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const [{ AdminTimes }] = service.sent[1].body.Assignments as { AdminTimes: object[] }[];
  expect(AdminTimes).toMatchObject([ADMIN, span(-1, '17:00', '17:15')]);
});

test('of two admin times that overlap on the web service, moving one leaves the other', async () => {
  const other = { ...ADMIN, PK: 2, EndTime: at('10:00') };
  const page = await open({ AdminTimes: [ADMIN, other] });
  hold([ADMIN, other]);
  page.sja.get('AdminTimes').models[0].set({ BeginTime: at('11:00'), EndTime: at('11:15') });
  save(page);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const AdminTimes = [{ PK: 1, BeginTime: at('11:00') }, { PK: 2 }];
  expect(service.sent).toMatchObject([{ body: { Assignments: [{ AdminTimes }] } }]);
});

test('a save goes on after a restart with the photo that its justification was waiting for', async () => {
  const page = await open({ EmployeeNo: 17 });
  edit(page);
  actAsPhone();
  const photo = await write('Evidence', '1798731223123.jpg', 'photo');
  const justificationModel = { JustificationType: "Edit Other Employee's Time", JustificationReasonNo: 3 };
  EventDispatcher.trigger('photo_captured', photo, '', { fromRestore: true, justificationModel });
  for (const popup of ['add-justification-evidence', 'justification-evidence', 'justification']) {
    const isReady = () => popups.open?.id === popup && popups.open.el.querySelector<HTMLButtonElement>('.main:enabled');
    (await vi.waitUntil(isReady)).click();
  }
  actAsPhone(false);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const Justifications = [{ ...justificationModel, JustificationEvidences: [{ FileName: '1798731223123.jpg' }] }];
  expect(service.sent).toMatchObject([{ body: { IgnoreWarnings: true, Assignments: [{ Justifications }] } }]);
});

test('admin time within completed work is refused', async () => {
  const page = await open({ Status: 'Completed' });
  edit(page);
  save(page);
  await answer('Validation Errors', 'OK');
  expect(service.sent).toEqual([]);
});

test('a work order that was saved elsewhere since the page was opened stays so', async () => {
  const item = { PK: 1, UnitCost: 2, AssemblyItemDetails: [] };
  const page = await open({}, { JobInfo: { SystemActivityID: 'Assembly' }, AssemblyItems: [{ ...item, Quantity: 1 }] });
  edit(page);
  service.present = () => ({
    AssemblyItems: [{ ...item, Quantity: 5 }],
    Assignments: [{ PK: 7, Assy_Amount: 10 }],
  });
  save(page);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const order = { AssemblyItems: [{ Quantity: 5 }], Assignments: [{ Assy_Amount: 10 }] };
  expect(service.sent).toMatchObject([{ body: order }]);
});

test('offline the call report is kept with the admin time', async () => {
  AppModel.set('OnlineState', false);
  await recordStore.put('CallReport', { StoreJobNo: 12 }, 12);
  const page = await open();
  edit(page);
  save(page);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    IsDirty: true,
    Assignments: [{ IsBeingSaved: true, IsAdminTimesDirty: true, AdminTimes: [{ PK: 1 }] }],
  });
});

test.each<[string, object, object, boolean, boolean]>([
  ['frozen by an hourglass', { IsHourglass: true }, {}, true, true],
  ['skipped and locked', { Status: 'Skip Approved', Locked: true }, {}, true, true],
  ['completed and locked', { Status: 'Completed', Locked: true }, {}, false, false],
  ['without an employee', { EmployeeNo: 0 }, {}, true, false],
  [
    'of an assembly for two',
    {},
    { JobInfo: { SystemActivityID: 'Assembly' }, Assignments: [{ PK: 7, AdminTimes: [ADMIN] }, { PK: 8 }] },
    true,
    false,
  ],
])('an assignment %s', async (_case, assignment, report, isTableOff, isSaveOff) => {
  const page = await open(assignment, report);
  edit(page);
  expect([control(page, 'btnAddAdmin'), control(page, 'btnSave')].map(isOff)).toEqual([isTableOff, isSaveOff]);
});

test('who leaves with changes is asked, and then gets where they were heading', async () => {
  const page = await open();
  edit(page);
  expect(page.onNavigate('inbox')).toBe(false);
  await answer('Your changes to the Admin', 'Cancel');
  await vi.waitUntil(() => !popups.open);
  expect(page.onNavigate('calendar')).toBe(false);
  await answer('Your changes to the Admin', 'Discard Changes');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#calendar', { trigger: true, replace: true }));
  expect([page.onNavigate('calendar'), application.VUVeruda.currentCallReport]).toEqual([true, undefined]);
});

test('findings of an upload are acknowledged at the first show', async () => {
  AppModel.set('OnlineState', false);
  await recordStore.remove('CallReport', 12);
  const ValidationMessages = [{ IsWarning: true, Message: 'Late' }];
  await open({ ValidationMessages }, { ResolutionRequired: true }, true);
  await answer('Late', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    ResolutionRequired: false,
    Assignments: [{ IgnoreWarnings: true, BeginTime: at('09:00') }],
  });
  expect(authenticate).not.toHaveBeenCalled();
});
