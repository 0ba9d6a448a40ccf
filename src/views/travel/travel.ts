/*
 * Runs the page on which a travel is entered, from edits through address proposals to saving.
 * Changes in the model mark it as changed and redraw the page, and a changed time also asks for
 * new places. Saving checks the model first, then sends a copy, and leaves the page once that has
 * succeeded. What was sent is remembered on the model until a reply comes, so that a retry can
 * find a travel that arrived unnoticed.
 */
import { openExternal } from '../../device/opening';
import { path } from '../../lib/address';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import type { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { resumeSaves } from '../common/justification-dialog';
import { PageView } from '../common/page';
import { sendChange } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { WorkTimeView } from '../common/worktime';
import { BreakTimeTableView } from './break-table';
import { findSent } from './find-sent';
import type { CommuteOverrideReason } from './loading';
import { AddressProposal } from './propose-addresses';
import template from './travel.tpl';

export { getLoadData, getViewData } from './loading';

interface TravelOptions {
  model: TravelModel;
  /** The assignment that the travel belongs to. */
  sjamodel?: SJAModel;
  /**
   * Without a list the page offers no reasons.
   */
  reasons?: readonly CommuteOverrideReason[];
}

/** Enters the way of an employee from one place to another. */
export class TravelView extends PageView {
  override headerConfig = { title: LocalizedStrings.Strings_Travel.Activity_TravelText, backBtn: true, mailBtn: false };
  readonly model: TravelModel;
  readonly sjamodel?: SJAModel;
  readonly reasons: readonly CommuteOverrideReason[];
  readonly worktimeView: WorkTimeView;
  readonly breakTable: BreakTimeTableView;
  readonly #proposal: AddressProposal;

  constructor({ model, sjamodel, reasons = [] }: TravelOptions) {
    super();
    this.model = model;
    this.sjamodel = sjamodel;
    // A reason out of use stays in the list if this travel already has it; otherwise the select
    // could not show the stored choice.
    this.reasons = reasons.filter(({ Active, PK }) => Active || PK === model.get('CommuteOverrideReasonNo'));
    // The places of a saved travel count as chosen by the user, so no proposal replaces them when
    // its times are corrected.
    if (Number(model.id) > 0) {
      model.isUserSelectedFromAddress = true;
      model.isUserSelectedToAddress = true;
    }
    // Set before the listeners below are attached, so it neither redraws nor counts as an edit.
    model.set('ShowCommuteInfo', false);
    const collection = model.get('BreakTimes');
    const { TimeLocked, AllowUnApprove } = model.attributes;
    // The getter isUnassigned reads sjamodel, which therefore has to be assigned earlier.
    const Disabled = Boolean(TimeLocked || this.isUnassigned);
    this.#proposal = this.own(new AddressProposal(model));
    this.worktimeView = this.own(this.createWorkTimeView(model));
    this.breakTable = this.own(
      new BreakTimeTableView({ collection, Disabled, AllowUnApprove: Boolean(AllowUnApprove) }),
    );

    this.listenTo(collection, 'change add remove', this.#markChanged);
    this.listenTo(model, 'change:Drove change:Commute', this.#markChanged);
    // A changed time both marks the travel and asks for places, so it goes to its own handler
    // instead of the plain mark.
    this.listenTo(model, 'change:BeginDate change:BeginTime change:EndTime', this.travelTimeChanged);
    this.listenTo(model, 'change', this.update);
    resumeSaves(this, model, () => this.saveClicked());
  }

  /**
   * Called from the constructor before worktimeView and breakTable are set, so an override must
   * not rely on them.
   */
  createWorkTimeView(model: TravelModel) {
    return new WorkTimeView({ model });
  }

  render() {
    this.worktimeView.render({ disabled: Boolean(this.model.get('TimeLocked')) });
    this.breakTable.render();
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  get changesPending() {
    return this.model.changedAfterFetch;
  }

  /** Nobody has the work yet, so nobody can have travelled for it. */
  get isUnassigned() {
    // Without an assignment the holder is undefined, which passes: such travel needs no holder. An
    // assignment with 0 or null has none.
    const holder = this.sjamodel?.get('EmployeeNo');
    return holder === 0 || holder === null;
  }

  get isHistoryShown() {
    return UserModel.HasPermission('SL_View_Audit_History') && Number(this.model.id) > 0;
  }

  /** Places that are still on their way need not be asked for. */
  get maySave() {
    // One lock leaves something to save, so it takes both to forbid it.
    const { TimeLocked, MileageLocked } = this.model.attributes;
    return !this.isBusy && !this.#proposal.isRunning && !this.isUnassigned && !(TimeLocked && MileageLocked);
  }

  #markChanged() {
    this.model.changedAfterFetch = true;
  }

  async travelTimeChanged() {
    this.#markChanged();
    // The end of a proposal is no change of the model in itself, so the redraw after it is what
    // enables OK again.
    await this.#proposal.ask();
    this.update();
  }

  async saveClicked() {
    // Also stops a second press during a save, since the page is busy then.
    if (!this.maySave) return;
    reportButton('Travel', 'Save Travel', `TravelPK=${this.model.id}`);
    // A failed check, a refusal or a declined warning ends here, with the changes still marked as
    // pending.
    if (!(await whileSaving(this, async () => (await this.#isValid()) && this.#save()))) return;
    // Has to come before going back, or leaving the page would ask about changes that are already
    // saved.
    this.model.changedAfterFetch = false;
    application.VUVeruda.back();
  }

  async #isValid() {
    const messages: ValidationMessage[] = [];
    // The model adds what it finds to the array. An empty array lets the save go on; otherwise the
    // answer to the dialog decides.
    this.model.beforeUpdate(messages);
    return messages.length === 0 || this.showValidationMessages(messages);
  }

  showValidationMessages(messages: ValidationMessage[]) {
    return validate(messages, { record: this.model });
  }

  async #save() {
    const { model } = this;
    return sendChange({
      record: model,
      // May run more than once for one save: with false first, and with true after the user has
      // accepted the warnings.
      send: IgnoreWarnings => this.#send(IgnoreWarnings),
      objectName: 'Travel (saveTravel)',
      data: `SJA: ${model.get('ParentTimeNo')}`,
      whatHappened: 'An error occurred while saving Travel.',
    });
  }

  /** A new travel without an answer may have arrived all the same: it is changed then, or it would be paid twice. */
  async #send(IgnoreWarnings: boolean) {
    const { model } = this;
    // Something is left in sent when an earlier try got no reply, and then the search comes before
    // sending again.
    const arrived = model.sent && (await findSent(model.sent));
    // If a new travel with id 0 turns up as number 8, the retry changes 8; if nothing is found, it
    // goes out as 0 again.
    const PK = arrived ?? model.id;
    model.sent = arrived ? { PK: arrived } : model.toJSON();
    model.trigger('statechange'); // the application may be stopped before the answer comes
    this.trigger('StopListeningToModel');
    // Saves a clone, so that what the save sets does not reach the model on the page.
    const reply = await model.clone().save({ PK: Number(PK), IgnoreWarnings });
    // Reached when a reply came. A rejected save skips it and leaves sent for the next try. A
    // travel that was found keeps its number, so that a repeat after warnings changes the same
    // one.
    if (!arrived) model.sent = undefined;
    return reply;
  }

  cancel() {
    reportButton('Cancel', 'Travel');
    application.VUVeruda.back();
  }

  selectAddress(end: 'from' | 'to') {
    const place = end === 'from' ? 'StartingLocation' : 'EndingLocation';
    reportButton('Travel', `${place} - Select an Address`);
    // New travel has id 0, so its address ends in /0.
    application.VUVeruda.navigate(path`#addresssearch/${end}/${this.model.id}`, { trigger: true });
  }

  openHistory() {
    reportButton('Travel', 'Data History');
    openExternal(`${AppModel.featureText('App_URL')}${path`#datahistory?travelno=${this.model.id}`}`);
  }
}
