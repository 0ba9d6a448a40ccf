import { clock } from '../../lib/clock';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { resetModelDirty } from '../common/recovery';
import { finish } from './done';
import type { SurveyView } from './survey';

export function mayLeave(page: SurveyView) {
  if (!page.disabled && !page.doneSaving && page.surveyChangesPending()) {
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
