import { oneAtATime } from '../../lib/one-at-a-time';
import { EmployeeNotesCollection, EmployeeNotesModel } from '../../models/employee-note';
import type { EmployeeInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { DialogOptions } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { EditorDialog } from '../common/editor-dialog';
import { sendChange } from '../common/send-change';
import { sendingNew } from '../common/send-new';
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
  /** What there was before a new note. */
  listed: EmployeeNotesCollection;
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
  readonly #listed: EmployeeNotesCollection;
  readonly #sendNew = sendingNew(async ({ attributes: { Category, Comment } }: EmployeeNotesModel) => {
    const notes = new EmployeeNotesCollection();
    await notes.fetchWithOptions({ data: { EmployeeNo: this.employee.get('PK') } });
    return notes.models.find(
      ({ id, attributes: note }) => note.Comment === Comment && note.Category === Category && !this.#listed.get(id),
    );
  });

  constructor({ model, employeeModel, parentPopup, collection, listed }: NoteEditorOptions) {
    super({ parentPopup });
    this.model = model ?? newNote(employeeModel.get('PK'));
    this.employee = employeeModel;
    this.#categories = collection;
    this.#listed = listed;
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

  #send(changes: { IgnoreWarnings: boolean; IsDeleted: boolean }) {
    const note = this.model.clone();
    if (this.isStored) return note.save(changes);
    return this.#sendNew(this.model.clone(), stored => {
      const { Category, Comment } = note.attributes;
      return note.set({ ...stored?.attributes, Category, Comment }).save(changes);
    });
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
      send: IgnoreWarnings => this.#send({ IgnoreWarnings, IsDeleted }),
      objectName: 'Contact Note (saveEmpNote)',
      whatHappened: 'An error occurred while saving Employee Note.',
      parentPopup: this,
    });
    if (!isSaved) return;
    EventDispatcher.trigger('contactnoteUpdated', { contactnote: model });
    this.end();
  });
}
