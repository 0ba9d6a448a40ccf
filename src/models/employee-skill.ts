import { path } from '../lib/address';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { callService } from '../services/web-service';

interface EmployeeSkillEvidence {
  PK: number;
  EmployeeSkillEvidenceNo: number;
  FileName: string;
  ContentType: string;
  /** File of a document added on the phone. */
  FilePath: string;
  /** Content of a document added on the device, as Base64. */
  Blob: string;
  IsDirty: boolean;
}

/** A document that proves a skill. */
export class EmployeeSkillEvidenceModel extends DataRecord<EmployeeSkillEvidence> {
  static override readonly path = 'employeeskillevidence/';
}

export class EmployeeSkillEvidenceCollection extends RecordList<EmployeeSkillEvidenceModel> {
  static override readonly record = EmployeeSkillEvidenceModel;
}

export interface EmployeeSkill {
  PK: number;
  /** 0 for a skill that the employee is only being given. */
  EmployeeSkillNo: number;
  EmployeeNo: number;
  /** -1 while none is chosen, as is `Category`. */
  SkillNo: number;
  Skill: string;
  Category: string | -1;
  Proficiency: string;
  /** Nothing while no level is chosen. */
  Score: number | null;
  /** As it was stored, and the level's value that the editor shows for it. */
  OriginalScore: number | null;
  OriginalNominalValue?: number;
  AssignDate: string;
  ExpireDate: string;
  Description: string;
  /** Managers may give it without the right to manage every skill. */
  ManagerAssigned: boolean;
  EvidenceCount: number;
  EmployeeSkillEvidences: EmployeeSkillEvidenceCollection;
  IsDeleted: boolean;
  IsDirty: boolean;
}

export class EmployeeSkillsModel extends DataRecord<EmployeeSkill> {
  static override readonly path = 'employee/skills';
  static override readonly children = { EmployeeSkillEvidences: EmployeeSkillEvidenceCollection };

  protected override childChanged() {
    this.set('IsDirty', true);
  }
}

export class EmployeeSkillsCollection extends RecordList<EmployeeSkillsModel> {
  static override readonly path = 'employee/skills/';
  static override readonly record = EmployeeSkillsModel;

  /** The skills of one employee as they are now, whatever the browser keeps. */
  async fetchWithOptions({ data }: { data: { EmployeeNo: number } }) {
    const address = path`employee/skills/${data.EmployeeNo}`;
    this.reset(this.parse(await callService('GET', address, { query: data, cache: false })));
  }
}
