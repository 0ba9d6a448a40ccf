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

function photoButtons(page: SerialNumberPage, detail: AssemblyItemDetail, label: string) {
  const { EvidenceView_Camera, EvidenceView_Gallery, AssemblyPhotoDialog_PhotoDataMissing } = texts();
  const hasPhoto = AssemblyItemDetailHasPhoto(detail);
  const mark = hasPhoto ? texts().SerialNumberView_AssemblyPhotoDialog_Title : AssemblyPhotoDialog_PhotoDataMissing;
  const hasGallery = isApp() && (!page.disabled || detail.isSNPhotoUploadFailed);
  const gallery = html`
    <button
      id="gallery_${detail.PK}"
      class="plain"
      aria-label="${EvidenceView_Gallery}, ${label}"
      @click=${() => getSerialPhoto(page, detail, 'gallery')}
    >${icon('image')}</button>`;
  return html`
    <button
      id="camera_${detail.PK}"
      class="plain"
      aria-label="${EvidenceView_Camera}, ${label}: ${mark}"
      @click=${() => getSerialPhoto(page, detail, 'camera')}
    >${icon('camera')}<span class=${hasPhoto ? 'mark' : 'mark error'}>${icon(hasPhoto ? 'done' : 'failed')}</span></button>
    ${hasGallery ? gallery : nothing}`;
}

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
        ${photoButtons(page, detail, label)} ${page.disabled ? nothing : remove}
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
