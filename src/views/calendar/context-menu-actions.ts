import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { AdminTimeModel } from '../../models/admin-time';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { OpportunityModel } from '../../models/opportunity';
import type { TimeOffModel } from '../../models/time-off';
import type { TravelModel } from '../../models/travel';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatSystemDate } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { deviceOpenFile, openInBrowser } from '../../services/open-file';
import { fetchToChange } from '../common/fetch-to-change';
import { declineOpportunity } from '../scheduling/opportunity-decline-reason';
import { ReassignDialog } from '../scheduling/reassign-dialog';
import { SkipRequestDialog } from '../scheduling/skip-request-dialog';
import { adminTimeRoute, callReportRoute, navigate, timeOffRoute, travelRoute } from './card-routes';
import type { ContextMenuDialog } from './context-menu';
import { acceptProvisional, findOffer, tellTaken, tellUnscheduled } from './offers';
import { cancelSkip, deleteTime, denySkip, resetAssignment } from './time-changes';

type Menu = ContextMenuDialog;

const report = (name: string, detail = '') =>
  reportAppActionLog(ActionLevel.button, ['Menu', 'Context Menu', name], detail);
const reportRequest = (name: string, detail = '') =>
  reportAppActionLog(ActionLevel.function, ['Function', 'Context Menu', name], detail);

const assignmentOf = ({ model }: Menu) => model as SJAModel;
const keyDetail = ({ model }: Menu) => `SJANo=${model.id}.`;

/** The menu closes first, or it would hide what the next page has to tell. */
function leave(menu: Menu, name: string, detail: string, fragment: string) {
  report(name, detail);
  menu.close();
  navigate(fragment);
}

function openCallReport(menu: Menu) {
  const sja = (menu.isTask && menu.related) || assignmentOf(menu);
  leave(menu, 'Assignment Select', `SJANo=${sja.id}.`, callReportRoute(sja));
}

function openEmployeeCalendar(menu: Menu) {
  const employeeNo = menu.model.attributes.EmployeeNo;
  leave(menu, 'Employee Calendar', `EmployeeNo=${employeeNo}.`, path`#calendar?employeeno=${employeeNo}`);
}

function openStoreCalendar(menu: Menu) {
  const storeNo = assignmentOf(menu).get('StoreInfo').id;
  const detail = `EmployeeNo=${menu.model.attributes.EmployeeNo}StoreNo=${storeNo}.`;
  leave(menu, 'Store Calendar', detail, path`#storecalendar?storeno=${storeNo}`);
}

function openMoreInfo(menu: Menu) {
  const { model } = menu;
  const route =
    model instanceof OpportunityModel ? path`#opportunity/${model.id}/moreinfo` : path`#moreinfo/${model.id}`;
  leave(menu, `${model.attributes.Type} - MoreInfo`, '', route);
}

function openDocuments(menu: Menu) {
  const { model } = menu;
  const sja = model instanceof OpportunityModel ? model.getAssignment() : assignmentOf(menu);
  const route = path`#callreport/${sja.get('StoreJobNo')}/${model.id}/1/docs`;
  leave(menu, `${model.attributes.Type} - Documents`, keyDetail(menu), route);
}

function addTravel(menu: Menu) {
  const day = FormatSystemDate(AppModel.get('calendarDisplayDate') || undefined);
  const route = path`#travel?assignmentid=${menu.model.id}&travelno=0&begindate=${day}`;
  leave(menu, 'AddTravel', keyDetail(menu), route);
}

function openTimeOff(menu: Menu) {
  const timeOff = menu.model as TimeOffModel;
  leave(menu, 'UnAvailability', `BlackOutNo=${timeOff.get('BlackOut')?.id}.`, timeOffRoute(timeOff));
}

function openTravel(menu: Menu) {
  const travel = menu.model as TravelModel;
  const detail = `SJANo=${travel.get('ParentTimeNo') ?? 0} TravelNo=${travel.id}.`;
  leave(menu, 'Travel', detail, travelRoute(travel));
}

async function openPdf(menu: Menu) {
  report('PrintableSurvey', keyDetail(menu));
  const sja = assignmentOf(menu);
  if (!sja.get('JobInfo').get('SurveyFormActive')) {
    const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
    menu.close();
    await MessageBox.tell(texts.Literal_PrintableCallReportPending, texts.Literal_PrintableCallReportPending_Message);
    return;
  }
  const address = connection.serviceRoot + path`printablesurvey/${sja.id}`;
  if (!isApp()) return openInBrowser(address);
  const title = LocalizedStrings['Strings_Kelterra.Application.Web'].DocumentStream_CallReportFileName;
  await deviceOpenFile({ address, name: `${title}_${sja.id}.pdf`, online: true, parentPopup: menu });
}

/** Cancel brings the menu back. */
async function confirmOver(menu: Menu, header: string, text: string) {
  const isConfirmed = await MessageBox.confirm(header, text, { parentPopup: menu });
  if (isConfirmed) menu.close();
  return isConfirmed;
}

function confirmAfter(menu: Menu, header: string, text: string) {
  menu.close();
  return MessageBox.confirm(header, text);
}

function requestSkip(menu: Menu) {
  report('SkipRequest', keyDetail(menu));
  menu.close();
  new SkipRequestDialog({ model: assignmentOf(menu) }).show();
}

async function approveSkip(menu: Menu) {
  report('SkipApprove', keyDetail(menu));
  const texts = timeTexts();
  const header = texts.dlg_SkipReview_msgApproveSkipRequestText_Title;
  if (!(await confirmOver(menu, header, texts.dlg_SkipReview_msgApproveSkipRequestText))) return;
  const dialog = new SkipRequestDialog({ model: assignmentOf(menu), mode: 'Approve' });
  dialog.on('btnClicked', (isSaved: unknown) => {
    if (isSaved === true) EventDispatcher.trigger('timeUpdated');
  });
  dialog.show();
}

async function declineSkip(menu: Menu) {
  report('DenySkip', keyDetail(menu));
  const texts = timeTexts();
  const header = texts.dlg_SkipReview_msgDenySkipRequestText_Title;
  if (!(await confirmOver(menu, header, texts.dlg_SkipReview_msgDenySkipRequestText))) return;
  reportRequest('DenySkip', keyDetail(menu));
  await denySkip(assignmentOf(menu));
}

async function withdrawSkip(menu: Menu) {
  report('SkipCancel', keyDetail(menu));
  reportRequest('SkipCancel', keyDetail(menu));
  await cancelSkip(assignmentOf(menu), menu);
}

async function reset(menu: Menu) {
  report('Reset', keyDetail(menu));
  const texts = timeTexts();
  const header = texts.dlg_Unscheduled_msgResetAssignmentsText_Title;
  if (!(await confirmAfter(menu, header, texts.dlg_Unscheduled_msgResetAssignmentsText))) return;
  reportRequest('ResetAssignment', keyDetail(menu));
  await resetAssignment(assignmentOf(menu));
}

async function reassign(menu: Menu) {
  report('ReAssign', keyDetail(menu));
  menu.close();
  const model = await fetchToChange(assignmentOf(menu), { isForPage: true });
  if (model) new ReassignDialog({ model }).show();
}

function deleteQuestion(type?: string) {
  const texts = timeTexts();
  if (type === 'Travel') {
    return [texts.dlg_Travel_msgDeleteTravelRecordText_Title, texts.dlg_Travel_msgDeleteTravelRecordText];
  }
  if (type === 'TimeOff') {
    return [texts.TimeContentControl_msgDeleteTimeOff_Title, texts.TimeContentControl_msgDeleteTimeOff];
  }
  return [texts.TimeContentControl_msgDeleteAssignment_Title, texts.TimeContentControl_msgDeleteAssignment];
}

async function remove(menu: Menu) {
  const type = menu.model.attributes.Type;
  report(`Delete ${type}`);
  const [header, text] = deleteQuestion(type);
  if (!(await confirmAfter(menu, header, text))) return;
  reportRequest(`Delete ${type}`, `${type}No=${menu.model.id}.`);
  await deleteTime(menu.model);
}

async function acceptAssignment(menu: Menu) {
  const sja = assignmentOf(menu);
  const detail = `SJANo=${sja.id} EmployeeNo=${sja.get('EmployeeNo')}.`;
  report('ProvisionalAssignmentAccept', detail);
  menu.close();
  if (!sja.isProvisionalAssignmentAcceptable()) return tellUnscheduled();
  reportRequest('ProvisionalAssignmentAccept', detail);
  return acceptProvisional(sja, 'Provisional Opportunity (btnProvisionalAssignmentAccept_clicked)');
}

async function declineAssignment(menu: Menu) {
  const sja = assignmentOf(menu);
  report('ProvisionalAssignmentDecline', `SJANo=${sja.id} EmployeeNo=${sja.get('EmployeeNo')}.`);
  const offer = await findOffer(sja, sja.get('EmployeeNo'), {
    objectName: 'Provisional Opportunity (btnProvisionalAssignmentDecline_clicked)',
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while declining Provisional Opportunity.',
    endingPopup: menu,
  });
  if (offer?.NoLongerAvailable) return tellTaken('Decline');
  if (offer) await declineOffer(menu, new OpportunityModel(offer.Opportunity));
}

/** The offer may have been answered since the list was loaded. */
async function declineOffer(menu: Menu, model = menu.model as OpportunityModel) {
  report('OpportunityDecline', `OpportunityNo=${model.id}.`);
  const sja = model.getAssignment();
  const offer = await findOffer(sja, model.get('EmployeeNo'), {
    objectName: 'Opportunity (opportunityDecline)',
    data: `Opportunity: ${model.id}`,
    whatHappened: 'An error occurred while declining Opportunity.',
    endingPopup: menu,
  });
  if (!offer) return;
  if (offer.NoLongerAvailable) return tellTaken('Decline');
  declineOpportunity({ model });
}

function acceptOffer(menu: Menu) {
  const offer = menu.model as OpportunityModel;
  const detail = `OpportunityNo=${offer.id}.`;
  if (offer.isAcceptable()) return leave(menu, 'OpportunityAccept', detail, path`#opportunity/${offer.id}`);
  report('OpportunityAccept', detail);
  menu.close();
  return tellUnscheduled();
}

/** What each entry of the menu does. */
export const actions = {
  callReport: openCallReport,
  employeeCalendar: openEmployeeCalendar,
  storeCalendar: openStoreCalendar,
  moreInfo: openMoreInfo,
  documents: openDocuments,
  reschedule: menu => leave(menu, 'Reschedule', keyDetail(menu), path`#reschedule?assignmentid=${menu.model.id}`),
  adminTime: menu =>
    leave(menu, 'AdminTime Select', `ParentTimeNo=${menu.model.id}.`, adminTimeRoute(menu.model as AdminTimeModel)),
  audit: menu => leave(menu, 'Audit', keyDetail(menu), path`#auditassignmentselection/${menu.model.id}`),
  addTravel,
  timeOff: openTimeOff,
  travel: openTravel,
  callReportPdf: openPdf,
  skipRequest: requestSkip,
  skipCancel: withdrawSkip,
  skipDeny: declineSkip,
  skipApprove: approveSkip,
  reset,
  reassign,
  delete: remove,
  acceptAssignment,
  declineAssignment,
  acceptOffer,
  declineOffer: menu => declineOffer(menu),
} satisfies Record<string, (menu: Menu) => unknown>;

export type ActionName = keyof typeof actions;
