import { path } from '../../lib/address';
import { AppModel } from '../../models/app';
import { CallReportModel } from '../../models/callreport';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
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
export async function getLoadData({ crid, sjaid }: SurveyOptions) {
  await forgetKeptAnswers();
  const model = new CallReportModel({ StoreJobNo: Number(crid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'Survey (getLoadData)',
    data: `SJA: ${sjaid}`,
    whatHappened: 'An error occurred while fetching Survey Questions.',
    model,
  });
  if (!answer) return undefined;
  model.set({ OriginalSJA: model.getSJAByID(sjaid)?.clone() });
  return { model, data: {} }; // without data a restart would load again, and forget the answers
}

/** Takes the lock of the answers, or tells who holds it. */
export async function getViewData({ crid }: SurveyOptions): Promise<SurveyData | undefined> {
  await forgetKeptAnswers();
  if (!AppModel.get('OnlineState')) return {};
  const locksurvey = await load(() => callService('GET', path`callreportsurveylockbystorejob/${crid}`), {
    objectName: 'Survey Page (getViewData)',
    whatHappened: 'An error occurred while loading Survey page.',
  });
  return locksurvey ? { locksurvey } : undefined;
}
