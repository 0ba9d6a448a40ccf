import { clock } from '../../lib/clock';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { MessageBox } from '../../services/message-box';

/** The router first writes the refused fragment again, and a popup that opens meanwhile would not stay. */
const HISTORY_SETTLES_MS = 200;

let isAsking = false;

/** The pages that answer a refused request; a save in their way would only be refused again. */
export const isRefusalPage = (fragment: string) => ['unauthorized', 'outdated'].includes(fragment);

/** For pages that save when they are left: asks whether to leave for such a page without a save. */
export async function askToLeaveUnsaved(fragment: string, allow: () => void) {
  if (isAsking) return;
  isAsking = true;
  await clock.wait(HISTORY_SETTLES_MS);
  const { DiscardChangesHeader, DiscardChangesPrompt } = LocalizedStrings.MobileClient_Literals;
  const options = { ShowDiscardChangesButton: true };
  const isDiscarded = await MessageBox.confirm(DiscardChangesHeader, DiscardChangesPrompt, options);
  isAsking = false;
  if (!isDiscarded) return;
  allow();
  application.VUVeruda.currentCallReport = undefined;
  application.VUVeruda.navigate(`#${fragment}`, { trigger: true, replace: true });
}
