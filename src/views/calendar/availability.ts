import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { EmployeeAvailabilityDialog } from './coming-dialogs';

/** Edits when the employee of the calendar can work. */
export async function openAvailability() {
  const employeeno = AppModel.get('calendarEmployeeNo') || UserModel.get('Employee')?.id;
  const dialog = new EmployeeAvailabilityDialog({ employeeno, isfromdesktop: false });
  dialog.show();
  if ((await dialog.finished) === true) EventDispatcher.trigger('timeUpdated');
}
