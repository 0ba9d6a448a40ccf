import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';

/** Says that the calendar could not show everything, if that was so. */
export async function tellCalendarLimit() {
  if (!AppModel.get('MaxCalendarItemsReached')) return;
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  await MessageBox.tell(
    texts.MyCalendar_CalendarItemsWarning_hdrCalendarItemsWarningText,
    format(
      texts.MyCalendar_msgPART_MessageDescription_HighCalendarItems_Text,
      AppModel.featureText('Max_CalendarItems_Displayed'),
    ),
  );
  AppModel.set('MaxCalendarItemsReached', false);
}

/** The popup that warns of too many open offers. */
interface ThresholdDialog {
  /** False when the count could not be fetched; the user has been told. */
  refreshOpportunitiesCount(): Promise<boolean>;
  isOpportunityCountOverThreshold(): boolean;
  show(): void;
}

/** To be replaced by the popup's own class. */
class OpportunityThresholdDialog implements ThresholdDialog {
  constructor(readonly options?: ThresholdOptions) {}
  refreshOpportunitiesCount = async () => true;
  isOpportunityCountOverThreshold = () => false;
  show() {}
}

const mayGetOpportunities = () =>
  !UserModel.IsThirdPartyEmployee() && AppModel.get('OnlineState') && UserModel.HasPermission('SL_View_Opportunities');

interface ThresholdOptions {
  employeeNo?: number | null;
  isFromDesktop: boolean;
}

/** Counts the open offers, if the user may get any. */
export async function checkOpportunities(options?: ThresholdOptions) {
  if (!mayGetOpportunities()) return { isKnown: true, warning: undefined };
  return countOpportunities(options);
}

/** `isKnown` is false when the count has failed; a warning that is due comes along. */
export async function countOpportunities(options?: ThresholdOptions) {
  const dialog: ThresholdDialog = new OpportunityThresholdDialog(options);
  const isKnown = await dialog.refreshOpportunitiesCount();
  const isDue = !AppModel.get('OpportunityThresholdWarningDisplayed') && dialog.isOpportunityCountOverThreshold();
  return { isKnown, warning: isKnown && isDue ? dialog : undefined };
}

export async function warnOfManyOpportunities(employeeNo: number | null) {
  const { warning } = await checkOpportunities({ employeeNo, isFromDesktop: false });
  warning?.show();
}
