import dayjs from 'dayjs';
import { readBlob } from '../../device/files';
import { path, sameKey } from '../../lib/address';
import { clock } from '../../lib/clock';
import { oneAtATime } from '../../lib/one-at-a-time';
import type { EmployeeModel } from '../../models/employee';
import {
  type EmployeeSkill,
  EmployeeSkillEvidenceCollection,
  type EmployeeSkillEvidenceModel,
  EmployeeSkillsCollection,
  type EmployeeSkillsModel,
} from '../../models/employee-skill';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ask } from '../../services/ask';
import type { DialogOptions } from '../../services/dialog';
import { DateBinding, FormatDate } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { toBase64 } from '../common/base64';
import { EditorDialog } from '../common/editor-dialog';
import { FilterView, type FilterViewOptions } from '../common/filter';
import { sendingNew } from '../common/send-new';
import template from './editemployeeskill-dialog.tpl';
import './employee-records.css';
import { editSkillDocuments } from './employeeskillevidence-dialog';
import { openWithout } from './open-without';
import { mayManageSkill, mayManageSkills } from './rights';
import { confirmRemoval, saveSkill } from './save-skill';
import { isYesOrNo, levelsOf, nominalValueFor, type SkillLevel } from './skill-levels';

/** Stands for no skill, no category and no score. */
const NONE = -1;

/** A skill that employees can be given. */
interface CategorySkill {
  SkillNo: number;
  Name: string;
  Category: string;
  ManagerAssigned: boolean;
  /** As dates are displayed, or empty. */
  AssignDate: string;
  Description: string;
  /** How many days it is good for; 0 for ever. */
  Length: number;
}

interface Catalogue {
  CategorySkills: CategorySkill[];
  Categories: string[];
}

interface SkillEditorOptions extends DialogOptions {
  /** Takes the edits. */
  model: EmployeeSkillsModel;
  employeeModel: EmployeeModel;
  /** What there was before a new skill. */
  listed?: EmployeeSkillsCollection;
}

async function withContent(document: EmployeeSkillEvidenceModel) {
  const file = document.get('FilePath');
  return file ? { ...document.toJSON(), Blob: await toBase64(await readBlob(file)) } : document.toJSON();
}

/** Gives an employee a skill, or shows and changes one; `finished` gives true once that is saved. */
export class EditEmployeeSkillDialog extends EditorDialog {
  readonly id = 'pupEditEmployeeSkill';
  override deferShow = true;
  readonly model: EmployeeSkillsModel;
  readonly employee: EmployeeModel;
  #catalogue: Catalogue = { CategorySkills: [], Categories: [] };
  #levels: SkillLevel[] = [];
  readonly #listed?: EmployeeSkillsCollection;
  readonly #sendNew = sendingNew(async ({ attributes: { SkillNo } }: EmployeeSkillsModel) => {
    const skills = new EmployeeSkillsCollection();
    await skills.fetchWithOptions({ data: { EmployeeNo: this.employee.get('PK') } });
    return skills.models.find(skill => sameKey(skill.get('SkillNo'), SkillNo) && !this.#listed?.get(skill.id));
  });

  constructor({ model, employeeModel, parentPopup, listed }: SkillEditorOptions) {
    super({ parentPopup });
    this.model = model;
    this.employee = employeeModel;
    this.#listed = listed;
    void this.loadViewData();
  }

  async loadViewData() {
    const request = async () => {
      this.#catalogue = (await callService('GET', path`categoryskills/${this.employee.id}`)) as Catalogue;
      this.#levels = (await callService('GET', 'skilllevels/')) as SkillLevel[];
      return true;
    };
    const failure = { objectName: 'Edit Employee Skill', whatHappened: 'An error occurred while fetching Skills.' };
    if (!(await ask(openWithout(this, request, failure), failure))) return this.cancelShow();
    this.#prepareScore();
    this.listenTo(this.model, 'change', () => {
      this.isChanged = true;
      this.render();
    });
    this.deferShow = false;
  }

  /** A stored score shows as the level that covers it, and comes back unless another one is chosen. */
  #prepareScore() {
    const { model, isNew, levels } = this;
    const score = model.get('Score');
    const nominal = isNew ? undefined : nominalValueFor(score, levels);
    model.set({ OriginalScore: score, OriginalNominalValue: nominal, Score: nominal ?? score });
  }

  render() {
    this.draw(template(this));
  }

  get isNew() {
    return !this.model.get('EmployeeSkillNo');
  }

  get mayEdit() {
    const { EmployeeNo } = this.model.attributes;
    return this.isNew ? mayManageSkills(EmployeeNo) : mayManageSkill(EmployeeNo, this.model.attributes);
  }

  /** The chosen skill's. */
  get levels() {
    return levelsOf(this.#levels, this.model.get('SkillNo'));
  }

  get hasChoiceOfLevels() {
    return this.levels.length > 0 && !isYesOrNo(this.levels);
  }

  get category() {
    const { Category } = this.model.attributes;
    return Category === NONE ? '' : (Category ?? '');
  }

  get skillName() {
    if (!this.isNew) return this.model.get('Skill');
    return this.#find(this.model.get('SkillNo'))?.Name ?? '';
  }

  get documentCount() {
    const { EvidenceCount, EmployeeSkillEvidences } = this.model.attributes;
    return this.isChanged ? (EmployeeSkillEvidences?.length ?? 0) : (EvidenceCount ?? 0);
  }

  #find(skillNo: unknown) {
    return this.#catalogue.CategorySkills.find(({ SkillNo }) => sameKey(SkillNo, skillNo));
  }

  /** What the user may give the employee; all of it without a category. */
  getSkills(category?: string | number) {
    const employeeNo = this.model.get('EmployeeNo');
    return this.#catalogue.CategorySkills.filter(
      skill => mayManageSkill(employeeNo, skill) && (!category || String(skill.Category) === String(category)),
    );
  }

  getCategories() {
    const offered = new Set(this.getSkills().map(({ Category }) => Category));
    return this.#catalogue.Categories.filter(name => offered.has(name));
  }

  #pick(options: Omit<FilterViewOptions, 'parentPopup'>) {
    new FilterView({ ...options, parentPopup: this }).show();
  }

  openFilterCategoryDialog() {
    const { ComboBoxControl2_NullValueText: none } =
      LocalizedStrings['Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight'];
    const categories = this.getCategories().map(name => ({ name, key: name }));
    this.#pick({
      id: 'pupFilterCategory',
      dataPlaceHolder: LocalizedStrings.MobileClient_Views.EmployeeSkillsView_DataHolderCategory,
      dataItems: [{ name: none, key: NONE }, ...categories],
      idField: 'key',
      textField: 'name',
      callback: (name = '', key) => this.#chooseCategory(key === NONE ? NONE : name),
    });
  }

  #chooseCategory(Category: string | typeof NONE) {
    if (Category === this.model.get('Category')) return;
    this.model.set({ Category, SkillNo: NONE, Description: '', Proficiency: '', Score: null });
  }

  openFilterSkillDialog() {
    this.#pick({
      id: 'pupFilterSkill',
      dataPlaceHolder: LocalizedStrings.MobileClient_Views.EmployeeSkillsView_DataHolderSkill,
      dataItems: this.getSkills(this.category),
      idField: 'SkillNo',
      textField: 'Name',
      callback: (_name, skillNo) => this.#chooseSkill(skillNo),
    });
  }

  #chooseSkill(skillNo: unknown) {
    const skill = this.#find(skillNo);
    if (!skill || sameKey(skillNo, this.model.get('SkillNo'))) return;
    const { SkillNo, Category, Description = '', AssignDate, Length } = skill;
    const values: Partial<EmployeeSkill> = {
      SkillNo,
      Category,
      Description,
      AssignDate: DateBinding.toRecord(AssignDate || FormatDate()),
      Proficiency: '',
      Score: levelsOf(this.#levels, SkillNo).at(-1)?.NominalValue ?? null,
    };
    if (Number(Length)) {
      values.ExpireDate = DateBinding.toRecord(FormatDate(dayjs(clock.now()).add(Number(Length), 'day')));
    }
    this.model.set(values);
  }

  chooseLevel({ target }: Event) {
    const { value } = target as HTMLSelectElement;
    this.model.set('Score', value === '' ? null : Number(value));
  }

  async openDocuments() {
    const documents = await editSkillDocuments({
      collection: this.model.get('EmployeeSkillEvidences') ?? new EmployeeSkillEvidenceCollection(),
      employeeModel: this.employee,
      model: this.model,
      editEmployeeSkill: this.mayEdit,
      parentPopup: this,
    });
    if (documents) this.model.set('EmployeeSkillEvidences', documents);
  }

  accept() {
    const { SkillNo, Score, OriginalScore, OriginalNominalValue } = this.model.attributes;
    const isLevelKept = sameKey(Score, OriginalNominalValue);
    return this.#save({ SkillNo: SkillNo ?? NONE, Score: (isLevelKept ? OriginalScore : Score) ?? NONE });
  }

  async removeSkill() {
    if (await confirmRemoval(this.model, this)) await this.#save({ IsDeleted: true });
  }

  readonly #save = oneAtATime(async (changes: object) => {
    const documents = await this.#readDocuments();
    if (!documents) return this.#refuseDocuments();
    const isSaved = await saveSkill({
      skill: this.model,
      changes: { ...changes, EmployeeSkillEvidences: documents },
      objectName: 'Edit Employee Skill (saveEmployeeSkill) ',
      parentPopup: this,
      sendNew: this.isNew && this.#listed ? this.#sendNew : undefined,
    });
    if (!isSaved) return;
    this.dialogResult = true;
    this.end();
  });

  /** With the content of files that the device has added; nothing when one of them is gone. */
  async #readDocuments() {
    try {
      return await Promise.all([...(this.model.get('EmployeeSkillEvidences') ?? [])].map(withContent));
    } catch {
      return undefined;
    }
  }

  async #refuseDocuments() {
    const { ValidationErrors } = LocalizedStrings.MobileClient_Literals;
    const { EmployeeSkillsView_FailedUpload_Message: text } = LocalizedStrings.MobileClient_Views;
    await MessageBox.tell(ValidationErrors, text, { parentPopup: this });
    this.end();
  }
}
