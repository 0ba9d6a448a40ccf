import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { DataRecord } from '../../lib/record';
import { AppModel } from '../../models/app';
import type { ValidationMessage } from '../../models/validation-message';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { VarnBaseDialog } from '../../services/dialog';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { validate } from './validation-dialog';

vi.mock('../../services/web-service', { spy: true });

class Parent extends VarnBaseDialog {
  readonly id = 'parent';
  render() {}
}

let parentPopup: Parent;

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set('OnlineState', true, { silent: true });
  parentPopup = new Parent();
  parentPopup.show();
  vi.mocked(callService).mockImplementation(async (_method, _path, options) => ({
    Collection: [
      { JustificationReasonNo: 3, Description: `For ${options?.query?.justificationType}`, RequiresExplanation: true },
    ],
  }));
});
afterEach(() => parentPopup.finish());

const error = { IsError: true, IsWarning: false, Message: 'Too <b>late</b>' };
const warning = { IsError: false, IsWarning: true, Message: 'Early' };
const requirement = (JustificationType: string, IsWarning = false): ValidationMessage => ({
  IsError: false,
  IsWarning,
  Message: JustificationType,
  IsJustificationRequirement: true,
  JustificationType,
});

const shownText = () =>
  [...(popups.open?.el.querySelectorAll('h1, li, option, button') ?? [])]
    .map(({ textContent }) => textContent?.trim())
    .join(' ');
const button = (name: string) =>
  [...(popups.open?.el.querySelectorAll('button') ?? [])].find(({ textContent }) => textContent?.trim() === name);

const shows = (text: string) => vi.waitFor(() => expect(shownText()).toContain(text));

function chooseReason() {
  const list = popups.open?.el.querySelector('select') as HTMLSelectElement;
  list.value = '3';
  list.dispatchEvent(new Event('change'));
}

test.each([
  ['errors alone, with no way on', [error, warning], 'Validation Errors Too late OK', 'OK', false],
  ['warnings to accept', [warning, requirement('A', true)], 'Validation Warnings Early A OK Cancel', 'OK', true],
  ['warnings to turn down', [warning], 'Validation Warnings Early OK Cancel', 'Cancel', false],
])('shows %s', async (_case, messages, text, press, isPassed) => {
  const answer = validate(messages, { record: new DataRecord(), parentPopup });
  expect(shownText()).toBe(text);
  button(press)?.click();
  expect(await answer).toBe(isPassed);
  expect(popups.open).toBe(parentPopup);
});

test('each required justification is given once, the last type first, and goes into the record', async () => {
  const record = new DataRecord({ TeamNo: 5, ParentTimeNo: 9, Justifications: [{ JustificationType: 'old' }] });
  const answer = validate([requirement('A'), requirement('B'), requirement('A')], { record, parentPopup });
  for (const type of ['B', 'A']) {
    await shows(`For ${type}`);
    expect(button('OK')?.disabled).toBe(true);
    chooseReason();
    button('OK')?.click();
  }
  expect(await answer).toBe(true);
  const given = { TeamNo: 5, ParentTimeNo: 9, JustificationReasonNo: 3 };
  expect(record.get('Justifications')).toEqual([
    { JustificationType: 'old' },
    { JustificationType: 'B', ...given },
    { JustificationType: 'A', ...given },
  ]);
});

test('a justification turned down leaves the record and brings the parent back', async () => {
  const record = new DataRecord();
  const answer = validate([requirement('A'), requirement('B')], { record, parentPopup });
  await shows('For B');
  chooseReason();
  button('OK')?.click();
  await shows('For A');
  button('Cancel')?.click();
  expect([await answer, record.toJSON(), popups.open]).toEqual([false, {}, parentPopup]);
});
