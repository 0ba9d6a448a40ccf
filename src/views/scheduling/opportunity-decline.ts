import type { Opportunity, OpportunityModel } from '../../models/opportunity';
import { reportButton, reportDialog } from '../../services/app-action-log';
import type { AskOptions } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import { tellAnswered } from '../calendar/offers';
import { answerOffer } from './offer-answer';
import template from './opportunity-decline.tpl';

export interface DeclineOptions {
  model: OpportunityModel;
  /** Follows in place of the notices to the lists. */
  callback?(): void;
}

/** What both ways to decline have in common. */
export abstract class DeclineDialog extends VarnBaseDialog {
  readonly id = 'OpportunityNo';
  override maxWidth = 400;
  readonly model: OpportunityModel;
  readonly #callback?: () => void;
  isSaving = false;

  constructor({ model, callback }: DeclineOptions) {
    super();
    this.model = model;
    this.#callback = callback;
  }

  protected tellLists() {
    EventDispatcher.trigger('timeUpdated');
  }

  protected async decline(answer: Partial<Opportunity>, options: AskOptions) {
    this.isSaving = true;
    this.render();
    const response = { ...answer, Response: 'D' as const };
    const request = answerOffer(this.model, response, { ...options, isAskedOnce: true, parentPopup: this });
    const reply = await request.finally(() => {
      this.isSaving = false;
      this.render();
    });
    if (!reply) return;
    this.close();
    if (reply.NoLongerAvailable) await tellAnswered('Decline');
    if (this.#callback) this.#callback();
    else this.tellLists();
  }
}

/** Asks whether an offer is really declined. */
export class DeclineOpportunityDialog extends DeclineDialog {
  constructor(options: DeclineOptions) {
    super(options);
    reportDialog('DeclineOpportunityDialog');
  }

  render() {
    this.draw(template(this));
  }

  DeclineOpportunity() {
    reportButton('DeclineOpportunityDialog', 'Decline Opportunity', `Opportunity=${this.model.id}.`);
    return this.decline(
      {},
      {
        objectName: 'Opportunity (DeclineOpportunity)',
        whatHappened: 'An error occurred while Declining Opportunity.',
        isQuiet: true,
        showParentAfterOK: false,
      },
    );
  }
}
