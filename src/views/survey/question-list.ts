import { html, render } from 'lit-html';
import { nextFrame } from '../../lib/next-frame';
import { View } from '../../lib/view';
import type { IncrementalSurveyModel } from '../../models/incremental-survey';
import type { QandAModel } from '../../models/question';
import type { SurveyModel } from '../../models/survey';
import { decorateExternalHyperlinks } from '../../services/links';
import { GridQuestionListItemView } from './grid-question';
import { toSurveyKey } from './new-photos';
import { QandAListItemView } from './question-item';
import { moveByEnter } from './question-keys';
import type { QuestionView } from './question-view';

interface QandAListOptions {
  /** Its questions are edited in place. */
  model: SurveyModel;
  el?: HTMLElement;
  Disabled?: boolean;
  IsIncremental?: boolean;
  /** Of the primary list: there are incremental ones beside it. */
  HasIncremental?: boolean;
  projectJobID?: string;
  projectJobDescription?: string;
}

/** More than a screen shows; hundreds would let the user wait for the page. */
const DRAWN_AT_ONCE = 15;

/** The questions of one survey, each shown while the answers to others call for it. */
export class QandAListView extends View {
  readonly model: SurveyModel;
  itemViews: QuestionView[] = [];
  #undrawn: QuestionView[] = [];

  constructor(readonly options: QandAListOptions) {
    super(options.el ?? document.createElement('ol'));
    this.model = options.model;
    this.el.classList.add('questions');
    decorateExternalHyperlinks(this.el);
    moveByEnter(this.el, () => this.itemViews);
    this.listenTo(this.model.get('QandA'), 'branchingChanged', this.branchingChanged);
  }

  render() {
    for (const item of this.itemViews) item.remove();
    this.itemViews = this.model
      .get('QandA')
      .models.map((entry, index) => this.own(this.#createItem(entry, index === 0)));
    this.#undrawn = [...this.itemViews];
    this.#drawNext(DRAWN_AT_ONCE);
    void nextFrame().then(() => this.#drawNext());
    render(html`${this.itemViews.map(({ el }) => el)}`, this.el);
    this.branchingChanged();
  }

  #drawNext(count = this.#undrawn.length) {
    for (const item of this.#undrawn.splice(0, count)) item.render();
  }

  /** Questions that were never on the screen have no height of their own yet, so every place below them is a guess. */
  async layOut() {
    this.#drawNext();
    if (this.el.classList.contains('whole')) return;
    this.el.classList.add('whole');
    await nextFrame(); // from then on the browser knows the heights
    this.el.classList.remove('whole');
  }

  override remove() {
    this.#undrawn = [];
    super.remove();
  }

  /** The first question stands below the name of its job, unless there is only one job. */
  #createItem(entry: QandAModel, isFirst: boolean) {
    const { HasIncremental = true, Disabled, IsIncremental } = this.options;
    const { Question, Answer, SequenceNo, SurveyQuestionNo, HeaderRtf, FooterRtf, IsRequired } =
      entry.attributes as QandAModel['attributes'] & Required<Pick<QandAModel['attributes'], 'Question' | 'Answer'>>;
    const options = {
      QuestionModel: Question,
      AnswerModel: Answer,
      QandAModel: entry,
      SequenceNo: SequenceNo ?? 0,
      SurveyQuestionNo: SurveyQuestionNo ?? 0,
      PJQNo: toSurveyKey(this.model),
      HeaderRtf,
      FooterRtf,
      Disabled,
      IsIncremental,
      IsHeaderSection: isFirst && HasIncremental,
      ...this.#job,
    };
    if (!Answer.isGrid()) return new QandAListItemView({ ...options, IsRequired });
    const PhotoPostbackURL = this.model.getpostbackurl();
    return new GridQuestionListItemView({ ...options, HideDoneButton: Disabled, PhotoPostbackURL });
  }

  get #job() {
    const { IsIncremental, projectJobID, projectJobDescription } = this.options;
    if (!IsIncremental) return { ProjectJobID: projectJobID, ProjectJobDescription: projectJobDescription };
    const { attributes } = this.model as IncrementalSurveyModel;
    return {
      ProjectJobID: attributes.IncrementalProjectJobID,
      ProjectJobDescription: attributes.IncrementalProjectJobDescription,
      IncrementalJobDuration: attributes.IncrementalJobDuration,
    };
  }

  /** Runs with every key that is typed, so it touches only what comes or goes. */
  branchingChanged() {
    for (const { el, qandaModel } of this.itemViews) {
      const isHidden = qandaModel?.get('IsEnabled') !== true;
      if (el.hidden !== isHidden) el.hidden = isHidden;
    }
  }

  /** Every question shows its own messages; true when there are none. */
  validateItems(ignoreMissingRequiredAnswers?: boolean): boolean {
    const results = this.itemViews.map(item => item.validate(ignoreMissingRequiredAnswers));
    return results.every(Boolean);
  }
}
