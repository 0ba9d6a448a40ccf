import dayjs from 'dayjs';
import { sameKey } from '../../lib/address';
import { clock } from '../../lib/clock';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { isOffGrid } from '../../models/clock-time';
import { isPunchedBreak } from '../../models/push-pins';
import { UserModel } from '../../models/user';
import { errorMessage, foundErrors, type ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { format, Time } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { timeInterval, workBegin } from '../worktime/durations';
import type { WorkTimeNewView } from '../worktime/work-time';

/** The call-report page, as far as its work-time area goes. */
interface WorkTimePage {
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly startstopView: WorkTimeNewView;
  readonly lastAllowedStartStopBeginDateTime?: string | null;
  readonly isAssemblyReadonly: boolean;
  /** Draws the page's own rows and buttons again. */
  update(): void;
}

/** Recorded work can be taken up again only so soon after its end. */
const RESUMABLE_HOURS = 12;

const isWorking = ({ model }: Pick<WorkTimePage, 'model'>) => model.currentStartTime !== null;
const isOwn = (sja: SJAModel) => sameKey(sja.get('EmployeeNo'), UserModel.get('Employee')?.id);
/** Nobody punches for a colleague. */
const mayPunch = (sja: SJAModel) => !sja.get('EmployeeNo') || isOwn(sja);

/**
 * The recorded work is too old to go on, not over yet, or followed by other work of the user. A punched end may have been
 * rounded up, and who has stopped by mistake goes on at once.
 */
function isWorkClosed(sja: SJAModel, lastAllowedBegin?: string | null) {
  const { BeginDate, BeginTime, EndTime } = sja.attributes;
  if (!BeginDate || !BeginTime || !EndTime) return false;
  const age = dayjs(clock.now()).diff(sja.EndDateTime());
  const isOver = age >= -timeInterval() * Time.MILLISECS_PER_MINUTE;
  const isResumable = sja.isInTheLast24Hours() && isOver && age <= RESUMABLE_HOURS * Time.MILLISECS_PER_HOUR;
  return !isResumable || Boolean(lastAllowedBegin && dayjs(lastAllowedBegin).isAfter(sja.BeginDateTime(), 'minute'));
}

/** Start Work and Stop Work may be used. */
export function startStopAllowed({
  sja,
  lastAllowedStartStopBeginDateTime,
}: Pick<WorkTimePage, 'sja' | 'lastAllowedStartStopBeginDateTime'>) {
  const { Locked, IsHourglass, IsBlue, Status } = sja.attributes;
  if (Locked || IsHourglass || IsBlue || Status === 'Skip Approved') return false;
  if (isWorkClosed(sja, lastAllowedStartStopBeginDateTime)) return false;
  return mayPunch(sja);
}

/** Work that was too short, for one, or that the web service has refused, cannot be saved as it was punched. */
function isAcceptable(sja: SJAModel) {
  if (sja.areTimesRefused) return false;
  const messages: ValidationMessage[] = [];
  sja.beforeUpdate(messages);
  return !messages.length;
}

/** The times may be typed: the Work Times row then has its pencil. */
export function setEditWorkTimeState(page: Pick<WorkTimePage, 'model' | 'sja'>) {
  const { BeginTime, EndTime, Status } = page.sja.attributes;
  if (isWorking(page)) return true;
  const arePunchesRequired = page.sja.get('JobInfo')?.get('RequireTimePunches');
  const isRecorded = Boolean(BeginTime && EndTime);
  const opened = page.model.get('OriginalSJA');
  const wasSaved = Status === 'Completed' || opened?.isDoneOffline() || opened?.isWorkedInPart();
  // A manager has no other way to enter the hours of an employee.
  if (arePunchesRequired == null && mayPunch(page.sja)) return wasSaved || (isRecorded && !isAcceptable(page.sja));
  return !arePunchesRequired || !isOwn(page.sja) || isRecorded;
}

export function trySetEditWorkTimeMode(page: WorkTimePage) {
  reportButton('CallReport', 'trySetEditWorkTimeMode');
  if (!setEditWorkTimeState(page)) return;
  // Whoever had to type the times may correct them too, also once they could be saved.
  if (!isWorking(page) && !isAcceptable(page.sja)) page.sja.areTimesRefused = true;
  setEditWorkTimeMode(page);
}

export function trySetStartStopWorkTimeMode(page: WorkTimePage) {
  reportButton('CallReport', 'trySetStartStopWorkTimeMode');
  if (!startStopBreakValidation(page)) setStartStopWorkTimeMode(page);
}

export const setEditWorkTimeMode = (page: WorkTimePage) => setMode(page, 'edit');

export function setStartStopWorkTimeMode(page: WorkTimePage) {
  for (const each of page.sja.get('BreakTimes')) each.set('FromEditmode', false);
  setMode(page, 'time');
}

function setMode(page: WorkTimePage, mode: 'time' | 'edit') {
  const { model, startstopView } = page;
  startstopView.mode = mode;
  model.startStopMode = mode;
  model.trigger('statechange');
  startstopView.StartStopAllowed = startStopAllowed(page) && !page.isAssemblyReadonly;
  startstopView.render();
  page.update();
}

const begunOverADayAgo = (sja: SJAModel) => dayjs(clock.now()).diff(workBegin(sja)) > Time.MILLISECS_PER_DAY;

/** What keeps the work time from being extended; a running work needs no end yet. */
function checkWorkTimes(page: WorkTimePage): ValidationMessage[] {
  const texts = LocalizedStrings.MobileClient_Views;
  const { BeginDate, BeginTime, EndTime, Status } = page.sja.attributes;
  const error = (text: string) => [errorMessage('Time', text)];
  if (BeginDate && BeginTime && EndTime) {
    const interval = timeInterval();
    return foundErrors('Time', [
      [isOffGrid(BeginTime, interval), format(texts.CallreportViewValidate_BeginTimeViolatesTimeInterval, interval)],
      [isOffGrid(EndTime, interval), format(texts.CallreportViewValidate_EndTimeViolatesTimeInterval, interval)],
    ]);
  }
  if (!BeginDate && !BeginTime) {
    const isExpected = EndTime || isWorking(page) || Status === 'Completed';
    return isExpected ? error(texts.CallreportViewValidate_MissingWorkBeginDateTime) : [];
  }
  // These two keys hold each other's sentence, in every language.
  if (!BeginDate) return error(texts.CallreportViewValidate_MissingWorkBeginTime);
  if (!BeginTime) return error(texts.CallreportViewValidate_MissingWorkBeginDate);
  if (!isWorking(page)) return error(texts.CallreportViewValidate_MissingWorkEndTime);
  return begunOverADayAgo(page.sja) ? error(texts.CallReportViewValidate_BeginDateOlder_Text) : [];
}

/** The one meal break that is on may lack its end, but none that was typed. */
function checkRequiredBreakEndTimeValidation(page: WorkTimePage) {
  const open = page.sja.get('BreakTimes').models.filter(each => !each.get('EndTime'));
  return isWorking(page) && open.length <= 1 && !open.some(each => each.get('FromEditmode'));
}

/** True when errors were shown, and what was about to happen must not. */
export function startStopBreakValidation(page: WorkTimePage) {
  reportButton('CallReport', 'startStopBreakValidation');
  const messages = checkWorkTimes(page);
  removeBreakTimesByBeginEndTime(page);
  page.sja.validateBreakTimes(messages);
  page.sja
    .get('BreakTimes')
    .beforeUpdate(messages, checkRequiredBreakEndTimeValidation(page), time => isPunchedBreak(page.sja, time));
  if (!messages.some(({ IsError }) => IsError)) return false;

  const errors = messages.filter(({ IsWarning }) => !IsWarning).map(({ Message }) => Message);
  const text = [LocalizedStrings.MobileClient_Views.CallReportView_StartStopValidate, ...errors].join('<br><br>');
  void MessageBox.tell(LocalizedStrings.MobileClient_Literals.ValidationErrors, text);
  return true;
}

export function removeBreakTimesByBeginEndTime({ sja }: Pick<WorkTimePage, 'sja'>) {
  const breaks = sja.get('BreakTimes');
  breaks.remove(breaks.models.filter(each => !each.get('BeginTime') && !each.get('EndTime')));
}
