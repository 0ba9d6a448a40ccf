import { oneAtATime } from '../../lib/one-at-a-time';
import { AppModel } from '../../models/app';
import { EmployeeNotesCollection, type EmployeeNotesModel } from '../../models/employee-note';
import { EmployeeInfoModel } from '../../models/information';
import { ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { callService } from '../../services/web-service';
import { EditEmployeeNoteDialog, type NoteCategory } from './editemployeenote-dialog';
import './employee-records.css';
import template from './employeenotes-dialog.tpl';
import { LoadedDialog, type LoadedDialogOptions } from './loaded-dialog';
import { openWithout } from './open-without';
import { mayViewEmployee } from './rights';

const FAILURE = {
  objectName: 'Employee Notes',
  whatHappened: 'An error occurred while populating Employee Notes Collection List.',
};

interface EmployeeNotesOptions extends LoadedDialogOptions {
  EmployeeNo: unknown;
}

/** What managers wrote down about an employee; `finished` gives true when notes were saved meanwhile. */
export class EmployeeNotesInfoDialog extends LoadedDialog {
  readonly id = 'pupEmployeeNotesInfoDialog';
  override dialogResult: unknown = false;
  readonly employee: EmployeeInfoModel;
  notes = new EmployeeNotesCollection();

  constructor({ EmployeeNo, callback, parentPopup }: EmployeeNotesOptions) {
    super({ parentPopup });
    this.employee = new EmployeeInfoModel({ PK: Number(EmployeeNo) });
    const request = async () => {
      if (!mayViewEmployee(EmployeeNo)) return false;
      await this.#fetchNotes();
      await this.employee.fetch();
      return true;
    };
    this.listenTo(EventDispatcher, 'contactnoteUpdated', () => this.reload(() => this.#fetchNotes(), FAILURE));
    void this.load(callback ? request : openWithout(this, request, FAILURE), FAILURE, callback);
  }

  async #fetchNotes() {
    const notes = new EmployeeNotesCollection();
    await notes.fetchWithOptions({ data: { EmployeeNo: this.employee.get('PK') } });
    this.notes = notes;
  }

  render() {
    this.draw(template(this));
  }

  /** Without a note: for a new one. */
  readonly open = oneAtATime(async (note?: EmployeeNotesModel) => {
    const collection = (await ask(() => callService('GET', 'contactnotecategories/'), {
      objectName: 'Employee Note Category List',
      whatHappened: 'An error occurred while populating Employee Note Category List.',
      parentPopup: this,
      isAskedOnce: true,
    })) as NoteCategory[] | undefined;
    if (!collection || !this.isOpen) return;
    AppModel.set('ContactNoteCategories', collection);
    new EditEmployeeNoteDialog({
      model: note?.clone(),
      employeeModel: this.employee,
      parentPopup: this,
      collection,
      listed: this.notes,
    }).show();
  });
}
