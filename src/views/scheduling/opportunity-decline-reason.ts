import { timeTexts } from '../../nls/localized-strings';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { load } from '../../services/load';
import { fetchStatusReasons, StatusReasonView } from '../common/status-reason';
import { DeclineDialog, DeclineOpportunityDialog, type DeclineOptions } from './opportunity-decline';
import template from './opportunity-decline-reason.tpl';

/** Asks why work is declined that is planned for the employee already. */
export class DeclineOpportunityReasonDialog extends DeclineDialog {
  override deferShow = true;
  choice?: StatusReasonView;

  constructor(options: DeclineOptions) {
    super(options);
    reportDialog('DeclineOpportunityReasonDialog');
    void this.#load();
  }

  /** Without reasons there is nothing to choose, and the popup never opens. */
  async #load() {
    const teamno = this.model.getAssignment().get('TeamNo');
    const reasons = await load(() => fetchStatusReasons({ teamno }), {
      objectName: 'Status Reason List',
      data: `Opportunity: ${this.model.id}`,
      whatHappened: 'An error occurred while Declining Opportunity.',
      stays: true,
      tellsLostSession: true,
    });
    if (!reasons) return this.cancelShow();
    this.choice = this.own(
      new StatusReasonView({
        label: timeTexts().dlg_DeclineRequest_lblReasonContent,
        reasons: reasons.filter(({ ProvisionalOffer }) => ProvisionalOffer),
      }),
    );
    this.listenTo(this.choice, 'change', this.render);
    this.deferShow = false;
  }

  render() {
    this.draw(template(this));
  }

  protected override tellLists() {
    super.tellLists();
    EventDispatcher.trigger('refreshOpportunitiesCount');
  }

  async saveDeclineRequest() {
    reportButton('DeclineOpportunityReasonDialog', 'Save Decline Request');
    if (!this.choice?.isComplete) return;
    await this.decline(this.choice.answer, {
      objectName: 'Opportunity (saveDeclineRequest)',
      whatHappened: 'An error occurred while saving DeclineRequest.',
    });
  }
}

/** Asks as the offer needs it. */
export function declineOpportunity(options: DeclineOptions) {
  const isPlanned = options.model.getAssignment().get('ProvisionalStatus') === 'Offer Outstanding';
  const Dialog = isPlanned ? DeclineOpportunityReasonDialog : DeclineOpportunityDialog;
  new Dialog(options).show();
}
