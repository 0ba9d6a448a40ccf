import dayjs from 'dayjs';
import { path } from '../../lib/address';
import { type ValidationMessage, warningMessage } from '../../models/validation-message';
import { availableMinutes, type WorkSchedule, type WorkSchedules } from '../../models/work-schedule';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { ask, carryOut } from '../../services/ask';
import { FormatSystemDate, format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import type { EmployeeAvailabilityDialog } from './employeeavailability-dialog';

function checkEmployee(editor: EmployeeAvailabilityDialog) {
  const findings: ValidationMessage[] = [];
  editor.employee.beforeUpdate(findings);
  return !findings.length || validate(findings, { record: editor.employee, parentPopup: editor });
}

/** Warns of a week that leaves less time than the employee wants to work. */
function confirmHours(editor: EmployeeAvailabilityDialog) {
  const { EmployeeStandardMinutes, EmployeeStandardHours } = editor.employee.attributes;
  if (!EmployeeStandardMinutes) return true;
  const texts = timeTexts();
  const schedules: [WorkSchedule, string][] = [
    [editor.current, texts.dlg_EmployeeWeekSchedule_Validate_CurrentScheduleAvailabilityLessThanEmployeeStandardHours],
  ];
  if (editor.isFutureChecked) {
    schedules.push([
      editor.future,
      texts.dlg_EmployeeWeekSchedule_Validate_FutureScheduleAvailabilityLessThanEmployeeStandardHours,
    ]);
  }
  const warnings = schedules
    .map(([schedule, text]) => ({ minutes: availableMinutes(schedule), text }))
    .filter(({ minutes }) => EmployeeStandardMinutes > minutes)
    .map(({ minutes, text }) =>
      warningMessage('Employee', format(text, (minutes / 60).toFixed(2), Number(EmployeeStandardHours).toFixed(2))),
    );
  return !warnings.length || validate(warnings, { record: editor.employee, parentPopup: editor });
}

const isNew = ({ PK, BlackOuts }: WorkSchedule) => !PK && BlackOuts.length > 0;

/** A save without an answer may have been stored all the same: a new schedule needs its key then, or it comes twice. */
async function findKeys(editor: EmployeeAvailabilityDialog) {
  const { current, future, employee } = editor;
  if (!editor.isSent || !(isNew(current) || isNew(future))) return true;
  const request = () => callService('GET', path`employee/workschedule/${employee.id}`, { cache: false });
  const failure = {
    objectName: 'Employee Availability',
    data: `Employee: ${employee.id}`,
    whatHappened: 'An error occurred while fetching Employee Work Schedule.',
    parentPopup: editor,
  };
  const stored = (await editor.hold(() => ask(request, failure))) as WorkSchedules | undefined;
  if (!stored) return false;
  editor.current = { ...current, PK: current.PK || stored.CurrentWorkSchedule.PK };
  editor.future = { ...future, PK: future.PK || stored.FutureWorkSchedule.PK };
  return true;
}

/** A stored future schedule that is switched off is deleted, if the user agrees. */
async function dropFuture(editor: EmployeeAvailabilityDialog) {
  if (editor.isFutureChecked || !editor.isFutureStored) return true;
  const texts = LocalizedStrings.MobileClient_Views;
  const isAgreed = await MessageBox.confirm(
    texts.EmployeeAvailabiltyView_DeleteFutureHeaderText,
    texts.EmployeeAvailabiltyView_DeleteFutureMessageText,
    { parentPopup: editor, ShowParentAfterOk: true },
  );
  if (!isAgreed) return false;
  const { PK } = editor.future;
  const isDeleted = await carryOut(
    () => callService('POST', path`employee/deletefutureworkschedule/${PK}`, { answer: 'text' }),
    {
      objectName: 'Employee Availability',
      data: `Work Schedule: ${PK}`,
      whatHappened: 'An error occurred while deleting Employee Work Schedule.',
      parentPopup: editor,
      isAskedOnce: true,
      afterLogin: () => void editor.accept(),
    },
  );
  if (isDeleted) editor.futureDeleted();
  return isDeleted;
}

async function saveEmployee(editor: EmployeeAvailabilityDialog) {
  if (!editor.isEmployeeEdited) return true;
  const record = editor.employee.clone();
  const isSaved = await sendChange({
    record,
    send: IgnoreWarnings => record.save({ IgnoreWarnings }),
    objectName: 'Employee ',
    whatHappened: 'An error occurred while Save Employee.',
    parentPopup: editor,
    isDoneWhenStored: true,
  });
  if (isSaved) editor.employeeSaved();
  return isSaved;
}

/** The current schedule ends the day before the future one takes over. */
function datedSchedules({ current, future, futureDate, isFutureChecked, today }: EmployeeAvailabilityDialog) {
  const dates = { BeginDate: today, EndDate: null };
  if (!isFutureChecked) {
    return {
      currentemployeeworkschedule: { ...current, ...dates },
      futureemployeeworkschedule: { ...future, BlackOuts: [], BeginDate: null, EndDate: null },
    };
  }
  const EndDate = futureDate ? FormatSystemDate(dayjs(futureDate).subtract(1, 'day')) : current.EndDate;
  return {
    currentemployeeworkschedule: { ...current, ...dates, EndDate },
    futureemployeeworkschedule: { ...future, BeginDate: futureDate || future.BeginDate, EndDate: null },
  };
}

function saveSchedules(editor: EmployeeAvailabilityDialog) {
  const body = datedSchedules(editor);
  const request = () => callService('PUT', 'saveemployeeworkschedule/', { body, answer: 'text' });
  const failure = {
    objectName: 'Employee Availability',
    data: `Employee Work Schedule: ${editor.current.PK ?? editor.future.PK}`,
    whatHappened: 'An error occurred while updating Employee Work Schedule.',
    parentPopup: editor,
  };
  editor.isSent = true;
  return editor.hold(() => carryOut(request, failure));
}

/** Saves the employee, then both schedules; false where the user has to act first, who has been told. */
export async function saveAvailability(editor: EmployeeAvailabilityDialog) {
  for (const step of [checkEmployee, confirmHours, findKeys, dropFuture, saveEmployee, saveSchedules]) {
    if (!(await step(editor))) return false;
  }
  return true;
}
