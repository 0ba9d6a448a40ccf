import { path, sameKey } from '../../lib/address';
import { escapeMarkup } from '../../lib/markup';
import type { Popup } from '../../lib/popups';
import type { EmployeeSkillsModel } from '../../models/employee-skill';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';
import type { sendingNew } from '../common/send-new';

interface SkillSave {
  skill: EmployeeSkillsModel;
  /** Sent in place of what the skill has, which stays as it is. */
  changes: object;
  objectName: string;
  parentPopup: Popup;
  /** Sends a new skill. */
  sendNew?: ReturnType<typeof sendingNew<EmployeeSkillsModel, EmployeeSkillsModel>>;
}

export function saveSkill({ skill, changes, objectName, parentPopup, sendNew }: SkillSave) {
  const record = skill.clone(); // it takes the justifications
  const post = (stored?: EmployeeSkillsModel) => {
    const { PK, EmployeeSkillNo, SkillNo } = (stored ?? record).attributes;
    const isSame = sameKey(SkillNo, record.get('SkillNo')); // another one may have been chosen since
    const body = { ...record.toJSON(), ...changes, ...(isSame && { PK, EmployeeSkillNo }) };
    return callService('POST', path`employee/skill/${isSame ? EmployeeSkillNo : 0}`, { body });
  };
  return sendChange({
    record,
    send: () => (sendNew ? sendNew(record, post) : post()),
    objectName,
    whatHappened: 'An error occurred while Saving Employee Skill.',
    parentPopup,
  });
}

export function confirmRemoval(skill: EmployeeSkillsModel, parentPopup: Popup) {
  const texts = LocalizedStrings.MobileClient_Views;
  const question = format(texts.EmployeeSkillsView_DeleteSkill_MessageText, escapeMarkup(skill.get('Skill') ?? ''));
  return MessageBox.confirm(texts.EmployeeSkillsView_DeleteSkill_HeaderText, question, {
    parentPopup,
    ShowParentAfterOk: true,
  });
}
