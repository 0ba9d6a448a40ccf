import { clock } from '../../lib/clock';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { popups } from '../../services/screen';
import { askToLeaveUnsaved, isRefusalPage } from '../common/leave-unsaved';
import { PhotoViewerDialog } from '../common/photo-viewer';
import { resetModelDirty } from '../common/recovery';
import { finish } from './done';
import type { SurveyView } from './survey';

export function mayLeave(page: SurveyView, fragment: string) {
  const isPending = !page.disabled && !page.isGivenUp && page.surveyChangesPending();
  if (isPending && isRefusalPage(fragment)) {
    if (popups.open instanceof PhotoViewerDialog) popups.open.close();
    void askToLeaveUnsaved(fragment, () => {
      page.isGivenUp = true;
    });
    return false;
  }
  if (isPending && page.isSaving) return false; // what is on its way may come back with questions
  if (isPending && !page.doneSaving) {
    const detail = 'Changes pending, cancelling navigate and updating';
    reportAppActionLog(ActionLevel.button, ['onNavigate', 'Survey', detail]);
    void clock.wait(0).then(() => finish(page));
    return false;
  }
  leave(page);
  return true;
}

function leave(page: SurveyView) {
  page.trigger('StopListeningToModel');
  if (!page.surveyChangesPending()) resetModelDirty();
}
