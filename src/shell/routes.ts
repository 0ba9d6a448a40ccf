import { wholeNumber } from '../lib/address';
import type { CalendarTab } from '../models/app';
import { isGranted } from '../models/user';

/** Patterns in the order in which they are tried, each with the handler that it runs. */
export const routes = [
  ['', 'home'],
  ['home', 'home'],
  ['calendar(?querystring)', 'calendar'],
  ['storecalendar(?querystring)', 'storecalendar'],
  ['login(?suppressautofocus=:suppressautofocus)', 'login'],
  ['syncerr', 'syncerr'],
  ['callreport/:crid/:sjaid', 'callreport'],
  ['callreport/:crid/:sjaid/survey', 'survey'],
  ['callreport/:crid/:sjaid/surveyrequiredquestions', 'surveyrequiredquestions'],
  ['callreport/:crid/:sjaid/cardmanagement', 'cardmanagement'],
  ['callreport/:crid/:sjaid/cardmanagement/cardentry', 'cardentry'],
  ['callreport/:crid/:sjaid/evidencelist', 'evidencelist'],
  ['callreport/:crid/:sjaid/:evid/evidence', 'evidence'],
  ['callreport/:crid/:sjaid/:nav/docs', 'documents'],
  ['callreport/:crid/:sjaid/assemblywork', 'assemblywork'],
  ['callreport/:crid/:sjaid/assemblywork/add', 'addassemblywork'],
  ['callreport/:crid/:sjaid/assemblywork/serialnumber/:assemblyitemno(?disabled=:disabled)', 'serialnumber'],
  ['callreport/:crid/:sjaid/storemanagersignature', 'storemanagersignature'],
  ['callreportvalidation/:crid/:sjaid', 'callreportvalidation'],
  ['callreport/:crid/:sjaid/signature/:storeno', 'signature'],
  ['deeplink(?querystring)', 'deeplink'],
  ['opportunity/:oppid', 'opportunity'],
  ['opportunity/:oppid/moreinfo', 'opportunitymoreinfo'],
  ['auditassignmentselection/:sjaid', 'auditassignmentselection'],
  ['mobilecallreport(?querystring)', 'mobilecallreport'],
  ['assignmentcallreport/:sjaid', 'assignmentcallreport'],
  ['moreinfo/:sjaid', 'moreinfo'],
  ['addresssearch/:type/:traid', 'addresssearch'],
  ['admintime/:parentno', 'admintime'],
  ['admin/:crid/:sjaid', 'admin'],
  ['offline', 'offline'],
  ['outdated', 'outdated'],
  ['acknowledge/:GeoLocOptInMethod', 'acknowledge'],
  ['stats', 'stats'],
  ['inbox', 'inboxlist'],
  ['timesheetsummary', 'timesheetsummary'],
  ['inbox/:mvid', 'message'],
  ['logininfo(?employeeno=:employeeNo)', 'logininfo'],
  ['logininfo/:appsessionid', 'appsession'],
  ['travel(?querystring)', 'travel'],
  ['reschedule(?querystring)', 'reschedule'],
  ['addassignment/(:begindate)', 'addassignment'],
  ['timeoff/:timeoffid/(:begindate)', 'timeoff'],
  ['employeeprofile(?employeeno=:employeeNo)', 'employeeprofile'],
  ['unauthorized', 'unauthorized'],
  ['logout(?suppressautofocus=:suppressautofocus)', 'logout'],
  ['gettheapp', 'gettheapp'],
  ['settings', 'settings'],
  ['callreport/:crid/:sjaid/keyrecpo', 'keyrecpo'],
  ['callreportexternal/:crid/:sjaid', 'callreportexternal'],
  ['opennewcallreport/:crid/:sjaid', 'opennewcallreport'],
  ['emailschedule', 'emailschedule'],
  ['restorephoto', 'restorephoto'],
] as const;

/** Parts that the web service knows as numbers. */
const KEY_PARTS = [
  'crid',
  'sjaid',
  'parentno',
  'oppid',
  'storeno',
  'timeoffid',
  'traid',
  'mvid',
  'appsessionid',
  'assemblyitemno',
  'employeeno',
];

/** Whether each key among a route's values is a whole number; the rest may be anything. */
export function hasValidKeys(pattern: string, values: readonly (string | null)[]) {
  const parts = pattern.match(/:\w+/g) ?? [];
  const isKey = (part: string) => KEY_PARTS.includes(part.slice(1).toLowerCase());
  return parts.every((part, index) => !isKey(part) || !values[index] || wholeNumber(values[index]) !== undefined);
}

export type RouteHandlerName = (typeof routes)[number][1];

/** They ask nobody who the user is, and leave work from before a crash to be offered by the next route. */
export const openRoutes = ['login', 'logout', 'outdated', 'unauthorized', 'restorephoto'];

/** Never interrupted by the checks that follow a login. */
export const routesImmunetoRedirect = [
  'acknowledge',
  'addassignment',
  'callreport',
  'callreportexternal',
  'opennewcallreport',
  'assignmentcallreport',
  'login',
  'logout',
  'inbox',
  'outdated',
  'timeoff',
  'travel',
  'addresssearch',
  'opportunity',
  'restorephoto',
];

/** Edit pages, whose unsaved work can be recovered. */
export const savedLocalDataRoutes = [
  'admin',
  'callreport',
  'reschedule',
  'timeoff',
  'travel',
  'addresssearch',
  'opportunity',
];

/** They leave the recorded work as it is; any other route forgets it. */
export const preservedLocalDataRoutes = ['login', '', 'home'];

interface PermissionRule {
  permissions: readonly string[];
  logic: 'and' | 'or';
}

const needs = (...permissions: string[]): PermissionRule => ({ permissions, logic: 'and' });
const needsOne = (...permissions: string[]): PermissionRule => ({ permissions, logic: 'or' });

const routePermissions: Record<string, PermissionRule> = {
  calendar: needs('SL_View_MyCalendar'),
  callreport: needs('EditCallReport'),
  callreportexternal: needs('EditCallReport'),
  callreportvalidation: needs('EditCallReport'),
  mobilecallreport: needs('EditCallReport'),
  opennewcallreport: needs('EditCallReport'),
  opportunity: needs('SL_View_MyCalendar'),
  storecalendar: needs('SL_View_StoreCalendar'),
  travel: needs('SL_View_MyCalendar'),
};

const deepLinkPermissions: Record<string, PermissionRule> = {
  employeeavailability: needs('Edit_Schedule_Availability'),
  managenotes: needsOne('ViewContactNote', 'EditContactNote'),
  manageskills: needsOne('Manage_ManagerAssigned_EmployeeSkills', 'Manage_EmployeeSkills'),
  worktimes: needs('EditCallReport'),
};

type Permissions = Record<string, unknown>;

function isAllowed(rule: PermissionRule | undefined, granted: Permissions) {
  if (!rule) return true;
  const answers = rule.permissions.map(name => isGranted(granted[name]));
  return rule.logic === 'or' ? answers.includes(true) : !answers.includes(false);
}

export const mayOpenRoute = (routeName: string, granted: Permissions) =>
  isAllowed(routePermissions[routeName], granted);
export const mayRunTask = (task: string, granted: Permissions) => isAllowed(deepLinkPermissions[task], granted);

/** What stands before the first "/" or "?": every page below a call report counts as "callreport". */
export const parseRoute = (fragment: string) => fragment.replace(/^#/, '').split(/[/?]/, 1)[0];

const queryStringParameters = {
  calendar: ['employeeno', 'view', 'date', 'tab', 'expandtimesheetsummary'],
  callreport: ['assignmentid'],
  deeplink: ['task'],
  employeeavailability: ['employeeno'],
  logininfo: ['employeeno'],
  managenotes: ['employeeno'],
  manageskills: ['employeeno'],
  optin: ['employeeno'],
  reassign: ['assignmentid'],
  reschedule: ['assignmentid'],
  sessioninfo: ['sessionno'],
  skiprequest: ['assignmentid'],
  storecalendar: ['storeno', 'view', 'date'],
  travel: ['assignmentid', 'travelno', 'begindate', 'employeeno'],
  worktimes: ['assignmentid'],
} as const;

export type QueryRoute = keyof typeof queryStringParameters;
export type QueryValues<Route extends QueryRoute> = Partial<
  Record<(typeof queryStringParameters)[Route][number], string>
>;

const integerQueryStringParameters = ['employeeno', 'assignmentid', 'travelno', 'sessionno', 'storeno'];

/** The query's values that the route knows; a key that is no number is left out. */
export function parseQueryString<Route extends QueryRoute>(queryString: string | null, route: Route) {
  const values: Record<string, string> = {};
  const allowed: readonly string[] = queryStringParameters[route] ?? [];
  for (const part of (queryString ?? '').replace(/^.*?\?/s, '').split('&')) {
    const [name, value = ''] = part.split('=');
    const known = allowed.find(parameter => parameter === name.toLowerCase());
    if (!known || (integerQueryStringParameters.includes(known) && wholeNumber(value) === undefined)) continue;
    values[known] = value;
  }
  return values as QueryValues<Route>;
}

const CALENDAR_TABS = new Map<string, CalendarTab>([
  ['schedule', 'Schedule'],
  ['unscheduled', 'Unscheduled'],
  ['opportunity', 'Opportunity'],
  ['overdue', 'Overdue'],
  ['assigned', 'Unscheduled'],
  ['opportunities', 'Opportunity'],
]);

/** The tab's proper name, or "" for one that does not exist. */
export const validateCalendarTab = (tab: string) => CALENDAR_TABS.get(tab.toLowerCase()) ?? '';
