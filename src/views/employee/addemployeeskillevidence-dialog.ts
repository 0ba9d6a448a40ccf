import type { Address } from '../../device/files';
import { EmployeeSkillEvidenceModel } from '../../models/employee-skill';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { getCameraPhoto } from '../../services/photos';
import { AddFileDialog } from '../common/add-file';
import { toBase64 } from '../common/base64';
import type { SkillDocumentsOptions } from './employeeskillevidence-dialog';

const UNCHANGED = -1;

/** Picks one file and adds it to the documents of a skill; `finished` gives true then. */
export class AddEmployeeSkillEvidenceDialog extends AddFileDialog {
  readonly id = 'pupAddEmployeeSkillEvidence';
  override maxWidth = 450;
  override readonly title = LocalizedStrings.MobileClient_Views.EmployeeSkillsView_AddDocumentation;
  /** All of it returns with a photo if the system stops the application while the camera is open. */
  readonly #context: object;

  constructor(private readonly options: Omit<SkillDocumentsOptions, 'editEmployeeSkill'>) {
    super(options);
    this.#context = {
      isFromEmployeeSkillEvidence: true,
      location: location.hash,
      employeeModel: options.employeeModel.toJSON(),
      skillModel: options.model.toJSON(),
      skillEvidenceCollection: options.collection.toJSON(),
    };
  }

  protected capture(take: typeof getCameraPhoto, button: string) {
    return take(button, UNCHANGED, { targetType: 'Evidence', path: 'Evidence', parent: this, ...this.#context });
  }

  protected async add(file: Address | File) {
    const content = typeof file === 'string' ? { FilePath: file } : { Blob: await toBase64(file) };
    this.options.collection.add(new EmployeeSkillEvidenceModel({ FileName: this.name, ...content, IsDirty: true }));
    this.dialogResult = true;
    this.close();
  }
}
