import { vi } from 'vitest';
import { connection } from '../../lib/connection';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { AppStateModel } from '../../models/appstate';
import { CallReportModel } from '../../models/callreport';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import type { PageView } from '../common/page';
import { CallReportView, type CallReportViewOptions } from './callreport';
import { openVisit } from './guard';

/** What the web service answers to the next requests of records; a function may throw. */
export const service = {
  sent: [] as { method: string; address: string; body: Record<string, unknown> }[],
  answers: [] as (() => unknown)[],
  /** What it holds by now of the call report; a test without it expects nobody to ask. */
  present: undefined as (() => unknown) | undefined,
};

const shell = { navigate: vi.fn(), back: vi.fn(), goOn: vi.fn() };
export const { navigate, back, goOn } = shell;
export const authenticate = vi.fn();
export const CheckServerErrorForOfflineOption = vi.fn(async () => false);

export async function prepare() {
  await loadLocalizedStrings('en-US');
  openRecordStore({
    version: 1,
    stores: [
      'CallReport',
      'Evidence',
      'IncrementalSurvey',
      'Signature',
      'App',
      'User',
      'AppState',
      'Punches',
      'Answers',
    ],
    secrets: [],
  });
  Object.assign(connection, {
    baseUrl: '/',
    serviceRoot: '/svc/',
    headers: () => ({}),
    async request(method: string, address: string, body: Record<string, unknown>) {
      if (method === 'GET' && address === '/svc/callreports/12' && service.present) return service.present();
      service.sent.push({ method, address, body });
      return (service.answers.shift() ?? (() => ({ SaveSucceeded: true, ValidationMessages: [] })))();
    },
  });
  Object.assign(application, {
    AppModel,
    AppStateModel,
    UserModel,
    VUVeruda: shell,
    Authenticator: { authenticate },
    CheckServerErrorForOfflineOption,
  });
}

export function reset() {
  vi.clearAllMocks();
  vi.mocked(callService).mockResolvedValue({ EvidenceCount: 0, Collection: [] });
  Object.assign(service, { sent: [], answers: [], present: undefined });
  AppModel.set({ OnlineState: true, Features: { TimeInterval: 15, AppAction_LoggingLevel: 0 }, TimeInterval: 15 });
  UserModel.set({ Employee: new EmployeeModel({ PK: 42 }), Permissions: {}, TurnOffSignatureNag: true });
}

export const question = (no: number, AnswerText: string, IsRequired = false) => ({
  SurveyQuestionNo: no,
  SequenceNo: no,
  Question: { QuestionType: 0, IsRequired },
  Answer: { PK: no, AnswerText },
});

const SCHEDULED = {
  PK: 7,
  StoreJobNo: 12,
  StoreNo: 3,
  Type: 'Assignment',
  Status: 'Scheduled',
  EmployeeNo: 42,
  TeamNo: 5,
  ...{ BeginDate: '2024-07-04T00:00:00', BeginTime: '2024-07-04T09:00:00', EndTime: '2024-07-04T10:00:00' },
  ...{ OriginalBeginDate: '2024-07-04T00:00:00', OriginalBeginTime: '2024-07-04T09:00:00' },
  OriginalEndTime: '2024-07-04T10:00:00',
  JobInfo: { EvidenceAllowed: true },
  BreakTimes: [],
  AdminTimes: [],
  Punches: [],
};

/** A call report with one assignment, as the shell holds it. */
export async function openReport(report: object = {}, assignment: object = {}) {
  const model = new CallReportModel({
    StoreJobNo: 12,
    JobInfo: { SystemActivityID: 'Survey' },
    StoreInfo: { PK: 3 },
    Assignments: [{ ...SCHEDULED, ...assignment }],
    Survey: { StoreJobNo: 12, QandA: [question(1, 'full')], IsQandADirty: false },
    QandAVisible: true,
    EvidenceAllowed: true,
    ...report,
  } as object);
  await Promise.resolve(); // the questions find out which of them are shown
  application.VUVeruda.currentCallReport = model;
  const sja = model.getSJAByID(7);
  if (sja) application.VUVeruda.openWork = openVisit({ model, sja });
  return model;
}

export async function open(
  report: object = {},
  assignment: object = {},
  options: Partial<CallReportViewOptions> = {},
): Promise<CallReportView> {
  const model = await openReport(report, assignment);
  const page = new CallReportView({ model, selectedSJA: '7', ...options });
  pages.changePage(page);
  return page;
}

export const control = (page: PageView, id: string) => page.el.querySelector<HTMLButtonElement>(`#${id}`) ?? undefined;

export const isOff = (element?: HTMLElement) =>
  element?.matches('[disabled], [aria-disabled=true], fieldset[disabled] *') ?? false;

/** Waits for a popup that says so, and presses one of its buttons. */
export async function answer(text: string, button: string) {
  await vi.waitFor(() => {
    if (!popups.open?.el.textContent?.includes(text)) throw new Error(`No popup says "${text}".`);
  });
  const found = [...(popups.open?.el.querySelectorAll('button') ?? [])].find(
    each => each.textContent?.trim() === button,
  );
  found?.click();
}

/** Work done today that nothing speaks against. */
export function recordWork({ sja }: CallReportView) {
  const day = new Date();
  day.setHours(0, 0, 0, 0);
  const at = (minutes: number) => new Date(day.getTime() + minutes * 60_000).toISOString();
  sja.set({ BeginDate: at(0), BeginTime: at(0), EndTime: at(15) });
}
