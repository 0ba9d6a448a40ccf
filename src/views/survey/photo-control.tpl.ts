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

/** The field's own button would say that nothing is chosen where there is a photo already. */
function browserButton({ id, isDisabled, browse, choose }: PhotoControl) {
  const { dlg_Evidence_btnBrowseContent } = timeTexts();
  return html`
    <input id="q_${id}" type="file" hidden accept="image/jpeg,image/heic,image/heif,image/png" @change=${choose}>
    <button ?disabled=${isDisabled} @click=${browse}>${icon('attach')}${dlg_Evidence_btnBrowseContent}</button>`;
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
    ${name ? html`<span>${LocalizedStrings.MobileClient_Views.QandAView_PhotoFilename} ${name}</span>` : nothing}
    <div class="photo-buttons">
      ${isApp() ? deviceButtons(control) : browserButton(control)}
      <button ?disabled=${isDisabled} @click=${control.delete}>
        ${icon('remove')}${isApp() ? Delete : Clear}
      </button>
    </div>
    ${tags(control)}`;
};
