import { reportButton } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import { checkOpportunities, tellCalendarLimit } from './calendar-warnings';
import template from './new-version.tpl';

/** Announces a newer version after a login. */
export class NewVersionDialog extends VarnBaseDialog {
  readonly id = 'pupNewVersion';
  override maxWidth = 400;

  render() {
    this.draw(template(this));
  }

  /** The next warning that is due follows; without the count the popup stays for another try. */
  async remindLater() {
    reportButton('NewVersionDialog', 'RemindMeLater');
    const { isKnown, warning } = await checkOpportunities();
    if (!isKnown) return;
    warning?.show();
    this.close();
    if (!warning) await tellCalendarLimit();
  }
}
