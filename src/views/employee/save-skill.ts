import { path } from '../../lib/address';
import { escapeMarkup } from '../../lib/markup';
import type { Popup } from '../../lib/popups';
import type { EmployeeSkillsModel } from '../../models/employee-skill';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { sendChange } from '../common/send-change';

interface SkillSave {
  skill: EmployeeSkillsModel;
  /** Sent in place of what the skill has, which stays as it is. */
  changes: object;
  objectName: string;
  parentPopup: Popup;
}

export function saveSkill({ skill, changes, objectName, parentPopup }: SkillSave) {
  const record = skill.clone(); // it takes the justifications
  const address = path`employee/skill/${record.get('EmployeeSkillNo')}`;
  return sendChange({
    record,
    send: () => callService('POST', address, { body: { ...record.toJSON(), ...changes } }),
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
