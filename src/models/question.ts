import { groupBy } from '../lib/group';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { AnswerModel } from './answer';
import type { QuestionDefinition, QuestionRecord } from './question-definition';

export interface QandA {
  /** Branching rules name questions by it. */
  SurveyQuestionNo: number;
  SequenceNo: number;
  Question: QuestionRecord;
  Answer: AnswerModel;
  /** Unset until the first branching pass. */
  IsEnabled: boolean;
  IsRequired: boolean;
  HeaderRtf: string;
  FooterRtf: string;
  PhotoUploadPending: boolean;
}

/** An option of one question that enables another question. */
export interface BranchingRule {
  FromProjectJobQuestionNo: number;
  FromQuestionOptionNo: number;
  ToProjectJobQuestionNo: number;
}

interface Branching {
  branchingInfo?: BranchingRule[] | null;
}

/** A question with its answer. */
export class QandAModel extends DataRecord<QandA> {
  static override readonly key = 'SurveyQuestionNo';

  override parse(data: { Question?: object; Answer?: object }) {
    const { Question, Answer } = data;
    const values = { ...data } as Partial<QandA>;
    if (Question) {
      values.Question = Question instanceof DataRecord ? Question : new DataRecord<QuestionDefinition>(Question);
    }
    if (Answer) values.Answer = this.takeAnswer(Answer, values.Question ?? this.get('Question'));
    return values;
  }

  protected takeAnswer(data: object, question: QuestionRecord) {
    const answer = data instanceof AnswerModel ? data : new AnswerModel(data, { question });
    answer.question = question;
    answer.entry = this;
    this.listenTo(answer, 'change', this.answerChanged);
    return answer;
  }

  answerChanged() {
    this.triggerBaseChange();
    if (!this.get('Answer').isGrid()) (this.collection as QandACollection | undefined)?.refreshBranching();
  }

  override clone() {
    const { Question, Answer, ...others } = this.attributes;
    return new QandAModel({ ...others, Question: Question?.clone(), Answer: Answer?.clone() }) as this;
  }
}

/** The questions of a survey, each shown or hidden by the answers to others. */
export class QandACollection extends RecordList<QandAModel, Branching> {
  static override readonly record = QandAModel;

  readonly #rules: Map<number, BranchingRule[]>;

  constructor(entries: readonly object[] = [], options: Branching = {}) {
    super(entries, options);
    this.#rules = groupBy(options.branchingInfo ?? [], rule => rule.ToProjectJobQuestionNo);
    queueMicrotask(() => this.refreshBranching()); // whoever builds the list may still want to listen
  }

  override clone() {
    const copies = this.models.map(entry => entry.clone());
    return new QandACollection(copies, this.options) as this;
  }

  /** One pass in list order: a source further down counts with its state of the pass before. */
  refreshBranching() {
    const entries = new Map(this.models.map(entry => [entry.id, entry]));
    const isMet = (rule: BranchingRule) => {
      const source = entries.get(rule.FromProjectJobQuestionNo);
      return source?.get('IsEnabled') === true && source.get('Answer').hasOptionSelected(rule.FromQuestionOptionNo);
    };
    for (const entry of this.models) {
      const isEnabled = this.#rules.get(entry.get('SurveyQuestionNo'))?.some(isMet) ?? true;
      entry.set('IsEnabled', isEnabled, { silent: true });
    }
    this.trigger('branchingChanged', this);
  }
}
