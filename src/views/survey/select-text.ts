import type { Address } from '../../device/files';
import { clock } from '../../lib/clock';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import { getTextOutline, type PickableText, prepareTexts } from '../../services/recognised-text';
import { autoGrowTextArea } from '../common/auto-grow';
import { pinchZoom } from '../common/zoom';
import './select-text.css';
import template from './select-text.tpl';

export interface SelectTextOptions extends DialogOptions {
  /** The photo that was read. */
  imageUri: Address;
  /** Its words; known labels are taken off them. */
  texts: PickableText[];
  /** Labels in front of the text that is probably wanted. */
  selectPrefixes?: readonly string[];
  selectLabel: string;
}

/** A device has its new size only some time after it says that it was turned. */
const TURN_SETTLES_MS = 300;
const NAME = 'MLKit -SelectTextDialog';

/** Builds one text from the words that the user taps on a photo; raises "textSelected"(text, imageUri) after OK. */
export class MLKitPluginSelectTextDialog extends VarnBaseDialog {
  readonly id = 'pupSelectText';
  override dismissible = false;
  /** In the order in which they were tapped. */
  #selected: HTMLElement[] = [];
  #isPhotoLoaded = false;
  #zoom?: ReturnType<typeof pinchZoom>;

  constructor(readonly options: SelectTextOptions) {
    super(options);
    this.el.classList.add('selecttext-dialog');
    prepareTexts(options.texts, options.selectPrefixes ?? [], true);
    this.on('activate', this.#start);
    this.listenTo(EventDispatcher, 'window_orientationchange', async () => {
      await clock.wait(TURN_SETTLES_MS);
      this.#zoom?.reset();
    });
  }

  render() {
    this.draw(template(this));
    void autoGrowTextArea(this.textArea);
  }

  private get textArea() {
    return this.el.querySelector('textarea') as HTMLTextAreaElement;
  }

  private get outlines() {
    return this.el.querySelector('.outlines') as HTMLElement;
  }

  photoLoaded() {
    this.#isPhotoLoaded = true;
    this.#start();
  }

  /** Once the photo is there and has its place on the screen. */
  #start() {
    if (!this.#isPhotoLoaded || !this.isOpen || this.#zoom) return;
    const area = this.el.querySelector('.photo') as HTMLElement;
    const stage = area.firstElementChild as HTMLElement;
    const { naturalWidth } = stage.querySelector('img') as HTMLImageElement;
    // The words' places are told in the photo's own pixels.
    const observer = new ResizeObserver(() =>
      stage.style.setProperty('--scale', String(stage.clientWidth / naturalWidth)),
    );
    observer.observe(stage);
    this.own({ remove: () => observer.disconnect() });
    this.#zoom = pinchZoom(area, stage);
    this.outlines.append(...this.options.texts.map(getTextOutline));
    const likely = this.outlines.querySelector<HTMLElement>('.pre-select');
    if (likely) this.#toggle(likely);
  }

  tap({ target }: Event) {
    const outline = (target as Element).closest<HTMLElement>('.text-outline');
    if (outline) this.#toggle(outline);
  }

  #toggle(outline: HTMLElement) {
    const others = this.#selected.filter(selected => selected !== outline);
    this.#select(others.length < this.#selected.length ? others : [...others, outline]);
  }

  #select(outlines: HTMLElement[]) {
    for (const outline of this.#selected) delete outline.dataset.order;
    for (const [index, outline] of outlines.entries()) outline.dataset.order = String(index + 1);
    this.#selected = outlines;
    this.textArea.value = outlines.map(({ dataset }) => dataset.text).join('');
    this.textArea.dispatchEvent(new Event('input')); // lets it grow
  }

  clear() {
    this.#select([]);
  }

  accept() {
    const text = this.textArea.value;
    const detail = text ? `selectedText=${text}` : 'selectedText is blank';
    reportAppActionLog(ActionLevel.dialog, ['Dialog', NAME, 'okClicked'], detail);
    this.close();
    this.trigger('textSelected', text, this.options.imageUri);
  }

  cancel() {
    reportButton(NAME, 'cancelClicked');
    this.close();
  }
}
