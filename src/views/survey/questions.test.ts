import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { AppModel } from '../../models/app';
import { QuestionType } from '../../models/question-definition';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { showDatePicker, showTimePicker } from '../../services/pickers';
import { find, options, type Sample, showQuestions, textOf, type } from './testing-questions';

vi.mock('../../services/pickers', { spy: true });
vi.mock('../../services/app-action-log', { spy: true });

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => void Object.assign(application, { AppModel }));
afterEach(() => {
  document.documentElement.lang = 'en';
});

const showOne = async (sample: Sample) => (await showQuestions([sample])).itemViews[0];
const errorsOf = ({ el }: { el: HTMLElement }) => el.querySelector('[id^=errors]')?.textContent?.trim();
const answerOf = ({ answerModel }: Awaited<ReturnType<typeof showOne>>) => answerModel.attributes;

test('choices write their texts in the order of the question, and a tap never clears a radio button', async () => {
  const choices = { AnswerOptions: options('Leaflets', 'Wobblers', 'Strips') };
  const checklist = await showOne({ QuestionType: QuestionType.Checklist, answer: choices });
  const boxes = checklist.el.querySelectorAll('input');
  for (const index of [2, 0, 1, 0]) boxes[index].click();
  expect(textOf(checklist)).toBe('Wobblers, Strips');

  const buttons = await showOne({ QuestionType: QuestionType.ChoiceButtons, answer: choices });
  const radios = buttons.el.querySelectorAll('input');
  for (const index of [2, 1, 1]) radios[index].click();
  expect([textOf(buttons), [...radios].map(radio => radio.checked)]).toEqual(['Wobblers', [false, true, false]]);
  find(buttons, '[aria-label=Clear]').click();
  expect([textOf(buttons), buttons.el.querySelector(':checked')]).toEqual(['', null]);

  const dropDown = await showOne({ QuestionType: QuestionType.ChoiceList, answer: choices });
  const field = find<HTMLSelectElement>(dropDown, 'select');
  await userEvent.selectOptions(field, 'Strips');
  expect(textOf(dropDown)).toBe('Strips');
  field.selectedIndex = 0;
  field.dispatchEvent(new Event('change'));
  expect([textOf(dropDown), answerOf(dropDown).AnswerOptions?.some(option => option.IsSelected)]).toEqual(['', false]);
});

test('No is an answer to a required question, nothing is none', async () => {
  const item = await showOne({ QuestionType: QuestionType.YesNo, IsRequired: true });
  expect([item.validate(true), item.validate(false), errorsOf(item)]).toEqual([
    true,
    false,
    'This question requires an answer',
  ]);
  item.el.querySelectorAll('input')[1].click();
  expect([textOf(item), answerOf(item).AnswerTrue, item.validate(false), errorsOf(item)]).toEqual([
    'No',
    false,
    true,
    '',
  ]);
});

test.each([
  ['en', '12.5', '12.5', '12.50', true],
  ['fr', '12,5', '12.5', '12,50', true],
  ['en', '3', '3', '3.00', true],
  ['en', '3.456', '3.456', '3.456', false], // never shown rounded: the message would make no sense
  ['en', 'a few', 'a few', 'a few', false],
  ['en', '100.01', '100.01', '100.01', false],
])('in %s a typed %s is kept as %s, and shown as %s only when left', async (language, typed, kept, shown, isValid) => {
  document.documentElement.lang = language;
  const item = await showOne({ QuestionType: QuestionType.Currency, DecimalPlaces: 2, MaxValueOrLen: 100 });
  const field = find(item, 'input');
  type(field, typed);
  expect([textOf(item), field.value]).toEqual([kept, typed]);
  field.blur();
  expect([field.value, item.validate()]).toEqual([shown, isValid]);
});

test('a date without its time, and a time without its date, are told', async () => {
  vi.mocked(showDatePicker).mockResolvedValue(new Date(2024, 6, 4));
  vi.mocked(showTimePicker).mockResolvedValue(new Date(2024, 0, 1, 9, 30));
  const item = await showOne({ QuestionType: QuestionType.DateTime });
  const [date, clearDate, time] = item.el.querySelectorAll<HTMLButtonElement>('.part button');
  date.click();
  await expect.poll(() => textOf(item)).toBe('2024-07-04 12:00');
  expect([time.textContent?.trim(), item.validate()]).toEqual(['', false]);
  expect(errorsOf(item)).toContain('specify a time');
  time.click();
  await expect.poll(() => textOf(item)).toBe('2024-07-04 09:30');
  expect([time.textContent?.trim(), document.activeElement, item.validate()]).toEqual(['9:30 AM', time, true]);
  clearDate.click();
  expect([textOf(item), time.textContent?.trim(), item.validate()]).toEqual(['', '9:30 AM', false]);
  expect(errorsOf(item)).toContain('specify a date');
});

test('Enter leads from question to question, past hidden ones, and presses nothing', async () => {
  const list = await showQuestions(
    [
      { QuestionType: QuestionType.Text, answer: { AnswerOptions: options('Never') } },
      { QuestionType: QuestionType.Text },
      { QuestionType: QuestionType.DateTime },
      { QuestionType: QuestionType.LongText },
      { QuestionType: QuestionType.Text },
    ],
    [[1, 2]],
  );
  const [first, , date, long] = list.itemViews;
  await userEvent.type(find(first, 'input'), 'Tea{Enter}');
  const [day, time] = date.el.querySelectorAll('.picker');
  expect([textOf(first), document.activeElement]).toEqual(['Tea', day]);
  await userEvent.keyboard('{Enter}');
  expect(document.activeElement).toBe(time);
  await userEvent.keyboard('{Enter}a{Enter}b');
  expect([textOf(long), document.querySelector('dialog')]).toEqual(['a\nb', null]);
});

test('a key that is typed draws its own question only, and opens others by its number', async () => {
  const list = await showQuestions(
    [
      {
        QuestionType: QuestionType.Numeric,
        answer: { AnswerOptions: [{ QuestionOptionNo: 1, RangeMin: 10, RangeMax: 20 }] },
      },
      { QuestionType: QuestionType.Text, IsRequired: true },
      { QuestionType: QuestionType.Text },
    ],
    [[1, 2]],
  );
  const [number, target, other] = list.itemViews;
  const drawn = [target, other].map(item => vi.spyOn(item, 'render'));
  expect([target.el.hidden, list.validateItems(false)]).toEqual([true, true]);
  type(find(number, 'input'), '12');
  expect([target.el.hidden, list.validateItems(false)]).toEqual([false, false]);
  type(find(number, 'input'), '123');
  expect(target.el.hidden).toBe(true);
  expect(drawn.map(spy => spy.mock.calls.length)).toEqual([1, 0]); // once, for its message
});
