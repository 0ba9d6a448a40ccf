import dayjs from 'dayjs';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';
import { AssistedSchedulingView, fetchSameStore } from './assisted-scheduling';
import { tellOffGrid } from './off-grid';
import { ReassignDialog } from './reassign-dialog';
import type { RescheduleDialog } from './reschedule';

const dataOf = (sja: SJAModel) => `SJA: ${sja.id}`;

/** True when nothing is left to do on the page. */
export async function saveReschedule(page: RescheduleDialog): Promise<boolean> {
  reportButton('Reschedule', 'Reschedule - OK');
  if (!isOnTimeGrid(page.sjamodel)) {
    await tellOffGrid();
    return false;
  }
  if (page.sjamodel.original?.isWorkedInPart() && !(await confirmReplacement())) return false;
  const isSkillMissing = await validateEmployeeSkills(page.sjamodel);
  if (isSkillMissing === undefined || !page.el.isConnected) return false;
  const mayReassign = UserModel.HasPermission('Reassign');
  if (isSkillMissing && !(await confirmRemoval(mayReassign))) return false;

  const saved = rescheduled(page.sjamodel, isSkillMissing);
  page.trigger('StopListeningToModel');
  if (!(await save(page, saved))) return false;
  page.sjamodel.changedAfterFetch = false;
  page.trigger('saved');
  if (!page.el.isConnected) return true;
  return offerMore(saved, isSkillMissing && mayReassign);
}

/** A day needs a time, one that the firm plans with. */
function isOnTimeGrid(sja: SJAModel) {
  const { BeginDate, BeginTime } = sja.attributes;
  if (!BeginDate || !AppModel.get('TimeInterval')) return true;
  return Boolean(BeginTime) && sja.isTimeIntervalValid(BeginTime);
}

/** Work that was saved in part has its hours where others have their schedule. */
const confirmReplacement = () =>
  MessageBox.confirm(
    timeTexts().dlg_Reschedule_btnRescheduleContent,
    LocalizedStrings.MobileClient_Views.RescheduleDialog_ReplaceWorkTime,
  );

/** True when the employee lacks a skill that the job needs. */
const validateEmployeeSkills = (sja: SJAModel) =>
  ask(async () => Boolean(await callService('POST', 'validateemployeeskills/', { body: sja.toJSON() })), {
    objectName: 'RescheduleDialog (validateEmployeeSkills)',
    whatHappened: LocalizedStrings.DesktopClient_Views.RescheduleDialog_AlertMessage_Text,
  });

function confirmRemoval(mayReassign: boolean) {
  const texts = timeTexts();
  return mayReassign
    ? MessageBox.confirm(
        texts.dlg_Reassign_msgReassignAssignmentText_Title,
        texts.dlg_Reschedule_msgReassignAssignmentText_skill_missing,
      )
    : MessageBox.confirm(
        texts.dlg_Reschedule_msgUnstaffAssignmentText_Title,
        texts.dlg_Reschedule_msgUnstaffAssignmentText_Skill_Missing,
      );
}

/** The assignment as it is to be stored; the page keeps its own. */
function rescheduled(sja: SJAModel, removeEmployee: boolean) {
  const copy = sja.clone();
  if (removeEmployee) copy.set({ EmployeeNo: null, EmployeeInfo: null as never, Status: 'Projected' });
  else if (copy.get('EmployeeNo')) copy.set('Status', copy.get('BeginDate') ? 'Scheduled' : 'Projected');
  if (!copy.get('BeginDate')) copy.set('BeginTime', ''); // a time alone would keep it from the unscheduled work
  if (sja.original?.isWorkedInPart()) {
    copy.get('BreakTimes')?.reset(); // else they would be taken off the hours of the new day
    copy.breakTimesChange();
  }
  copy.set({ SuppressMissingEndTimeError: true, IsDirty: true });
  copy.setEndDateTime();
  return copy;
}

const save = (page: RescheduleDialog, record: SJAModel) =>
  sendChange({
    isDoneWhenStored: true,
    isRefusalSilent: true,
    record,
    send: IgnoreWarnings => record.save({ IgnoreWarnings }),
    takeFindings: ({ SaveSucceeded }) => SaveSucceeded && page.trigger('saved'), // else a restart would offer it again
    objectName: 'Assignment (saveReschedule)',
    data: dataOf(record),
    whatHappened: 'An error occurred while saving Reschedule SJA.',
    isAskedOnce: true,
  });

/** Other work at the same store could be done on the same way; else the assignment may need somebody new. */
async function offerMore(model: SJAModel, needsEmployee: boolean) {
  if (dayjs(model.get('BeginDate')).isAfter(clock.now(), 'day')) {
    const assignmentCollection = await ask(() => fetchSameStore(model), {
      objectName: 'Assisted Scheduling Show (assistedScheduling)',
      data: dataOf(model),
      whatHappened: 'An error occurred while fetching Assisted Scheduling.',
    });
    if (!assignmentCollection) return false;
    if (assignmentCollection.length) {
      const dialog = new AssistedSchedulingView({ model, assignmentCollection });
      dialog.show();
      return (await dialog.finished) === true;
    }
  }
  if (needsEmployee) {
    const dialog = new ReassignDialog({ model });
    dialog.show();
    await dialog.finished;
  }
  return true;
}
