import { oneAtATime } from '../../lib/one-at-a-time';
import type { SaveReply } from '../../models/save-reply';
import { ask } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';

interface PasswordRequest {
  path: string;
  body: object;
  /** How the log names it. */
  name: string;
  refusedHeader: string;
  doneHeader: string;
  doneText: string;
}

/** A popup with a form about the user's password; what is typed stays until the web service has accepted it. */
export abstract class PasswordForm extends VarnBaseDialog {
  override minWidth = 300;
  override maxWidth = 400;

  readonly #sendOnce = oneAtATime(() => this.send());

  /** Checks the form and sends it. */
  abstract send(): Promise<void>;

  submit(event: Event) {
    event.preventDefault();
    void this.#sendOnce();
  }

  /** A field's content without blanks around it. */
  protected read(name: string) {
    return (this.el.querySelector(`[name=${name}]`) as HTMLInputElement).value.trim();
  }

  /** Comes over the popup, which then returns. */
  protected async refuse(header: string, text: string) {
    await MessageBox.tell(header, text, { parentPopup: this, ShowParentAfterOk: true });
  }

  protected async request({ path, body, name, refusedHeader, doneHeader, doneText }: PasswordRequest) {
    const reply = (await ask(() => callService('POST', path, { body }), {
      objectName: `${name} (${name.charAt(0).toLowerCase()}${name.slice(1)})`,
      whatHappened: `An error occurred while doing ${name}.`,
      parentPopup: this,
    })) as SaveReply | undefined;
    if (!reply) return;
    if (reply.SaveSucceeded === false) {
      const [message] = reply.ValidationMessages ?? [];
      return message && this.refuse(refusedHeader, message.Message);
    }
    this.close();
    await MessageBox.tell(doneHeader, doneText);
  }
}
