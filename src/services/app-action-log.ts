import dayjs, { type ConfigType } from 'dayjs';
import { clock } from '../lib/clock';
import { application } from './application';
import { LogQueue, modePrefix } from './log-queue';

/** Bits of the server's setting that says what is recorded. */
export const ActionLevel = { function: 1, button: 2, dialog: 4, route: 8, global: 16, photo: 128 } as const;
const EVERY_LEVEL = 32767;

const write = (time: ConfigType) => (time ? dayjs(time).format('YYYY-MM-DDTHH:mm:ss.SSSZ') : '');

interface ActionTimes {
  clientBegin?: ConfigType;
  serverBegin?: ConfigType;
  clientEnd?: ConfigType;
  serverEnd?: ConfigType;
}

function toAppAction(level: number, names: readonly string[], detail: string, times: ActionTimes) {
  const { AppModel } = application;
  return {
    LoggingLevel: level,
    RDUserNo: AppModel?.get('RDUserNo') || '',
    AppSessionNo: AppModel?.get('AppSessionNo') || '',
    ApplicationName: '',
    ActionLevel1: names[0] ?? '',
    ActionLevel2: names[1] ?? '',
    ActionLevel3: names[2] ?? '',
    ClientBeginDateTimeOffset: write(times.clientBegin || clock.now()),
    ServerBeginDateTimeOffset: write(times.serverBegin),
    ClientEndDateTimeOffset: write(times.clientEnd),
    ServerEndDateTimeOffset: write(times.serverEnd),
    Detail: modePrefix() + detail,
  };
}

const queue = new LogQueue<ReturnType<typeof toAppAction>>({
  path: 'appactions_new',
  localKey: 'AppActions',
  batchSize: 20,
  addNote(record, note) {
    record.Detail += note;
  },
});

function levelMask() {
  const features = application.AppModel?.get('Features');
  return features ? Number.parseInt(String(features.AppAction_LoggingLevel), 10) || 0 : EVERY_LEVEL;
}

/** Records what the user or the client does, if the server wants to know this level. */
export function reportAppActionLog(level: number, names: readonly string[], detail = '', times: ActionTimes = {}) {
  if (levelMask() & level) queue.report(toAppAction(level, names, detail, times));
}

export const reportAppActionsFromLocalStorage = () => queue.drain();

/** A tap on a button or menu entry of a page or popup. */
export const reportButton = (place: string, button: string, detail = '') =>
  reportAppActionLog(ActionLevel.button, ['Button', place, button], detail);

/** A popup that was made. */
export const reportDialog = (name: string, detail = '') =>
  reportAppActionLog(ActionLevel.dialog, ['Dialog', name, 'Initialize'], detail);
