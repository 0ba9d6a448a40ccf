import { html, nothing } from 'lit-html';
import { IsSVGSignatureSupported, isApp } from '../../device/platform';
import { bind } from '../../lib/bind';
import { LocalizedStrings } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import type { KeyRecPOView } from './keyrecpo';
import { getKeyRecPhoto } from './keyrecpo-photos';
import photoButtons from './photo-buttons.tpl';

type Group = KeyRecPOView['groups'][number];

const texts = () => LocalizedStrings.MobileClient_Views;
const colon = () => LocalizedStrings.MobileClient_Literals.Colon;

/** The pad on which it was drawn is at most this large. */
const SIGNATURE_BOX = '0 0 440 160';

function signature({ signature }: KeyRecPOView) {
  const { FirstName, LastName, Signature } = signature.attributes;
  const drawing = html`
    <svg viewBox=${SIGNATURE_BOX} role="img" aria-label=${texts().KeyRecPOView_Signature}><path d=${Signature ?? ''}></path></svg>`;
  return html`
    <section class="card padded">
      <h2>${texts().KeyRecPOView_Signature}</h2>
      ${IsSVGSignatureSupported() ? drawing : nothing}
      <p class="name">${texts().KeyRecPOView_Name}${colon()} ${FirstName}    ${LastName}</p>
    </section>`;
}

function number(page: KeyRecPOView, { key, first }: Group, name: 'KeyRec' | 'PurchaseOrderID') {
  const isKeyRec = name === 'KeyRec';
  const label = isKeyRec ? texts().KeyRecPOView_KeyRecLabel : texts().KeyRecPOView_POLabel;
  if (page.disabled) return html`<p>${label}${colon()} ${first.get(name)}</p>`;
  const change = ({ target }: Event) => page.keyRecPO_changed(key, name, (target as HTMLInputElement).value);
  return html`
    <label class="field">
      ${label}
      <input autocomplete="off" maxlength=${isKeyRec ? 10 : 30} ${bind(first, name)} @input=${change}>
    </label>`;
}

const group = (page: KeyRecPOView, shown: Group) => html`
  <section class="card padded">
    <div class="head">
      <h3>${shown.label}</h3>
      ${photoButtons({
        key: shown.key,
        label: shown.label,
        hasPhoto: shown.first.hasKeyRecPhoto(),
        hasGallery: isApp() && !page.disabled,
        take: source => getKeyRecPhoto(page, shown.key, source),
      })}
    </div>
    <div class="columns">${number(page, shown, 'KeyRec')} ${number(page, shown, 'PurchaseOrderID')}</div>
  </section>`;

export default (page: KeyRecPOView) => {
  const { Done, Cancel } = LocalizedStrings.MobileClient_Literals;
  const items = html`
    <section class="card padded">
      <h2>${texts().AssemblyWorkView_SKUsLabel}</h2>
      ${page.tables.map(({ el }) => el)}
    </section>`;
  return html`
    <main class="keyrecpo">
      <section class="card padded">${summaryCard(page.model.get('OriginalSJA'))}</section>
      ${page.tables.length ? items : nothing} ${page.disabled ? nothing : signature(page)}
      <h2>${texts().KeyRecPOView_POKeyRecHeader}</h2>
      ${page.groups.map(each => group(page, each))}
    </main>
    <footer class="actions">
      <button class="back">${Cancel}</button>
      <button id="btnDone" class="main" ?disabled=${!page.isChanged} @click=${page.btnDone_clicked}>
        ${Done}
      </button>
    </footer>`;
};
