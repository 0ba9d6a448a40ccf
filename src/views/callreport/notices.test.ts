import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { popups } from '../../services/screen';
import { answer, open, prepare, reset } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

test('what is special about the job is told first, but for findings of an upload, which stand alone', async () => {
  const AssignmentAttributes = [{ Attribute: 'Gate', AllowView: true, DisplayAtWorkStart: true, ValueString: '4' }];
  const assignment = { AssignmentAttributes, ValidationMessages: [{ IsError: true, Message: 'Too early' }] };
  await open({}, assignment);
  await answer('Special Assignment Info', 'OK');
  const { model } = await open({}, assignment, { showValidationMessages: true });
  await answer('Too early', 'OK');
  await vi.waitFor(() => expect(model.punchRestoreAttempted).toBe(true));
  expect(popups.open?.el.textContent).toBeUndefined();
});
