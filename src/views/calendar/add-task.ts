import type { Dayjs } from 'dayjs';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { FormatDate } from '../../services/format';
import { AddTaskMenuDialog } from './add-task-menu';
import { keyOf } from './scheduler';

/** What the user may add: the fragments of its pages, each of which opens on a day. Null leaves out travel. */
function allowedTasks(day: string, travelFragment: string | null) {
  const tasks = [
    [UserModel.HasPermission('AllowAddTimeOffEmployee'), `#timeoff/0/${day}`],
    [UserModel.HasPermission('SL_Allow_RepWhoWhereWhen_Scheduling'), `#addassignment/${day}`],
    [mayAddTravel(), travelFragment],
  ] as const;
  return tasks.flatMap(([isAllowed, fragment]) => (isAllowed && fragment !== null ? [fragment] : []));
}

const mayAddTravel = () => AppModel.featureNumber('Allow_Travel_Without_Assignment') === 1;

export const mayAddTask = (travelFragment: string | null = '') =>
  connection.isOnline() && allowedTasks('', travelFragment).length > 0;

/** Opens the page for a new item of that day; with several kinds to choose from, the menu of them. */
export function addNewTask(date: Dayjs, travelFragment: string | null) {
  reportButton('Calendar', 'AddNewTask');
  const [only, ...others] = allowedTasks(keyOf(date), travelFragment);
  if (only && !others.length) return application.VUVeruda.navigate(only, { trigger: true });
  const AllowAddTravel = travelFragment !== null && mayAddTravel();
  new AddTaskMenuDialog({ DisplayDate: FormatDate(date), AllowAddTravel }).show();
}
