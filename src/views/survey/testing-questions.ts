import type { AnswerModel } from '../../models/answer';
import type { QuestionDefinition, QuestionType } from '../../models/question-definition';
import { SurveyModel } from '../../models/survey';
import { QandAListView } from './question-list';
import type { QuestionView } from './question-view';

export interface Sample extends Partial<QuestionDefinition> {
  QuestionType: QuestionType;
  answer?: object;
}

export const options = (...choices: string[]) =>
  choices.map((Choice, index) => ({ QuestionOptionNo: index + 1, Choice, IsSelected: false }));

/** Questions 1, 2, ... of store job 884, on the screen. */
export async function showQuestions(samples: readonly Sample[], BranchingInfo: [from: number, to: number][] = []) {
  const model = new SurveyModel({
    StoreJobNo: 884,
    QandA: samples.map(({ answer, ...Question }, index) => ({
      SurveyQuestionNo: index + 1,
      SequenceNo: index + 1,
      IsRequired: Question.IsRequired,
      Question: { QuestionText: `Question ${index + 1}`, ...Question },
      Answer: { AnswerText: '', ...answer },
    })),
    BranchingInfo: BranchingInfo.map(([FromProjectJobQuestionNo, ToProjectJobQuestionNo]) => ({
      FromProjectJobQuestionNo,
      FromQuestionOptionNo: 1,
      ToProjectJobQuestionNo,
    })),
  });
  const list = new QandAListView({ model, HasIncremental: false });
  list.render();
  document.body.replaceChildren(list.el);
  await Promise.resolve(); // the first branching pass
  return list;
}

export const find = <E extends HTMLElement = HTMLInputElement>({ el }: Pick<QuestionView, 'el'>, selector: string) => {
  const found = el.querySelector<E>(selector);
  if (!found) throw new Error(`No ${selector}`);
  return found;
};

export const textOf = ({ answerModel }: { answerModel: AnswerModel }) => answerModel.get('AnswerText');

export function type(field: HTMLInputElement | HTMLTextAreaElement, text: string) {
  field.focus();
  field.value = text;
  field.dispatchEvent(new Event('input', { bubbles: true }));
}
