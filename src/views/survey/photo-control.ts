import { readMetadata } from '../../device/exif';
import { type Address, head, readBytes } from '../../device/files';
import { isApp } from '../../device/platform';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { getCameraPhoto, getGalleryPhoto, type PhotoCaptureOptions } from '../../services/photos';
import { PhotoViewerDialog } from '../common/photo-viewer';
import { AnswerControl } from './answer-control';
import { choosePhoto, clearPhoto, takePhoto, toPhotoIdentifier } from './new-photos';
import template from './photo-control.tpl';
import type { QandAListItemView } from './question-item';

/** The metadata stands near the beginning of a photo. */
const METADATA_BYTES = 256 * 1024;
const UNLIMITED = -1;

/** Tells where and when a photo was taken, if the photo does. */
async function reportPhoto(surveyQuestionNo: number, photo: Address | File) {
  const isFile = photo instanceof File;
  const bytes = isFile ? readBytes(photo.slice(0, METADATA_BYTES)) : head(photo, METADATA_BYTES);
  const metadata = readMetadata(await bytes.catch(() => new Uint8Array()));
  if (!metadata) return;
  const { GPSLatitude, GPSLongitude, GPSAltitude, DateTime, DateTimeOriginal } = metadata;
  reportAppActionLog(
    ActionLevel.photo,
    [
      'Diagnostic for photo',
      'QandAListItem',
      `inputFieldChanged/Client side pre processing/isApp${isFile ? ' - False' : ''}`,
    ],
    `PJQNo: ${surveyQuestionNo}, Latitude: ${GPSLatitude}, Longitude: ${GPSLongitude}, Altitude: ${GPSAltitude}, ` +
      `DateTimeTakenORCreated: ${DateTime ?? DateTimeOriginal}${isFile ? `, FileName: ${photo.name}` : ''}.`,
  );
}

/** One photo with its caption and tags: taken or picked on a device, chosen as a file in a browser. */
export class PhotoControl extends AnswerControl {
  #source = '';
  /** What the thumbnail was made of. */
  #shown: unknown[] = [];

  constructor(item: QandAListItemView) {
    super(item);
    item.listenTo(EventDispatcher, 'photo_captured', this.#captured);
  }

  get id() {
    return this.item.id;
  }

  get isDisabled() {
    return this.item.isDisabled;
  }

  get record() {
    return this.answer;
  }

  /** Made anew only for another photo: its address may change with every call, which would load the photo again. */
  get thumbnail() {
    const { AnswerText, AnswerPhotoNo, IsPhotoLocal } = this.answer.attributes;
    const file = this.answer.chosenPhoto?.file;
    const shown = [file ?? AnswerPhotoNo, isApp() && IsPhotoLocal && AnswerText];
    if (shown.some((value, index) => value !== this.#shown[index])) {
      this.#forgetSource();
      this.#shown = shown;
      this.#source = file ? URL.createObjectURL(file) : this.answer.getPhotoThumbnailUrl();
    }
    return this.#source;
  }

  #forgetSource() {
    if (this.#source.startsWith('blob:') && this.#shown[0] instanceof File) URL.revokeObjectURL(this.#source);
  }

  draw() {
    return template(this);
  }

  readonly takeWithCamera = () => void getCameraPhoto(`cq_${this.id}`, this.#maxPixels, this.#captureOptions);
  readonly pickFromGallery = () => void getGalleryPhoto(`gq_${this.id}`, this.#maxPixels, this.#captureOptions);

  get #maxPixels() {
    const { MaxValueOrLen, DefaultMaxImageDimension = UNLIMITED } = this.question.attributes;
    return (MaxValueOrLen ?? DefaultMaxImageDimension) || UNLIMITED;
  }

  get #captureOptions(): PhotoCaptureOptions {
    return {
      targetType: 'PictureAnswer',
      path: 'QandAPhoto',
      surveyQuestionNo: this.item.surveyQuestionNo,
      photoAnswerIdentifier: toPhotoIdentifier(this.item),
    };
  }

  /** Every photo question of the page hears of a photo, also of one that was taken before a restart. */
  readonly #captured = (photo: Address, button: string) => {
    if (![`cq_${this.id}`, `gq_${this.id}`].includes(button)) return;
    takePhoto(this.answer, photo);
    void reportPhoto(this.item.surveyQuestionNo, photo);
  };

  readonly choose = ({ target }: Event) => {
    const field = target as HTMLInputElement;
    const file = field.files?.[0];
    if (!file) return; // the user has left the choice at what it was
    choosePhoto(this.answer, file, field.value);
    void reportPhoto(this.item.surveyQuestionNo, file);
  };

  setTag(index: number, isSelected: boolean) {
    this.answer.get('AnswerRepPhotoTags')[index].IsSelected = isSelected;
    this.answer.answerRepPhotoTagsChanged();
  }

  readonly open = () => {
    const { AnswerPhotoNo, AnswerText = '' } = this.answer.attributes;
    const file = this.answer.chosenPhoto?.file;
    const photoFilePath = isApp() ? AnswerText : '';
    if (!AnswerPhotoNo && !photoFilePath && !file) return;
    const isNew = Boolean(file) || photoFilePath.startsWith('file://');
    new PhotoViewerDialog({
      parentPage: 'survey',
      title: `${this.item.sequenceNo}. ${this.question.get('QuestionText')}`,
      photoFilePath,
      photoFormData: file,
      photoNo: isNew ? undefined : (AnswerPhotoNo ?? undefined),
    }).show();
  };

  readonly delete = () => this.item.clear();

  override clear() {
    clearPhoto(this.answer);
    const field = this.item.el.querySelector<HTMLInputElement>('input[type=file]');
    if (field) field.value = '';
    EventDispatcher.trigger('PhotoAnswerCleared');
  }

  override remove() {
    this.#forgetSource();
  }
}
