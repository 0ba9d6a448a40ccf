import { Emitter } from '../../lib/emitter';
import { displayComingSoonMessage } from '../../services/coming-soon';

/** Stands in for a popup that is still to come, with what its openers use of it. */
class ComingDialog extends Emitter {
  readonly finished: Promise<unknown> = Promise.resolve();

  constructor(_options: object) {
    super();
  }

  show() {
    void displayComingSoonMessage();
  }
}

export { ComingDialog as EmployeeAvailabilityDialog, ComingDialog as EmployeeProfileDialog };
