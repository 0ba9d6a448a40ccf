import dayjs from 'dayjs';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { StoredState } from './stored-state';

export type CalendarTab = 'Schedule' | 'Unscheduled' | 'Opportunity' | 'Overdue';
type ListName = CalendarTab | 'Store';

interface Configuration {
  BaseUrl: string;
  Version: string;
  /** True while the client works against the web service. */
  OnlineState: boolean;
  /** Who went offline: nobody else may send that work. */
  OfflineRDUserNo: number;
  DownloadFiles: boolean;
  /** The device's language tag. */
  Language: string;
  PromptForNewVersion: boolean;
}

interface LoginValues {
  SessionID: string;
  /** Minutes; work and break times snap to it. */
  TimeInterval: number;
  Features: Record<string, string | number>;
  LastUsername: string;
  ShortDatePattern: string;
  LongDatePattern: string;
  AppSessionNo: number;
  RDUserNo: number;
}

interface CalendarState {
  IsEncourageMessageLoaded: boolean | null;
  /** Null means the user. */
  calendarEmployeeNo: number | null;
  calendarEmployeeName: string | null;
  calendarEmployeeID: string | null;
  isThirdParty: boolean | null;
  IsAllowedToSeeOtherEmployees: boolean | null;
  calendarDisplayDate: string | null;
  calendarView: 'month' | 'week' | null;
  calendarScrollPos: number | '' | null;
  SelectedTab: CalendarTab | '' | null;
  OpportunityThresholdWarningDisplayed: boolean;
  MaxCalendarItemsReached: boolean;
  OpportunitiesCount: number;
  OverdueCount: number;
  UnscheduledCount: number;
  storeCalendarStoreNo: number | null;
  storeCalendarStoreName: string | null;
  storeCalendarDisplayDate: string | null;
  storeCalendarView: 'month' | 'week' | null;
}

/** Filter and order of each list. */
type ListState = Record<`${ListName}_selectedJobNo`, number | null> &
  Record<`${ListName}_selectedSortID`, string | null>;

/** Short lists from the web service, kept as they came. */
interface Caches {
  States: object[] | null;
  CommuteOverrideReasons: object[] | null;
  ContactNoteCategories: object[] | null;
  JustificationReasons: object[] | null;
  AssemblyJustificationReasons: object[] | '' | null;
  IncrementalTaskStatusReasonList: object[] | null;
  SKU: object[] | '' | null;
  [compPlan: `SKU-${number}`]: object[] | '' | null;
}

export type AppState = Configuration & LoginValues & CalendarState & ListState & Caches;

/** The calendar is the user's own. */
export const NO_SHOWN_EMPLOYEE = {
  calendarEmployeeNo: null,
  calendarEmployeeName: null,
  calendarEmployeeID: null,
  isThirdParty: null,
} satisfies Partial<AppState>;

/** What else the last user was looking at; a logout and each login clear it. */
export const NO_VIEW = {
  IsEncourageMessageLoaded: null,
  calendarDisplayDate: null,
  calendarView: null,
  IsAllowedToSeeOtherEmployees: null,
  storeCalendarStoreNo: null,
  storeCalendarStoreName: null,
  storeCalendarDisplayDate: null,
  storeCalendarView: null,
} satisfies Partial<AppState>;

const NEXT_WRITE_MS = 10_000;
/** The stored record is that of all tabs: one that is loaded again would go on with another's employee. */
const TAB_KEY = 'shown-employee';
const KEPT_IN_TAB = ['RDUserNo', ...Object.keys(NO_SHOWN_EMPLOYEE)];

/** Where the web service is; a build for a phone names it, a browser finds it beside the client. */
const BASE_URL = import.meta.env.VITE_BASE_URL ?? new URL('/', location.href).href;

/** The client's own state: mode, session, settings of the server, and what the calendars and lists show. */
class AppRecord extends StoredState<AppState> {
  protected readonly place = { store: 'App', key: 'vuveruda' };
  #isTryingAgain = false;

  constructor() {
    super();
    this.attributes = {
      OnlineState: true,
      DownloadFiles: true,
      BaseUrl: BASE_URL,
      Version: '5.2408.0.1826',
      PromptForNewVersion: false,
      Language: '',
    };
    this.on('change:OnlineState', (_record, isOnline: boolean) => {
      if (!isOnline) this.set('OfflineRDUserNo', this.get('RDUserNo'));
    });
  }

  /** This build's version and address win over what an earlier one stored, and this tab's employee over another's. */
  override parse(stored: object) {
    const { Version, BaseUrl, ...others } = super.parse(stored);
    const shown = JSON.parse(sessionStorage.getItem(TAB_KEY) ?? '{}') as Partial<AppState>;
    return shown.RDUserNo === others.RDUserNo ? { ...others, ...shown } : others;
  }

  override async load() {
    await super.load();
    this.#keepInTab();
  }

  protected override async put() {
    await super.put();
    this.#keepInTab();
  }

  #keepInTab() {
    sessionStorage.setItem(TAB_KEY, JSON.stringify(this.attributes, KEPT_IN_TAB));
  }

  /** A device that has run full gets room again; started anew without the mode, it would lose what waits on it. */
  protected override async writeFailed() {
    if (this.#isTryingAgain) return;
    this.#isTryingAgain = true;
    await clock.wait(NEXT_WRITE_MS);
    this.#isTryingAgain = false;
    await this.write();
  }

  /** A setting of the server as a number; text and number alike. */
  featureNumber(name: string, fallback = Number.NaN) {
    const value = Number.parseFloat(String(this.get('Features')?.[name] ?? ''));
    return Number.isNaN(value) ? fallback : value;
  }

  featureText(name: string) {
    return String(this.get('Features')?.[name] ?? '');
  }

  /** Headers that tell the web service who asks, as of now. */
  requestHeaders() {
    return {
      PXAuth: this.get('SessionID') ?? 'none',
      PXVersion: this.get('Version'),
      PXTimeZone: dayjs(clock.now()).format('YYYY-MM-DDTHH:mm:ssZ'),
    };
  }
}

export const AppModel = new AppRecord();
export type AppModel = typeof AppModel;

connection.baseUrl = AppModel.get('BaseUrl');
connection.isOnline = () => AppModel.get('OnlineState');
