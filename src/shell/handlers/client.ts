import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import { SJACollection, type SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import type { RouteRun } from '../route-run';
import { fetchStored } from './callreport';
import { fetchCode, reportHandler } from './common';

/** Assignments whose upload has left findings; those of a punch or of answers alone carry no mark of a save. */
function toResolve(report: CallReportModel) {
  return (report.get('Assignments')?.models ?? []).filter(each => each.get('ValidationMessages')?.length);
}

function reportFindings(assignment: SJAModel) {
  const messages = JSON.stringify(assignment.get('ValidationMessages'));
  const detail = `assignmentID: ${assignment.id}, validationMessages:${messages}`;
  const names = ['Function', 'main', 'syncerr (assignment validation messages found)'];
  reportAppActionLog(ActionLevel.function, names, detail);
}

async function syncerr(run: RouteRun) {
  reportHandler('syncerr');
  const reports = await fetchStored('Call Reports (syncerr)');
  if (!reports) return;
  const assignments = reports.models.flatMap(toResolve);
  for (const assignment of assignments) reportFindings(assignment);
  const { SyncErrPage } = await fetchCode(import('../../views/offline/sync-error'));
  run.show(new SyncErrPage({ collection: new SJACollection(assignments) }));
}

async function offline(run: RouteRun) {
  if (!isApp()) return run.shell.navigate('#unauthorized', { trigger: true, replace: true });
  const { OfflinePage } = await fetchCode(import('../../views/offline/offline'));
  run.show(new OfflinePage({ online: connection.isOnline() }));
}

async function emailschedule(run: RouteRun) {
  const { EmailSchedulePage } = await fetchCode(import('../../views/calendar/email-schedule'));
  run.show(new EmailSchedulePage());
}

async function outdated(run: RouteRun) {
  const { OutdatedView } = await fetchCode(import('../../views/shell/outdated'));
  run.show(new OutdatedView());
}

async function acknowledge(run: RouteRun, GeoLocOptInMethod: string) {
  const { AcknowledgeView } = await fetchCode(import('../../views/shell/acknowledge'));
  run.show(new AcknowledgeView({ ShowGeoLocOptInMethod: GeoLocOptInMethod === 'true' }));
}

async function unauthorized(run: RouteRun) {
  const { InaccessiblePage } = await fetchCode(import('../../views/shell/inaccessible'));
  run.show(new InaccessiblePage());
}

async function gettheapp(run: RouteRun) {
  const { GetTheAppPage } = await fetchCode(import('../../views/shell/get-the-app'));
  run.show(new GetTheAppPage());
}

async function settings(run: RouteRun) {
  const { SettingsPage } = await fetchCode(import('../../views/shell/settings'));
  run.show(new SettingsPage());
}

export const clientHandlers = {
  syncerr,
  offline,
  emailschedule,
  outdated,
  acknowledge,
  unauthorized,
  gettheapp,
  settings,
};
