import type { Address } from '../../device/files';
import type { Popup } from '../../lib/popups';
import { EmployeeModel } from '../../models/employee';
import { EmployeeSkillEvidenceCollection, EmployeeSkillsModel } from '../../models/employee-skill';
import type { PhotoCaptureOptions } from '../../services/photos';
import { AddEmployeeSkillEvidenceDialog } from './addemployeeskillevidence-dialog';
import { EditEmployeeSkillDialog } from './editemployeeskill-dialog';
import { editSkillDocuments } from './employeeskillevidence-dialog';
import { EmployeeSkillDialog } from './employeeskills-dialog';

/**
 * Takes up the documents of a skill whose photo arrived only after a restart, popup by popup, as the user had opened
 * them; true once the skill is saved and its list is left.
 */
export async function resumeSkillDocument(photo: Address, options: PhotoCaptureOptions, parentPopup?: Popup) {
  const employeeModel = new EmployeeModel(options.employeeModel as object);
  const model = new EmployeeSkillsModel(options.skillModel as object);
  const collection = new EmployeeSkillEvidenceCollection(options.skillEvidenceCollection as []);
  const { OriginalScore, OriginalNominalValue } = model.attributes; // the editor takes the edited score for the stored one
  const skill = { employeeModel, model, parentPopup };

  const adding = new AddEmployeeSkillEvidenceDialog({ ...skill, collection });
  adding.show();
  adding.use(photo);
  if ((await adding.finished) !== true) return false;
  const documents = await editSkillDocuments({ ...skill, collection, editEmployeeSkill: true, isChanged: true });
  if (!documents) return false;

  const editor = new EditEmployeeSkillDialog(skill);
  editor.once('activate', () => model.set({ EmployeeSkillEvidences: documents, OriginalScore, OriginalNominalValue }));
  editor.show();
  if ((await editor.finished) !== true) return false;
  const list = new EmployeeSkillDialog({ EmployeeModel: employeeModel, parentPopup });
  list.dialogResult = true;
  list.show();
  await list.finished;
  return true;
}
