import { isApp } from '../../device/platform';
import { sameKey } from '../../lib/address';
import { Emitter } from '../../lib/emitter';
import { isSame } from '../../lib/plain';
import { type Key, recordStore } from '../../lib/record-store';
import type { QandAModel } from '../../models/question';
import type { SurveyModel } from '../../models/survey';

const STORE = 'Answers';
/** An answer that was given on the survey page and not yet handed to the call report. */
interface KeptAnswer {
  survey: Key;
  SurveyQuestionNo: number;
  Answer: object;
}

/** What was left when the system stopped the installed application. */
export const readKeptAnswers = async () =>
  isApp() ? ((await recordStore.getAll(STORE)) as unknown as KeptAnswer[]) : [];

/** A survey that is opened on purpose begins with what the call report holds. */
export const forgetKeptAnswers = () => (isApp() ? recordStore.clear([STORE]) : undefined);

/** True when there was an answer to put back; one that the call report has got since is no edit any more. */
export function putBackAnswers(survey: SurveyModel, kept: readonly KeptAnswer[]) {
  const isMissing = ({ SurveyQuestionNo, Answer }: KeptAnswer) =>
    !isSame(survey.get('QandA').get(SurveyQuestionNo)?.get('Answer').toJSON(), Answer);
  const own = kept.filter(each => sameKey(each.survey, survey.id) && isMissing(each));
  for (const { SurveyQuestionNo, Answer } of own) survey.get('QandA').get(SurveyQuestionNo)?.merge({ Answer });
  return own.length > 0;
}

/** Writes each answer on its own, with every key: a copy of all questions would hold up the typing. */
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
    for (const [entry, survey] of this.#changed) {
      const { SurveyQuestionNo, Answer } = entry.attributes;
      void recordStore.put(STORE, { survey, SurveyQuestionNo, Answer }, `${survey} ${SurveyQuestionNo}`);
    }
    this.#changed.clear();
  }

  remove() {
    this.stopListening();
  }
}
