import { html, nothing } from 'lit-html';
import { isApp } from '../../device/platform';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type IconName, icon } from '../common/icon';
import type { AssemblyPhotoDialog } from './assemblyphoto-dialog';

const texts = () => LocalizedStrings.MobileClient_Views;

const tool = (name: IconName, label: string, act: () => unknown) =>
  html`<button class="plain" aria-label=${label} title=${label} @click=${act}>${icon(name)}</button>`;

function photoTools(dialog: AssemblyPhotoDialog) {
  const { EvidenceView_Camera, EvidenceView_Gallery, AssemblyPhotoDialog_SelectText } = texts();
  const { AssemblyPhotoDialog_TurnLeft, AssemblyPhotoDialog_TurnRight } = texts();
  const isEdited = !dialog.options.disabled;
  const isEditedOnDevice = isEdited && isApp();
  return html`
    <div class="tools">
      ${isEdited ? tool('camera', EvidenceView_Camera, () => dialog.replacePhoto('getCameraPhoto')) : nothing}
      ${
        isEditedOnDevice
          ? [
              tool('image', EvidenceView_Gallery, () => dialog.replacePhoto('getGalleryPhoto')),
              tool('turnLeft', AssemblyPhotoDialog_TurnLeft, () => dialog.rotatePhoto(-90)),
              tool('turnRight', AssemblyPhotoDialog_TurnRight, () => dialog.rotatePhoto(90)),
            ]
          : nothing
      }
      ${dialog.photoNo ? tool('download', LocalizedStrings.MobileClient_Literals.Open, dialog.downloadAndOpenPhoto) : nothing}
      ${
        isEditedOnDevice && !dialog.isSerialNumber
          ? tool('text', AssemblyPhotoDialog_SelectText, dialog.rescanText)
          : nothing
      }
    </div>`;
}

function serialNumber(dialog: AssemblyPhotoDialog) {
  const { disabled } = dialog.options;
  const type = ({ target }: Event) => {
    const field = target as HTMLTextAreaElement;
    if (field.value.includes('\n')) field.value = field.value.replaceAll('\n', ''); // Enter only ends the typing
    dialog.serialNumber = field.value;
  };
  const tools = [
    isApp() ? tool('scan', texts().AssemblyPhotoDialog_ScanBarcode, dialog.scanSerialNumberBarcode) : nothing,
    tool('cross', LocalizedStrings.MobileClient_Literals.Clear, dialog.clearSerialNumber),
  ];
  return html`
    <div class="number">
      <textarea
        rows="1"
        maxlength="50"
        autocomplete="off"
        autocapitalize="characters"
        spellcheck="false"
        aria-label=${texts().SerialNumberListView_Serials}
        ?disabled=${disabled}
        .value=${dialog.serialNumber}
        @input=${type}
      ></textarea>
      ${disabled ? nothing : tools}
    </div>`;
}

function labelNumber(dialog: AssemblyPhotoDialog, name: 'keyRec' | 'po', label: string, maxLength: number) {
  const { disabled } = dialog.options;
  const type = ({ target }: Event) => {
    dialog[name] = (target as HTMLInputElement).value;
  };
  return html`
    <label class="field">
      ${label}${disabled ? LocalizedStrings.MobileClient_Literals.Colon : nothing}
      <input
        autocomplete="off"
        maxlength=${maxLength}
        ?disabled=${disabled}
        .value=${dialog[name]}
        @input=${type}
      >
    </label>`;
}

const labelNumbers = (dialog: AssemblyPhotoDialog) => html`
  <div class="columns">
    ${labelNumber(dialog, 'keyRec', texts().KeyRecPOView_KeyRecLabel, 10)}
    ${labelNumber(dialog, 'po', texts().KeyRecPOView_POLabel, 30)}
  </div>`;

export default (dialog: AssemblyPhotoDialog) => html`
  <h1 tabindex="-1">${dialog.title}</h1>
  ${
    dialog.hasPhoto
      ? [dialog.photo.el, photoTools(dialog)]
      : html`<strong class="error">${texts().AssemblyPhotoDialog_PhotoDataMissing}</strong>`
  }
  ${dialog.isSerialNumber ? serialNumber(dialog) : labelNumbers(dialog)}
  <button class="main" @click=${dialog.close}>${LocalizedStrings.MobileClient_Literals.Close}</button>`;
