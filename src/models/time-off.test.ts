import { expect, test, vi } from 'vitest';
import { TimeOffModel } from './time-off';

test('time off shows the texts of the web service, and a change of its blackout', () => {
  const off = new TimeOffModel({ DisplayDate: 'd', DisplayTime: 't', DisplayDuration: 'u', BlackOut: { PK: 1 } });
  expect(off.getTemplateData()).toMatchObject({ DisplayDate: 'd', DisplayTime: 't', DisplayDuration: 'u' });
  const told = vi.fn();
  off.on('change', told);
  off.get('BlackOut').set('Reason', 'ill');
  expect(told).toHaveBeenCalledOnce();
});
