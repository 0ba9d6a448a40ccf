import { connection } from '../lib/connection';
import { isSame, type Json } from '../lib/plain';
import { type Children, DataRecord } from '../lib/record';
import type { Answer } from './answer';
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

interface AnswerData extends Partial<Omit<Answer, 'GridAnswerRows'>> {
  GridAnswerRows?: { Answers?: AnswerData[] }[];
}

interface AnsweredQuestion {
  SurveyQuestionNo: number;
  Answer: AnswerData;
}

const selected = (choices?: { IsSelected: boolean }[]) =>
  (choices ?? []).flatMap(({ IsSelected }, index) => (IsSelected ? index : []));

/** What the user has given: other parts of an answer change as soon as its question is looked at or hidden. */
const givenIn = (answer?: AnswerData): unknown[] => [
  answer?.AnswerText || '',
  answer?.AnswerPhotoNo || 0,
  answer?.AnswerPhotoCaption || '',
  selected(answer?.AnswerOptions),
  selected(answer?.AnswerRepPhotoTags),
  (answer?.GridAnswerRows ?? []).map(({ Answers }) => (Answers ?? []).map(givenIn)),
];

/** Also one that was given up may be sent with the next save. */
const hasNewPhoto = ({ IsPhotoDirty, GridAnswerRows }: AnswerData): boolean =>
  IsPhotoDirty === true || (GridAnswerRows ?? []).some(({ Answers }) => (Answers ?? []).some(hasNewPhoto));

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

  /** The web service may ask for more by now; answers that it does not have yet stay: all, none or those to some. */
  takeQuestions(asked: SaveReply['ResultingSurvey'], answered: boolean | number[] = this.get('IsQandADirty')) {
    if (!asked?.QandA) return;
    const isOwn = (question: number) => (Array.isArray(answered) ? answered.includes(question) : answered);
    const find = (question: number) => (isOwn(question) ? this.get('QandA')?.get(question)?.toJSON() : undefined);
    const QandA = asked.QandA.map(entry => find(entry.SurveyQuestionNo) ?? entry);
    this.merge({ QandA, BranchingInfo: asked.BranchingInfo }, { received: true });
  }

  /** The questions whose answers are not those of an earlier state, or wait for a photo. */
  answeredSince(earlier?: { QandA?: object[] }) {
    const questions = earlier?.QandA as AnsweredQuestion[] | undefined;
    const before = new Map(questions?.map(entry => [entry.SurveyQuestionNo, entry.Answer]));
    const entries = (this.get('QandA')?.toJSON() ?? []) as object[] as AnsweredQuestion[];
    const isChanged = ({ SurveyQuestionNo, Answer }: AnsweredQuestion) =>
      hasNewPhoto(Answer) || !isSame(givenIn(Answer), givenIn(before.get(SurveyQuestionNo)));
    return entries.filter(isChanged).map(entry => entry.SurveyQuestionNo);
  }

  childQAChanged() {
    this.set({ IsQandADirty: true, changedAfterFetch: true } as Partial<A>);
    this.triggerBaseChange();
    this.trigger('change:QandA');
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
