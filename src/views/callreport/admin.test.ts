import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { application } from '../../services/application';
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

test('admin time within completed work is refused', async () => {
  const page = await open({ Status: 'Completed' });
  edit(page);
  save(page);
  await answer('Validation Errors', 'OK');
  expect(service.sent).toEqual([]);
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
  await open({ ValidationMessages }, {}, true);
  await answer('Late', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const stored = await recordStore.get('CallReport', 12);
  expect(stored).toMatchObject({ Assignments: [{ IgnoreWarnings: true, BeginTime: at('09:00') }] });
  expect(stored).not.toHaveProperty('Assignments.0.ValidationMessages');
  expect(authenticate).not.toHaveBeenCalled();
});
