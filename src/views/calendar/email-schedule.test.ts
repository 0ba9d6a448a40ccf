import { expect, test, vi } from 'vitest';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { callService } from '../../services/web-service';
import { EmailSchedulePage } from './email-schedule';
import { navigate, openText, press, setUp } from './testing';

vi.mock('../../services/web-service', { spy: true });

test('the page tells which weeks will be mailed, and has them sent', async () => {
  await setUp();
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  const request = vi.mocked(callService).mockImplementation(async (_method, address) => {
    if (address === 'savescheduleemail/') return undefined;
    return { StartDate: address === 'emailschedule/1' ? '2026-12-20' : '2026-12-27', EndDate: '2027-01-02T00:00:00' };
  });
  const page = new EmailSchedulePage();
  document.body.replaceChildren(page.el);
  page.render();
  const period = () => page.el.querySelector('[role=status]')?.textContent;
  expect(period()).toBe('');
  await vi.waitFor(() => expect(period()).toBe('The email will contain the schedule from 12/20/2026 to 01/02/2027.'));
  page.el.querySelector('input')?.click();
  await vi.waitFor(() => expect(period()).toContain('12/27/2026'));

  page.el.querySelector<HTMLElement>('button.main')?.click();
  await vi.waitFor(() => expect(openText()).toContain('The schedule email will arrive shortly.'));
  expect(request.mock.lastCall).toEqual([
    'POST',
    'savescheduleemail/',
    { answer: 'text', body: { SelectionGroupNo: null, IncludeCopyManager: 0, IncludeCurrentWeek: 0, employeeno: 42 } },
  ]);
  await press('Home');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#', { trigger: true }));
});
