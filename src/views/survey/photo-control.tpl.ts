import { html, nothing } from 'lit-html';
import { isApp } from '../../device/platform';
import { bind } from '../../lib/bind';
import { escapeMarkup } from '../../lib/markup';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { choiceFields } from './choice-controls';
import type { PhotoControl } from './photo-control';

function deviceButtons(control: PhotoControl) {
  const { EvidenceView_Camera, EvidenceView_Gallery } = LocalizedStrings.MobileClient_Views;
  const { id, isDisabled } = control;
  return html`
    <button id="cq_${id}" ?disabled=${isDisabled} @click=${control.takeWithCamera}>
      ${icon('camera')}${EvidenceView_Camera}
    </button>
    <button id="gq_${id}" ?disabled=${isDisabled} @click=${control.pickFromGallery}>
      ${icon('image')}${EvidenceView_Gallery}
    </button>`;
}

/** The field lies unseen over a button like any other: its own would say that nothing is chosen where there is a photo. */
function fileField({ id, isDisabled, choose }: PhotoControl) {
  return html`
    <span class="button">
      ${icon('attach')}<span id="bq_${id}">${timeTexts().dlg_Evidence_btnBrowseContent}</span>
      <input
        id="q_${id}"
        type="file"
        accept="image/jpeg,image/heic,image/heif,image/png"
        aria-labelledby="fq_${id} bq_${id}"
        ?disabled=${isDisabled}
        @change=${choose}
      >
    </span>`;
}

function tags(control: PhotoControl) {
  const AnswerRepPhotoTags = control.record.get('AnswerRepPhotoTags') ?? [];
  if (!AnswerRepPhotoTags.length) return nothing;
  const choices = AnswerRepPhotoTags.map(tag => ({
    label: escapeMarkup(tag.PhotoTagDescription),
    isOn: tag.IsSelected,
  }));
  return html`
    <div role="group" aria-labelledby="tags_${control.id}">
      <span id="tags_${control.id}" class="soft">${LocalizedStrings.MobileClient_Views.SurveyView_PhotoTags}${LocalizedStrings.MobileClient_Literals.Colon} </span>
      ${choiceFields(choices, {
        type: 'checkbox',
        name: `tag_${control.id}`,
        disabled: control.isDisabled,
        choose: (index, isOn) => control.setTag(index, isOn),
      })}
    </div>`;
}

export default (control: PhotoControl) => {
  const { id, isDisabled, record } = control;
  const { Delete, Clear } = LocalizedStrings.MobileClient_Literals;
  const name = record.chosenPhoto?.file.name;
  return html`
    <div class="photo">
      <button class="plain thumbnail" aria-labelledby="text_${id}" @click=${control.open}>
        <img id="iq_${id}" src=${control.thumbnail} alt="" loading="lazy">
      </button>
      <label class="field">
        ${LocalizedStrings.MobileClient_Views.QandAView_PhotoCaption}
        <input autocomplete="off" ?disabled=${isDisabled} ${bind(record, 'AnswerPhotoCaption')}>
      </label>
    </div>
    ${isApp() ? nothing : html`<span class="soft" id="fq_${id}">${LocalizedStrings.MobileClient_Views.QandAView_PhotoFilename} ${name}</span>`}
    <div class="photo-buttons">
      ${isApp() ? deviceButtons(control) : fileField(control)}
      <button ?disabled=${isDisabled} @click=${control.delete}>
        ${icon('remove')}${isApp() ? Delete : Clear}
      </button>
    </div>
    ${tags(control)}`;
};
