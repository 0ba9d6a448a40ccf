import { html } from 'lit-html';
import { isApp } from '../../device/platform';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { AddFileDialog } from './add-file';
import { icon } from './icon';

export default (dialog: AddFileDialog) => {
  const { EvidenceView_Camera, Evidence_AddEvidence_Title_Text } = LocalizedStrings.MobileClient_Views;
  const texts = timeTexts();
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${dialog.title ?? Evidence_AddEvidence_Title_Text}</h1>
    ${
      isApp()
        ? html`
          <div class="columns">
            <button id=${dialog.cameraButton} @click=${dialog.takePhoto}>${icon('camera')}${EvidenceView_Camera}</button>
            <button id=${dialog.galleryButton} @click=${dialog.pickPhoto}>${icon('image')}${texts.dlg_Evidence_btnBrowseContent}</button>
          </div>`
        : html`<button @click=${dialog.chooseFile}>${icon('attach')}${texts.dlg_Evidence_btnBrowseContent}</button>`
    }
    <label class="field">
      ${texts.dlg_Evidence_hdrFileNameText}
      <textarea rows="1" readonly .value=${dialog.name}></textarea>
    </label>
    <div class="buttons">
      <button class="main" ?disabled=${!dialog.file} @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
