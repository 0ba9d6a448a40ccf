import { LocalizedStrings } from '../nls/localized-strings';
import { reportButton, reportDialog } from './app-action-log';
import { type DialogOptions, VarnBaseDialog } from './dialog';
import template from './message-box.tpl';

export interface MessageBoxOptions extends DialogOptions {
  /** Both may hold markup; whatever comes from outside is escaped by the caller. */
  HeaderText?: string;
  MessageText?: string;
  ShowOkButton?: boolean;
  ShowCancelButton?: boolean;
  ShowCheckBox?: boolean;
  CheckBoxText?: string;
  ShowNoAndCancelButton?: boolean;
  UseYesNoLabels?: boolean;
  UseRetryIgnoreLabels?: boolean;
  ShowDiscardChangesButton?: boolean;
  ShowSelectReasonButton?: boolean;
  ShowHomeButton?: boolean;
  UseCloseLabels?: boolean;
  ShowParentAfterOk?: boolean;
  ShowParentAfterCancel?: boolean;
  /** Asks about the page, and is cancelled when that goes. */
  IsAboutPage?: boolean;
  /** Once this has settled the message is out of date, and is cancelled. */
  until?: Promise<unknown>;
}

type MessageButton = 'OK' | 'No' | 'Cancel';
interface MessageAnswer {
  button: MessageButton;
  isChecked: boolean;
}

interface ButtonLabel {
  button: MessageButton;
  label: string;
  /** What the log calls it, whatever the language. */
  recorded: string;
}

function okLabel(options: MessageBoxOptions): ButtonLabel {
  const texts = LocalizedStrings.MobileClient_Literals;
  const button = 'OK';
  if (options.UseYesNoLabels) return { button, label: texts.Yes, recorded: 'Yes' };
  if (options.ShowDiscardChangesButton) {
    return { button, label: texts.DiscardChangesButton, recorded: 'Discard Changes' };
  }
  if (options.ShowSelectReasonButton) {
    return { button, label: texts.ShowSelectReasonButton, recorded: 'Select Reason' };
  }
  if (options.ShowHomeButton) return { button, label: texts.Home, recorded: 'Home' };
  return { button, label: texts.OK, recorded: 'OK' };
}

function cancelLabel(options: MessageBoxOptions): ButtonLabel {
  const texts = LocalizedStrings.MobileClient_Literals;
  const button = 'Cancel';
  if (options.UseYesNoLabels && !options.ShowNoAndCancelButton) return { button, label: texts.No, recorded: 'No' };
  if (options.UseCloseLabels) return { button, label: texts.Close, recorded: 'Close' };
  return { button, label: texts.Cancel, recorded: options.ShowDiscardChangesButton ? 'Cancel Changes' : 'Cancel' };
}

function messageButtons(options: MessageBoxOptions): ButtonLabel[] {
  const texts = LocalizedStrings.MobileClient_Literals;
  const { ShowOkButton = true, ShowCancelButton = true } = options;
  if (options.UseRetryIgnoreLabels) {
    const ignore: ButtonLabel = { button: 'OK', label: texts.Ignore, recorded: 'OK' };
    const retry: ButtonLabel = { button: 'Cancel', label: texts.Retry, recorded: 'Cancel' };
    return ShowCancelButton ? [ignore, retry] : [ignore];
  }
  const buttons: ButtonLabel[] = [];
  if (ShowOkButton) buttons.push(okLabel(options));
  if (options.ShowNoAndCancelButton) buttons.push({ button: 'No', label: texts.No, recorded: 'No' });
  if (ShowCancelButton) buttons.push(cancelLabel(options));
  return buttons;
}

let shown = 0;

/** A message that waits for one of its buttons, and mostly outlives its page. */
class MessageBoxView extends VarnBaseDialog {
  readonly id = `messagebox-${++shown}`;
  override minWidth = 280;
  override maxWidth = 400;
  isChecked = false;

  constructor(
    readonly options: MessageBoxOptions,
    private readonly answer: (answer: MessageAnswer) => void,
  ) {
    super(options);
    this.isMessage = !options.IsAboutPage;
    void this.finished.then(() => answer({ button: 'Cancel', isChecked: false })); // unless a button has answered
    const { HeaderText, MessageText } = options;
    reportDialog('MessageBox', `header=${HeaderText || 'Not yet set'}, message=${MessageText || 'Not yet set'}`);
  }

  render() {
    this.draw(template(this));
  }

  get buttons() {
    return messageButtons(this.options);
  }

  press({ button, recorded }: ButtonLabel) {
    const { HeaderText = '', MessageText = '', ShowParentAfterOk = false, ShowParentAfterCancel = true } = this.options;
    reportButton(`MessageBox - ${HeaderText}`, recorded, `message=${MessageText}.`);
    const isParentWanted = (button === 'OK' && ShowParentAfterOk) || (button === 'Cancel' && ShowParentAfterCancel);
    this.finish();
    this.answer({ button, isChecked: this.isChecked });
    // Whoever waits for the answer acts first, and may end the parent.
    setTimeout(() => this.showNext(isParentWanted));
  }
}

export type MessageBoxData = Pick<MessageBoxView, 'options' | 'buttons' | 'press' | 'isChecked'>;

/** The one message popup. */
export const MessageBox = {
  show: (options: MessageBoxOptions) =>
    new Promise<MessageAnswer>(answer => {
      const box = new MessageBoxView(options, answer);
      box.show();
      const close = () => box.close();
      options.until?.then(close, close);
    }),

  /** A notice with OK only. */
  tell: (HeaderText: string, MessageText: string, options: MessageBoxOptions = {}) =>
    MessageBox.show({ HeaderText, MessageText, ShowCancelButton: false, ...options }),

  /** True when the user agrees. */
  async confirm(HeaderText: string, MessageText: string, options: MessageBoxOptions = {}) {
    return (await MessageBox.show({ HeaderText, MessageText, ...options })).button === 'OK';
  },
};
