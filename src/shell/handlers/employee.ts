import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { AppSessionCollection, AppSessionModel } from '../../models/app-session';
import { EmployeeModel } from '../../models/employee';
import { EmployeeInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { load } from '../../services/load';
import { mayViewEmployee, mayViewSession } from '../../views/employee/rights';
import { showPage } from '../page-loading';
import type { RouteRun } from '../route-run';
import { fetchCode, reportHandler } from './common';
import { checkDownLoadApp } from './download-app';

const refuse = (run: RouteRun) => run.shell.navigate('#unauthorized', { trigger: true, replace: true });

async function employeeprofile(run: RouteRun, employeeno: string | null) {
  const model = UserModel.ownEmployee();
  const EmployeeNo = employeeno ?? model.id;
  reportHandler('employeeprofile', { employeeno: EmployeeNo });
  if (!(await checkDownLoadApp())) return;
  const { EmployeeProfileView, ...loaders } = await fetchCode(import('../../views/employee/employeeprofile'));
  if (!connection.isOnline()) return run.show(new EmployeeProfileView({ model }));
  await showPage(run, {
    loaders,
    options: { EmployeeNo },
    rebuild: data => new EmployeeModel(data),
    initView: (model: EmployeeModel) => new EmployeeProfileView({ model }),
  });
}

async function fetchEmployeeInfo(employeeno: string) {
  const info = new EmployeeInfoModel({ PK: Number(employeeno) });
  const answer = await load(() => info.fetch(), {
    objectName: 'LoginInfo (employeeModel)',
    data: `Employee: ${employeeno}`,
    whatHappened: 'An error occurred while fetching LoginInfo.',
  });
  return answer ? info : undefined;
}

async function logininfo(run: RouteRun, employeeno: string | null) {
  const own = UserModel.ownEmployee();
  const EmployeeNo = employeeno ?? own.id;
  reportHandler('logininfo', { employeeno: EmployeeNo });
  const isOwn = !employeeno || sameKey(employeeno, own.id);
  if (!mayViewEmployee(EmployeeNo)) return refuse(run);
  const collection = new AppSessionCollection();
  const answer = await load(() => collection.fetchWithDateRange({ data: { EmployeeNo } }), {
    objectName: 'Login Info (logininfo)',
    whatHappened: 'An error occurred while fetching Login Info.',
  });
  if (!answer) return;
  const employeeModel = isOwn ? own : await fetchEmployeeInfo(employeeno);
  if (!employeeModel) return;
  const { LoginInfoPage } = await fetchCode(import('../../views/employee/logininfo'));
  run.show(new LoginInfoPage({ collection, employeeModel }));
}

async function appsession(run: RouteRun, appsessionid: string) {
  reportHandler('appsession', { appsessionno: appsessionid });
  const model = new AppSessionModel({ PK: Number(appsessionid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'App Session (appsession)',
    whatHappened: 'An error occurred while fetching App Session.',
  });
  if (!answer) return;
  if (!mayViewSession(model)) return refuse(run);
  const { AppSessionPage } = await fetchCode(import('../../views/employee/appsession'));
  run.show(new AppSessionPage({ model }));
}

async function stats(run: RouteRun) {
  if (!connection.isOnline()) return run.back();
  const model = UserModel.ownEmployee();
  reportHandler('stats', { EmployeeID: model.get('EmployeeID') });
  const { StatsPage } = await fetchCode(import('../../views/employee/employeestats-page'));
  run.show(new StatsPage({ model }));
}

export const employeeHandlers = { employeeprofile, logininfo, appsession, stats };
