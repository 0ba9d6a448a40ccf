import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { CallReportModel } from '../../models/callreport';
import type { SaveReply } from '../../models/save-reply';
import { lookUp } from '../../services/ask';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { fetchCallReport } from '../common/fetch-call-report';

interface SurveyOptions {
  crid: string;
  sjaid: string;
}

interface SurveyData {
  /** Whether another user has the answers open. */
  locksurvey?: { EditedByOther?: boolean; EditorInfo?: string };
}

interface SharedAnswers {
  Survey?: SaveReply['ResultingSurvey'];
}

/** The call report alone: its questions come with it. */
export async function getLoadData(options: SurveyOptions) {
  const model = await fetchCallReport(options, {
    objectName: 'Survey (getLoadData)',
    whatHappened: 'An error occurred while fetching Survey Questions.',
  });
  return model && { model, data: {} }; // without data a restart would ask for the lock
}

/** Whoever had the questions open may have answered, and a save would put the old answers over theirs. */
export async function renewAnswers(model: CallReportModel) {
  const survey = model.get('Survey');
  if (!survey || survey.get('IsQandADirty')) return;
  const present = (await lookUp(() => connection.request('GET', model.url()))) as SharedAnswers | undefined;
  survey.takeQuestions(present?.Survey, false);
  model.keepSaved({ Survey: survey.toJSON() });
}

/** From then on nobody else changes the answers, which may be others than before where somebody else had them open. */
async function lockAnswers(crid: string, model: CallReportModel) {
  const lock = (await callService('GET', path`callreportsurveylockbystorejob/${crid}`)) as SurveyData['locksurvey'];
  if (model.get('Survey')?.get('EditedByOther') && !lock?.EditedByOther) await renewAnswers(model);
  return lock;
}

/** Takes the lock of the answers, or tells who holds it. */
export async function getViewData({ crid }: SurveyOptions, model: CallReportModel): Promise<SurveyData | undefined> {
  if (!connection.isOnline()) return {};
  const locksurvey = await load(() => lockAnswers(crid, model), {
    objectName: 'Survey Page (getViewData)',
    whatHappened: 'An error occurred while loading Survey page.',
    model,
  });
  return locksurvey ? { locksurvey } : undefined;
}
