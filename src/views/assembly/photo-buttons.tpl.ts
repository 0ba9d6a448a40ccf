import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { PhotoSource } from './photo-files';
import './photo-buttons.css';

interface PhotoButtons {
  /** Ends the buttons' ids, by which a photo finds its place after a restart. */
  key: string;
  /** What the photo is of. */
  label: string;
  hasPhoto: boolean;
  hasGallery: boolean;
  take(source: PhotoSource): unknown;
}

/** Camera and gallery, with a sign that tells whether there is a photo. */
export default ({ key, label, hasPhoto, hasGallery, take }: PhotoButtons) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const state = hasPhoto ? '' : `: ${texts.AssemblyPhotoDialog_PhotoDataMissing}`;
  const gallery = html`
    <button
      id="gallery_${key}"
      class="plain"
      aria-label="${texts.EvidenceView_Gallery}, ${label}"
      @click=${() => take('gallery')}
    >${icon('image')}</button>`;
  return html`
    <button
      id="camera_${key}"
      class="plain"
      aria-label="${texts.EvidenceView_Camera}, ${label}${state}"
      @click=${() => take('camera')}
    >${icon('camera')}<span class=${hasPhoto ? 'photo-mark' : 'photo-mark error'}>${icon(hasPhoto ? 'done' : 'failed')}</span></button>
    ${hasGallery ? gallery : nothing}`;
};
