import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { shortestBreakMinutes } from '../../models/break-time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PunchPoll } from '../../offline/punch-poll';
import { MessageBox } from '../../services/message-box';
import { getPunches, missingPunches, punchesAreEligibleForRestore, replayPunches, takeWork } from './punch-replay';
import type { WorkTimeNewView } from './work-time';

/** Punches may still wait for the web service, so that the assignment does not know them; online, refused ones never will. */
const queuedPunches = () => PunchPoll.own().filter(punch => !connection.isOnline() || !punch.get('hasValidationError'));

/** Offers to take over the work time of earlier punches; done once the user has answered. */
export async function offerPunchRestore(block: WorkTimeNewView, lastAllowedBegin?: string | null) {
  const punches = getPunches(block.model, queuedPunches());
  if (!punchesAreEligibleForRestore(block.model, punches, clock.now(), lastAllowedBegin)) return;
  const texts = LocalizedStrings.MobileClient_Views;
  const { StartStopWorkTimeView_RestorePunchesPromptHeader: header } = texts;
  const isWanted = await MessageBox.confirm(header, texts.StartStopWorkTimeView_RestorePunchesPrompt, {
    UseYesNoLabels: true,
    IsAboutPage: true,
  });
  if (isWanted) restorePunches(block);
}

function restorePunches(block: WorkTimeNewView) {
  const { model } = block;
  const queued = queuedPunches();
  const work = replayPunches(getPunches(model, queued), block.grid, shortestBreakMinutes());
  takeWork(model, work);
  if (work.startTime !== undefined) block.setStartTime(work.startTime);
  model.get('Punches').add(missingPunches(model, queued));
  block.render();
  model.get('CardActivation').checkAndActivateRampCard();
}
