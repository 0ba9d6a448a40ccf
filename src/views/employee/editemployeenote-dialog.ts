import { oneAtATime } from '../../lib/one-at-a-time';
import { EmployeeNotesModel } from '../../models/employee-note';
import type { EmployeeInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { DialogOptions } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { EditorDialog } from '../common/editor-dialog';
import { sendChange } from '../common/send-change';
import template from './editemployeenote-dialog.tpl';
import './employee-records.css';
import { EmployeeProfileDialog } from './employeeprofile-dialog';

export interface NoteCategory {
  Category: string;
  Active: boolean;
}

interface NoteEditorOptions extends DialogOptions {
  /** Takes the edits; none for a new note. */
  model?: EmployeeNotesModel;
  /** Whom the note is about. */
  employeeModel: EmployeeInfoModel;
  collection: NoteCategory[];
}

const newNote = (ContactNo: number) =>
  new EmployeeNotesModel({ PK: -1, contactnoteno: -1, ContactNo, Category: null, Comment: '' });

/** Shows a note, and changes it where the user may; raises "contactnoteUpdated" for everybody once that is saved. */
export class EditEmployeeNoteDialog extends EditorDialog {
  readonly id = 'pupEditEmployeeNote';
  readonly mayEdit = UserModel.HasPermission('EditContactNote');
  readonly model: EmployeeNotesModel;
  readonly employee: EmployeeInfoModel;
  readonly #categories: NoteCategory[];

  constructor({ model, employeeModel, parentPopup, collection }: NoteEditorOptions) {
    super({ parentPopup });
    this.model = model ?? newNote(employeeModel.get('PK'));
    this.employee = employeeModel;
    this.#categories = collection;
    this.listenTo(this.model, 'change:Comment change:Category', () => {
      this.isChanged = true;
    });
  }

  get isStored() {
    return Number(this.model.id) > 0;
  }

  /** A note keeps a category that is no longer in use. */
  get categories() {
    const own = this.model.get('Category');
    return this.#categories
      .filter(({ Active, Category }) => Active || Category === own)
      .map(({ Category }) => Category);
  }

  render() {
    this.draw(template(this));
  }

  openProfile(userNo: number) {
    new EmployeeProfileDialog({ userNo, parentPopup: this, IsFromEmployeeNoteDailog: true }).show();
  }

  accept() {
    if (this.isChanged) void this.#save(false);
    else this.end();
  }

  async delete() {
    const texts = LocalizedStrings.MobileClient_Views;
    const { EditEmployeeNoteView_DeleteEmployeeNoteHeaderText: header } = texts;
    const { EditEmployeeNoteView_DeleteEmployeeNoteMsgText: question } = texts;
    const options = { parentPopup: this, ShowParentAfterOk: true };
    if (await MessageBox.confirm(header, question, options)) await this.#save(true);
  }

  /** Sends a copy: after a failed deletion the note here must not be one that the next save deletes. */
  readonly #save = oneAtATime(async (IsDeleted: boolean) => {
    const { model } = this;
    const isSaved = await sendChange({
      record: model,
      send: IgnoreWarnings => model.clone().save({ IgnoreWarnings, IsDeleted }),
      objectName: 'Contact Note (saveEmpNote)',
      whatHappened: 'An error occurred while saving Employee Note.',
      parentPopup: this,
    });
    if (!isSaved) return;
    EventDispatcher.trigger('contactnoteUpdated', { contactnote: model });
    this.end();
  });
}
