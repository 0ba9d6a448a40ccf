import { languageTag } from '../device/lifecycle';
import { application } from '../services/application';
import { hasEdits } from '../views/common/leave-unsaved';
import { startUp } from './start-up';

const CALL_OR_MAIL = 'a[href^="tel:"], a[href^="mailto:"]';

/**
 * Nothing brings back what a closed or reloaded tab held, so the browser asks first. It would also ask before a call or
 * mail, which leaves the tab as it is.
 */
function guardEdits() {
  let isCallOrMail = false;
  const hear = ({ target }: Event) => {
    isCallOrMail = Boolean((target as Element).closest(CALL_OR_MAIL));
  };
  addEventListener('click', hear, { capture: true });
  addEventListener('beforeunload', event => {
    if (!isCallOrMail && hasEdits(application.VUVeruda?.openWork)) event.preventDefault();
    isCallOrMail = false;
  });
}

/** A desktop or mobile browser: no recovery, no push messages, no offline work. */
export async function startInBrowser() {
  guardEdits();
  await startUp({ languageTag: await languageTag(), restoresWork: false });
}
