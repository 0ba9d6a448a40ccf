/*
 * Draws the travel page from its view and model: summaries, times, breaks, commute and mileage,
 * the two places, and the figures once the travel is saved. The view calls the default export
 * again on model changes, so everything shown is computed afresh from the current attributes.
 * Input goes back through bindings into the model or through clicks into methods of the page.
 * Locks on time and mileage decide part by part what can still be edited.
 */
import { html, nothing } from 'lit-html';
import { bind } from '../../lib/bind';
import type { AddressModel } from '../../models/address';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import { addressLines } from './address-lines';
import { calculations, facts } from './figures.tpl';
import type { TravelView } from './travel';
import './travel.css';

/**
 * Translates between the record, where no reason is null, and the select, where it is the empty
 * text. Reason 2 becomes '2' and comes back as 2. The empty text needs its own case because
 * Number('') would give 0 and not null.
 */
const noReason = {
  toField: (value?: number | null) => String(value ?? ''),
  toRecord: (text: string) => (text ? Number(text) : null),
};

function overrideReason({ model, reasons }: TravelView, disabled: boolean) {
  const none =
    LocalizedStrings['Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight'].ComboBoxControl2_NullValueText;
  return html`
    <label class="field">
      ${timeTexts().dlg_Travel_lblCommuteOverrideReason}
      <select ?disabled=${disabled} ${bind(model, 'CommuteOverrideReasonNo', noReason)}>
        <option value="">${none}</option>
        ${reasons.map(({ PK, Description }) => html`<option value=${PK}>${Description}</option>`)}
      </select>
    </label>`;
}

function place(page: TravelView, end: 'from' | 'to', label: string, address?: AddressModel) {
  // An end without a place has no id; Number(undefined) is NaN, which is not above 0, so the card
  // shows just its heading and the button to select one.
  const isChosen = Number(address?.id) > 0;
  const { TravelView_DifferentAddress, TravelView_MyEnteredWorkLocationLabel } = LocalizedStrings.MobileClient_Views;
  const button = isChosen ? TravelView_DifferentAddress : timeTexts().dlg_Travel_hlnkFromAddress_SelectAnAddressText;
  return html`
    <section class="card padded">
      <h2>${label}</h2>
      ${isChosen && address ? html`<address>${addressLines(address.attributes, { hidesStreet: address.get('IsEmployee') })}</address>` : nothing}
      ${isChosen && address?.get('IsPrivate') ? html`<p class="soft">${TravelView_MyEnteredWorkLocationLabel}</p>` : nothing}
      ${page.model.get('MileageLocked') ? nothing : html`<button @click=${() => page.selectAddress(end)}>${button}</button>`}
    </section>`;
}

function ways(page: TravelView) {
  const { model } = page;
  const { TimeLocked, MileageLocked } = model.attributes;
  // Either lock freezes the commute and its reason, whereas the box for driving depends on the
  // mileage lock alone.
  const isLocked = Boolean(TimeLocked || MileageLocked);
  const { TravelView_CommuteLabel, TravelView_DroveLabel } = LocalizedStrings.MobileClient_Views;
  // The box for driving is hidden when PayMileage is exactly false; with no employee or no value
  // it stays visible.
  return html`
    <section class="card padded">
      <label class="check">
        <input type="checkbox" ?disabled=${isLocked} ${bind(model, 'Commute')}> ${TravelView_CommuteLabel}
      </label>
      ${model.commuteOverrideReasonRequired() ? overrideReason(page, isLocked) : nothing}
      <label class="check" ?hidden=${UserModel.get('Employee')?.get('PayMileage') === false}>
        <input type="checkbox" ?disabled=${MileageLocked} ${bind(model, 'Drove')}> ${TravelView_DroveLabel}
      </label>
    </section>`;
}

export default (page: TravelView) => {
  const { model, sjamodel } = page;
  const texts = timeTexts();
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const { FromAddress, ToAddress, DisplayCreateDateTime } = model.attributes;
  // The fieldset disables all the controls inside it at once while the page is busy or the work
  // has no holder. The footer stands outside, so Cancel still works then, and OK follows maySave.
  // The time and break views are inserted as their own elements, which they draw themselves.
  return html`
    <main>
      <section class="card padded">${summaryCard(model)}</section>
      ${sjamodel ? html`<section class="card padded">${summaryCard(sjamodel)}</section>` : nothing}
      <p class="error" ?hidden=${!page.isUnassigned}>${LocalizedStrings.MobileClient_Views.TravelView_CannotEditProjectedSJA}</p>
      <fieldset class="form" ?disabled=${page.isUnassigned || page.isBusy}>
        <button ?hidden=${!page.isHistoryShown} @click=${page.openHistory}>
          ${icon('history')} ${texts.dlg_CallReport_btnHistoryContent}
        </button>
        <section class="card padded">${page.worktimeView.el}</section>
        ${page.breakTable.el}
        <section class="card padded">${facts([
          [texts.dlg_CallReport_txtEntryDateText, DisplayCreateDateTime],
          [texts.dlg_CallReport_txtTotalDurationText, model.DisplayDuration()],
        ])}</section>
        ${ways(page)}
        ${place(page, 'from', texts.dlg_Travel_lblFromAddressContent, FromAddress)}
        ${place(page, 'to', texts.dlg_Travel_lblToAddressContent, ToAddress)}
        ${Number(model.id) > 0 ? calculations(model.attributes, UserModel.get('Employee')?.get('PayMileage')) : nothing}
      </fieldset>
    </main>
    <footer class="actions">
      <button @click=${() => page.cancel()}>${Cancel}</button>
      <button class="main" ?disabled=${!page.maySave} @click=${page.saveClicked}>${OK}</button>
    </footer>`;
};
