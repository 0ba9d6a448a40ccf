import { connection } from '../lib/connection';
import { escapeMarkup } from '../lib/markup';
import type { Key } from '../lib/record-store';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import type { SJAModel } from './assignment';
import type { CallReportModel } from './callreport';
import type { SurveyModel } from './survey';
import { errorMessage, type ValidationMessage, warningMessage } from './validation-message';

/** One finding for the whole, which leads to where the user can mend it; texts by number. */
const consolidate = (count: number, one: string, several: string, link: string) =>
  count === 1 ? format(one, escapeMarkup(link)) : format(several, count, escapeMarkup(link));

const isOpenRequired = ({ type }: ValidationMessage) => type === 'UnansweredRequiredQuestion';

/** The findings of each question that the user can see. */
const checkQuestions = (survey: SurveyModel) =>
  survey
    .get('QandA')
    .models.filter(entry => entry.get('IsEnabled') === true)
    .map(entry => ({ SequenceNo: entry.get('SequenceNo'), found: entry.get('Answer').beforeUpdate() }));

/** A task left wholly unanswered is skipped with a reason when the call report is saved. */
const isBegunTask = (survey: SurveyModel) => survey.HasUnansweredRequiredQuestions() && survey.HasAnsweredQuestions();

/** Who answers them cannot give them back before this device is online; until then the work is saved without them. */
const isHeldElsewhere = (report: CallReportModel) =>
  !connection.isOnline() && report.get('Survey')?.get('EditedByOther') === true;

/** Beside those of an extra task the visit's own questions are always there to be answered. */
const areQuestionsOpen = (report: CallReportModel) =>
  report.get('QandAVisible') !== false || report.get('IncrementalQandAVisible') === true;

export function checkSurveys(report: CallReportModel, isGrouped: boolean, link: string, assignment: Key) {
  const begun = report.tasksOf(assignment).filter(isBegunTask);
  const own = areQuestionsOpen(report) ? [report.get('Survey')] : [];
  const questions = [...own, ...begun].flatMap(checkQuestions);

  const messages = questions.flatMap(({ SequenceNo, found }) => {
    const shown = isGrouped ? found.filter(message => !isOpenRequired(message)) : found;
    if (!shown.length) return [];
    return errorMessage('QAndA', `${SequenceNo}.) ${shown.map(({ Message }) => Message).join('<br>')}`);
  });
  const openCount = questions.flatMap(({ found }) => found).filter(isOpenRequired).length;
  if (!isGrouped || !openCount) return messages;

  const texts = LocalizedStrings.MobileClient_Models;
  const text = consolidate(
    openCount,
    texts.Survey_ConsolidatedUnansweredRequiredQuestion,
    texts.Survey_ConsolidatedUnansweredRequiredQuestions,
    link,
  );
  const mayStayOpen = report.allowSJACompletionWOAnswers || isHeldElsewhere(report);
  return [...messages, (mayStayOpen ? warningMessage : errorMessage)('QAndA', text)];
}

export function checkReceipts(assignment: SJAModel, link: string) {
  const transactions = assignment.get('CardTransactions')?.models ?? [];
  const missingCount = transactions.filter(transaction => !transaction.hasReceiptPhoto()).length;
  if (!missingCount) return [];
  const texts = LocalizedStrings.MobileClient_Models;
  const text = consolidate(
    missingCount,
    texts.CardManagement_ConsolidatedMissingCardTransactionPhoto,
    texts.CardManagement_ConsolidatedMissingCardTransactionPhotos,
    link,
  );
  return [errorMessage('CardManagement', text)];
}
