import { beforeEach, expect, test, vi } from 'vitest';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { prepare, pressAll } from '../scheduling/testing';
import { AddTaskMenuDialog } from './add-task-menu';

vi.mock('../../services/web-service', { spy: true });
beforeEach(prepare);

const RIGHTS = { SL_Allow_RepWhoWhereWhen_Scheduling: '1', AllowAddTimeOffEmployee: '1' };

test.each([
  ['12/05/2024', 'Add Assignment', '#addassignment/2024-12-05'],
  ['2024-12-05', 'Add Unavailability', '#timeoff/0/2024-12-05'],
  ['some day', 'Add Travel', '#travel?begindate='],
])('for the day %s, "%s" opens %s', async (DisplayDate, label, address) => {
  UserModel.set('Permissions', RIGHTS, { silent: true });
  new AddTaskMenuDialog({ DisplayDate, AllowAddTravel: true }).show();
  await pressAll(label);
  expect(application.VUVeruda.navigate).toHaveBeenCalledWith(address, { trigger: true });
});

test('only what the user may add is offered', () => {
  UserModel.set('Permissions', { ...RIGHTS, AllowAddTimeOffEmployee: '0' }, { silent: true });
  new AddTaskMenuDialog({ DisplayDate: '' }).show();
  const entries = [...(popups.open?.el.querySelectorAll('button') ?? [])].map(button => button.textContent.trim());
  expect(entries).toEqual(['Add Assignment']);
});
