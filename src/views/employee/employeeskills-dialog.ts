import { oneAtATime } from '../../lib/one-at-a-time';
import { EmployeeModel } from '../../models/employee';
import {
  EmployeeSkillEvidenceCollection,
  EmployeeSkillsCollection,
  EmployeeSkillsModel,
} from '../../models/employee-skill';
import type { DialogOptions } from '../../services/dialog';
import { FormatDate } from '../../services/format';
import { EditEmployeeSkillDialog } from './editemployeeskill-dialog';
import './employee-records.css';
import template from './employeeskills-dialog.tpl';
import { LoadedDialog, type LoadedDialogOptions } from './loaded-dialog';
import { openWithout } from './open-without';
import { mayManageSkills } from './rights';
import { confirmRemoval, saveSkill } from './save-skill';

const FAILURE = {
  objectName: 'Employee Skills',
  whatHappened: 'An error occurred while populating Employee Skills Collection List.',
};

interface EmployeeSkillsOptions extends DialogOptions {
  EmployeeModel?: EmployeeModel;
  /** Without the record: whose it is. */
  EmployeeNo?: unknown;
  deeplinkcallback?: LoadedDialogOptions['callback'];
}

/** What an employee can do; `finished` gives true when skills were saved meanwhile. */
export class EmployeeSkillDialog extends LoadedDialog {
  readonly id = 'pupEmployeeSkillDialog';
  readonly employee: EmployeeModel;
  skills = new EmployeeSkillsCollection();

  constructor({ EmployeeModel: known, EmployeeNo, deeplinkcallback, parentPopup }: EmployeeSkillsOptions) {
    super({ parentPopup });
    this.employee = known ?? new EmployeeModel({ PK: Number(EmployeeNo) });
    const request = async () => {
      if (deeplinkcallback && !this.mayManage) return false;
      await this.#fetchSkills();
      if (!known) await this.employee.fetch();
      return true;
    };
    void this.load(deeplinkcallback ? request : openWithout(this, request, FAILURE), FAILURE, deeplinkcallback);
  }

  async #fetchSkills() {
    const skills = new EmployeeSkillsCollection();
    await skills.fetchWithOptions({ data: { EmployeeNo: this.employee.get('PK') } });
    this.skills = skills;
  }

  get mayManage() {
    return mayManageSkills(this.employee.id);
  }

  render() {
    this.draw(template(this));
  }

  #saved() {
    return this.reload(() => this.#fetchSkills(), FAILURE);
  }

  readonly open = oneAtATime(async (skill: EmployeeSkillsModel) => {
    const editor = new EditEmployeeSkillDialog({
      model: skill.clone(),
      employeeModel: this.employee,
      parentPopup: this,
      listed: this.skills,
    });
    editor.show();
    if ((await editor.finished) === true) await this.#saved();
  });

  add() {
    const skill = new EmployeeSkillsModel({
      EmployeeSkillNo: 0,
      SkillNo: -1,
      Category: -1,
      EmployeeNo: this.employee.get('PK'),
      AssignDate: FormatDate(),
      Proficiency: '',
      Description: '',
      EvidenceCount: 0,
      EmployeeSkillEvidences: new EmployeeSkillEvidenceCollection(),
    });
    return this.open(skill);
  }

  readonly delete = oneAtATime(async (skill: EmployeeSkillsModel) => {
    if (!(await confirmRemoval(skill, this))) return;
    const isSaved = await saveSkill({
      skill,
      changes: { IsDeleted: true },
      objectName: 'Employee Skills (saveEmployeeSkill) ',
      parentPopup: this,
    });
    if (isSaved) await this.#saved();
  });
}
