import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import { SJACollection, type SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import type { AppRouter } from '../app-router';
import { fetchStored } from './callreport';
import { reportHandler } from './common';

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

async function syncerr(shell: AppRouter) {
  reportHandler('syncerr');
  const reports = await fetchStored('Call Reports (syncerr)');
  if (!reports) return;
  const assignments = reports.models.filter(report => report.get('ResolutionRequired')).flatMap(toResolve);
  for (const assignment of assignments) reportFindings(assignment);
  const { SyncErrPage } = await import('../../views/offline/sync-error');
  shell.changePage(new SyncErrPage({ collection: new SJACollection(assignments) }));
}

async function offline(shell: AppRouter) {
  if (!isApp()) return shell.navigate('#unauthorized', { trigger: true, replace: true });
  const { OfflinePage } = await import('../../views/offline/offline');
  shell.changePage(new OfflinePage({ online: connection.isOnline() }));
}

async function emailschedule(shell: AppRouter) {
  const { EmailSchedulePage } = await import('../../views/calendar/email-schedule');
  shell.changePage(new EmailSchedulePage());
}

async function outdated(shell: AppRouter) {
  const { OutdatedView } = await import('../../views/shell/outdated');
  shell.changePage(new OutdatedView());
}

async function acknowledge(shell: AppRouter, GeoLocOptInMethod: string) {
  const { AcknowledgeView } = await import('../../views/shell/acknowledge');
  shell.changePage(new AcknowledgeView({ ShowGeoLocOptInMethod: GeoLocOptInMethod === 'true' }));
}

async function unauthorized(shell: AppRouter) {
  const { InaccessiblePage } = await import('../../views/shell/inaccessible');
  shell.changePage(new InaccessiblePage());
}

async function gettheapp(shell: AppRouter) {
  const { GetTheAppPage } = await import('../../views/shell/get-the-app');
  shell.changePage(new GetTheAppPage());
}

async function settings(shell: AppRouter) {
  const { SettingsPage } = await import('../../views/shell/settings');
  shell.changePage(new SettingsPage());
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
