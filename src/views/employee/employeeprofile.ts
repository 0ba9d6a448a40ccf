/*
 * Loads an employee's profile and runs the view that shows it, on a page or inside a popup. The
 * view holds the current model and a few flags, answers the template's questions about rights, and
 * handles its buttons. Editing happens in other dialogs: when one finishes with true, the profile
 * is fetched anew, the model replaced and everything drawn again. Attribute edits and the location
 * choice skip the fetch and only redraw.
 */
import type { Address } from '../../device/files';
import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import type { AttributeModel } from '../../models/attribute';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { LatestRequest } from '../../services/latest-request';
import { decorateExternalHyperlinks } from '../../services/links';
import { load } from '../../services/load';
import type { PhotoCaptureOptions } from '../../services/photos';
import { editAttribute } from '../common/editbox';
import { PageView } from '../common/page';
import { GeolocationDatacollectionView } from '../worktime/geolocation-data-collection';
import './employee.css';
import { EmployeeAvailabilityDialog } from './employeeavailability-dialog';
import { EmployeeNotesInfoDialog } from './employeenotes-dialog';
import template from './employeeprofile.tpl';
import { EmployeeSkillDialog } from './employeeskills-dialog';
import { EmployeeStatsView, maySeeStatistics } from './employeestats';
import { LoginInfoDialog } from './logininfo-dialog';
import { resumeSkillDocument } from './resume-skill-document';

interface ProfileOptions {
  model: EmployeeModel;
  /** The popup that shows the profile; none on the page. */
  parentPopup?: Popup;
  /**
   * Takes away the button to manage notes, so that a profile opened from a note does not lead back
   * to notes.
   */
  IsFromEmployeeNoteDailog?: boolean;
}

export const profileFailure = (employeeNo: unknown) => ({
  objectName: 'Employee (login)',
  data: `Employee: ${employeeNo}`,
  whatHappened: 'An error occurred while fetching Employee Profile.',
});

/** Fetches a profile; the user's own is kept as what the whole client knows of the user. */
export async function fetchProfile(PK: number) {
  const employee = new EmployeeModel({ PK });
  await employee.fetch();
  // Runs after the fetch has succeeded, so a failure leaves the known user as it was. Numbers of
  // other employees do not touch it.
  if (sameKey(PK, UserModel.get('Employee')?.id)) UserModel.set('Employee', employee);
  return employee;
}

export async function getLoadData({ EmployeeNo }: { EmployeeNo: unknown }) {
  const employeeNo = Number(EmployeeNo);
  // Rejects 0, negative numbers and NaN alike, before any request.
  if (!(employeeNo > 0)) return undefined;
  const model = await load(() => fetchProfile(employeeNo), profileFailure(employeeNo));
  // Passes on an empty result when loading gave no model, instead of wrapping it in an object.
  return model && { model };
}

/** What the user may know about an employee, as a page or in a popup. */
export class EmployeeProfileView extends PageView {
  override headerConfig = {
    title: timeTexts().dlg_PersonalProfile_hdrEmployeeProfileText,
    mailBtn: false,
  };
  model: EmployeeModel;
  areAllDistrictsShown = false;
  /** The employee's availability was changed from here. */
  availabilityUpdated = false;
  stats?: EmployeeStatsView;
  readonly #refetching = this.own(new LatestRequest());

  constructor(private readonly options: ProfileOptions) {
    super();
    this.model = options.model;
    decorateExternalHyperlinks(this.el);
    // Listens for as long as the view exists, since a photo may be handed over after a restart
    // without any button having been pressed here.
    this.listenTo(EventDispatcher, 'photo_captured', this.resumeCapture);
  }

  get isDialog() {
    return this.options.parentPopup !== undefined;
  }

  get isOwn() {
    return sameKey(this.model.id, UserModel.get('Employee')?.id);
  }

  get isOnline() {
    return connection.isOnline();
  }

  /** Everybody may see these of themselves. */
  maySee(permission: string) {
    // Being the employee is enough, whatever the permission asked for. With user 42, profile 42
    // shows its address without ViewPersonAddress.
    return this.isOwn || UserModel.HasPermission(permission);
  }

  /**
   * Does not go through maySee(): even on their own profile users need the right.
   */
  get maySeePayroll() {
    return UserModel.HasPermission('ViewPayrollInfo');
  }

  get mayEditAvailability() {
    return UserModel.HasPermission('Edit_Schedule_Availability');
  }

  get areNotesShown() {
    // The reverse of maySee(): notes about oneself stay hidden even with both rights. For others,
    // either right will do.
    return !this.isOwn && (UserModel.HasPermission('ViewContactNote') || UserModel.HasPermission('EditContactNote'));
  }

  get mayManageNotes() {
    return this.areNotesShown && !this.options.IsFromEmployeeNoteDailog;
  }

  render() {
    // Added on the first drawing that allows it and kept from then on, so later drawings and a
    // replaced model reuse the same statistics.
    if (!this.stats && maySeeStatistics(this.model.id)) this.#addStatistics();
    this.draw(template(this));
  }

  #addStatistics() {
    const { model, options } = this;
    const { parentPopup } = options;
    const employee = { employeeno: model.get('PK'), employeeid: model.get('EmployeeID') };
    this.stats = this.own(new EmployeeStatsView({ ...employee, parentPopup }));
  }

  toggleDistricts() {
    this.areAllDistrictsShown = !this.areAllDistrictsShown;
    this.render();
  }

  async editAttribute(attribute: AttributeModel) {
    // Resolves when the editor is done; the drawing afterwards shows whatever the attribute then
    // holds.
    await editAttribute(attribute, this.options.parentPopup);
    this.render();
  }

  /**
   * Fetches into a fresh model and swaps it in only after an answer, so the profile on screen
   * stays whole when the request fails. Districts that were unfolded stay so, as that flag belongs
   * to the view.
   */
  async #refetch(isQuiet = false) {
    const { parentPopup } = this.options;
    const employee = new EmployeeModel({ PK: this.model.get('PK') });
    const answer = await this.#refetching.ask(() => employee.fetch(), {
      ...profileFailure(employee.id),
      isQuiet,
      parentPopup,
    });
    if (!answer) return;
    this.model = employee;
    this.render();
  }

  async manageNotes() {
    const dialog = new EmployeeNotesInfoDialog({ EmployeeNo: this.model.id, parentPopup: this.options.parentPopup });
    dialog.show();
    // Compared with true exactly: closing without a result, or with any other, leaves the profile
    // alone.
    if ((await dialog.finished) === true) await this.#refetch();
  }

  openLoginInfo() {
    reportButton('EmployeeProfile', 'MoreLoginInfo', `employeeNo=${this.model.id}.`);
    new LoginInfoDialog({ employeeno: this.model.id, parentPopup: this.options.parentPopup }).show();
  }

  async manageSkills() {
    const { model, options } = this;
    // The dialog works on a clone; what was changed there reaches this profile through the fetch
    // that follows.
    const dialog = new EmployeeSkillDialog({ EmployeeModel: model.clone(), parentPopup: options.parentPopup });
    dialog.show();
    if ((await dialog.finished) === true) await this.#refetch();
  }

  /** The system had stopped the application while the camera was open for a document of a skill. */
  async resumeCapture(photo: Address, _button: string, options: PhotoCaptureOptions) {
    // Both flags are needed: other photos, and those taken without a restart, are dealt with
    // elsewhere or ignored here.
    if (!options.fromRestore || !options.isFromEmployeeSkillEvidence) return;
    if (await resumeSkillDocument(photo, options, this.options.parentPopup)) await this.#refetch();
  }

  async editAvailability() {
    reportButton('EmployeeProfile', 'EmployeeAvailability', `employeeNo=${this.model.id}.`);
    const { parentPopup } = this.options;
    const dialog = new EmployeeAvailabilityDialog({ employeeno: this.model.id as number, parentPopup });
    dialog.show();
    if ((await dialog.finished) !== true) return;
    // Set before the fetch, so the change is still reported to the dialog's caller if fetching
    // fails.
    this.availabilityUpdated = true;
    await this.#refetch(true);
  }

  optInOrOut() {
    const { model, isOwn } = this;
    reportButton('EmployeeProfile', 'OptInOut', `EmployeeNo=${model.id}.`);
    // An employee number is handed over only for somebody else's profile; for one's own it is left
    // undefined.
    new GeolocationDatacollectionView({
      model,
      employeeno: isOwn ? undefined : String(model.id),
      parentPopup: this.options.parentPopup,
      // Stores the new date in the model and draws again, which flips state and button: a date
      // offers opting out, an empty value opting in.
      callback: optedIn => {
        model.set('GeoLocOptInDateTime', optedIn);
        this.render();
      },
    }).show();
  }
}
