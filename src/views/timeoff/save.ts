import { SJAModel } from '../../models/assignment';
import { minutesOfDay } from '../../models/clock-time';
import type { Blackout, BlackoutModel } from '../../models/time-off';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { FormatSystemDate, format, MinDate } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { SkipRequestDialog } from '../scheduling/skip-request-dialog';
import { findMissing, toStoredForm } from './period';
import type { TimeOffDialog } from './timeoff';

interface StoredTimeOff {
  BlackOut?: Partial<Blackout> | null;
}

const dataOf = (blackout: BlackoutModel) => `Timeoff: ${blackout.id}`;

/** Saves once it is settled what becomes of the work in that time; true when nothing is left to do on the page. */
export async function saveTimeOff(page: TimeOffDialog): Promise<boolean> {
  const { model } = page;
  reportButton('Timeoff', 'Save Timeoff', `Timeoff=${model.id}`);
  const missing = findMissing(model);
  if (missing.length) return validate(missing, { record: model });

  const assignments = Number(model.get('EmployeeNo')) > 0 ? await findOverlapping(model) : [];
  if (!assignments) return false;
  const answer = assignments.length ? await askToSkip(assignments.length) : 'No';
  if (answer === 'Cancel') return false;
  const isAllRequested = answer === 'No' || (await requestSkips(page, assignments));

  if (!page.el.isConnected) return false;
  page.trigger('StopListeningToModel');
  if (!(await save(page))) return false;
  page.timeoffmodel.changedAfterFetch = false;
  page.trigger('saved');
  if (!isAllRequested) await tellNotRequested();
  return true;
}

/** The employee's scheduled work in that time. */
async function findOverlapping(blackout: BlackoutModel) {
  const body = { mobileblackout: toStoredForm(blackout).toJSON(), timeno: blackout.id };
  const reply = (await ask(() => callService('POST', 'overlappingAssignments/', { body }), {
    objectName: 'TimeOff (validateTimeOff)',
    data: dataOf(blackout),
    whatHappened: 'An error occurred while validating overlap Assignments.',
    isAskedOnce: true,
  })) as { OverlappingAssignments: object[] } | undefined;
  return reply?.OverlappingAssignments.map(data => new SJAModel(data));
}

/** "OK" is Yes; with "No" the work stays as it is. */
async function askToSkip(count: number) {
  const texts = timeTexts();
  const { button } = await MessageBox.show({
    HeaderText: texts.dlg_BlackOut_SkipRequestOverlappingAssignments_MsgBoxHeader,
    MessageText:
      count === 1
        ? texts.dlg_BlackOut_SkipRequestOverlappingAssignments_SingleAssignment
        : format(texts.dlg_BlackOut_SkipRequestOverlappingAssignments_MultipleAssignments, count),
    UseYesNoLabels: true,
    ShowNoAndCancelButton: true,
  });
  return button;
}

/** One after the other; false when some of the work may not be skipped. */
async function requestSkips(page: TimeOffDialog, assignments: SJAModel[]) {
  const allowed = assignments.filter(assignment => assignment.get('AllowSkipRequest'));
  for (const model of allowed) {
    if (!page.el.isConnected) break;
    const dialog = new SkipRequestDialog({ model });
    dialog.show();
    await dialog.finished;
  }
  return allowed.length === assignments.length;
}

/** Whose it is and when: the whole firm may be off on the same day. */
const identityOf = ({ EmployeeNo, BeginDate, EndDate, BeginTime, EndTime }: Partial<Blackout>) =>
  [
    EmployeeNo,
    ...[BeginDate, EndDate].map(date => FormatSystemDate(date || MinDate)),
    ...[BeginTime, EndTime].map(time => minutesOfDay(time || MinDate)),
  ].join();

/** The key that a new period got, if it has reached the web service though no answer came back. */
export async function findSent({ attributes: sent }: BlackoutModel) {
  const body = { begindatetime: FormatSystemDate(sent.BeginDate ?? undefined), employeeno: sent.EmployeeNo };
  const times = (await callService('POST', 'rescheduletimecollection/', { body })) as { Collection?: StoredTimeOff[] };
  const stored = times.Collection?.find(({ BlackOut }) => BlackOut && identityOf(BlackOut) === identityOf(sent));
  return stored?.BlackOut?.PK;
}

function save(page: TimeOffDialog) {
  const { model: blackout, sendNew } = page;
  const record = toStoredForm(blackout);
  const isNew = !(Number(blackout.id) > 0);
  return sendChange({
    isDoneWhenStored: true,
    isRefusalSilent: true,
    record,
    send: IgnoreWarnings =>
      isNew ? sendNew(record, (PK = 0) => record.save({ PK, IgnoreWarnings })) : record.save({ IgnoreWarnings }),
    takeFindings: ({ SaveSucceeded }) => SaveSucceeded && page.trigger('saved'), // else a restart would offer it again
    objectName: 'TimeOff (saveTimeOff)',
    data: dataOf(blackout),
    whatHappened: 'An error occurred while saving Timeoff.',
    isAskedOnce: true,
  });
}

function tellNotRequested() {
  const texts = timeTexts();
  return MessageBox.tell(
    texts.dlg_SkipRequest_hdrSkipRequestText,
    texts.dlg_BlackOut_SkipRequestOverlappingAssignmentsRestrict_validationMsg,
  );
}
