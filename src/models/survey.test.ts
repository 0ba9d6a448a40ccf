import { beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { SurveyModel } from './survey';

/** Question 1 with option 11, which enables question 2, and so on. */
const entry = (no: number, answer: object = {}, question: object = {}) => ({
  SurveyQuestionNo: no,
  SequenceNo: no,
  Question: { QuestionType: 2, IsRequired: false, ...question },
  Answer: {
    AnswerText: '',
    AnswerOptions: [{ QuestionOptionNo: no * 10 + 1, Choice: 'Yes', IsSelected: false }],
    ...answer,
  },
});
const enables = (from: number, to: number) => ({
  FromProjectJobQuestionNo: from,
  FromQuestionOptionNo: from * 10 + 1,
  ToProjectJobQuestionNo: to,
});

const build = async (order: number[], rules: object[]) => {
  const survey = new SurveyModel({ StoreJobNo: 12, QandA: order.map(no => entry(no)), BranchingInfo: rules as never });
  await Promise.resolve();
  return survey;
};
const enabled = (survey: SurveyModel) =>
  survey.get('QandA').models.flatMap(question => (question.get('IsEnabled') ? [question.id] : []));

function choose(survey: SurveyModel, no: number, isSelected = true) {
  const answer = survey.get('QandA').get(no)?.get('Answer');
  if (!answer) throw new Error(`No question ${no}`);
  answer.get('AnswerOptions')[0].IsSelected = isSelected;
  answer.answerOptionsChanged();
}

beforeEach(() => {
  connection.serviceRoot = 'https://host/svc/';
  connection.isOnline = () => true;
});

test('a chain of questions opens and closes with its first answer, whose followers keep theirs', async () => {
  const survey = await build([1, 2, 3, 4], [enables(1, 2), enables(2, 3), enables(4, 3)]);
  expect(enabled(survey)).toEqual([1, 4]);
  choose(survey, 1);
  choose(survey, 2);
  expect(enabled(survey)).toEqual([1, 2, 3, 4]);
  choose(survey, 1, false);
  expect(enabled(survey)).toEqual([1, 4]);
  expect(survey.get('QandA').get(2)?.get('Answer').get('AnswerText')).toBe('Yes');
});

test('a question above its source learns of the source being shown one answer later', async () => {
  const survey = await build([3, 1, 2], [enables(1, 2), enables(2, 3)]);
  choose(survey, 2);
  choose(survey, 1);
  expect(enabled(survey)).toEqual([1, 2]);
  survey.get('QandA').refreshBranching();
  expect(enabled(survey)).toEqual([3, 1, 2]);
});

test('an answer marks the survey as changed; in a copy it touches neither source nor copy', async () => {
  const survey = await build([1, 2], [enables(1, 2)]);
  const copy = survey.clone();
  choose(copy, 1);
  expect([enabled(copy), enabled(survey)]).toEqual([[1, 2], [1]]);
  const marks = (each: SurveyModel) => [each.get('IsQandADirty'), each.get('changedAfterFetch')];
  expect([marks(copy), marks(survey)]).toEqual([
    [false, undefined],
    [false, undefined],
  ]);

  const events: string[] = [];
  survey.on('all', name => events.push(name));
  choose(survey, 1);
  expect(marks(survey)).toEqual([true, true]);
  expect(events.slice(-2)).toEqual(['change', 'change:QandA']);
  expect(new SurveyModel(survey.toJSON()).get('IsQandADirty')).toBe(true);
});

test('only questions that are shown count as answered or as missing', async () => {
  const survey = new SurveyModel({
    QandA: [entry(1), entry(2, { AnswerText: 'x' }), entry(3, {}, { IsRequired: true })],
    BranchingInfo: [enables(1, 2), enables(1, 3)],
  });
  const summary = () => [survey.HasAnsweredQuestions(), survey.HasUnansweredRequiredQuestions()];
  expect(summary()).toEqual([false, false]);
  await Promise.resolve();
  expect(summary()).toEqual([false, false]);
  choose(survey, 1);
  expect(summary()).toEqual([true, true]);
});

test('where no question was asked, those that the web service asks for come also beside unsaved answers', () => {
  const asksNothing = new SurveyModel({ IsQandADirty: true }); // as after an answer to an extra task
  asksNothing.takeQuestions({ QandA: [entry(1)] });
  expect(asksNothing.get('QandA')).toHaveLength(1);
});
