import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import type { CallReportModel } from '../../models/callreport';
import { QuestionType } from '../../models/question-definition';
import { SurveyModel } from '../../models/survey';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { reportErrorEx } from '../../services/error-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { getCameraPhoto } from '../../services/photos';
import { displayServerError } from '../../services/server-errors';
import { choosePhoto, findNewPhotos, keepShownForLater, toSurveyKey } from './new-photos';
import { sendPhotos } from './send-photos';
import { find, showQuestions, textOf, type } from './testing-questions';

vi.mock('../../device/platform', { spy: true });
vi.mock('../../device/network', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../services/photos', { spy: true });
vi.mock('../../services/server-errors', { spy: true });
vi.mock('../../services/app-action-log', { spy: true });
vi.mock('../../services/error-log', { spy: true });

const PHOTO = { QuestionType: QuestionType.Photo, DefaultMaxImageDimension: 1600 };
const path = (no: number) => `file:///QandAPhoto/${no}.jpg`;
const run = { postbackurl: '/photoanswer/884', place: 'SurveyView_UploadPhoto' } as const;
const tell = vi.fn<typeof MessageBox.tell>();

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set('Features', { AppAction_LoggingLevel: 0 });
  Object.assign(application, { AppModel });
  vi.mocked(isApp).mockReturnValue(true);
  vi.mocked(reportErrorEx).mockReturnValue();
  vi.mocked(displayServerError).mockResolvedValue(true);
  vi.spyOn(MessageBox, 'tell').mockImplementation(tell);
});
afterEach(() => vi.resetAllMocks());

/** Photo questions 1, 2, ..., each with a new photo. */
async function takePhotos(count: number) {
  const list = await showQuestions(Array(count).fill(PHOTO));
  for (const item of list.itemViews) {
    EventDispatcher.trigger('photo_captured', path(item.sequenceNo), `cq_${item.id}`, {});
  }
  return list;
}

test.each([
  [undefined, 1600],
  [0, -1],
  [800, 800],
])('a largest size of %s asks the camera for %s', async (MaxValueOrLen, asked) => {
  const { itemViews } = await showQuestions([{ ...PHOTO, MaxValueOrLen }]);
  vi.mocked(getCameraPhoto).mockResolvedValue(undefined);
  find(itemViews[0], '[id^=cq_]').click();
  expect(vi.mocked(getCameraPhoto).mock.lastCall?.slice(0, 2)).toEqual(['cq_1_884', asked]);
});

test('a photo answers the question that asked for it, and goes with everything about it', async () => {
  const cleared = vi.fn();
  EventDispatcher.once('PhotoAnswerCleared', cleared);
  const { itemViews, model } = await showQuestions([PHOTO, PHOTO]);
  const [first, second] = itemViews;
  type(find(second, '.field input'), 'Cold shelf');
  expect([second.validate(), second.errors[0]]).toEqual([false, expect.stringContaining('if a caption is added')]);
  EventDispatcher.trigger('photo_captured', path(1), `gq_${second.id}`, {});
  expect([textOf(first), textOf(second), second.validate()]).toEqual(['', path(1), true]);
  expect(findNewPhotos(model).map(photo => photo.photoAnswerIdentifier)).toEqual(['2_884']);

  second.clear();
  const { IsPhotoLocal, IsPhotoDirty, AnswerPhotoCaption } = second.answerModel.attributes;
  expect([textOf(second), AnswerPhotoCaption, IsPhotoLocal, IsPhotoDirty]).toEqual(['', '', false, false]);
  expect([findNewPhotos(model), cleared.mock.calls.length]).toEqual([[], 1]);
});

test('an incremental survey has a name without its bar', () => {
  expect(toSurveyKey({ id: '12|34' } as never)).toBe('12-34');
});

test('a device sends the last photo first, tells all failures at once, and keeps what failed', async () => {
  const { model } = await takePhotos(3);
  vi.mocked(uploadPhoto)
    .mockResolvedValueOnce({ photoNo: 73 })
    .mockRejectedValueOnce(new PhotoUploadFailure(200, '', '', { ErrorMessage: 'Too dark' }))
    .mockRejectedValueOnce(new PhotoUploadFailure(200, '', ''));
  expect(await sendPhotos(findNewPhotos(model), run)).toBe(false);
  expect(vi.mocked(uploadPhoto).mock.calls.map(([{ loadingMessage }]) => loadingMessage)).toEqual([
    'Photos to upload: 3',
    'Photos to upload: 2',
    'Photos to upload: 1',
  ]);
  const text = 'Photo upload failed for question';
  expect(tell.mock.calls).toEqual([['Error', `${text} 2.: Too dark<br>${text} 1.`]]);
  expect(findNewPhotos(model).map(photo => photo.sequenceNo)).toEqual([1, 2]);
});

test('a lost connection ends the run when the page has an answer to it', async () => {
  const { model, itemViews } = await takePhotos(2);
  vi.mocked(hasInternetConnection).mockReturnValue(false);
  const failure = Object.assign(new PhotoUploadFailure(0, '', ''), { details: '\nError Code: 3' });
  vi.mocked(uploadPhoto).mockRejectedValue(failure);
  const offer = vi.fn();
  application.CheckServerErrorForOfflineOption = offer;
  const report = {} as CallReportModel;
  expect(await sendPhotos(findNewPhotos(model), { ...run, model: report })).toBe(false);
  const data = 'SurveyQuestionNo: 2\nError Code: 3';
  expect(offer.mock.calls).toEqual([[expect.objectContaining({ data, model: report })]]);
  const pending = itemViews.map(({ qandaModel }) => qandaModel?.get('PhotoUploadPending') === true);
  expect(pending).toEqual([false, true]);
  expect(tell).not.toHaveBeenCalled();
});

test('offline, a photo waits for its upload as long as its question is asked', async () => {
  const { model } = await takePhotos(2);
  const [first, second] = model.get('QandA').models;
  const waiting = () => {
    keepShownForLater(model);
    return [first, second].map(entry => entry.get('PhotoUploadPending') === true);
  };
  expect(waiting()).toEqual([true, true]);
  second.set('IsEnabled', false);
  expect(waiting()).toEqual([true, false]);
});

test('a browser keeps the file of a question that is not asked for now, also when the survey is opened again', async () => {
  vi.mocked(isApp).mockReturnValue(false);
  const { model, itemViews } = await showQuestions([PHOTO]);
  choosePhoto(itemViews[0].answerModel, new File(['x'], 'x.jpg'), 'x.jpg');
  itemViews[0].qandaModel?.set('IsEnabled', false);
  expect(findNewPhotos(model)).toEqual([]);
  const opened = new SurveyModel({ StoreJobNo: 884, QandA: model.get('QandA').clone() });
  opened.get('QandA').models[0].set('IsEnabled', true);
  expect(findNewPhotos(opened)).toHaveLength(1);
});

test.each([
  ['the web service refuses a photo', new PhotoUploadFailure(200, '', '', { ErrorMessage: 'Full' }), 1, 0],
  ['a request fails', new FailedResponse(500, '', ''), 0, 1],
])('a browser stops when %s', async (_, failure, told, displayed) => {
  vi.mocked(isApp).mockReturnValue(false);
  const { model, itemViews } = await showQuestions([PHOTO, PHOTO]);
  for (const { answerModel } of itemViews) {
    answerModel.chosenPhoto = { file: new File(['x'], 'x.jpg'), formerText: '' };
  }
  vi.mocked(uploadPhoto).mockRejectedValue(failure);
  expect(await sendPhotos(findNewPhotos(model), run)).toBe(false);
  expect([uploadPhoto, tell, displayServerError].map(called => vi.mocked(called).mock.calls.length)).toEqual([
    1,
    told,
    displayed,
  ]);
});
