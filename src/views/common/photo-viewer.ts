import { html, nothing } from 'lit-html';
import { readAsDataUrl, saveAddress, saveBytes } from '../../device/chosen-files';
import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { path, withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { cleanMarkup, markup } from '../../lib/markup';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton, reportDialog } from '../../services/app-action-log';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { deviceOpenFile } from '../../services/open-file';
import { icon } from './icon';
import { PhotoView } from './photo';
import './photo-viewer.css';

interface PhotoViewerOptions extends DialogOptions {
  /** May hold markup; a download is named after it. */
  title: string;
  /** Of the web service; it goes before the others. */
  photoNo?: number | null;
  /** A photo on the device. */
  photoFilePath?: Address;
  /** A photo chosen in a browser. */
  photoFormData?: File;
  parentPage?: 'survey' | 'cardmanagement';
}

const NOT_IN_NAMES = /[\\/:*?"<>|\p{Cc}]/gu;
/** A device takes 255 bytes, and a question may be longer. */
const LONGEST_NAME = 100;

export function toFileName(title: string) {
  const shown = new DOMParser().parseFromString(cleanMarkup(title), 'text/html').body.textContent ?? '';
  const name = shown.replace('&', 'and').replace(NOT_IN_NAMES, '_').trim();
  return `${[...name].slice(0, LONGEST_NAME).join('').trim()}.jpg`;
}

/** Shows one photo as large as the screen allows. */
export class PhotoViewerDialog extends VarnBaseDialog {
  readonly id = 'pupPhotoViewer';
  override closesWithBack = true;
  #photoFormDataImgSrc = '';
  readonly #photo = this.own(new PhotoView());

  constructor(private readonly options: PhotoViewerOptions) {
    super(options);
    this.el.classList.add('photo-viewer');
    if (this.#chosenFile) void this.#readChosenFile(this.#chosenFile);
    reportDialog('PhotoViewerDialog');
  }

  get #photoNo() {
    return Math.max(0, this.options.photoNo ?? 0);
  }

  get #chosenFile() {
    return this.#photoNo || this.options.photoFilePath ? undefined : this.options.photoFormData;
  }

  async #readChosenFile(file: File) {
    this.deferShow = true;
    this.#photoFormDataImgSrc = await readAsDataUrl(file).catch(() => '');
    this.deferShow = false;
  }

  get #address() {
    return connection.serviceRoot + path`photo/${this.#photoNo}`;
  }

  getImgSrc() {
    reportAppActionLog(ActionLevel.button, ['getImgSrc', 'PhotoViewerDialog', 'getImgSrc']);
    if (this.#photoNo) return withQuery(this.#address, { SessionID: AppModel.get('SessionID') });
    return this.options.photoFilePath || this.#photoFormDataImgSrc;
  }

  render() {
    const { title } = this.options;
    const { MobileClient_Literals: words, MobileClient_Views: texts } = LocalizedStrings;
    const isMissing = !this.#photoNo && !this.options.photoFilePath && !this.#chosenFile;
    if (!isMissing) this.#photo.show(this.getImgSrc());
    const canDownload = this.#photoNo || this.#chosenFile;
    const download = html`
      <button @click=${this.downloadAndOpenPhoto}>${icon(isApp() ? 'show' : 'file')}${isApp() ? words.Open : words.Save}</button>`;
    this.draw(html`
      <h1 tabindex="-1">${markup(title)}</h1>
      ${isMissing ? html`<strong class="error">${texts.PhotoViewerDialog_PhotoDataMissing}</strong>` : nothing}
      ${isMissing ? nothing : this.#photo.el}
      <div class="buttons side-by-side">
        ${canDownload ? download : nothing}
        <button class="main" @click=${this.close}>${words.Close}</button>
      </div>`);
  }

  async downloadAndOpenPhoto() {
    reportButton('PhotoViewerDialog', 'downloadAndOpenPhoto');
    if (this.#chosenFile) return saveBytes(this.#chosenFile, this.#chosenFile.name, this.#chosenFile.type);
    const name = toFileName(this.options.title);
    if (isApp()) return deviceOpenFile({ address: this.#address, name, online: true, parentPopup: this });
    saveAddress(withQuery(this.#address, { sessionID: AppModel.get('SessionID') }), name);
  }
}
