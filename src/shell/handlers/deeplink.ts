import { sameKey } from '../../lib/address';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import type { LaunchedDialog } from '../../views/shell/launch';
import type { RouteRun } from '../route-run';
import { mayRunTask, parseQueryString, type QueryRoute } from '../routes';
import { callreportpunches, findCallReport } from './callreport';
import { fetchCode } from './common';
import { handleInvalidDeepLink, launchPage, showInvalidLocation } from './launch';

/** What stands against a task: the user, or a link without its key. */
type Obstacle = 'unauthorized' | 'keyless' | false;
type Check = (key: string, task: string) => Obstacle;

/** "ok" opens the popup, "unauth" the page that says so, anything else is an error. */
type Answer = (answer: string) => void;

interface Task {
  checks: Check[];
  open(key: string, callback: Answer): Promise<LaunchedDialog>;
}

const isOwn = (key: string) => sameKey(key, UserModel.get('Employee')?.id);
const needsKey: Check = key => key === '' && 'keyless';
const needsRealKey: Check = key => !(Number(key) > 0) && 'keyless';
const needsRight: Check = (_, task) => !mayRunTask(task, UserModel.get('Permissions') ?? {}) && 'unauthorized';
const needsOther: Check = key => isOwn(key) && 'unauthorized';
const needsRightForOthers: Check = (key, task) => !isOwn(key) && needsRight(key, task);

const tasks = new Map<string, Task>([
  [
    'employeeavailability',
    {
      checks: [needsRight, needsKey],
      async open(employeeno, callback) {
        const { EmployeeAvailabilityDialog } = await fetchCode(
          import('../../views/employee/employeeavailability-dialog'),
        );
        return new EmployeeAvailabilityDialog({ employeeno, callback });
      },
    },
  ],
  [
    'logininfo',
    {
      checks: [],
      async open(employeeno, callback) {
        const { LoginInfoDialog } = await fetchCode(import('../../views/employee/logininfo-dialog'));
        return new LoginInfoDialog({ employeeno: employeeno || undefined, callback });
      },
    },
  ],
  [
    'managenotes',
    {
      checks: [needsRealKey, needsRight, needsOther],
      async open(EmployeeNo, callback) {
        const { EmployeeNotesInfoDialog } = await fetchCode(import('../../views/employee/employeenotes-dialog'));
        return new EmployeeNotesInfoDialog({ EmployeeNo, callback });
      },
    },
  ],
  [
    'manageskills',
    {
      checks: [needsRightForOthers],
      async open(EmployeeNo, deeplinkcallback) {
        const { EmployeeSkillDialog } = await fetchCode(import('../../views/employee/employeeskills-dialog'));
        return new EmployeeSkillDialog({ EmployeeNo, deeplinkcallback });
      },
    },
  ],
  [
    'optin',
    {
      checks: [],
      async open(employeeno, deeplinkcallback) {
        const { GeolocationDatacollectionView } = await fetchCode(
          import('../../views/worktime/geolocation-data-collection'),
        );
        return new GeolocationDatacollectionView({ employeeno, deeplinkcallback });
      },
    },
  ],
  [
    'reassign',
    {
      checks: [needsRealKey],
      async open(sjaid, callback) {
        const { ReassignDialog } = await fetchCode(import('../../views/scheduling/reassign-dialog'));
        return new ReassignDialog({ sjaid, callback });
      },
    },
  ],
  [
    'sessioninfo',
    {
      checks: [needsRealKey],
      async open(appsessionid, callback) {
        const { AppSessionDialog } = await fetchCode(import('../../views/employee/appsession'));
        return new AppSessionDialog({ appsessionid, callback });
      },
    },
  ],
  [
    'skiprequest',
    {
      checks: [needsKey],
      async open(sjaid, callback) {
        const { SkipRequestDialog } = await fetchCode(import('../../views/scheduling/skip-request-dialog'));
        return new SkipRequestDialog({ sjaid, callback });
      },
    },
  ],
]);

const WORK_TIMES_CHECKS = [needsRight, needsRealKey];

/** The one task that opens a page: the call report, with the punches of the assignment. */
async function openWorkTimes(run: RouteRun, sjaid: string) {
  const crid = await findCallReport(sjaid);
  if (crid) await callreportpunches(run, crid, sjaid);
}

async function openDialog(run: RouteRun, task: Task, key: string) {
  const fragment = location.hash;
  let settle: Answer = () => {};
  const answered = new Promise<string>(resolve => {
    settle = resolve;
  });
  const dialog = await task.open(key, settle);
  const answer = (await answered).toLowerCase();
  if (location.hash !== fragment) return undefined; // the user has gone elsewhere meanwhile
  if (answer === 'ok') return launchPage(run, dialog);
  return answer === 'unauth' ? run.shell.run('unauthorized') : showInvalidLocation(run);
}

/** Opens one task for another application, a notification or a link in a mail. */
async function deeplink(run: RouteRun, queryString: string | null) {
  if (!UserModel.get('RDUserNo') || !AppModel.get('SessionID')) throw new FailedResponse(401, '');
  const name = parseQueryString(queryString, 'deeplink').task?.toLowerCase();
  if (!name) return showInvalidLocation(run);
  reportAppActionLog(ActionLevel.dialog, ['Dialog', 'main', name], `queryString=${queryString}.`);

  const task = tasks.get(name);
  const checks = name === 'worktimes' ? WORK_TIMES_CHECKS : task?.checks;
  if (!checks) return showInvalidLocation(run);
  const [key = ''] = Object.values(parseQueryString(queryString, name as QueryRoute));
  const obstacle = checks.map(check => check(key, name)).find(Boolean);
  if (obstacle === 'keyless') return handleInvalidDeepLink(run);
  if (obstacle) return run.shell.run('unauthorized');
  return task ? openDialog(run, task, key) : openWorkTimes(run, key);
}

export const deepLinkHandlers = { deeplink };
