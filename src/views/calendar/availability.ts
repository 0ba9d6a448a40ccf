import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';

/** Edits when the employee of the calendar can work. */
export async function openAvailability() {
  const employeeno = AppModel.get('calendarEmployeeNo') || UserModel.get('Employee')?.id;
  const { EmployeeAvailabilityDialog } = await import('../employee/employeeavailability-dialog');
  const dialog = new EmployeeAvailabilityDialog({ employeeno });
  dialog.show();
  if ((await dialog.finished) === true) EventDispatcher.trigger('timeUpdated');
}
