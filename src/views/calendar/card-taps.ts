import { path } from '../../lib/address';
import type { AdminTimeModel } from '../../models/admin-time';
import { SJAModel } from '../../models/assignment';
import type { OpportunityModel } from '../../models/opportunity';
import type { TimeOffModel } from '../../models/time-off';
import type { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { callService } from '../../services/web-service';
import { openAvailability } from './availability';
import { adminTimeRoute, callReportRoute, navigate, timeOffRoute, travelRoute } from './card-routes';
import { ContextMenuDialog } from './context-menu';
import { type MenuOptions, NO_ACTIONS } from './context-menu-entries';
import { acceptProvisional, tellUnscheduled } from './offers';
import { findPresentingAssignment } from './related-assignment';
import type { ListedTime } from './time-list';

const report = (name: string, detail = '') => reportButton('ContextMenuTimeList', name, detail);
const reportIcon = (type: string, detail = '') => report(`${type} - tccIconClicked`, detail);

async function openAssignment(sja: SJAModel) {
  reportIcon('Assignment', `SJANo=${sja.id}.`);
  if (!UserModel.HasPermission('EditCallReport')) return;
  if (sja.get('ProvisionalStatus') === 'Offer Outstanding') return acceptFromCard(sja);
  if (!sja.get('IsIncrementalTask')) return navigate(callReportRoute(sja));
  const found = await findPresentingAssignment(sja, 'Timelist (tccIconClicked)');
  if (found?.isPresented) navigate(path`#callreport/${found.storeJobNo}/${found.sjaNo}`);
}

function acceptFromCard(sja: SJAModel) {
  if (!sja.get('AllowAcceptDecline')) return;
  if (!sja.isProvisionalAssignmentAcceptable()) return tellUnscheduled();
  return acceptProvisional(sja, 'Provisional Opportunity');
}

function openTravel(travel: TravelModel) {
  reportIcon('Travel', `ParentTimeNo=${travel.get('ParentTimeNo')}.`);
  navigate(travelRoute(travel));
}

function openTimeOff(timeOff: TimeOffModel) {
  if (!UserModel.HasPermission('AllowAddTimeOffEmployee')) return;
  reportIcon('TimeOff', `BlackoutNo=${timeOff.get('BlackOut')?.id}.`);
  navigate(timeOffRoute(timeOff));
}

function openAdminTime(time: AdminTimeModel) {
  reportIcon('Time', `ParentTimeNo=${time.get('ParentTimeNo')}.`);
  if (UserModel.HasPermission('EditCallReport')) navigate(adminTimeRoute(time));
}

function openOffer(offer: OpportunityModel) {
  reportIcon('Opportunity', `OpportunityNo=${offer.id}.`);
  if (!offer.isAcceptable()) return tellUnscheduled();
  const { AllowAcceptDecline, ProvisionalStatus, EmployeeNo } = offer.getAssignment().attributes;
  if (AllowAcceptDecline || ProvisionalStatus == null || Number(EmployeeNo) <= 0) {
    navigate(path`#opportunity/${offer.id}`);
  }
}

function openUnavailability(time: TimeOffModel) {
  reportIcon('Unavailability');
  if (UserModel.HasPermission('Edit_Schedule_Availability')) return openAvailability(time.get('EmployeeNo'));
}

const openers = {
  Assignment: openAssignment,
  Travel: openTravel,
  TimeOff: openTimeOff,
  Time: openAdminTime,
  Opportunity: openOffer,
  Unavailability: openUnavailability,
};

/** A tap on a card's picture: opens the record itself. */
export const openRecord = (record: ListedTime) =>
  (openers[record.attributes.Type as keyof typeof openers] as (record: ListedTime) => unknown)(record);

interface MenuTap extends MenuOptions {
  /** Whose day it is, where the record does not say. */
  EmployeeNo?: number | null;
  SecurityCheckAssignments?: boolean;
}

/** Whoever may not act on the assignment sees only what needs no right to it. */
async function allowedActions({ model, config, SecurityCheckAssignments }: MenuTap) {
  if (!SecurityCheckAssignments || !(model instanceof SJAModel)) return { config };
  const place = 'ContextMenuTimeList TCC - tccContentClicked';
  const request = () => callService('GET', path`securitycheckassignment/${model.id}`) as Promise<boolean>;
  const isAllowed = await ask(request, {
    objectName: place,
    data: `SJA: ${model.id}`,
    whatHappened: `An error occurred while Assignment Security Check(${place}).`,
    isForPage: true,
  });
  if (isAllowed === undefined) return undefined;
  report('showContextMenu', isAllowed ? 'securityCheckPassed' : 'securityCheckFailed');
  return { config: isAllowed ? config : NO_ACTIONS };
}

/** A tap on a card's text: opens the menu of actions. */
export async function openMenu(tap: MenuTap) {
  report('TCC - tccContentClicked');
  const { Type: type, EmployeeNo } = tap.model.attributes;
  if (type === 'TimeOff' && !UserModel.HasPermission('AllowAddTimeOffEmployee')) return;
  if (type === 'Unavailability') {
    if (UserModel.HasPermission('Edit_Schedule_Availability')) await openAvailability(EmployeeNo || tap.EmployeeNo);
    return;
  }
  const allowed = await allowedActions(tap);
  if (allowed) new ContextMenuDialog({ ...tap, ...allowed }).show();
}
