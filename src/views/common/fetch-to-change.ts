import { SJAModel } from '../../models/assignment';
import type { AssignmentStatus } from '../../models/time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type AskOptions, ask, lookUp } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';

type Waiting = Pick<AskOptions, 'parentPopup' | 'endingPopup' | 'isForPage'>;

/**
 * A list may be hours old, and a new state is saved with the whole assignment: what was done or planned since should not
 * be undone. Nothing when its state has changed, which the user is told; without an answer the list's own record must do.
 */
export async function fetchToChange(shown: SJAModel, options: Waiting, ...wanted: AssignmentStatus[]) {
  const { parentPopup } = options;
  const present = new SJAModel({ PK: Number(shown.id) });
  const request = () => ask(async () => ((await lookUp(() => present.fetch())) ? present : shown.clone()), options);
  const record = await (parentPopup ? parentPopup.hold(request) : request());
  const state = record?.get('Status');
  if (!state || state === shown.get('Status') || wanted.includes(state)) return record; // an earlier attempt may have arrived
  const { MobileClient_Literals, MobileClient_Views } = LocalizedStrings;
  await MessageBox.tell(MobileClient_Literals.ValidationWarnings, MobileClient_Views.Assignment_ChangedMeanwhile, {
    parentPopup,
  });
  parentPopup?.close(); // it is about what there was before
  EventDispatcher.trigger('timeUpdated');
  return undefined;
}
