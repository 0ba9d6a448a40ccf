import { clock } from '../lib/clock';
import { application } from './application';
import { LogQueue, modePrefix } from './log-queue';

/** What an exception or a failed request may tell of itself. */
interface Fault {
  number?: number;
  description?: string;
  stack?: string;
}

const MINUTE_MS = 60_000;

type VersionPart = string | number;
/** Zeros tell a failure of the start-up, before there is a router. */
const versionFields = <Prefix extends 'App' | 'Component'>(prefix: Prefix) => {
  const parts = application.VUVeruda ? (application.AppModel?.get('Version') ?? '').split('.') : [];
  const names = ['MajorVer', 'MinorVer', 'RevisionVer', 'BuildVer'] as const;
  return Object.fromEntries(names.map((name, index) => [prefix + name, parts[index] || 0])) as Record<
    `${Prefix}${(typeof names)[number]}`,
    VersionPart
  >;
};

/** A frame is "at procedure (location)"; any other line stays whole. */
function toStackItem(line: string) {
  const text = line.trim();
  const frame = /^at\s*(.+?) (\(.*)$/.exec(text);
  return {
    ComponentName: '',
    ModuleName: frame ? frame[2].trim() : text.replace(/^at/, '').trim(),
    ProcedureName: frame ? frame[1].trim() : '',
    Trap: false,
    Origin: false,
    ErrorHandler: false,
    ...versionFields('Component'),
  };
}

function toAppError(fault: Fault, catchingProcedure: string, data: string, whatHappened: string, whatNext: string) {
  const stackItems = fault.stack ? fault.stack.split('\n').map(toStackItem) : [];
  const trapped = stackItems.find(item => item.ProcedureName.includes(catchingProcedure));
  if (trapped) trapped.Trap = true;
  const error = {
    ErrNumber: fault.number || 0,
    ErrDescription: fault.description || '',
    ErrSource: '',
  };
  const now = clock.now();
  return {
    ComponentName: trapped ? '' : '<Unknown Component>',
    ModuleName: trapped ? trapped.ModuleName : '<Unknown Module>',
    ProcedureName: catchingProcedure,
    ...error,
    ErrWhatHappened: whatHappened,
    ErrWhatNext: whatNext,
    AppErrorIncidents: [
      {
        ErrorDate: `/Date(${now.getTime() - now.getTimezoneOffset() * MINUTE_MS})/`,
        ErrorData: modePrefix() + data,
        SQL_String: '',
        UserComment: '',
        UserNotified: false,
        ...versionFields('App'),
        ...versionFields('Component'),
        AppErrorStackItems: stackItems,
        AppErrorDetails: [{ ...error, ErrSQLState: '', ErrNativeError: 0 }],
      },
    ],
  };
}

type AppError = ReturnType<typeof toAppError>;

const queue = new LogQueue<AppError>({
  path: 'errors_new',
  localKey: 'Errors',
  batchSize: 10,
  addNote(record, note) {
    for (const incident of record.AppErrorIncidents) incident.ErrorData += note;
  },
});

/** Not every browser begins it with the message. */
const stackOf = (error: Error) => (error.stack?.includes(error.message) ? error.stack : `${error}\n${error.stack}`);

/** Tells the firm of a failure; the caller goes on. */
export function reportErrorEx(ex: unknown, catchingProcedure = '', data = '', whatHappened = '', whatNext = '') {
  const fault: Fault = ex instanceof Error ? { ...ex, stack: stackOf(ex) } : ((ex ?? {}) as Fault);
  queue.report(toAppError(fault, catchingProcedure, data, whatHappened, whatNext));
}

export const reportErrorsFromLocalStorage = () => queue.drain();

/** Script failures that no code has caught; the browser reports them all the same. */
export function reportUncaughtErrors() {
  const report = (ex: unknown, data: string) =>
    reportErrorEx(ex, 'window.onerror', data, 'An error was caught in window.onerror.', 'Attempting to get logged.');
  addEventListener('error', ({ error, message, filename, lineno }) =>
    report(error, `Error: ${message} Script: ${filename} Line: ${lineno}`),
  );
  addEventListener('unhandledrejection', ({ reason }) => report(reason, `Error: ${reason} Script:  Line: 0`));
}
