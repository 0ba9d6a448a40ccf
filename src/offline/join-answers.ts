import type { CallReportModel } from '../models/callreport';
import type { SaveReply } from '../models/save-reply';
import { fetchPresent } from './send-record';

/** Takes over what others have answered meanwhile; the questions that were answered here keep their answers. */
export async function joinAnswers(report: CallReportModel, answered: number[], survey = report.get('Survey')) {
  const present = await fetchPresent<{ Survey?: SaveReply['ResultingSurvey'] }>(report);
  survey?.takeQuestions(present?.Survey, answered);
}
