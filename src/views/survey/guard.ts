import { isApp } from '../../device/platform';
import { clock } from '../../lib/clock';
import { AppStateModel } from '../../models/appstate';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { popups } from '../../services/screen';
import { askToLeaveUnsaved, isRefusalPage } from '../common/leave-unsaved';
import { finish } from './done';
import { commitTyping } from './fields';
import { PhotoViewerDialog } from './photo-viewer';
import type { SurveyView } from './survey';

export function mayLeave(page: SurveyView, fragment: string) {
  commitTyping(page.el);
  const isPending = !page.disabled && !page.isGivenUp && page.surveyChangesPending();
  if (isPending && isRefusalPage(fragment)) {
    if (popups.open instanceof PhotoViewerDialog) popups.open.close();
    void askToLeaveUnsaved(fragment, () => {
      page.isGivenUp = true;
    });
    return false;
  }
  if (isPending && !page.doneSaving) {
    const detail = 'Changes pending, cancelling navigate and updating';
    reportAppActionLog(ActionLevel.button, ['onNavigate', 'Survey', detail]);
    void clock.wait(0).then(() => finish(page));
    return false;
  }
  leave(page);
  return true;
}

const wasUnchanged = () => isApp() && AppStateModel.get('OriginalModelDirty') === false;

function leave(page: SurveyView) {
  page.trigger('StopListeningToModel');
  if (wasUnchanged() && !page.surveyChangesPending()) AppStateModel.set('CurrentModelDirty', false);
}

/** The way out of a page on which nothing can be edited. */
export function onBack({ model }: SurveyView) {
  if (!wasUnchanged()) return;
  model.changedAfterFetch = false;
  AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel: model as never });
}
