import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import template from './opportunity-threshold.tpl';

/** The warning of many offers comes before that of the calendar's own limit. */
let offersChecked = Promise.resolve();

/** Says that the calendar could not show everything, if that was so. */
export async function tellCalendarLimit() {
  await offersChecked;
  if (!AppModel.get('MaxCalendarItemsReached')) return;
  AppModel.set('MaxCalendarItemsReached', false); // whoever asks while the box is open need not tell it again
  const texts = timeTexts();
  await MessageBox.tell(
    texts.MyCalendar_CalendarItemsWarning_hdrCalendarItemsWarningText,
    format(
      texts.MyCalendar_msgPART_MessageDescription_HighCalendarItems_Text,
      AppModel.featureText('Max_CalendarItems_Displayed'),
    ),
  );
}

interface ThresholdOptions {
  /** None is the user. */
  employeeNo?: number | null;
  isFromDesktop: boolean;
}

const NEARLY_FULL = 0.8;

/** Warns that the list of offers, which shows only so many, is full or will be soon. */
export class OpportunityThresholdDialog extends VarnBaseDialog {
  readonly id = 'pupOpportunityThreshold';
  override maxWidth = 400;
  /** None switches the warning off. */
  readonly limit = AppModel.featureNumber('Max_Opportunities_Displayed', 0);
  opportunitiesCount = 0;

  constructor(private readonly options?: ThresholdOptions) {
    super();
  }

  /** False when the count could not be fetched; the user has been told. */
  async refreshOpportunitiesCount() {
    const query = { EmployeeNo: this.options?.employeeNo ?? '' };
    const answer = await ask(() => callService('GET', 'opportunity/count/', { query }), {
      objectName: 'Opportunity Counts (refreshOpportunitiesCount)',
      whatHappened: 'An error occurred while fetching Opportunity Counts.',
      isQuiet: true,
      isAskedOnce: true,
    });
    if (!answer) return false;
    this.opportunitiesCount = (answer as { OpportunitiesCount: number }).OpportunitiesCount;
    return true;
  }

  isOpportunityCountOverThreshold() {
    return this.limit !== 0 && this.opportunitiesCount > NEARLY_FULL * this.limit;
  }

  render() {
    this.draw(template(this));
  }

  /** The warning of the calendar's own limit has waited for this one. */
  async accept() {
    reportButton('OpportunityThreshold', 'Close Opportunity Threshold');
    AppModel.set('OpportunityThresholdWarningDisplayed', true);
    this.close();
    await tellCalendarLimit();
  }
}

const mayGetOpportunities = () =>
  !UserModel.IsThirdPartyEmployee() && connection.isOnline() && UserModel.HasPermission('SL_View_Opportunities');

/** Counts the open offers, if the user may get any. */
export async function checkOpportunities(options?: ThresholdOptions) {
  if (!mayGetOpportunities()) return { isKnown: true, warning: undefined };
  return countOpportunities(options);
}

/** `isKnown` is false when the count has failed; a warning that is due comes along. */
export async function countOpportunities(options?: ThresholdOptions) {
  const dialog = new OpportunityThresholdDialog(options);
  const isKnown = await dialog.refreshOpportunitiesCount();
  const isDue =
    AppModel.get('OpportunityThresholdWarningDisplayed') === false && dialog.isOpportunityCountOverThreshold();
  return { isKnown, warning: isKnown && isDue ? dialog : undefined };
}

export function warnOfManyOpportunities(employeeNo: number | null) {
  offersChecked = checkOpportunities({ employeeNo, isFromDesktop: false }).then(({ warning }) => warning?.show());
  return offersChecked;
}
