import { type Address, toImageSource } from '../../device/files';
import { IsIOS } from '../../device/platform';
import { ImageUtils, OpenCVPlugin } from '../../device/plugins';
import type { Point } from '../../device/receipt';
import { reportDialog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { findHandle, placeCorners, scaleOf, toPhoto } from './crop';
import template from './receiptphoto-dialog.tpl';
import './receiptphoto-dialog.css';

const ReceiptPhotoMaxImageDimension = 2500;

async function findCorners(photo: Address): Promise<Point[]> {
  try {
    return JSON.parse(await OpenCVPlugin.findReceiptCorners(photo));
  } catch {
    return []; // the user places them
  }
}

/** Cuts the receipt out of a photo. Its result is the new photo, the whole one when cutting fails, or none. */
export class ReceiptPhotoDialog extends VarnBaseDialog {
  readonly id = 'receiptphoto-dialog';
  override deferShow = true;
  declare dialogResult?: Address;
  readonly #imgSrc: Address;
  #detectedCropPoints: Point[] = [];
  /** In pixels of the photo; none until it is there. */
  cropPoints: Point[] = [];
  #dragHandleIndex = -1;

  constructor({ imgSrc }: { imgSrc: Address }) {
    super();
    this.#imgSrc = imgSrc;
    reportDialog('ReceiptPhotoDialog');
    void this.#detect();
  }

  async #detect() {
    showLoadingPrompt();
    this.#detectedCropPoints = await findCorners(this.#imgSrc);
    hideLoadingPrompt();
    this.deferShow = false;
  }

  get source() {
    return toImageSource(this.#imgSrc);
  }

  get #image() {
    return this.el.querySelector('img') as HTMLImageElement;
  }

  get photoSize() {
    const { naturalWidth, naturalHeight } = this.#image;
    return { width: naturalWidth, height: naturalHeight };
  }

  get #scale() {
    return scaleOf(this.#image.getBoundingClientRect(), this.photoSize);
  }

  render() {
    this.draw(template(this));
  }

  placeCorners() {
    this.cropPoints = placeCorners(this.#detectedCropPoints, this.photoSize, this.#scale);
    this.render();
  }

  #place({ clientX, clientY }: PointerEvent): Point {
    const { left, top } = this.#image.getBoundingClientRect();
    return [clientX - left, clientY - top];
  }

  grab(event: PointerEvent) {
    if (!event.isPrimary || !this.cropPoints.length) return;
    this.#dragHandleIndex = findHandle(this.cropPoints, this.#place(event), this.#scale);
    this.drag(event);
  }

  drag(event: PointerEvent) {
    if (!event.isPrimary || this.#dragHandleIndex < 0) return;
    const dragged = toPhoto(this.#place(event), this.#scale, this.photoSize);
    this.cropPoints = this.cropPoints.with(this.#dragHandleIndex, dragged);
    this.render();
  }

  drop() {
    this.#dragHandleIndex = -1;
  }

  async crop() {
    showLoadingPrompt();
    this.dialogResult = await this.#cut().catch(() => this.#imgSrc);
    hideLoadingPrompt();
    this.close();
  }

  async #cut() {
    const { cropPoints } = this;
    const cut = await OpenCVPlugin.cropAndScanImage(this.#imgSrc, cropPoints, ReceiptPhotoMaxImageDimension);
    return ImageUtils.copyExifData(this.#imgSrc, cut, IsIOS() ? ['Orientation', '{TIFF}'] : []);
  }
}
