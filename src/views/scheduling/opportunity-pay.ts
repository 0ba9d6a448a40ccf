import type { OpportunityModel } from '../../models/opportunity';
import { timeTexts } from '../../nls/localized-strings';
import { format, toCurrency } from '../../services/format';

/** How the offered work is paid, in the words of the offer letter; empty for a basis that has none. */
export function warningText(offer: OpportunityModel) {
  const texts = timeTexts();
  const { EmpCompRate: rate, EmpCompRateBasis: basis, DisplayPay } = offer.attributes;
  const pay = rate == null ? texts.dlg_Opportunity_Fetch_sPay_Unknown : toCurrency(rate);
  const activity = (offer.getAssignment().get('Activity') ?? '').trim();
  switch (basis) {
    case 'Amount per Store Job':
      return format(texts.dlg_Opportunity_lblWarning_AmountPerStoreJob_Text, pay);
    case 'Amount per Hour':
      return format(texts.dlg_Opportunity_lblWarning_AmountPerHour_Text, activity, pay);
    case 'Amount per Hour Rate 1':
    case 'Amount per Hour Rate 2':
    case 'Amount per Hour Rate 3':
      return format(
        texts.dlg_Opportunity_lblWarning_AmountPerHourRate_Text,
        activity,
        DisplayPay === '1' ? '' : (DisplayPay ?? ''), // the server has no words for that rate
      );
    case 'Piece Pay':
      return texts.dlg_Opportunity_lblWarning_PiecePay_Text;
    default:
      return '';
  }
}
