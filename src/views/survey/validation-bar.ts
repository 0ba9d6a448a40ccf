import { clock } from '../../lib/clock';
import { scrollPage } from '../../lib/scroll';
import { throttle } from '../../lib/throttle';
import { View } from '../../lib/view';
import { reportButton } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { committedSurvey } from './copies';
import type { QandAListView } from './question-list';
import type { QuestionView } from './question-view';
import type { SurveyView } from './survey';
import template from './validation-bar.tpl';

const SCROLL_PAUSE_MS = 250;
const ARROW_PAUSE_MS = 400;
/** Every key changes an answer, and hundreds of questions take their time to check. */
const CHECK_PAUSE_MS = 250;
/** Room above a question that the page has scrolled to. */
const MARGIN_PX = 10;
/** So near the top the bar shows in full. */
const TOP_PX = 100;

/** Leads from question to question as long as some answers are not accepted. */
export class ValidationBar extends View {
  isValidating = false;
  /** Only the row with the arrows stays on screen. */
  isCollapsed = false;
  errorCount = 0;
  /** The scroll position from which the bar's next change counts. */
  validationHeaderTogglePoint = 0;
  /** On the way up to this position the bar stays as it is. */
  validationHeaderIgnorePoint?: number;
  /** A missing answer is no error here; the call report asks for it in the end. */
  ignoreRequiredQuestions: boolean;
  failedValidationQandAList: QandAListView[] = [];
  #lastArrow = 0;
  readonly #answersChanged = throttle(() => this.refreshValidationState(), CHECK_PAUSE_MS);

  constructor(private readonly page: SurveyView) {
    super(document.createElement('nav'));
    this.ignoreRequiredQuestions = !page.options.ValidateRequiredQuestions;
    this.listenTo(
      EventDispatcher,
      'scroll',
      throttle(() => this.onScroll(scrollY), SCROLL_PAUSE_MS),
    );
  }

  /** Each question that is shown in the lists with errors, also those in order. */
  get failedQandAItemViews() {
    return this.failedValidationQandAList.flatMap(list => list.itemViews).filter(({ el }) => !el.hidden);
  }

  render() {
    this.el.className = this.isCollapsed ? 'validation collapsed' : 'validation';
    this.el.hidden = !this.isValidating;
    this.page.el.classList.toggle('validating', this.isValidating);
    this.draw(template(this));
  }

  /** Extra tasks that nobody has begun may be skipped, so nothing is missing there. */
  startWithRequired() {
    const { model, listViews } = this.page;
    const isBegun = (list: QandAListView) =>
      !list.options.IsIncremental || committedSurvey(model, list.model)?.HasAnsweredQuestions();
    const failed = listViews.filter(list => isBegun(list) && !list.validateItems(false));
    if (failed.length) this.startValidating(failed);
  }

  startValidating(failed: QandAListView[]) {
    for (const list of this.failedValidationQandAList) this.stopListening(list.model.get('QandA'));
    this.failedValidationQandAList = failed;
    this.isValidating = true;
    this.page.stickyHeader?.hideHeader();
    for (const list of failed) this.listenTo(list.model.get('QandA'), 'branchingChanged', this.#answersChanged);
    this.refreshValidationState();
    this.moveFirstError();
  }

  /** Dims what is in order, and ends once everything is. */
  refreshValidationState() {
    if (!this.isValidating) return;
    const failed = new Set(this.failedQandAItemViews);
    this.errorCount = 0;
    for (const item of this.page.itemViews) {
      if (!failed.has(item) || this.#isValid(item)) item.showOverlay();
      else {
        item.hideOverlay();
        this.errorCount += 1;
      }
    }
    if (this.errorCount) this.render();
    else this.stopValidating();
  }

  readonly #isValid = (item: QuestionView) => item.validate(this.ignoreRequiredQuestions);

  stopValidating() {
    const { stickyHeader, itemViews } = this.page;
    reportButton('Survey', 'Stop Validating');
    this.isValidating = false;
    this.ignoreRequiredQuestions = true;
    this.render();
    if (stickyHeader) stickyHeader.headerTogglePoint = scrollY;
    stickyHeader?.showHeader();
    for (const item of itemViews) item.hideOverlay();
    for (const list of this.failedValidationQandAList) this.stopListening(list.model.get('QandA'));
  }

  moveFirstError() {
    const item = this.failedQandAItemViews.find(each => !this.#isValid(each));
    if (item) void scrollPage(this.page.options.EditedByOther ? 0 : this.page.positionOf(item) + MARGIN_PX);
  }

  /** The next question above the present place, from the top the last one. */
  movePrevError() {
    const places = this.#places();
    const last = places.length - 1;
    const found = scrollY === 0 ? -1 : places.findLastIndex(place => place + MARGIN_PX < scrollY - 1); // it is rounded
    this.#moveFrom(found < 0 ? last : found, -1);
  }

  /** The next question below the present place, from the end the first one. */
  moveNextError() {
    const isAtEnd = Math.ceil(scrollY + innerHeight) >= document.documentElement.scrollHeight;
    const found = isAtEnd ? -1 : this.#places().findIndex(place => place - MARGIN_PX > scrollY);
    this.#moveFrom(Math.max(0, found), 1);
  }

  get #rowHeight() {
    return this.el.offsetHeight / 2;
  }

  #places() {
    const hidden = this.isCollapsed ? this.#rowHeight : 0;
    return this.failedQandAItemViews.map(item => this.page.positionOf(item) + hidden);
  }

  #moveFrom(start: number, step: 1 | -1) {
    const now = clock.now().getTime();
    if (now - this.#lastArrow < ARROW_PAUSE_MS) return;
    this.#lastArrow = now;
    const items = this.failedQandAItemViews;
    const order = items.map((_, index) => (start + step * index + items.length) % items.length);
    const index = order.find(each => !this.#isValid(items[each]));
    if (index !== undefined) this.#moveTo(items[index], index === 0);
  }

  /** The bar gives a row's height away, except over the first question. */
  #moveTo(item: QuestionView, isFirst: boolean) {
    const place = this.page.positionOf(item) + MARGIN_PX;
    const target = isFirst ? place : place + this.#rowHeight;
    if (!isFirst) {
      this.#collapse(true);
      if (target < scrollY) this.validationHeaderIgnorePoint = target + 1;
    }
    void scrollPage(target);
  }

  #collapse(isCollapsed: boolean) {
    if (this.isCollapsed === isCollapsed) return;
    this.isCollapsed = isCollapsed;
    this.render();
  }

  onScroll(y: number) {
    if (this.validationHeaderIgnorePoint !== undefined) {
      if (y > this.validationHeaderIgnorePoint) return;
      this.validationHeaderTogglePoint = this.validationHeaderIgnorePoint;
      this.validationHeaderIgnorePoint = undefined;
    }
    if (y < TOP_PX) return this.#collapse(false);
    const turn = this.validationHeaderTogglePoint;
    if (this.isCollapsed ? turn < y : turn > y) this.validationHeaderTogglePoint = y;
    else if (Math.abs(turn - y) > MARGIN_PX) this.#collapse(!this.isCollapsed);
  }
}
