import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import { OpportunityModel } from '../../models/opportunity';
import type { Travel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { IconName } from '../common/icon';
import { type Place, placeLink } from '../common/place-link';
import type { ActionName } from './context-menu-actions';
import type { ListedTime } from './time-list';

const ACTION_FLAGS = [
  'AllowEdit',
  'AllowAcceptDecline',
  'AllowPrint',
  'AllowReschedule',
  'AllowSkipCancel',
  'AllowSkipRequest',
  'AllowSkipApprove',
  'AllowSkipDeny',
  'AllowReset',
  'AllowReassign',
  'AllowAudit',
  'AllowDelete',
  'AllowMoreInfo',
  'AllowTravelWithAssignment',
] as const;

/** What a list allows or forbids, whatever its records say. */
export type ActionConfig = Partial<Record<(typeof ACTION_FLAGS)[number], boolean>>;

export const NO_ACTIONS: ActionConfig = Object.fromEntries(ACTION_FLAGS.map(flag => [flag, false]));

/** What a record allows that does not say. */
const DEFAULTS: ActionConfig = { AllowEdit: true, AllowMoreInfo: true, AllowTravelWithAssignment: true };

export interface MenuEntry {
  label: string;
  icon: IconName;
  /** What a tap does; a link does it by itself. */
  action?: ActionName;
  href?: string;
  isDisabled?: boolean;
}

export interface MenuOptions {
  model: ListedTime;
  config?: ActionConfig;
  /** The list shows one store alone, so the menu leads on to the employee instead. */
  HideStoreInfo?: boolean;
}

type Rule = [isShown: unknown, entry: MenuEntry];
type RecordData = Partial<StoreJobAssignment & Travel>;

const texts = () => ({
  words: LocalizedStrings.MobileClient_Literals,
  views: LocalizedStrings.MobileClient_Views,
  main: LocalizedStrings['Strings_Kelterra.Resources.Silverlight'],
  scheduling: timeTexts(),
});

const isPresent = (record?: { id?: unknown }) => Number(record?.id) > 0;

const directions = (address?: Place): MenuEntry => ({
  label: texts().views.ContextMenu_GetDirections,
  icon: 'directions',
  href: placeLink(address),
});

function assignmentRules(may: RecordData, { HideStoreInfo }: MenuOptions): Rule[] {
  const { words, views, main, scheduling } = texts();
  const isOnline = connection.isOnline();
  const mayEdit = UserModel.HasPermission('EditCallReport');
  const leadsToEmployee = HideStoreInfo && UserModel.HasPermission('SL_View_MyCalendar') && isPresent(may.EmployeeInfo);
  const leadsToStore = !HideStoreInfo && UserModel.HasPermission('SL_View_StoreCalendar') && isPresent(may.StoreInfo);
  const job: Partial<NonNullable<typeof may.JobInfo>['attributes']> = may.JobInfo?.attributes ?? {};
  const isTask = may.IsIncrementalTask;
  const mayAddTravel =
    may.AllowTravelWithAssignment &&
    AppModel.featureNumber('TravelWithAssignment') !== 0 &&
    job.SchedulingMode !== 'IncrementalTask';
  const isOfferOpen = Boolean(may.ProvisionalStatus && may.AllowAcceptDecline);

  const employeeCalendar = views.AssignmentMenuView_EmployeeCalendar_Text;
  const pdf = job.SurveyFormActive ? main.Literal_PrintableCallReport : main.Literal_PrintableCallReportPending;
  const schedule =
    may.Status === 'Projected'
      ? scheduling.dlg_Reschedule_btnScheduleContent
      : scheduling.dlg_Reschedule_btnRescheduleContent;
  const reassign = Number(may.EmployeeNo) > 0 ? main.Converters_Reassign : main.Converters_Assign;

  return [
    [leadsToEmployee, { label: employeeCalendar, icon: 'calendar', action: 'employeeCalendar' }],
    [leadsToStore, { label: views.MenuView_StoreCalendar_Text, icon: 'store', action: 'storeCalendar' }],
    [
      may.AllowEdit && mayEdit,
      { label: words.CallReport, icon: 'questions', action: 'callReport', isDisabled: isOfferOpen },
    ],
    [
      may.AllowAcceptDecline,
      { label: main.OpportunityTemplate_PART_AcceptButton_Content, icon: 'check', action: 'acceptAssignment' },
    ],
    [!isTask, directions(may.Address)],
    [may.AllowMoreInfo, { label: main.AssignmentTemplate_PART_MoreInfo_Content, icon: 'info', action: 'moreInfo' }],
    [
      may.AllowAcceptDecline,
      { label: main.OpportunityTemplate_PART_DeclineButton_Content, icon: 'cross', action: 'declineAssignment' },
    ],
    [isOnline && job.HasSurveyForm, { label: pdf, icon: 'file', action: 'callReportPdf' }],
    [mayEdit, { label: main.AssignmentTemplate_PART_DocumentsButton_Content, icon: 'attach', action: 'documents' }],
    [isOnline && may.AllowReschedule, { label: schedule, icon: 'clock', action: 'reschedule' }],
    [
      isOnline && may.AllowSkipCancel,
      { label: main.Converters_sResult_CancelSkipRequest, icon: 'undo', action: 'skipCancel' },
    ],
    [
      isOnline && may.AllowSkipRequest,
      { label: main.Converters_sResult_SkipRequest, icon: 'skip', action: 'skipRequest' },
    ],
    [
      isOnline && may.AllowSkipDeny,
      { label: main.AssignmentTemplate_PART_SkipDeny_Content, icon: 'failed', action: 'skipDeny' },
    ],
    [
      isOnline && may.AllowSkipApprove,
      { label: main.AssignmentTemplate_PART_SkipApprove_Content, icon: 'done', action: 'skipApprove' },
    ],
    [
      isOnline && may.AllowReset,
      { label: main.AssignmentTemplate_PART_Reset_Content, icon: 'history', action: 'reset' },
    ],
    [isOnline && may.AllowReassign, { label: reassign, icon: 'person', action: 'reassign' }],
    [may.AllowEdit && mayEdit && !isTask, { label: words.Admin, icon: 'time', action: 'adminTime' }],
    [isOnline && may.AllowAudit, { label: main.AssignmentTemplate_PART_Audit_Content, icon: 'show', action: 'audit' }],
    [
      isOnline && mayAddTravel,
      { label: main.AssignmentTemplate_PART_AddTravel_Content, icon: 'travel', action: 'addTravel' },
    ],
    [isOnline && may.AllowDelete, { label: main.Template_Travel_Part_DeleteContent, icon: 'remove', action: 'delete' }],
  ];
}

/** An offer says what may be done with it, or else its assignment does. */
function offerRules(offer: OpportunityModel): Rule[] {
  const { main } = texts();
  const assignment = offer.getAssignment().attributes;
  const own = offer.attributes as RecordData;
  const { AllowAcceptDecline, ProvisionalStatus } = { ...assignment, ...own };
  const isOpen = AllowAcceptDecline || ProvisionalStatus == null || Number(assignment.EmployeeNo) <= 0;
  return [
    [isOpen, { label: main.OpportunityTemplate_PART_AcceptButton_Content, icon: 'check', action: 'acceptOffer' }],
    [true, directions(own.Address ?? assignment.Address)],
    [true, { label: main.OpportunityTemplate_PART_MoreInfo_Content, icon: 'info', action: 'moreInfo' }],
    [true, { label: main.AssignmentTemplate_PART_DocumentsButton_Content, icon: 'attach', action: 'documents' }],
    [isOpen, { label: main.OpportunityTemplate_PART_DeclineButton_Content, icon: 'cross', action: 'declineOffer' }],
  ];
}

function otherRules(may: RecordData): Rule[] {
  const { words, main } = texts();
  const isAdminOpen = may.AllowEdit && UserModel.HasPermission('EditCallReport');
  const deleteTravel = main.Template_Travel_Part_DeleteContent;
  const rules: Partial<Record<string, Rule[]>> = {
    Time: [[isAdminOpen, { label: words.Open, icon: 'time', action: 'adminTime' }]],
    TimeOff: [
      [true, { label: words.Unavailable, icon: 'unavailable', action: 'timeOff' }],
      [true, { label: words.Delete, icon: 'remove', action: 'delete' }],
    ],
    Travel: [
      [true, { label: words.Open, icon: 'travel', action: 'travel' }],
      [!may.IsMileageOrTimeLocked, { label: deleteTravel, icon: 'remove', action: 'delete' }],
    ],
  };
  return rules[may.Type ?? ''] ?? [];
}

function rulesOf(options: MenuOptions) {
  const { model, config } = options;
  if (model instanceof OpportunityModel) return offerRules(model);
  const may: RecordData = { ...DEFAULTS, ...model.attributes, ...config };
  return model instanceof SJAModel ? assignmentRules(may, options) : otherRules(may);
}

/** What the user may do with a record now, in the order of the menu. */
export const menuEntries = (options: MenuOptions) =>
  rulesOf(options)
    .filter(([isShown]) => isShown)
    .map(([, entry]) => entry);
