/*
 * Shows one employee's profile in a popup, either from a record the caller already holds or after
 * fetching it by number. The constructor decides which: a given model is taken at once, otherwise
 * loading starts and showing is deferred until the record is there. Both paths end in the same
 * step, which builds the profile view with this dialog as its parent popup. Closing through the
 * button tells the caller whether availability was changed.
 */
import { html } from 'lit-html';
import type { EmployeeModel } from '../../models/employee';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import './employee.css';
import { EmployeeProfileView, fetchProfile, profileFailure } from './employeeprofile';

interface ProfileDialogOptions extends DialogOptions {
  employeeNo?: unknown;
  /** Where a note names the employee. */
  userNo?: unknown;
  /** The employee, when the caller has the record. */
  model?: EmployeeModel;
  IsFromEmployeeNoteDailog?: boolean;
  /** Told at the end whether the employee's availability was changed. */
  callback?(isAvailabilityUpdated: boolean): void;
}

/** The profile of an employee, over the place that names the employee. */
export class EmployeeProfileDialog extends VarnBaseDialog {
  readonly id: string;
  override minWidth = 300;
  override maxWidth = 400;
  #profile?: EmployeeProfileView;

  constructor(private readonly options: ProfileDialogOptions) {
    super(options);
    // The profile that led to the note waits under it.
    this.id = options.IsFromEmployeeNoteDailog ? 'pupNoteEmployeeProfile' : 'pupEmployeeProfile';
    if (options.model) this.#take(options.model);
    else void this.#load(Number(options.employeeNo ?? options.userNo));
  }

  async #load(employeeNo: number) {
    // Written as a negated comparison so that NaN is turned away too: '' becomes 0, a missing
    // number becomes NaN, and both cancel.
    if (!(employeeNo > 0)) return this.cancelShow();
    // Set before the first await, so it already holds when the constructor returns and the caller
    // gets to call show().
    this.deferShow = true;
    const { parentPopup } = this;
    const failure = { ...profileFailure(employeeNo), parentPopup };
    const employee = await ask(() => fetchProfile(employeeNo), failure);
    if (!employee) return this.cancelShow();
    this.#take(employee);
    this.deferShow = false;
  }

  /**
   * Needs options and id to be set, as the view receives this dialog as its parent.
   */
  #take(model: EmployeeModel) {
    const { IsFromEmployeeNoteDailog } = this.options;
    this.#profile = this.own(new EmployeeProfileView({ model, parentPopup: this, IsFromEmployeeNoteDailog }));
  }

  render() {
    const { dlg_PersonalProfile_hdrEmployeeProfileText: title } = timeTexts();
    this.#profile?.render();
    this.draw(html`
      <h1 tabindex="-1">${title}</h1>
      <div class="scrolling">${this.#profile?.el}</div>
      <div class="buttons">
        <button class="main" @click=${this.leave}>${LocalizedStrings.MobileClient_Literals.Close}</button>
      </div>`);
  }

  leave() {
    reportButton('EmployeeProfile', 'Close');
    // Without a loaded profile the comparison yields false rather than undefined.
    this.options.callback?.(this.#profile?.availabilityUpdated === true);
    this.close();
  }
}
