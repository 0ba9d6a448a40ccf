import { html, nothing } from 'lit-html';
import { bind } from '../../lib/bind';
import type { ContactAddress } from '../../models/contact-address';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { AddressControlView } from './address-editor';

/** What the record holds when the empty entry is chosen. */
const NO_STATE = '-1';

/** Emptied, it is unknown; else it stays as it was typed. */
const coordinate = {
  toField: (value?: number | string | null) => String(value ?? ''),
  toRecord: (text: string) => text || null,
};

const withColon = (label: string) => label + LocalizedStrings.MobileClient_Literals.Colon;

type TextName =
  'OwnerContactName' | 'Address1' | 'Address2' | 'Address3' | 'City' | 'PostalCode' | 'Region' | 'CarrierRoute';

const field = ({ record }: AddressControlView, name: TextName, label: string) =>
  html`<label class="field">${label}<input autocomplete="off" ${bind(record, name)}></label>`;

const position = (editor: AddressControlView, name: 'Latitude' | 'Longitude', label: string) => html`
  <label class="field">
    ${withColon(label)}
    <input
      inputmode="text" autocomplete="off" ?disabled=${!UserModel.HasPermission('EditAddressLatitudeLongitude')}
      ${bind(editor.record, name, coordinate)} @input=${editor.positionEdited}
    >
  </label>`;

function choice({ record }: AddressControlView, name: 'State' | 'Country', label: string, entries: readonly string[]) {
  return html`
    <label class="field">
      ${withColon(label)}
      <select ${bind<ContactAddress, 'State' | 'Country'>(record, name)}>
        ${name === 'State' ? html`<option value=${NO_STATE}></option>` : nothing}
        ${entries.map(entry => html`<option>${entry}</option>`)}
      </select>
    </label>`;
}

export default (editor: AddressControlView) => {
  const { record, regions, options } = editor;
  const texts = timeTexts();
  const labels = LocalizedStrings['Strings_Mossgrave.Peerlodge.Controls.Silverlight'];
  const { Save, Cancel } = LocalizedStrings.MobileClient_Literals;
  const country = record.get('Country');
  const countries = [...new Set(regions.map(({ Country }) => Country))];
  const states = regions.filter(({ Country }) => Country === country).map(({ State }) => State);
  const seesRoute = UserModel.HasPermission('EditAddressCarrierRouteRegion');
  const mayAskForPosition = UserModel.HasPermission('RequestGeocodeRecalculate');
  return html`
    <div class="form between">
      ${options.IsPrivate ? field(editor, 'OwnerContactName', texts.dlg_PrivateAddress_lblNameContent) : nothing}
      ${field(editor, 'Address1', texts.dlg_PrivateAddress_lblAddress1Content)}
      ${field(editor, 'Address2', texts.dlg_PrivateAddress_lblAddress2Content)}
      ${field(editor, 'Address3', texts.dlg_PrivateAddress_lblAddress3Content)}
      ${field(editor, 'City', withColon(labels.AddressControl_lblCity_Content))}
      ${choice(editor, 'State', labels.AddressControl_lblState_Content, states)}
      ${field(editor, 'PostalCode', withColon(labels.AddressControl_lblPostalCode_Content))}
      ${choice(editor, 'Country', LocalizedStrings.DesktopClient_Views.AddressControl_lblCountry_Content, countries)}
      ${
        seesRoute
          ? html`
              ${field(editor, 'Region', withColon(labels.AddressControl_lblRegion_Content))}
              ${field(editor, 'CarrierRoute', withColon(labels.AddressControl_lblCarrierRoute_Content))}`
          : nothing
      }
      ${position(editor, 'Latitude', labels.AddressControl_lblLatitude_Content)}
      ${position(editor, 'Longitude', labels.AddressControl_lblLongitude_Content)}
      ${
        mayAskForPosition
          ? html`
              <button ?disabled=${!editor.mayRecalculate} @click=${editor.recalculateGeocodesRequest}>
                ${labels.AddressControl_btnRecalculateGeocodes_Content}
              </button>`
          : nothing
      }
      <button @click=${editor.openMap}>${labels.AddressControl_btnMap_Content}</button>
    </div>
    <div class="buttons side-by-side">
      <button class="main" @click=${editor.save}>${Save}</button>
      <button @click=${() => options.parentPopup.cancel()}>${Cancel}</button>
    </div>`;
};
