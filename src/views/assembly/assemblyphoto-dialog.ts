import { readAsDataUrl } from '../../device/chosen-files';
import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { ImageUtils, MLKit } from '../../device/plugins';
import type { ReadText } from '../../device/text-reader';
import { path, withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton, reportDialog } from '../../services/app-action-log';
import { tellDeviceFailure } from '../../services/device-failure';
import { VarnBaseDialog } from '../../services/dialog';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { deviceOpenFile, openInBrowser } from '../../services/open-file';
import { getElementsFromTextLines, type PickableText, prepareTexts } from '../../services/recognised-text';
import { autoGrowTextArea } from '../common/auto-grow';
import { PhotoView } from '../common/photo';
import { toFileName } from '../common/photo-viewer';
import './assemblyphoto-dialog.css';
import template from './assemblyphoto-dialog.tpl';
import { downloadPhoto, readPhotoText, storedPhotoAddress } from './photo-files';

const MAX_SERIAL_NUMBER_LENGTH = 50;

interface ShownPhoto {
  disabled: boolean;
  /** The first of these that is there is shown. */
  photoFormData?: File;
  photoNo?: number | null;
  photoFilePath?: Address | null;
}

interface SerialNumberPhoto extends ShownPhoto {
  parentPage: 'serialnumber';
  serialNumber: string;
  /** What stands before a serial number on a photo. */
  snPrefixes: readonly string[];
}

interface LabelPhoto extends ShownPhoto {
  parentPage: 'keyrecpo';
  keyrec: string;
  po: string;
  keyrecPrefixes: readonly string[];
  poPrefixes: readonly string[];
}

export interface AssemblyPhotoResult {
  /** What the page is to do next. */
  action?: 'getCameraPhoto' | 'getGalleryPhoto' | 'showSelectText';
  newSerialNumber: string;
  newKeyRec: string;
  newPO: string;
}

/** The words that make up a text, the longest wherever several fit; none when something of it is left. */
export function coverText(text: string, words: readonly PickableText[]) {
  const chosen: PickableText[] = [];
  let rest = text;
  while (rest) {
    const fitting = words.filter(word => word.text && rest.startsWith(word.text) && !chosen.includes(word));
    if (!fitting.length) return [];
    const longest = fitting.reduce((best, word) => (word.text.length > best.text.length ? word : best));
    chosen.push(longest);
    rest = rest.slice(longest.text.length);
  }
  return chosen;
}

/**
 * Shows a photo with the numbers that stand on it, which can be typed, tapped on the photo or scanned. `finished` gives
 * them; "photoPathUpdated"(address) tells at once that the photo was turned.
 */
export class AssemblyPhotoDialog extends VarnBaseDialog {
  readonly id = 'assemblyphoto-dialog';
  override closesWithBack = true;
  readonly photo = this.own(new PhotoView());
  serialNumber = '';
  keyRec = '';
  po = '';
  photoNo: number;
  #photoFilePath: Address;
  #photoFormDataImgSrc = '';
  /** The serial number that was found without the user; it gives way to a better one. */
  #suggestion?: string;

  constructor(readonly options: SerialNumberPhoto | LabelPhoto) {
    super();
    this.el.classList.add('assemblyphoto-dialog');
    const { photoFormData, photoNo, photoFilePath } = options;
    this.photoNo = photoFormData ? 0 : Math.max(0, photoNo ?? 0);
    this.#photoFilePath = photoFormData || this.photoNo ? '' : (photoFilePath ?? '');
    if (options.parentPage === 'serialnumber') this.serialNumber = options.serialNumber;
    else [this.keyRec, this.po] = [options.keyrec, options.po];
    this.listenTo(this.photo, 'picked', this.#pick);
    this.deferShow = true;
    void this.#prepare();
    reportDialog('AssemblyPhotoDialog');
  }

  get isSerialNumber() {
    return this.options.parentPage === 'serialnumber';
  }

  get title() {
    const texts = LocalizedStrings.MobileClient_Views;
    return this.isSerialNumber
      ? texts.SerialNumberView_AssemblyPhotoDialog_Title
      : texts.KeyRecPOView_AssemblyPhotoDialog_Title;
  }

  get hasPhoto() {
    return Boolean(this.options.photoFormData || this.photoNo || this.#photoFilePath);
  }

  /** Opens in any case: without the words of the photo, or without the photo, the numbers can still be typed. */
  async #prepare() {
    const { photoFormData, disabled } = this.options;
    try {
      if (photoFormData) this.#photoFormDataImgSrc = await readAsDataUrl(photoFormData).catch(() => '');
      const isRead = this.isSerialNumber && !disabled && isApp() && this.hasPhoto;
      if (isRead) showLoadingPrompt();
      this.#showPhoto(isRead ? await this.#readText() : undefined);
    } finally {
      hideLoadingPrompt();
      this.deferShow = false;
    }
  }

  #getImgSrc() {
    reportAppActionLog(ActionLevel.button, ['getImgSrc', 'AssemblyPhotoDialog', 'getImgSrc']);
    if (!this.photoNo) return this.#photoFormDataImgSrc || this.#photoFilePath;
    const address = connection.serviceRoot + path`assemblyphoto/${this.photoNo}`;
    return withQuery(address, { SessionID: AppModel.get('SessionID') });
  }

  #showPhoto(read?: ReadText) {
    const { options } = this;
    if (!this.hasPhoto) return;
    if (options.parentPage !== 'serialnumber' || !read) return this.photo.show(this.#getImgSrc());
    const texts: PickableText[] = read.elements;
    prepareTexts(texts, options.snPrefixes, !options.serialNumber);
    const choose = () => {
      const known = this.serialNumber === this.#suggestion ? options.serialNumber : this.serialNumber;
      return known ? coverText(known, texts) : texts.filter(({ preSelectText }) => preSelectText);
    };
    this.photo.show(this.#getImgSrc(), { texts, choose });
  }

  /** A copy of the photo on the device. */
  #findFile() {
    if (!this.photoNo) return this.#photoFilePath;
    return downloadPhoto(this.photoNo, this.isSerialNumber ? 'SerialNumber' : 'KeyRecPO', { parentPopup: this });
  }

  async #readText() {
    const photo = await this.#findFile();
    const text = LocalizedStrings.MobileClient_Views.SerialNumberView_ReadingTextFromPhoto_ErrorText;
    return photo ? readPhotoText(photo, text, this) : undefined;
  }

  render() {
    this.draw(template(this));
    const field = this.el.querySelector('textarea');
    if (field) void autoGrowTextArea(field);
  }

  /** The field tells its change like one that was typed into, so that it grows with its text. */
  #fill(serialNumber: string) {
    const field = this.el.querySelector('textarea') as HTMLTextAreaElement;
    field.value = serialNumber;
    field.dispatchEvent(new Event('input'));
  }

  async #pick(serialNumber: string, word?: HTMLElement) {
    if (!word) this.#suggestion = serialNumber;
    this.#fill(serialNumber);
    if (serialNumber.length <= MAX_SERIAL_NUMBER_LENGTH) return;
    const { AssemblyItemDetail_Validate_SN_ExceedsMaxLength: text } = LocalizedStrings.Strings_AssemblyItem;
    await this.#tell(format(text, MAX_SERIAL_NUMBER_LENGTH));
    if (word) this.photo.toggle(word);
    else this.#replace('');
  }

  #tell(text: string) {
    const options = { parentPopup: this, ShowParentAfterOk: true };
    return MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text, options);
  }

  clearSerialNumber() {
    this.#replace('');
  }

  #replace(serialNumber: string) {
    this.photo.clear();
    this.#fill(serialNumber);
  }

  async scanSerialNumberBarcode() {
    const formats = AppModel.featureText('Assembly_SerialNumber_BarcodeScanFormats');
    if (!formats) return void this.#tell(LocalizedStrings.MobileClient_Views.AssemblyPhotoDialog_NoBarcodeFormats);
    try {
      const [isRead, code] = await MLKit.scanBarcode(formats.split(',').map(name => name.trim()));
      if (isRead && code) this.#replace(code);
    } catch (error) {
      await tellDeviceFailure(error, {
        operation: 'MLKit.scanBarcode',
        whatHappened: 'An error occurred when trying to scan a serial number barcode.',
        text: LocalizedStrings.MobileClient_Views.AddAssemblyWorkView_ScanBarCode_Error,
        parentPopup: this,
      });
    }
  }

  async rotatePhoto(degrees: 90 | -90) {
    reportButton('AssemblyPhotoDialog', 'rotatePhoto', `rotateDegrees = ${degrees}`);
    showLoadingPrompt();
    try {
      const photo = await this.#findFile();
      const rotated = photo && (await this.#rotate(photo, degrees));
      if (rotated && !this.isOver) await this.#takeRotated(rotated); // the phone's Back may have closed it
    } finally {
      hideLoadingPrompt();
    }
  }

  async #rotate(photo: Address, degrees: number) {
    try {
      return await ImageUtils.rotateImage(photo, degrees);
    } catch (error) {
      const failure = {
        operation: 'ImageUtils.rotateImage',
        text: LocalizedStrings.MobileClient_Views.AssemblyPhotoDialog_RotateError,
        parentPopup: this,
      };
      await tellDeviceFailure(error, failure);
      return undefined;
    }
  }

  async #takeRotated(photo: Address) {
    const { options } = this;
    this.photoNo = 0;
    this.#photoFilePath = photo;
    this.trigger('photoPathUpdated', photo);
    const read = await this.#readText();
    if (options.parentPage === 'keyrecpo' && read) {
      this.keyRec = getElementsFromTextLines(read.lines, options.keyrecPrefixes) ?? this.keyRec;
      this.po = getElementsFromTextLines(read.lines, options.poPrefixes) ?? this.po;
    }
    this.#showPhoto(read);
    this.render();
  }

  async downloadAndOpenPhoto() {
    reportButton('AssemblyPhotoDialog', 'downloadAndOpenPhoto');
    const address = storedPhotoAddress(this.photoNo);
    const name = toFileName(this.title);
    if (isApp()) await deviceOpenFile({ address, name, online: true, parentPopup: this });
    else openInBrowser(withQuery(address, { FileName: name }));
  }

  /** The numbers as they stand. */
  get result(): AssemblyPhotoResult {
    return { newSerialNumber: this.serialNumber, newKeyRec: this.keyRec, newPO: this.po };
  }

  /** Closes for another photo. */
  replacePhoto(action: 'getCameraPhoto' | 'getGalleryPhoto') {
    reportButton('AssemblyPhotoDialog', action);
    this.#closeFor(action);
  }

  rescanText() {
    this.#closeFor('showSelectText');
  }

  #closeFor(action?: AssemblyPhotoResult['action']) {
    this.dialogResult = { ...this.result, action };
    super.close();
  }

  override close() {
    this.#closeFor();
  }
}
