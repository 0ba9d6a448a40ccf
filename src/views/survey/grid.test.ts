import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import { AppModel } from '../../models/app';
import { QuestionType } from '../../models/question-definition';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { pages } from '../../services/screen';
import { PageView } from '../common/page';
import { leaveFor } from '../common/testing';
import type { GridQuestionListItemView } from './grid-question';
import type { GridRowView } from './grid-row';
import { findNewPhotos } from './new-photos';
import { find, options, type Sample, showQuestions, textOf, type } from './testing-questions';

vi.mock('../../device/network', { spy: true });
vi.mock('../../device/platform', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../services/app-action-log', { spy: true });
vi.mock('../../services/error-log', { spy: true });

/** Where the rows are opened. */
class Survey extends PageView {
  isValidating = true;
  refreshValidationState = vi.fn();
  onNavigate = vi.fn(() => true);
  render() {}
}
let survey: Survey;

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set({ OnlineState: true, Features: { AppAction_LoggingLevel: 0 } });
  const changePage = pages.changePage.bind(pages);
  const shell = { changePage };
  Object.defineProperty(shell, 'currentPageView', { get: () => pages.currentPageView });
  Object.assign(application, { AppModel, VUVeruda: shell });
  survey = new Survey();
  pages.changePage(survey);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.resetAllMocks();
});

const QUESTIONS = [
  { QuestionType: QuestionType.Text, IsRequired: true, MaxValueOrLen: 8 },
  { QuestionType: QuestionType.Text, MaxValueOrLen: 3 },
  { QuestionType: QuestionType.Photo },
];
/** The second column is there while the first one's option is chosen. */
const BRANCHING = [1, 2, 3].map(Key => ({ Key, Value: { Active: Key !== 2, EnabledByOthers: Key === 2 } }));
const CELLS = [1, 2, 3].map(GridQuestionColumnNo => ({
  GridQuestionColumnNo,
  AnswerText: '',
  AnswerOptions: options('Low').map(option => ({ ...option, ActivatedQuestionNos: [2] })),
}));
const GRID: Sample = {
  QuestionType: QuestionType.DynamicGrid,
  GridDynamicMinRows: 2,
  GridQuestionColumns: QUESTIONS.map((Question, index) => ({
    GridQuestionColumnNo: index + 1,
    SequenceNo: index + 1,
    Required: index === 0,
    UniqueAnswer: index === 0,
    Question,
  })),
  answer: { GridAnswerRows: [], GridDynamicBlankAnswers: CELLS, GridDynamicBranchingInfo: BRANCHING },
};

async function showGrid(rowCount: number) {
  const list = await showQuestions([GRID]);
  survey.el.append(list.el);
  const grid = list.itemViews[0] as GridQuestionListItemView;
  for (let i = 0; i < rowCount; i++) find(grid, '.add').click();
  return { grid, model: list.model };
}
const rowsOf = ({ el }: GridQuestionListItemView) =>
  [...el.querySelectorAll('.row')].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
const deleteButtons = ({ el }: GridQuestionListItemView) => [
  ...el.querySelectorAll<HTMLButtonElement>('[aria-label^=Delete]'),
];

function openRow(grid: GridQuestionListItemView, index = 0) {
  grid.el.querySelectorAll<HTMLElement>('.row')[index].click();
  return pages.currentPageView as GridRowView;
}

test('rows are added and deleted down to the least number, and count on from 1', async () => {
  const changed = vi.fn();
  EventDispatcher.on('griddynamic_rowschanged', changed, survey);
  const confirm = vi.spyOn(MessageBox, 'confirm').mockResolvedValue(true);
  const { grid } = await showGrid(3);
  deleteButtons(grid)[1].click();
  await expect.poll(() => rowsOf(grid)).toEqual(['1 0 / 2', '2 0 / 2']);
  expect(confirm.mock.lastCall?.[1]).toContain('Row 2');
  expect([grid.rows.map(row => row.PK), deleteButtons(grid).map(button => button.disabled)]).toEqual([
    [0, 2],
    [true, true],
  ]);
  expect(changed).toHaveBeenCalledTimes(4);
  EventDispatcher.off(undefined, undefined, survey);
});

test('a row is answered on its own page, which keeps what was typed and returns to the survey', async () => {
  const { grid } = await showGrid(1);
  const page = openRow(grid);
  const [first, second] = page.itemViews;
  expect([second.el.hidden, survey.el.hidden]).toEqual([true, true]);
  first.answerModel.get('AnswerOptions')[0].IsSelected = true;
  type(find(first, 'input'), 'Oat milk');
  expect(second.el.hidden).toBe(false);
  type(find(second, 'input'), 'far too long');
  await page.validateAndClose();
  expect([pages.currentPageView, second.errors.length]).toEqual([page, 1]);

  expect(page.onNavigate('calendar')).toBe(false);
  expect([pages.currentPageView, survey.el.hidden, survey.preventRemoval, page.el.isConnected]).toEqual([
    survey,
    false,
    false,
    false,
  ]);
  expect(rowsOf(grid)).toEqual(['1. Oat milk 2 / 3']);
  expect([grid.validate(true), survey.refreshValidationState.mock.calls.length]).toEqual([false, 1]);
});

test('a refused request leads on from the row when the survey agrees', async () => {
  const { grid } = await showGrid(1);
  expect(openRow(grid).onNavigate('unauthorized')).toBe(true);
  survey.onNavigate.mockReturnValue(false);
  expect(openRow(grid).onNavigate('outdated')).toBe(false);
});

async function takeCellPhoto(page: GridRowView) {
  const photo = page.itemViews[2];
  EventDispatcher.trigger('photo_captured', 'file:///QandAPhoto/1.jpg', `cq_${photo.id}`, {});
  return photo.answerModel;
}

test("a cell's photo is sent on Close, again after a failure, and waits while offline", async () => {
  vi.mocked(isApp).mockReturnValue(true);
  vi.mocked(hasInternetConnection).mockReturnValue(true);
  const tell = vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
  const { grid, model } = await showGrid(2);
  const page = openRow(grid, 1);
  const cell = await takeCellPhoto(page);
  vi.mocked(uploadPhoto).mockRejectedValueOnce(new PhotoUploadFailure(200, '', '', { ErrorMessage: 'Too <dark>' }));
  await page.validateAndClose();
  expect(tell.mock.lastCall?.[1]).toBe('Photo upload failed for question 3.: Too &lt;dark&gt;');
  expect(pages.currentPageView).toBe(page);

  vi.mocked(uploadPhoto).mockImplementationOnce(async () => {
    expect(leaveFor('callreport/12/7')).toBe(false);
    return { photoNo: 55 };
  });
  await page.validateAndClose();
  expect(vi.mocked(uploadPhoto).mock.lastCall?.[0]).toMatchObject({
    photoAnswerIdentifier: '1_1_3_884',
    answeredAs: 3,
    loadingMessage: 'Photos to upload: 1',
  });
  expect([pages.currentPageView, cell.get('AnswerPhotoNo'), findNewPhotos(model)]).toEqual([survey, 55, []]);

  AppModel.set('OnlineState', false);
  const offline = openRow(grid, 0);
  const waiting = await takeCellPhoto(offline);
  await offline.validateAndClose();
  expect([pages.currentPageView, waiting.get('PhotoAnswerIdentifier')]).toEqual([survey, '1_0_3_884']);
  expect([waiting.get('PhotoUploadPending'), grid.qandaModel?.get('PhotoUploadPending')]).toEqual([true, true]);
});

test('a lost connection keeps nobody in a row, and its photo is left to the survey', async () => {
  vi.mocked(isApp).mockReturnValue(true);
  vi.mocked(hasInternetConnection).mockReturnValue(false);
  vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
  vi.mocked(uploadPhoto).mockRejectedValueOnce(new PhotoUploadFailure(0, '', ''));
  const { grid, model } = await showGrid(1);
  const page = openRow(grid);
  await takeCellPhoto(page);
  await page.validateAndClose();
  expect([pages.currentPageView, findNewPhotos(model).length]).toEqual([survey, 1]);
});

test('a photo that comes back after a restart finds its cell', async () => {
  const { grid } = await showGrid(2);
  const options = { fromRestore: true, photoAnswerIdentifier: '1_1_3_884' };
  EventDispatcher.trigger('photo_captured', 'file:///QandAPhoto/1.jpg', 'cq_3_grid_884', options);
  expect(grid.rows.map(row => row.Answers.at(2)?.get('AnswerText'))).toEqual(['', 'file:///QandAPhoto/1.jpg']);
});

test("a file that a browser has not sent goes with the row's page", async () => {
  const { grid } = await showGrid(1);
  const page = openRow(grid);
  const item = page.itemViews[2];
  const files = new DataTransfer();
  files.items.add(new File(['x'], 'shelf.png', { type: 'image/png' }));
  const field = find(item, 'input[type=file]');
  field.files = files.files;
  field.dispatchEvent(new Event('change'));
  expect(textOf(item)).toContain('shelf.png');
  page.close();
  expect(textOf(item)).toBe('');
});
