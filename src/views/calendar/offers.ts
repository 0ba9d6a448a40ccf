import { path } from '../../lib/address';
import type { Popup } from '../../lib/popups';
import type { SJAModel } from '../../models/assignment';
import type { Opportunity } from '../../models/opportunity';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';

interface Offer {
  NoLongerAvailable: boolean;
  Opportunity: Partial<Opportunity>;
}

interface OfferFailure {
  objectName: string;
  data: string;
  whatHappened: string;
  endingPopup?: Popup;
}

/** The offer that stands behind an assignment of that employee. */
export const findOffer = (sja: SJAModel, employeeNo: number | null, failure: OfferFailure) =>
  ask(() => callService('GET', path`opportunity/${sja.id}/${employeeNo}`) as Promise<Offer>, {
    ...failure,
    isForPage: true,
  });

/** Only the manager can set the date that the offer lacks. */
export function tellUnscheduled() {
  const texts = timeTexts();
  return MessageBox.tell(
    texts.OpportunityContentControl_msgUnscheduledOpportunity_Title,
    texts.dlg_Opportunity_msgOpportunityContactManager,
  );
}

type Response = 'Accept' | 'Decline';

/** The offer was answered before. */
export function tellAnswered(response: Response) {
  const texts = LocalizedStrings.DesktopClient_Views;
  const text = texts[`Opportunity${response}_Exception_AlreadyAcceptedOrDeclinedExceptionText`];
  return MessageBox.tell(texts.Opportunity_Exception_HeaderText, text);
}

/** Someone was faster; what the lists show is out of date. */
export async function tellTaken(response: Response) {
  await tellAnswered(response);
  EventDispatcher.trigger('timeUpdated');
}

/** Opens the page on which an assignment that is offered to the employee can be accepted. */
export async function acceptProvisional(sja: SJAModel, objectName: string) {
  const offer = await findOffer(sja, sja.get('EmployeeNo'), {
    objectName,
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while accepting Provisional Opportunity.',
  });
  if (!offer) return;
  if (offer.NoLongerAvailable) return tellTaken('Accept');
  application.VUVeruda.navigate(path`#opportunity/${offer.Opportunity.OpportunityNo}`, { trigger: true });
}
