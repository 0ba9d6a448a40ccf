import { languageTag } from '../device/lifecycle';
import { application } from '../services/application';
import { hasEdits } from '../views/common/leave-unsaved';
import { startUp } from './start-up';

/** Nothing brings back what a closed or reloaded tab held, so the browser asks first. */
function guardEdits() {
  addEventListener('beforeunload', event => {
    if (hasEdits(application.VUVeruda?.openWork)) event.preventDefault();
  });
}

/** A desktop or mobile browser: no recovery, no push messages, no offline work. */
export async function startInBrowser() {
  guardEdits();
  await startUp({ languageTag: await languageTag(), restoresWork: false });
}
