import { QuestionType } from '../../models/question-definition';
import type { QuestionView } from './question-view';

const FIELDS = 'input:enabled, select:enabled, textarea:enabled, .picker:enabled';

/** From the date of an answer to its time. */
const nextPart = (control: Element) =>
  control.closest('.part')?.parentElement?.querySelector<HTMLElement>('.part + .part > .picker:enabled');

function nextField(questions: readonly QuestionView[], current: QuestionView) {
  return questions
    .slice(questions.indexOf(current) + 1)
    .filter(({ el, answerModel }) => !el.hidden && !answerModel.isGrid())
    .map(({ el }) => el.querySelector<HTMLElement>(FIELDS))
    .find(Boolean);
}

/** Lets the Enter key lead from question to question; it never presses what has the focus. */
export function moveByEnter(list: HTMLElement, getQuestions: () => readonly QuestionView[]) {
  list.addEventListener('keydown', event => {
    const control = event.target as HTMLElement;
    const questions = getQuestions();
    const current = questions.find(({ el }) => el.contains(control));
    if (event.key !== 'Enter' || event.isComposing || !current || control.matches('a')) return;
    if (current.questionModel.get('QuestionType') === QuestionType.LongText) return; // a new line
    event.preventDefault();
    const part = nextPart(control);
    const next = part && !part.parentElement?.contains(control) ? part : nextField(questions, current);
    control.blur(); // after the last question this closes the phone's keyboard
    next?.focus();
  });
}
