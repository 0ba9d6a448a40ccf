import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { AttributeModel } from '../../models/attribute';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { editAttribute } from './editbox';

const request = vi.fn();
let model: AttributeModel;

beforeAll(async () => {
  await loadLocalizedStrings('en-US');
  Object.assign(connection, { request, serviceRoot: '/', baseUrl: '/', headers: () => ({}) });
  application.AppModel = AppModel;
});
beforeEach(() => {
  request.mockReset();
  model = new AttributeModel({ PK: 12, Entity: 'Employee', Attribute: 'Shoe Size', ValueString: '42' });
});
afterEach(() => popups.open?.finish());

const press = (index: number) => popups.open?.el.querySelectorAll('button')[index].click();
const isOpen = (id: string) => vi.waitFor(() => expect(popups.open?.id).toContain(id));

function edit(text: string) {
  const answer = editAttribute(model);
  const field = popups.open?.el.querySelector('input') as HTMLInputElement;
  field.value = text;
  field.dispatchEvent(new Event('input'));
  return answer;
}

test('a value is saved again once its warnings are accepted', async () => {
  request.mockResolvedValueOnce({ ValidationMessages: [{ IsWarning: true, Message: 'Large' }] });
  request.mockResolvedValueOnce({ PK: 13, ValidationMessages: [] });
  const answer = edit('60');
  press(0);
  await isOpen('validation');
  press(0);
  expect([await answer, model.get('ValueString'), model.get('PK')]).toEqual(['60', '60', 13]);
  expect(request.mock.calls.map(([method, , body]) => [method, body.IgnoreWarnings])).toEqual([
    ['PUT', false],
    ['PUT', true],
  ]);
});

test('a blank value deletes the stored one', async () => {
  request.mockResolvedValueOnce({ ValidationMessages: [] });
  const answer = edit(' ');
  press(0);
  expect([await answer, request.mock.lastCall?.[0]]).toEqual([' ', 'DELETE']);
  expect(Number(model.get('PK'))).toBeLessThan(0);
});

test('a value that could not be deleted is still stored, and OK deletes it again', async () => {
  request
    .mockResolvedValueOnce({ SaveSucceeded: false })
    .mockResolvedValueOnce({ SaveSucceeded: false, ValidationMessages: [{ IsWarning: true, Message: 'Sure?' }] })
    .mockResolvedValueOnce({ SaveSucceeded: true, ValidationMessages: [] });
  const answer = edit('');
  press(0);
  await isOpen('messagebox');
  press(0);
  await isOpen('pupEditBox');
  expect(model.get('PK')).toBe(12);
  press(0);
  await isOpen('validation');
  press(0);
  expect([await answer, Number(model.get('PK')) < 0]).toEqual(['', true]);
  expect(request.mock.calls.map(([method, , , query]) => [method, query])).toEqual([
    ['DELETE', undefined],
    ['DELETE', undefined],
    ['DELETE', { IgnoreWarnings: true }],
  ]);
});

test.each([
  ['an error', () => Promise.resolve({ ValidationMessages: [{ IsError: true, Message: 'No' }] }), 'validation'],
  ['a refusal without a reason', () => Promise.resolve({ SaveSucceeded: false }), 'messagebox'],
  ['a failed request', () => Promise.reject(new FailedResponse(500, 'Oops')), 'messagebox'],
])('%s leaves the box open with what was typed', async (_case, reply, popup) => {
  request.mockImplementationOnce(reply);
  const answer = edit('60');
  press(0);
  await isOpen(popup);
  press(0);
  await isOpen('pupEditBox');
  expect(popups.open?.el.querySelector('input')?.value).toBe('60');
  press(1);
  expect([await answer, model.get('ValueString')]).toEqual([undefined, '42']);
});

test('the save goes on after a new login, and asks again about warnings', async () => {
  const warned = { ValidationMessages: [{ IsWarning: true, Message: 'Large' }] };
  request.mockResolvedValueOnce(warned).mockRejectedValueOnce(new FailedResponse(401, ''));
  request.mockResolvedValueOnce(warned).mockResolvedValueOnce({});
  application.Authenticator = { ...application.Authenticator, authenticate: retry => retry?.() };
  const answer = edit('44');
  press(0);
  for (const sent of [1, 3]) {
    await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(sent));
    await isOpen('validation');
    press(0);
  }
  expect(await answer).toBe('44');
  expect(request.mock.calls.map(([, , body]) => body.IgnoreWarnings)).toEqual([false, true, false, true]);
});
