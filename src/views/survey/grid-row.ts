import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import type { GridRow } from '../../models/answer';
import { application, type FramedPage } from '../../services/application';
import { decorateExternalHyperlinks } from '../../services/links';
import { pages } from '../../services/screen';
import { isRefusalPage } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { whileSaving } from '../common/while-saving';
import template from './grid-row.tpl';
import { dropChosenPhoto, findNewPhotosOfRow, isPhoto, keepForLater } from './new-photos';
import { QandAListItemView } from './question-item';
import { moveByEnter } from './question-keys';
import { reportPhotos, sendPhotos } from './send-photos';

interface GridRowOptions {
  GridRow: GridRow;
  /** The page's title. */
  RowLabel: string;
  /** Told whether a photo waits for the way back online. */
  OnClose(photoPending: boolean): void;
  SurveyQuestionNo: number;
  PJQNo: string;
  PhotoPostbackURL: string;
  Disabled?: boolean;
  /** The row can only be looked at. */
  HideDoneButton?: boolean;
}

/** The survey, which is checking its answers or not. */
interface SurveyPage extends FramedPage {
  isValidating?: boolean;
  refreshValidationState?(): void;
}

/** One row of a grid, its columns as questions under each other. It covers the survey and has no address of its own. */
export class GridRowView extends PageView {
  override headerConfig = { show: false, menuBtn: false };
  override panelDisabled = true;
  readonly list = document.createElement('ol');
  readonly itemViews: readonly QandAListItemView[];
  #survey?: SurveyPage;
  #scrollY = 0;
  #photoPending = false;

  constructor(readonly options: GridRowOptions) {
    super();
    this.list.className = 'questions';
    this.itemViews = this.#createItems();
    this.list.append(...this.itemViews.map(({ el }) => el));
    decorateExternalHyperlinks(this.list);
    moveByEnter(this.list, () => this.itemViews);
    // The grid itself hears of a changed cell first, and finds out what the row shows.
    this.listenTo(options.GridRow.Answers, 'change', this.branchingChanged);
  }

  #createItems() {
    const { GridRow, SurveyQuestionNo, PJQNo, Disabled } = this.options;
    return GridRow.QuestionColumns.flatMap(({ GridQuestionColumnNo, SequenceNo, Required, UniqueAnswer, Question }) => {
      const AnswerModel = GridRow.Answers.get(GridQuestionColumnNo);
      if (!AnswerModel) return [];
      const item = new QandAListItemView({
        QuestionModel: Question,
        AnswerModel,
        SequenceNo,
        IsRequired: GridRow.GridQuestionRow.Required && Required,
        IsUnique: UniqueAnswer,
        SurveyQuestionNo,
        PJQNo,
        Disabled,
      });
      return this.own(item);
    });
  }

  show() {
    const { VUVeruda } = application;
    this.#survey = VUVeruda.currentPageView;
    if (this.#survey) this.#survey.preventRemoval = true;
    this.#scrollY = window.scrollY;
    VUVeruda.changePage(this);
  }

  render() {
    this.draw(template(this));
    for (const item of this.itemViews) item.render();
    this.branchingChanged();
  }

  /** A column that no other column opens is always there. */
  branchingChanged() {
    const columns = new Map(this.options.GridRow.BranchingInfo.map(({ Key, Value }) => [Key, Value]));
    for (const { el, answerModel } of this.itemViews) {
      const column = columns.get(answerModel.get('GridQuestionColumnNo'));
      el.hidden = Boolean(column && !column.Active && column.EnabledByOthers);
    }
  }

  async validateAndClose() {
    const results = this.itemViews.map(item => item.validate(true));
    if (results.every(Boolean) && (await whileSaving(this, () => this.#takeCareOfPhotos()))) this.close();
  }

  /** True when none is left that could still be sent from here. */
  async #takeCareOfPhotos() {
    const { GridRow, SurveyQuestionNo: surveyQuestionNo, PJQNo, PhotoPostbackURL: postbackurl } = this.options;
    const photos = findNewPhotosOfRow(GridRow, { surveyQuestionNo, PJQNo });
    if (connection.isOnline()) {
      if (!isApp() && GridRow.Answers.models.some(isPhoto)) reportPhotos('Grid Row');
      const whatHappened = 'An error occurred while uploading a grid photo to the webserver.';
      const areSent = await sendPhotos(photos, { postbackurl, place: 'GridRowView_UploadPhoto', whatHappened });
      // Without a connection they are left to the survey's Done: an iPhone has no other way back than Close.
      return areSent || (isApp() && !hasInternetConnection());
    }
    if (isApp()) for (const photo of photos) keepForLater(photo);
    this.#photoPending = isApp() && photos.length > 0;
    return true;
  }

  /** Back to where the user was in the survey. What was typed stays; a file that a browser has not sent can't. */
  close() {
    const survey = this.#survey;
    if (!survey || pages.currentPageView !== this) return;
    for (const { answerModel } of this.itemViews) dropChosenPhoto(answerModel);
    this.options.OnClose(this.#photoPending);
    survey.preventRemoval = false;
    pages.once('changed', () => {
      scrollTo(0, this.#scrollY);
      if (survey.isValidating) survey.refreshValidationState?.();
    });
    application.VUVeruda.changePage(survey, true);
  }

  /** Given up with the whole visit, it takes the survey along. */
  override remove() {
    super.remove();
    if (this.#survey?.preventRemoval) this.#survey.remove();
  }

  /** Whatever leads away from here leads back to the survey, which then decides about a page that tells a refusal. */
  onNavigate(fragment: string) {
    this.close();
    return isRefusalPage(fragment) && this.#survey?.onNavigate?.(fragment) !== false;
  }
}
