import { isApp } from '../../device/platform';
import { clock } from '../../lib/clock';
import { AppStateModel } from '../../models/appstate';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { application } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import { popups } from '../../services/screen';
import { dropCopies } from './copies';
import { finish } from './done';
import { commitTyping } from './fields';
import { PhotoViewerDialog } from './photo-viewer';
import type { SurveyView } from './survey';

/** The web service refuses the user or the client; a save would only be refused again. */
const REFUSALS = /^(unauthorized|outdated)\b/;
/** A refused step back writes the fragment again, and a popup that opens meanwhile would not stay. */
const HISTORY_SETTLES_MS = 200;

export function mayLeave(page: SurveyView, fragment: string) {
  commitTyping(page.el);
  if (page.disabled || page.doneSaving || !page.surveyChangesPending()) {
    leave(page);
    return true;
  }
  if (REFUSALS.test(fragment)) void askToDiscard(page, fragment);
  else {
    const detail = 'Changes pending, cancelling navigate and updating';
    reportAppActionLog(ActionLevel.button, ['onNavigate', 'Survey', detail]);
    void clock.wait(0).then(() => finish(page));
  }
  return false;
}

async function askToDiscard(page: SurveyView, fragment: string) {
  if (page.isAskingToDiscard) return;
  page.isAskingToDiscard = true;
  if (popups.open instanceof PhotoViewerDialog) popups.open.close();
  await clock.wait(HISTORY_SETTLES_MS);
  const texts = LocalizedStrings.MobileClient_Literals;
  const isDiscarded = await MessageBox.confirm(texts.DiscardChangesHeader, texts.DiscardChangesPrompt, {
    ShowDiscardChangesButton: true,
  });
  page.isAskingToDiscard = false;
  if (!isDiscarded) return;
  page.doneSaving = true;
  application.VUVeruda.currentCallReport = undefined;
  application.VUVeruda.navigate(`#${fragment}`, { trigger: true, replace: true });
}

const wasUnchanged = () => isApp() && AppStateModel.get('OriginalModelDirty') === false;

function leave(page: SurveyView) {
  page.trigger('StopListeningToModel');
  dropCopies(page.model);
  if (wasUnchanged() && !page.surveyChangesPending()) AppStateModel.set('CurrentModelDirty', false);
}

/** The way out of a page on which nothing can be edited. */
export function onBack({ model }: SurveyView) {
  if (!wasUnchanged()) return;
  model.changedAfterFetch = false;
  AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel: model as never });
}
