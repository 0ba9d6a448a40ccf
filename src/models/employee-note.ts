import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { callService } from '../services/web-service';

interface EmployeeNote {
  /** -1 for a new note, as is `contactnoteno`. */
  PK: number;
  contactnoteno: number;
  /** The employee whom the note is about. */
  ContactNo: number;
  Category: string | null;
  Comment: string;
  CreatedDateTime: string;
  CreatedUserName: string;
  CreatedUserEmployeeNo: number | null;
  ModifiedDateTime: string;
  ModifiedUserName: string;
  ModifiedUserEmployeeNo: number | null;
  /** True asks the web service to delete the note with its next save. */
  IsDeleted: boolean;
  IgnoreWarnings: boolean;
}

/** What a manager wrote down about an employee. */
export class EmployeeNotesModel extends DataRecord<EmployeeNote> {
  static override readonly path = 'employeenotes/';
}

export class EmployeeNotesCollection extends RecordList<EmployeeNotesModel> {
  static override readonly path = 'employeenotes/';
  static override readonly record = EmployeeNotesModel;

  /** The notes of one employee as they are now, whatever the browser keeps. */
  async fetchWithOptions({ data }: { data: { EmployeeNo: number } }) {
    this.reset(this.parse(await callService('GET', this.kind.path, { query: data, cache: false })));
  }
}
