import { connection } from '../lib/connection';
import type { Json } from '../lib/plain';
import { type Children, DataRecord } from '../lib/record';
import { type BranchingRule, QandACollection } from './question';
import type { SaveReply } from './save-reply';

export interface Survey extends SaveReply {
  StoreJobNo: number;
  QandA: QandACollection;
  BranchingInfo: BranchingRule[];
  /** Answers that the web service does not have yet; stored, since the survey may be left and opened offline. */
  IsQandADirty: boolean;
  /** The user changed an answer since the survey was loaded. */
  changedAfterFetch: boolean;
  /** Another user has the answers open. */
  EditedByOther: boolean;
  EditorInfo: string;
  IgnoreWarnings: boolean;
}

/** The questions of a store job with their answers. */
export class SurveyModel<A extends Survey = Survey> extends DataRecord<A> {
  static override readonly key: string = 'StoreJobNo';
  static override readonly path = 'surveys/';
  static override readonly children: Children = { QandA: QandACollection };

  /** Follows the questions that it is built with; whoever replaces them later sets the marks too. */
  constructor(...args: ConstructorParameters<typeof DataRecord<A>>) {
    super(...args);
    if (this.get('QandA')) this.listenTo(this.get('QandA'), 'change', this.childQAChanged);
  }

  protected override defaults() {
    return { IsQandADirty: false };
  }

  /** The questions learn which of them depend on others. */
  override parse(answer: object) {
    const values: Partial<Survey> = { ...answer };
    const { QandA, BranchingInfo: branchingInfo } = values;
    if (QandA && !(QandA instanceof QandACollection)) values.QandA = new QandACollection(QandA, { branchingInfo });
    return values as Partial<A>;
  }

  /** The web service may ask for more by now; answers that it does not have yet stay. */
  takeQuestions(asked: SaveReply['ResultingSurvey'], isAnswered = this.get('IsQandADirty')) {
    if (!asked?.QandA) return;
    const find = (question: number) => (isAnswered ? this.get('QandA')?.get(question)?.toJSON() : undefined);
    const QandA = asked.QandA.map(entry => find(entry.SurveyQuestionNo) ?? entry);
    this.merge({ QandA, BranchingInfo: asked.BranchingInfo }, { received: true });
  }

  childQAChanged() {
    this.set({ IsQandADirty: true, changedAfterFetch: true } as Partial<A>);
    this.triggerBaseChange();
    this.trigger('change:QandA');
  }

  /** Questions without changes, which make up most of a call report, stay here. */
  toSend(): Json {
    const survey = this.toJSON();
    return this.get('IsQandADirty') === false ? withoutAnswers(survey) : survey;
  }

  /** Where its photos go; the upload encodes the address. */
  getpostbackurl() {
    return `${connection.serviceRoot}photoanswer/${this.id}`;
  }

  #enabledAnswers() {
    const enabled = this.get('QandA').models.filter(entry => entry.get('IsEnabled') === true);
    return enabled.map(entry => entry.get('Answer'));
  }

  HasUnansweredRequiredQuestions() {
    return this.#enabledAnswers().some(answer => answer.IsRequiredUnanswered());
  }

  /** The user has given answers that the web service does not have yet. */
  hasPendingChanges() {
    return Boolean(this.get('IsQandADirty') && this.get('changedAfterFetch'));
  }

  HasAnsweredQuestions() {
    return this.#enabledAnswers().some(answer => answer.hasText());
  }
}

/** Answers that stay out of a request are left as they are, also those that somebody else has saved meanwhile. */
export const withoutAnswers = ({ QandA, ...survey }: Json) => survey;
