import { isApp } from '../../device/platform';
import { sameKey } from '../../lib/address';
import { Emitter } from '../../lib/emitter';
import { isSame } from '../../lib/plain';
import type { Key } from '../../lib/record-store';
import { AppStateModel, answerName, type KeptAnswer } from '../../models/appstate';
import type { QandAModel } from '../../models/question';
import type { SurveyModel } from '../../models/survey';

/** True when there was an answer to put back; one that the call report has got since is no edit any more. */
export function putBackAnswers(survey: SurveyModel, kept: readonly KeptAnswer[] = []) {
  const isMissing = ({ SurveyQuestionNo, Answer }: KeptAnswer) =>
    !isSame(survey.get('QandA').get(SurveyQuestionNo)?.get('Answer').toJSON(), Answer);
  const own = kept.filter(each => sameKey(each.survey, survey.id) && isMissing(each));
  for (const { SurveyQuestionNo, Answer } of own) survey.get('QandA').get(SurveyQuestionNo)?.merge({ Answer });
  return own.length > 0;
}

/** Keeps what was answered on the page, with every key: a copy of all questions would hold up the typing. */
export class AnswerKeeper extends Emitter {
  readonly #changed = new Map<QandAModel, Key>();

  constructor(surveys: readonly SurveyModel[]) {
    super();
    if (!isApp()) return;
    for (const survey of surveys) {
      const questions = survey.get('QandA');
      const follow = (entry: QandAModel) => this.listenTo(entry, 'change', () => this.#gather(entry, survey.id));
      for (const entry of questions) follow(entry);
      this.listenTo(questions, 'add', follow); // the web service may ask for more while the page is open
    }
  }

  #gather(entry: QandAModel, survey?: Key | null) {
    if (!this.#changed.size) queueMicrotask(() => this.#keep()); // one edit raises several notices
    this.#changed.set(entry, survey as Key);
  }

  #keep() {
    const answers = [...this.#changed].map(([{ attributes }, survey]) => {
      const { SurveyQuestionNo, Answer } = attributes;
      return [answerName({ survey, SurveyQuestionNo }), { survey, SurveyQuestionNo, Answer }];
    });
    this.#changed.clear();
    AppStateModel.set(Object.fromEntries(answers));
  }

  remove() {
    this.stopListening();
  }
}
