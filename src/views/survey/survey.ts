import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { scrollPage } from '../../lib/scroll';
import { throttle } from '../../lib/throttle';
import type { KeptAnswer } from '../../models/appstate';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { EventDispatcher } from '../../services/event-dispatcher';
import type { PhotoCaptureOptions } from '../../services/photos';
import { pages } from '../../services/screen';
import { PageView } from '../common/page';
import { StickyHeaderView } from '../common/stickyheader';
import { copySurveys, tasksOfAssignment } from './copies';
import { isTooEarly, popupQWarningOpen } from './done';
import { mayLeave } from './guard';
import { AnswerKeeper, putBackAnswers } from './kept-answers';
import { closeMoreMenu } from './more-menu';
import { QandAListView } from './question-list';
import type { QuestionView } from './question-view';
import template from './survey.tpl';
import { ValidationBar } from './validation-bar';
import './survey.css';

export { getLoadData, getViewData } from './loading';

export interface SurveyViewOptions {
  model: CallReportModel;
  /** The user may see the questions of the visit itself. */
  QandAVisible?: boolean;
  Disabled?: boolean;
  /** Opens at the required questions that lack an answer. */
  ValidateRequiredQuestions?: boolean;
  /** Another user has the answers open. */
  EditedByOther?: boolean;
  EditorInfo?: unknown;
  /** Answers that a killed application has left. */
  keptAnswers?: KeptAnswer[];
}

/** How far the user has come need not follow every key. */
const PROGRESS_PAUSE_MS = 250;
/** Room above the question that a photo was taken for. */
const PHOTO_MARGIN_PX = 40;

/** The questions of an assignment and its extra tasks. What the user answers counts from Done on. */
export class SurveyView extends PageView {
  override headerConfig = {
    title:
      LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight']
        .Generic_xaml_SurveyControlTemplate_tblkQuestionText,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  override panelDisabled = true;
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  /** Leaving the page does not make the call report look edited when only answers were saved. */
  readonly OriginalCRModelChangedAfterFetch: boolean;
  readonly isLocked: boolean;
  readonly isEditedByOther: boolean;
  readonly hasQuestions: boolean;
  readonly disabled: boolean;
  /** The answers can be saved without ending the visit. */
  readonly saveOnlyAnswersAllowed: boolean;
  /** The extra tasks in order, the visit's own questions last. */
  readonly listViews: QandAListView[];
  readonly validation: ValidationBar;
  stickyHeader?: StickyHeaderView;
  /** Whoever leaves now loses nothing. */
  doneSaving = false;
  readonly #showProgress = throttle(() => this.update(), PROGRESS_PAUSE_MS);

  constructor(readonly options: SurveyViewOptions) {
    super();
    const { model, EditedByOther, EditorInfo } = options;
    this.model = model;
    this.sja = model.getSJAByID(model.get('OriginalSJA').id as number) as SJAModel; // the route has made sure of it
    this.OriginalCRModelChangedAfterFetch = model.changedAfterFetch;
    const survey = model.get('Survey');
    survey?.set({ EditedByOther, EditorInfo: EditorInfo as string }, { silent: true });

    this.isLocked = Boolean((model.get('QALocked') && !model.get('OverrideQALocked')) || EditedByOther);
    this.isEditedByOther = connection.isOnline() && EditedByOther === true;
    const isPrimaryHidden = !this.isEditedByOther && options.QandAVisible !== true;
    this.hasQuestions = !isPrimaryHidden || model.get('IncrementalQandAVisible') === true;
    this.disabled = this.isEditedByOther || !this.hasQuestions || Boolean(options.Disabled) || this.isLocked;
    this.saveOnlyAnswersAllowed = model.maySaveAnswersAlone(this.sja);

    for (const entry of survey?.get('QandA') ?? []) {
      entry.get('Answer').set('IsReadOnly', this.isLocked, { silent: true });
    }
    this.listViews = this.#createLists();
    this.own(new AnswerKeeper(this.listViews.map(list => list.model)));
    this.validation = this.own(new ValidationBar(this));
    this.#listen();
  }

  #createLists() {
    const { model, disabled: Disabled } = this;
    const { primary, tasks } = copySurveys(model);
    const lists = tasks.map(task => new QandAListView({ model: task, Disabled, IsIncremental: true }));
    if (primary) {
      const { Description, ID } = model.get('JobInfo') ?? {};
      const heading = { projectJobDescription: Description, projectJobID: ID };
      const HasIncremental = tasksOfAssignment(model).length > 0;
      lists.push(new QandAListView({ model: primary, Disabled, HasIncremental, ...heading }));
    }
    for (const list of lists) {
      const isPutBack = putBackAnswers(list.model, this.options.keptAnswers);
      if (isPutBack) this.#markEdited();
      this.own(list).render();
      this.listenTo(list.model, 'change', this.edited);
    }
    return lists;
  }

  #listen() {
    this.listenTo(EventDispatcher, 'window_resize griddynamic_rowschanged PhotoAnswerCleared', () =>
      this.refreshValidationState(),
    );
    this.listenTo(EventDispatcher, 'scroll', () => closeMoreMenu(this));
    this.listenTo(EventDispatcher, 'photo_captured', (_photo, _button, options) => this.#showRestoredPhoto(options));
    this.listenTo(pages, 'shown', page => {
      if (page !== this) return;
      this.stopListening(pages);
      this.#begin();
    });
  }

  #begin() {
    if (isTooEarly(this)) void popupQWarningOpen(this);
    if (this.options.ValidateRequiredQuestions) this.validation.startWithRequired();
  }

  render() {
    this.update();
    this.stickyHeader ??= this.own(
      new StickyHeaderView({ el: this.el.querySelector('.actions') as HTMLElement, parent: this.el }),
    );
    this.trigger('ListenToModel');
  }

  /** Draws the page's own parts; the questions draw themselves. */
  update() {
    this.draw(template(this));
  }

  get mayUnlock() {
    return this.isEditedByOther && UserModel.HasPermission('Survey_Allow_QandAEditLock');
  }

  get isValidating() {
    return this.validation.isValidating;
  }

  refreshValidationState() {
    this.validation.refreshValidationState();
  }

  /** Every question of the page, in the order in which the user sees them. */
  get itemViews() {
    return this.listViews.flatMap(list => list.itemViews);
  }

  surveyChangesPending() {
    return Boolean(this.model.get('Survey')?.hasPendingChanges());
  }

  /** An answer was given: it waits for Done. */
  edited() {
    this.doneSaving = false;
    this.#markEdited();
    void this.#showProgress();
  }

  /** In silence: the keeper has the answers, and a copy of the whole call report would hold up the typing. */
  #markEdited() {
    this.model.get('Survey')?.set({ IsQandADirty: true, changedAfterFetch: true }, { silent: true });
  }

  /** Counts from the first question, which stands a little below the top. */
  positionOf(item: QuestionView) {
    for (const list of this.listViews) void list.layOut();
    const first = this.itemViews.find(({ el }) => !el.hidden) ?? item;
    return item.el.getBoundingClientRect().top - first.el.getBoundingClientRect().top;
  }

  #showRestoredPhoto({ fromRestore, surveyQuestionNo }: PhotoCaptureOptions) {
    const item = this.itemViews.findLast(each => sameKey(each.surveyQuestionNo, surveyQuestionNo));
    if (fromRestore && item) void scrollPage(this.positionOf(item) + PHOTO_MARGIN_PX);
  }

  onNavigate() {
    return mayLeave(this);
  }
}
