import { expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { CallReportModel } from '../../models/callreport';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { startPeriodicPunches } from './periodic-punches';

test('work that was set aside punches no more, since it may go on in another copy', () => {
  let tick = () => {};
  vi.spyOn(clock, 'setInterval').mockImplementation(job => {
    tick = job as () => void;
    return 5;
  });
  const ended = vi.spyOn(clock, 'clear');
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  vi.spyOn(EmployeeModel.prototype, 'GeoLocCollectionAllowedOnPeriodicAndOptedIn').mockReturnValue(true);
  const CallReport = new CallReportModel({ StoreJobNo: 1, Assignments: [{ PK: 7 }] });
  const [model] = CallReport.get('Assignments').models;
  Object.assign(application, { VUVeruda: { currentCallReport: CallReport } });
  const punch = vi.fn();
  startPeriodicPunches({ model, currentlyWorking: () => true }, punch);
  tick();
  expect([punch.mock.calls.length, ended.mock.calls]).toEqual([1, []]);
  model.nextPeriodicPunchTime = undefined;
  application.VUVeruda.currentCallReport = undefined;
  tick();
  expect([punch.mock.calls.length, ended.mock.calls]).toEqual([1, [[5]]]);
});
