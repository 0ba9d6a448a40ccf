import { beforeAll, beforeEach, expect, test } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { DataRecord } from '../lib/record';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AnswerModel, type ColumnBranching } from './answer';
import { AppModel } from './app';
import { QandAModel } from './question';
import type { QuestionDefinition } from './question-definition';

const answerOf = (question: Partial<QuestionDefinition>, data: object = {}) =>
  new AnswerModel({ AnswerText: '', ...data }, { question: new DataRecord<QuestionDefinition>(question) });

const textsOf = (answer: AnswerModel) => answer.beforeUpdate().map(({ Message }) => Message);

beforeAll(() => loadLocalizedStrings('en'));

beforeEach(() => {
  AppModel.set({ Features: {}, SessionID: 'a/b' });
  connection.serviceRoot = 'https://host/svc/';
});

const RANGE = { QuestionType: 12, MinValueOrLen: 1, MaxValueOrLen: 10, DecimalPlaces: 2 } as const;
const MISSING = 'This question requires an answer';
const NOT_NUMERIC = 'Your answer must be numeric.';

test.each<[Partial<QuestionDefinition>, object, string[]]>([
  [{ QuestionType: 0, IsRequired: true }, {}, [MISSING]],
  [{ QuestionType: 0 }, { AnswerText: ' \t\n\u00a0' }, ['Text answers cannot contain only spaces or line breaks']],
  [{ QuestionType: 11, MaxValueOrLen: 5 }, { AnswerText: '12345' }, []],
  [{ QuestionType: 11, MaxValueOrLen: 5 }, { AnswerText: '123456' }, ['Your answer cannot exceed 5 characters.']],
  [{ QuestionType: 10, IsRequired: true }, { AnswerPhotoCaption: 'a' }, [MISSING]],
  [
    { QuestionType: 10 },
    { AnswerPhotoCaption: 'a', AnswerRepPhotoTags: [{ IsSelected: true }] },
    [
      'The photo file must be selected if a caption is added. The photo is not found or is corrupt, please load a valid photo.',
      'The photo file must be selected if phototags are added. The photo is not found or is corrupt, please load a valid photo.',
    ],
  ],
  [{ QuestionType: 10 }, { AnswerText: 'a.jpg', AnswerPhotoCaption: 'a' }, []],
  [{ QuestionType: 4, MaxValueOrLen: 1 }, { AnswerText: '2024-05-01' }, []],
])('question %j with %j is told %j', (question, data, texts) => {
  expect(textsOf(answerOf(question, data))).toEqual(texts);
});

test.each<[string, number | null, string[]]>([
  ['', null, []],
  ['abc', null, [NOT_NUMERIC]],
  ['1,5', null, [NOT_NUMERIC]],
  ['0x5', null, [NOT_NUMERIC]],
  ['1e999', null, [NOT_NUMERIC]],
  [' +1.50 ', 1.5, []],
  ['10', 10, []],
  ['10.01', 10.01, ["Your answer must be at least '1' and cannot exceed '10'."]],
  ['.5', 0.5, ["Your answer must be at least '1' and cannot exceed '10'."]],
  ['2.345', 2.345, ['Your answer cannot exceed 2 decimal places.']],
  ['2.', 2, []],
])('the number typed as "%s" is %s', (text, number, texts) => {
  const answer = answerOf(RANGE, { AnswerText: '7' });
  answer.set('AnswerText', text);
  expect([answer.get('AnswerNumber'), textsOf(answer)]).toEqual([number, texts]);
});

test('a number selects the options in whose range it lies, before anyone hears of the change', () => {
  const range = (RangeMin: number, RangeMax: number) => ({ RangeMin, RangeMax, IsSelected: false });
  const answer = answerOf({ QuestionType: 13 }, { AnswerOptions: [range(0, 5), range(5, 10)] });
  const heard: boolean[][] = [];
  answer.on('change', () => heard.push(answer.get('AnswerOptions').map(option => option.IsSelected)));
  for (const text of ['7', '5', '']) answer.set('AnswerText', text);
  expect(heard).toEqual([
    [false, true],
    [true, true],
    [false, false],
  ]);
});

test('a checklist reads in the order of its options', () => {
  const choices = ['A', 'B', 'C'].map(Choice => ({ Choice, IsSelected: Choice !== 'B' }));
  const answer = answerOf({ QuestionType: 8 }, { AnswerOptions: choices });
  answer.answerOptionsChanged();
  expect(answer.get('AnswerText')).toBe('A, C');
});

test('the firm may make a missing answer a warning; a hidden question misses none', () => {
  AppModel.set('Features', { Allow_Assignment_Completion_wo_Answers: '1' });
  const entry = new QandAModel({ Question: { QuestionType: 0, IsRequired: true }, Answer: { AnswerText: '' } });
  const answer = entry.get('Answer');
  expect(answer.beforeUpdate()).toEqual([
    { IsError: false, IsWarning: true, type: 'UnansweredRequiredQuestion', Message: MISSING },
  ]);
  expect([answer.beforeUpdate(true), answer.IsRequiredUnanswered()]).toEqual([[], true]);
  entry.set('IsEnabled', false);
  expect([answer.beforeUpdate(), answer.IsUnanswered(), answer.IsRequiredUnanswered()]).toEqual([[], false, false]);
});

/** A grid whose column 1 is always shown, the others while an option shows them. */
const COLUMNS = [1, 2, 3].map(no => ({
  GridQuestionColumnNo: no,
  UniqueAnswer: no === 1,
  Question: { QuestionType: no === 3 ? 12 : 0, IsRequired: true },
}));
const branching = (): ColumnBranching[] =>
  [1, 2, 3].map(Key => ({ Key, Value: { Active: false, EnabledByOthers: Key > 1 } }));
const row = (PK: number, texts: string[], Required = true) => ({
  PK,
  GridQuestionRow: { GridQuestionRowNo: PK, Required },
  QuestionColumns: COLUMNS,
  BranchingInfo: branching(),
  Answers: texts.map((AnswerText, index) => ({
    PK: 0,
    GridQuestionColumnNo: index + 1,
    AnswerText,
    AnswerOptions: [{ IsSelected: false, ActivatedQuestionNos: [index + 2, 99] }],
  })),
});
const gridOf = (rows: object[]) =>
  answerOf(
    { QuestionType: 16, GridQuestionColumns: COLUMNS as never },
    {
      GridAnswerRows: rows,
      GridDynamicBranchingInfo: branching(),
      GridDynamicBlankAnswers: [1, 2, 3].map(GridQuestionColumnNo => ({ GridQuestionColumnNo, AnswerText: '' })),
    },
  );

test('cells show the columns to their right, as long as they are shown themselves', () => {
  const grid = gridOf([row(1, ['', '', '']), row(2, ['', '', ''])]);
  const [first, second] = grid.rows;
  const choose = (column: number, isSelected: boolean) => {
    const cell = first.Answers.get(column) as AnswerModel;
    cell.get('AnswerOptions')[0].IsSelected = isSelected;
    cell.set('AnswerText', isSelected ? 'x' : '');
  };
  const shown = ({ BranchingInfo }: typeof first) => BranchingInfo.map(({ Value }) => Value.Active);
  choose(2, true);
  expect(shown(first)).toEqual([true, false, false]);
  choose(1, true);
  expect([shown(first), shown(second)]).toEqual([
    [true, true, true],
    [true, false, false],
  ]);
  choose(1, false);
  expect([shown(first), first.Answers.get(2)?.get('AnswerText')]).toEqual([[true, false, false], 'x']);
});

test('a row that tells nothing about its columns shows them all', () => {
  const grid = gridOf([{ ...row(1, ['x', '', 'x']), BranchingInfo: null }]);
  expect([grid.IsRequiredUnanswered(), grid.beforeUpdate(true).length]).toEqual([true, 1]); // "x" is no number
});

const ROWS_ALIKE = 'Rows 1, 3, 4 have the same answer for the first question.';
const CELLS_MISSING = 'This grid question contains one or more unanswered required questions';
const CELLS_WRONG = 'One or more grid question rows contain errors';

test.each<[string, object[], string[], boolean[]]>([
  ['complete', [row(1, ['x', '', ''])], [], [false, false]],
  ['missing', [row(1, ['', '', ''])], [CELLS_MISSING], [true, true]],
  ['missing in a row that may stay empty', [row(1, ['', '', ''], false)], [], [true, false]],
  ['wrong, though hidden', [row(1, ['x', '', 'abc'])], [CELLS_WRONG], [false, false]],
  ['alike', ['x', 'X', 'x', 'x'].map((text, no) => row(no, [text, '', ''])), [ROWS_ALIKE], [false, false]],
])('a grid tells what is %s', (_, rows, texts, unanswered) => {
  const grid = gridOf(rows);
  expect([textsOf(grid), [grid.IsUnanswered(), grid.IsRequiredUnanswered()]]).toEqual([texts, unanswered]);
});

test('an added row has a key of its own and blank cells, and tells its changes', () => {
  const grid = gridOf([row(0, ['a', '', '']), row(5, ['b', '', ''])]);
  const copy = grid.clone();
  let changes = 0;
  grid.on('change', () => changes++);
  grid.addNewDynamicRow();
  const added = grid.rows[2];
  added.Answers.get(1)?.set('AnswerText', 'c');
  expect(changes).toBe(2);
  expect([added.PK, added.GridQuestionRow]).toEqual([
    6,
    { GridQuestionRowNo: 6, Description: '', Required: true, SequenceNo: 0 },
  ]);
  expect(added.Answers.toJSON()).toEqual([
    { GridQuestionColumnNo: 1, GridDynamicRowID: 6, AnswerText: 'c' },
    { GridQuestionColumnNo: 2, GridDynamicRowID: 6, AnswerText: '' },
    { GridQuestionColumnNo: 3, GridDynamicRowID: 6, AnswerText: '' },
  ]);
  grid.addNewDynamicRow();
  expect(grid.rows[3].Answers.get(1)?.get('AnswerText')).toBe('');

  copy.rows[0].Answers.get(1)?.set('AnswerText', 'z');
  expect([copy.rows.length, grid.rows[0].Answers.get(1)?.get('AnswerText')]).toEqual([2, 'a']);
});

test('the address of a thumbnail holds the session, and never travels', () => {
  const { now } = clock;
  clock.now = () => new Date(5999);
  const answer = answerOf({ QuestionType: 10 }, { AnswerPhotoNo: 7 });
  const address = answer.getPhotoThumbnailUrl();
  clock.now = now;
  expect(address).toBe('https://host/svc/thumbnails/7?sessionID=a%2Fb&tmp=5');
  answer.set('PhotoThumbnailUrl', address);
  expect(answer.toJSON()).toEqual({ AnswerText: '', AnswerPhotoNo: 7 });
});
