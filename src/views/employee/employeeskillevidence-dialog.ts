import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { EmployeeModel } from '../../models/employee';
import type {
  EmployeeSkillEvidenceCollection,
  EmployeeSkillEvidenceModel,
  EmployeeSkillsModel,
} from '../../models/employee-skill';
import type { DialogOptions } from '../../services/dialog';
import { deviceOpenFile, openInBrowser } from '../../services/open-file';
import '../common/dialogs.css';
import { EditorDialog } from '../common/editor-dialog';
import '../common/evidence.css';
import { openContent } from '../common/open-content';
import { AddEmployeeSkillEvidenceDialog } from './addemployeeskillevidence-dialog';
import template from './employeeskillevidence-dialog.tpl';

export interface SkillDocumentsOptions extends DialogOptions {
  collection: EmployeeSkillEvidenceCollection;
  employeeModel: EmployeeModel;
  /** The skill that the documents prove. */
  model: EmployeeSkillsModel;
  /** Else they are only shown. */
  editEmployeeSkill: boolean;
  /** The list holds a document that nobody has accepted yet. */
  isChanged?: boolean;
}

/** The documents that prove a skill; OK gives the list back, which is saved with the skill. */
export class EmployeeSkillEvidenceDialog extends EditorDialog {
  readonly id = 'pupEmployeeSkillEvidence';

  constructor(readonly options: SkillDocumentsOptions) {
    super(options);
    this.isChanged = options.isChanged ?? false;
    this.listenTo(options.collection, 'add remove', () => {
      this.isChanged = true;
      this.render();
    });
  }

  render() {
    this.draw(template(this));
  }

  add() {
    new AddEmployeeSkillEvidenceDialog({ ...this.options, parentPopup: this }).show();
  }

  delete(document: EmployeeSkillEvidenceModel) {
    this.options.collection.remove(document);
  }

  /** One that was added here is not with the web service yet. */
  async open(document: EmployeeSkillEvidenceModel) {
    const { Blob: content, FilePath, FileName: name = '', EmployeeSkillEvidenceNo } = document.attributes;
    if (content) return openContent(content, name, this);
    if (FilePath) return deviceOpenFile({ address: FilePath, name, online: false, parentPopup: this });
    const address = connection.serviceRoot + path`employeeskillevidencebytes/${EmployeeSkillEvidenceNo}`;
    if (isApp()) return deviceOpenFile({ address, name, online: true, parentPopup: this });
    openInBrowser(address);
  }

  accept() {
    this.dialogResult = this.options.collection;
    this.close();
  }

  giveUp() {
    this.close();
  }
}

/** Lets the user change a copy of the list; nothing when it stays as it was. */
export async function editSkillDocuments(options: SkillDocumentsOptions) {
  const dialog = new EmployeeSkillEvidenceDialog({ ...options, collection: options.collection.clone() });
  dialog.show();
  return (await dialog.finished) as EmployeeSkillEvidenceCollection | undefined;
}
