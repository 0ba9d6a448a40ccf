import { connection } from '../../lib/connection';
import type { SaveReply } from '../../models/save-reply';
import { carryOut } from '../../services/ask';
import { sendChange, sendOrKeep } from '../common/send-change';
import type { AssignmentPage } from './parts';
import { storeAnswers } from './save-offline';

/** Saves the answers without ending the visit; true once that is done. */
export async function saveAnswersAlone(page: AssignmentPage) {
  const { model, sja } = page;
  const survey = model.get('Survey');
  const failure = { data: `SJA: ${sja.id}`, whatHappened: 'An error occurred while saving Survey.' };
  const online = { ...failure, objectName: 'Survey (saveAnswers - Online)', record: sja, model };
  const offline = { ...failure, objectName: 'Survey (saveAnswers - Offline)' };

  async function keep() {
    if (!(await carryOut(() => storeAnswers(page), offline))) return false;
    survey.set('IsQandADirty', false);
    survey.unset('changedAfterFetch');
    return true;
  }
  const send = (IgnoreWarnings: boolean) =>
    connection.request('PUT', survey.url(), { ...survey.toJSON(), IgnoreWarnings });
  const takeFindings = ({ ResultingSurvey }: SaveReply) => survey.takeQuestions(ResultingSurvey);
  const isSaved = await sendOrKeep(() => sendChange({ ...online, send, takeFindings, isAcceptanceKept: true }), keep);
  if (!isSaved) return false;
  model.keepSaved({ Survey: { ...survey.toJSON(), IsQandADirty: false, changedAfterFetch: undefined } });
  return true;
}
