import { chooseFile } from '../../device/chosen-files';
import { type Address, fileName } from '../../device/files';
import { oneAtATime } from '../../lib/one-at-a-time';
import { VarnBaseDialog } from '../../services/dialog';
import { getCameraPhoto, getGalleryPhoto } from '../../services/photos';
import template from './add-file.tpl';

/** Takes one file: a phone's photo, or any file that a browser may choose; OK then adds it. */
export abstract class AddFileDialog extends VarnBaseDialog {
  override minWidth = 300;
  override maxWidth = 400;
  /** None: it is evidence. */
  readonly title?: string;
  readonly cameraButton: string = 'btnCamera';
  readonly galleryButton: string = 'btnGallery';
  /** Kinds of files that a browser offers; all when empty. */
  protected readonly accepted: string = '';
  /** On the device, or as chosen in a browser. */
  file?: Address | File;

  protected abstract capture(take: typeof getCameraPhoto, button: string): Promise<Address | undefined>;
  protected abstract add(file: Address | File): Promise<void>;

  render() {
    this.draw(template(this));
  }

  get name() {
    if (!this.file) return '';
    return typeof this.file === 'string' ? fileName(this.file) : this.file.name;
  }

  async takePhoto() {
    this.use(await this.capture(getCameraPhoto, this.cameraButton));
  }

  async pickPhoto() {
    this.use(await this.capture(getGalleryPhoto, this.galleryButton));
  }

  async chooseFile() {
    this.use(await chooseFile(this.accepted));
  }

  use(file?: Address | File) {
    if (!file) return;
    this.file = file;
    this.render();
  }

  readonly accept = oneAtATime(async () => {
    if (this.file) await this.add(this.file);
  });

  cancel() {
    this.close();
  }
}
