import { type AdminTime, type Assignment, assignments, workMinutes } from '../data/assignments.ts';
import { attributesOf } from '../data/attributes.ts';
import type { CardTransaction } from '../data/cards.ts';
import { employees, MANAGER, nameFirst, TEAMS } from '../data/employees.ts';
import { evidenceOf } from '../data/evidence.ts';
import { jobs } from '../data/jobs.ts';
import { hasAuthority } from '../data/permissions.ts';
import { areaOf, milesBetween, singleLine } from '../data/places.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { stores } from '../data/stores.ts';
import type { World } from '../data/world.ts';
import { dayOf, type LocalTime, minutesBetween } from '../local-time.ts';
import type { Call } from '../service.ts';
import { employeeInfo, jobInfo, storeInfo } from './people-and-places.ts';

/** For whom a record is shown, and when. */
export type Viewer = Pick<Call, 'world' | 'user' | 'now'>;

const PAY_OF_AN_HOUR = 19.5;
const SHOWN_FIRST = { IconCallReportOverdue: 9, IconCallReportScheduled: 8, IconCallReportCompleted: 5 } as const;
const OPEN_STATES = ['Scheduled', 'Projected', 'Skip Denied'];

export const payText = (minutes: number) => `$${((minutes / 60) * PAY_OF_AN_HOUR).toFixed(2)}`;

export const isOverdue = ({ Status, BeginDate }: Assignment, now: LocalTime) =>
  OPEN_STATES.includes(Status) && BeginDate !== '' && BeginDate < dayOf(now);

function bitmapOf(assignment: Assignment, now: LocalTime): string {
  const { Status, IsHourglass, IsBlue, isOffered, Locked } = assignment;
  if (isOffered) return 'IconCallReportProvisionalScheduled';
  if (IsHourglass) return 'IconCallReportHourglass';
  if (IsBlue) return 'IconCallReportBlue';
  if (Locked) return 'IconCallReportLock';
  if (isOverdue(assignment, now)) return 'IconCallReportOverdue';
  return `IconCallReport${Status === 'Projected' ? 'Scheduled' : Status.replace(' ', '')}`;
}

/** What the viewer may do with the record now; the clients only read these. */
function actionsOf({ user }: Viewer, assignment: Assignment) {
  const { Status, EmployeeNo, isOffered, parentNo } = assignment;
  const isOwn = hasAuthority(user, EmployeeNo);
  const isManager = user.role === 'manager';
  const isPlanned = Status === 'Scheduled' || Status === 'Projected';
  const isSkipRequested = Status === 'Skip Requested';
  return {
    AllowEdit: isOwn,
    AllowMoreInfo: true,
    AllowTravelWithAssignment: isOwn && parentNo === null,
    AllowAcceptDecline: isOffered && EmployeeNo === user.EmployeeNo,
    AllowPrint: false,
    AllowReschedule: isOwn && isPlanned,
    AllowReassign: isManager && Status !== 'Completed',
    AllowAudit: isManager && Status === 'Completed',
    AllowReset: isManager && Status === 'Completed',
    AllowDelete: isManager && Status !== 'Completed',
    AllowSkipRequest: isOwn && (isPlanned || Status === 'Skip Denied'),
    AllowSkipCancel: isOwn && isSkipRequested,
    AllowSkipApprove: isManager && isSkipRequested,
    AllowSkipDeny: isManager && isSkipRequested,
  };
}

export function adminTimeRecord(assignment: Assignment, admin: AdminTime) {
  const { EmployeeNo, PK: ParentTimeNo, Locked } = assignment;
  const minutes = minutesBetween(admin.BeginTime, admin.EndTime);
  return {
    ...admin,
    Type: 'Time',
    Activity: 'Admin',
    EmployeeNo,
    ParentTimeNo,
    TeamNo: null,
    StoreJobNo: assignment.StoreJobNo,
    EndDate: dayOf(admin.EndTime),
    Duration: minutes,
    BreakDuration: 0,
    BreakTimes: [],
    BitmapName: 'IconTime',
    BitmapPriorityLevel: 2,
    DisplayPay: payText(minutes),
    DisplayPayrollDate: '',
    Locked,
  };
}

export const transactionRecord = (transaction: CardTransaction) => ({
  ...transaction,
  OriginalReceiptPhotoNo: transaction.ReceiptPhotoNo,
  HasPhoto: transaction.ReceiptPhotoNo !== null,
});

function coworkersOf(world: World, { StoreJobNo, PK }: Assignment): string {
  const others = assignments(world).where(other => other.StoreJobNo === StoreJobNo && other.PK !== PK);
  return others
    .flatMap(({ EmployeeNo }) => (EmployeeNo ? nameFirst(employees(world).need(EmployeeNo)) : []))
    .join(', ');
}

function districtInfo(world: World, teamNo: number, storeNo: number) {
  const { district, branch, region } = areaOf(stores(world).need(storeNo).Address);
  const manager = employees(world).need(MANAGER);
  const name = nameFirst(manager);
  return {
    Team: TEAMS.find(({ TeamNo }) => TeamNo === teamNo)?.team,
    TeamManager: name,
    Region: region.Label,
    RegionalManager: 'Edmund Marsh',
    Branch: branch.Label,
    BranchManager: 'Sofia Lindgren',
    District: district.Label,
    DistrictManager: name,
    DistrictManagerPhone: manager.phone,
    DistrictManagerEmail: 'ruth.ashdown@example.com',
  };
}

function placeOf({ world, user }: Viewer, storeNo: number) {
  const { Address, LongName, phone } = stores(world).need(storeNo);
  const home = employees(world).get(user.EmployeeNo)?.home;
  const Distance = home ? milesBetween(home, Address) : null;
  return {
    StoreLongName: LongName,
    StorePhoneNumber: phone,
    Address: { ...Address, FullAddressSingleLine: singleLine(Address) },
    Distance,
    DistanceText: Distance === null ? '' : `${Distance} mi`,
  };
}

/** The whole assignment. Inside a call report nobody's work carries employee number 0, elsewhere null. */
export function assignmentRecord(viewer: Viewer, assignment: Assignment, nobody: 0 | null = null) {
  const { world, now } = viewer;
  const { isOffered, parentNo, auditedNo: _audited, hasRampAccount, CardActivation, ...own } = assignment;
  const { JobNo, StoreNo } = storeJobs(world).need(assignment.StoreJobNo);
  const job = jobs(world).need(JobNo);
  const proofs = evidenceOf(world, assignment.PK);
  const minutes = assignment.EndTime ? workMinutes(assignment) : job.Duration;
  const BitmapName = bitmapOf(assignment, now);
  return {
    Type: 'Assignment',
    ...own,
    ...(CardActivation && { CardActivation }),
    EmployeeNo: assignment.EmployeeNo ?? nobody,
    ParentTimeNo: null,
    JobNo,
    StoreNo,
    TeamNo: job.TeamNo,
    Activity: job.Activity,
    EndDate: dayOf(assignment.EndTime),
    Duration: minutes,
    DefaultBeginTime: assignment.BeginTime,
    EarliestBeginDate: job.EarliestBeginDate,
    EarliestBeginTime: job.EarliestBeginTime,
    LatestEndDate: job.LatestEndDate,
    LatestEndTime: job.LatestEndTime,
    Sunday: true,
    Monday: true,
    Tuesday: true,
    Wednesday: true,
    Thursday: true,
    Friday: true,
    Saturday: true,
    Overdue: isOverdue(assignment, now),
    ProvisionalStatus: isOffered ? 'Offer Outstanding' : null,
    IsIncrementalTask: parentNo !== null,
    HasSignature: proofs.some(proof => proof.HasSignature),
    HasEvidence: proofs.length > 0,
    EvidenceCount: proofs.length,
    Coworkers: coworkersOf(world, assignment),
    DistrictInfo: districtInfo(world, job.TeamNo, StoreNo),
    ...placeOf(viewer, StoreNo),
    BitmapName,
    BitmapPriorityLevel: SHOWN_FIRST[BitmapName as keyof typeof SHOWN_FIRST] ?? 6,
    DisplayPay: payText(minutes),
    DisplayAdminPay: payText(60),
    DisplayTravelPay: payText(60),
    DisplayPayrollDate: '',
    JobAllowsCardManagement: job.allowsCards,
    EmployeeHasActiveRampAccount: hasRampAccount,
    IsDirty: false,
    IsBreakTimesDirty: false,
    IsAdminTimesDirty: false,
    CardTransactions: assignment.CardTransactions.map(transactionRecord),
    AdminTimes: assignment.AdminTimes.map(admin => adminTimeRecord(assignment, admin)),
    JobInfo: jobInfo(world, JobNo),
    StoreInfo: storeInfo(world, StoreNo),
    EmployeeInfo: assignment.EmployeeNo ? employeeInfo(world, assignment.EmployeeNo) : {},
    StoreJobAttributes: attributesOf(world, 'StoreJob', assignment.StoreJobNo),
    AssignmentAttributes: attributesOf(world, 'StoreJobAssignment', assignment.PK),
    ...actionsOf(viewer, assignment),
  };
}
