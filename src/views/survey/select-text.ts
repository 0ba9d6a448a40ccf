import type { Address } from '../../device/files';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { type PickableText, prepareTexts } from '../../services/recognised-text';
import { autoGrowTextArea } from '../common/auto-grow';
import { PhotoView } from '../common/photo';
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

const NAME = 'MLKit -SelectTextDialog';

/** Builds one text from the words that the user taps on a photo; raises "textSelected"(text, imageUri) after OK. */
export class MLKitPluginSelectTextDialog extends VarnBaseDialog {
  readonly id = 'pupSelectText';
  override closesWithBack = true;
  readonly photo = this.own(new PhotoView());

  constructor(readonly options: SelectTextOptions) {
    super(options);
    this.el.classList.add('selecttext-dialog');
    prepareTexts(options.texts, options.selectPrefixes ?? [], true);
    this.listenTo(this.photo, 'picked', this.#fill);
    this.photo.show(options.imageUri, options);
  }

  render() {
    this.draw(template(this));
    void autoGrowTextArea(this.textArea);
  }

  private get textArea() {
    return this.el.querySelector('textarea') as HTMLTextAreaElement;
  }

  #fill(text: string) {
    this.textArea.value = text;
    this.textArea.dispatchEvent(new Event('input')); // lets it grow
  }

  clear() {
    this.photo.clear();
    this.#fill('');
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
