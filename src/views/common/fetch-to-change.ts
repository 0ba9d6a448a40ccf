import { SJAModel } from '../../models/assignment';
import type { AssignmentStatus } from '../../models/time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type AskOptions, ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';

/**
 * A list may be hours old. What the user decides there must not undo work that was done or planned anew since, also since
 * a new state is saved with the whole assignment. Nothing when its state has changed, which the user is told.
 */
export async function fetchToChange(shown: SJAModel, failure: AskOptions, ...wanted: AssignmentStatus[]) {
  const { parentPopup } = failure;
  const present = new SJAModel({ PK: Number(shown.id) });
  const request = () => ask(() => present.fetch(), failure);
  if (!(await (parentPopup ? parentPopup.hold(request) : request()))) return undefined;
  const state = present.get('Status');
  if (state === shown.get('Status') || wanted.includes(state)) return present; // an earlier attempt may have arrived
  const { MobileClient_Literals, MobileClient_Views } = LocalizedStrings;
  await MessageBox.tell(MobileClient_Literals.ValidationWarnings, MobileClient_Views.Assignment_ChangedMeanwhile, {
    parentPopup,
  });
  parentPopup?.close(); // it is about what there was before
  EventDispatcher.trigger('timeUpdated');
  return undefined;
}
