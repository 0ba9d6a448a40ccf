import { path } from '../../lib/address';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { renewAnswers } from './loading';
import type { SurveyView } from './survey';

/** Takes the answers over from whoever has them open; opened again, the page can be edited. */
export async function btnUnlockSurvey_click(page: SurveyView): Promise<void> {
  reportButton('Survey', 'Survey Unlock');
  const texts = LocalizedStrings.MobileClient_Views;
  const isAgreed = await MessageBox.confirm(
    texts.SurveyView_ConfirmUnlockSurveyPromptHeader,
    texts.SurveyView_ConfirmUnlockSurveyPrompt,
    { UseYesNoLabels: true },
  );
  if (!isAgreed) return;
  const survey = page.model.get('Survey');
  const address = path`callreportsurveyunlockbystorejob/${survey.id}`;
  const unlock = async () => {
    const { SaveSucceeded } = (await callService('POST', address)) as { SaveSucceeded: boolean };
    if (SaveSucceeded) await renewAnswers(page.model);
    return { SaveSucceeded };
  };
  const reply = await ask(unlock, {
    objectName: 'Survey Page (UnlockSurvey)',
    whatHappened: 'An error occurred while performing Unlock of survey page.',
    goesBack: true,
    isAskedOnce: true,
    afterLogin: () => void btnUnlockSurvey_click(page),
  });
  if (!reply?.SaveSucceeded) return;
  survey.set({ EditedByOther: false, EditorInfo: '' });
  application.VUVeruda.back();
}
