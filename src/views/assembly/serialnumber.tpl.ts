import { html, nothing } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import { isApp } from '../../device/platform';
import {
  type AssemblyItemDetail,
  AssemblyItemDetailComplete,
  AssemblyItemDetailHasPhoto,
} from '../../models/assembly-item-details';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import photoButtons from './photo-buttons.tpl';
import type { SerialNumberPage } from './serialnumber';
import { getSerialPhoto } from './serialnumber-photos';
import { describeReason, getJustificationReason, isBlankJustified, justifiedType } from './serialnumber-reason';

const texts = () => LocalizedStrings.MobileClient_Views;

function reason(page: SerialNumberPage, detail: AssemblyItemDetail) {
  if (!justifiedType(detail)) return nothing;
  const { text, isMissing } = describeReason(page, detail);
  const ask = () => getJustificationReason(page, detail);
  return html`<button class=${isMissing ? 'plain reason error' : 'plain reason'} @click=${ask}>${text}</button>`;
}

const photo = (page: SerialNumberPage, detail: AssemblyItemDetail, label: string) =>
  photoButtons({
    key: detail.PK,
    label,
    hasPhoto: AssemblyItemDetailHasPhoto(detail),
    hasGallery: isApp() && (!page.disabled || detail.isSNPhotoUploadFailed === true),
    take: source => getSerialPhoto(page, detail, source),
  });

function numberField(page: SerialNumberPage, detail: AssemblyItemDetail, label: string) {
  const change = ({ target }: Event) => page.serialChanged(detail, (target as HTMLInputElement).value);
  return html`
    <input
      aria-label=${label}
      maxlength="50"
      autocomplete="off"
      autocapitalize="off"
      spellcheck="false"
      .value=${detail.SerialNumber ?? ''}
      @change=${change}
    >`;
}

function getSerialNumberHtml(page: SerialNumberPage, detail: AssemblyItemDetail, index: number) {
  const label = `${texts().SerialNumberListView_Serials} ${index + 1}`;
  const remove = html`
    <button
      class="plain"
      aria-label="${LocalizedStrings.MobileClient_Literals.Delete} ${label}"
      @click=${() => page.deleteAssemblyItemDetail(detail)}
    >${icon('remove')}</button>`;
  const number = isBlankJustified(detail) ? nothing : detail.SerialNumber;
  return html`
    <li>
      <div class="head">
        <strong class=${AssemblyItemDetailComplete(detail) ? '' : 'error'}>${label}</strong>${reason(page, detail)}
      </div>
      <div class="unit">
        ${page.disabled ? html`<span class="grow">${number}</span>` : numberField(page, detail, label)}
        ${photo(page, detail, label)} ${page.disabled ? nothing : remove}
      </div>
    </li>`;
}

function buttons(page: SerialNumberPage) {
  const { Done, Add, Back } = LocalizedStrings.MobileClient_Literals;
  const isLeftAtOnce = page.disabled && !page.hasfailedSNPhotos;
  return html`
    ${page.disabled ? nothing : html`<button id="btnAdd" @click=${page.btnAdd_clicked}>${Add}</button>`}
    <button id="btnDone" class="main" @click=${page.btnDone_clicked}>${isLeftAtOnce ? Back : Done}</button>`;
}

export default (page: SerialNumberPage) => html`
  <main class="serialnumber">
    ${page.assemblyItemList.el}
    <ul class="card rows">
      ${repeat(
        page.details,
        ({ PK }) => PK,
        (detail, index) => getSerialNumberHtml(page, detail, index),
      )}
    </ul>
  </main>
  <footer class="actions">${buttons(page)}</footer>`;
