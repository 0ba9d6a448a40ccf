import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { SJAModel } from '../../models/assignment';
import { OpportunityModel } from '../../models/opportunity';
import type { TimeCollection } from '../../models/time-collection';
import { TimeOffModel } from '../../models/time-off';
import { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { load } from '../../services/load';
import { tellNotStored } from '../../views/common/fetch-call-report';
import type { AuditData } from '../../views/scheduling/audit-assignment-selection';
import type { OfferData } from '../../views/scheduling/opportunity';
import type { RescheduleData } from '../../views/scheduling/reschedule';
import type { StateData } from '../../views/travel/address-search-loading';
import type { TravelData } from '../../views/travel/loading';
import { openTravel } from '../../views/travel/open-travel';
import { showPage } from '../page-loading';
import type { RouteRun } from '../route-run';
import { parseQueryString, type QueryValues } from '../routes';
import { fetchStored } from './callreport';
import { fetchCode, reportHandler } from './common';
import { handleInvalidDeepLink, showInvalidLocation } from './launch';

async function fetchAssignment(sjaid: string) {
  const assignment = new SJAModel({ PK: Number(sjaid) });
  const answer = await load(() => assignment.fetch(), {
    objectName: 'Assignment (moreinfo - Online)',
    data: `SJA: ${sjaid}`,
    whatHappened: 'An error occurred while fetching Assignment.',
  });
  return answer ? assignment : undefined;
}

async function findStoredAssignment(run: RouteRun, sjaid: string) {
  const reports = await fetchStored('Call Reports (moreinfo - Offline)');
  const assignment = reports?.fetchAssignmentByID(sjaid);
  if (reports && !assignment) {
    await tellNotStored();
    run.back();
  }
  return assignment;
}

async function moreinfo(run: RouteRun, sjaid: string) {
  reportHandler('moreinfo', { sjano: sjaid });
  const model = await (connection.isOnline() ? fetchAssignment(sjaid) : findStoredAssignment(run, sjaid));
  if (!model) return;
  const { MoreInfoView } = await fetchCode(import('../../views/calendar/more-info'));
  run.show(new MoreInfoView({ model }));
}

async function opportunitymoreinfo(run: RouteRun, oppid: string) {
  reportHandler('opportunitymoreinfo', { oppno: oppid });
  if (!connection.isOnline()) return run.back();
  const model = new OpportunityModel({ OpportunityNo: Number(oppid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'Opportunity (opportunitymoreinfo - Online)',
    data: `Opportunity: ${oppid}`,
    whatHappened: 'An error occurred while fetching Opportunity.',
  });
  if (!answer) return;
  const { MoreInfoView } = await fetchCode(import('../../views/calendar/more-info'));
  run.show(new MoreInfoView({ model }));
}

async function opportunity(run: RouteRun, oppid: string) {
  reportHandler('opportunity', { oppno: oppid });
  const { OpportunityView, openOffer, tellAnswered, ...loaders } = await fetchCode(
    import('../../views/scheduling/opportunity'),
  );
  const { currentOpportunity } = run.shell;
  await showPage(run, {
    loaders,
    options: { oppid },
    rebuild: data => new OpportunityModel(data),
    // The user comes back from its documents.
    currentModel: sameKey(oppid, currentOpportunity?.id) ? currentOpportunity : undefined,
    async initView(model: OpportunityModel, data?: OfferData) {
      if (model.get('Response')) {
        await tellAnswered('Accept');
        EventDispatcher.trigger('timeUpdated'); // the list that led here still offers it
        return void run.back();
      }
      run.shell.currentOpportunity = model;
      run.shell.openWork = openOffer(model);
      return new OpportunityView({ model, BeginDateTime: data?.BeginDateTime });
    },
  });
}

async function auditassignmentselection(run: RouteRun, sjaid: string) {
  if (!connection.isOnline()) return run.back();
  reportHandler('auditassignmentselection', { sjano: sjaid });
  const { AuditAssignmentSelectionView, ...loaders } = await fetchCode(
    import('../../views/scheduling/audit-assignment-selection'),
  );
  await showPage(run, {
    loaders,
    options: { sjaid },
    rebuild: data => new SJAModel(data),
    initView: (model: SJAModel, data?: AuditData) => new AuditAssignmentSelectionView({ model, ...data }),
  });
}

async function reschedule(run: RouteRun, queryString: string | null) {
  const { assignmentid: Sjaid = '' } = parseQueryString(queryString, 'reschedule');
  reportHandler('reschedule', { queryString, sjano: Sjaid });
  if (!(Number(Sjaid) > 0)) return handleInvalidDeepLink(run);
  const { RescheduleDialog, ...loaders } = await fetchCode(import('../../views/scheduling/reschedule'));
  await showPage(run, {
    loaders,
    options: { Sjaid, failCallBack: () => void showInvalidLocation(run) },
    rebuild: data => new SJAModel(data),
    initView: (sjamodel: SJAModel, data?: RescheduleData) =>
      new RescheduleDialog({
        sjamodel,
        PrioritySchedule: data?.JobPriorityScheduleResult?.PrioritySchedule,
        AuditedAssignment: data?.AuditedAssignment && new SJAModel(data.AuditedAssignment),
        BeginDateTime: data?.BeginDateTime,
      }),
  });
}

async function addassignment(run: RouteRun, Begindate: string | null) {
  reportHandler('addassignment', { begindate: Begindate });
  if (!UserModel.HasPermission('SL_Allow_RepWhoWhereWhen_Scheduling') || !connection.isOnline()) {
    return run.shell.navigate('#calendar', { trigger: true, replace: true });
  }
  const { AddassignmentView, ...loaders } = await fetchCode(import('../../views/scheduling/add-assignment'));
  await showPage(run, {
    loaders,
    options: { Begindate },
    rebuild: data => new SJAModel(data),
    initView: (sjamodel: SJAModel, scheduleCollection?: TimeCollection) =>
      new AddassignmentView({ sjamodel, scheduleCollection }),
  });
}

async function timeoff(run: RouteRun, timeoffid: string, Begindate: string | null) {
  reportHandler('timeoff', { timeoffno: timeoffid, begindate: Begindate });
  const { TimeOffDialog, ...loaders } = await fetchCode(import('../../views/timeoff/timeoff'));
  await showPage(run, {
    loaders,
    options: { timeoffid, Begindate },
    rebuild: data => new TimeOffModel(data),
    initView: (timeoffmodel: TimeOffModel) =>
      new TimeOffDialog({ blackoutmodel: timeoffmodel.get('BlackOut'), timeoffmodel }),
  });
}

/** The travel at hand serves the address search below it, but no link to another travel. */
function isMeant(travel: TravelModel, { travelno, assignmentid, employeeno }: QueryValues<'travel'>) {
  if (Number(travelno || 0) !== Number(travel.id)) return false;
  if (Number(travel.id) !== 0) return true;
  const parent = Number(travel.get('ParentTimeNo') ?? 0);
  if (Number(assignmentid || 0) !== parent) return false;
  return parent !== 0 || !employeeno || sameKey(employeeno, travel.get('EmployeeNo')); // else the assignment says whose it is
}

/** The travel itself, and the search for its addresses. */
const worksOn = (travel: TravelModel) => (fragment: string) => {
  const [route, , searched] = fragment.split(/[/?]/);
  if (route === 'addresssearch') return Number(searched) === Number(travel.id);
  return route === 'travel' && isMeant(travel, parseQueryString(fragment, 'travel'));
};

/** Shared by the travel and the search for its addresses. */
function holdTravel({ shell }: RouteRun, model: TravelModel) {
  shell.currentTravel = model;
  shell.openWork = openTravel(model, worksOn(model));
}

async function travel(run: RouteRun, queryString: string | null) {
  const query = parseQueryString(queryString, 'travel');
  const { assignmentid: sjaid, travelno: travid, begindate, employeeno } = query;
  reportHandler('travel', { queryString, travelno: travid });
  const { TravelView, ...loaders } = await fetchCode(import('../../views/travel/travel'));
  const { currentTravel } = run.shell;
  await showPage(run, {
    loaders,
    options: { sjaid, travid, begindate, employeeno, failCallBack: () => void run.shell.run('unauthorized') },
    rebuild: data => new TravelModel(data),
    currentModel: currentTravel && isMeant(currentTravel, query) ? currentTravel : undefined,
    initView(model: TravelModel, { sja, reasons }: TravelData = {}) {
      holdTravel(run, model);
      const sjamodel = !sja || sja instanceof SJAModel ? sja : new SJAModel(sja); // plain after a restart
      return new TravelView({ model, sjamodel, reasons });
    },
  });
}

async function addresssearch(run: RouteRun, type: string, travid: string) {
  reportHandler('addresssearch', { type, travelno: travid });
  const { AddressSearchView, ...loaders } = await fetchCode(import('../../views/travel/address-search'));
  const { currentTravel } = run.shell;
  const isOther = Number(travid) > 0 && !sameKey(travid, currentTravel?.id);
  await showPage(run, {
    loaders,
    options: { type, travid },
    rebuild: data => new TravelModel(data),
    currentModel: isOther ? undefined : currentTravel,
    initView(model: TravelModel, data?: StateData) {
      holdTravel(run, model);
      return new AddressSearchView({ model, toFromType: type, states: data?.states });
    },
  });
}

async function timesheetsummary(run: RouteRun) {
  reportHandler('timesheetsummary');
  const { TimesheetSummaryView, getLoadData } = await fetchCode(import('../../views/timesheet/summary-page'));
  const summary = await getLoadData();
  if (summary) run.show(new TimesheetSummaryView({ timesheetsummary: summary }));
}

export const timeItemHandlers = {
  moreinfo,
  opportunitymoreinfo,
  opportunity,
  auditassignmentselection,
  reschedule,
  addassignment,
  timeoff,
  travel,
  addresssearch,
  timesheetsummary,
};
