import { application } from '../../services/application';
import { mayLeave } from './leave-unsaved';

/** Whether the router would leave the page on screen for another. */
export function leaveFor(fragment: string) {
  const { openWork } = application.VUVeruda;
  return mayLeave(fragment, openWork?.goesOnAt(fragment) ? undefined : openWork);
}
