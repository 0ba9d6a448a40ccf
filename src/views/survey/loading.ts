import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { fetchCallReport } from '../common/fetch-call-report';
import { forgetKeptAnswers } from './kept-answers';

interface SurveyOptions {
  crid: string;
  sjaid: string;
}

interface SurveyData {
  /** Whether another user has the answers open. */
  locksurvey?: { EditedByOther?: boolean; EditorInfo?: string };
}

/** The call report alone: its questions come with it. */
export async function getLoadData(options: SurveyOptions) {
  await forgetKeptAnswers();
  const model = await fetchCallReport(options, {
    objectName: 'Survey (getLoadData)',
    whatHappened: 'An error occurred while fetching Survey Questions.',
  });
  return model && { model, data: {} }; // without data a restart would load again, and forget the answers
}

/** Takes the lock of the answers, or tells who holds it. */
export async function getViewData({ crid }: SurveyOptions): Promise<SurveyData | undefined> {
  await forgetKeptAnswers();
  if (!connection.isOnline()) return {};
  const locksurvey = await load(() => callService('GET', path`callreportsurveylockbystorejob/${crid}`), {
    objectName: 'Survey Page (getViewData)',
    whatHappened: 'An error occurred while loading Survey page.',
  });
  return locksurvey ? { locksurvey } : undefined;
}
