import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';

/** Edits when an employee can work; without a number that of the calendar. */
export async function openAvailability(employeeNo?: number | null) {
  const employeeno = employeeNo || AppModel.get('calendarEmployeeNo') || UserModel.get('Employee')?.id;
  const { EmployeeAvailabilityDialog } = await import('../employee/employeeavailability-dialog');
  const dialog = new EmployeeAvailabilityDialog({ employeeno });
  dialog.show();
  if ((await dialog.finished) === true) EventDispatcher.trigger('timeUpdated');
}
