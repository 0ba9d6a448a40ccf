import { bench, vi } from 'vitest';
import { recordStore } from '../../src/lib/record-store';
import { pages } from '../../src/services/screen';
import { open, prepare, reset } from '../../src/views/callreport/testing';
import { SurveyView } from '../../src/views/survey/survey';
import { answer } from './large-report';

vi.mock('../../src/services/web-service', { spy: true });

const { Survey } = JSON.parse(answer);
for (const { Question } of Survey.QandA.filter((_: object, index: number) => index % 3 === 0))
  Question.QuestionType = 0;

await prepare();
reset();
const report = await open({ Survey });
const [start] = report.el.querySelectorAll<HTMLButtonElement>('.go');
start.click();

/** Each of these has to stay below 50 ms. */
bench('a tap on a call report with 300 questions', () => report.edited());
bench('the same call report is kept for recovery', async () => {
  await recordStore.put('AppState', report.model, 'bench');
});

function openQuestions() {
  const survey = new SurveyView({ model: report.model, QandAVisible: true });
  pages.changePage(survey);
  return survey;
}

const survey = openQuestions();
const field = survey.el.querySelector('input[enterkeyhint]') as HTMLInputElement;
const choice = survey.el.querySelectorAll<HTMLInputElement>('input[type=radio]');
let count = 0;

bench('a key typed among 300 questions', () => {
  field.value = String(++count);
  field.dispatchEvent(new Event('input', { bubbles: true }));
  field.dispatchEvent(new Event('change', { bubbles: true }));
});
bench('a choice among 300 questions', () => choice[++count % 2].click());
bench('a page of 300 questions opens', async () => void (await openQuestions()));
