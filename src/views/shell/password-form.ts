import type { FailedResponse } from '../../lib/http';
import { oneAtATime } from '../../lib/one-at-a-time';
import type { SaveReply } from '../../models/save-reply';
import { application } from '../../services/application';
import { VarnBaseDialog } from '../../services/dialog';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { displayServerError } from '../../services/server-errors';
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
  override dismissible = false;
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
    showLoadingPrompt();
    let reply: SaveReply;
    try {
      reply = (await callService('POST', path, { body })) as SaveReply;
    } catch (error) {
      hideLoadingPrompt();
      return this.#tellFailure(error as FailedResponse, name);
    }
    hideLoadingPrompt();
    if (reply.SaveSucceeded === false) {
      const [message] = reply.ValidationMessages ?? [];
      return message && this.refuse(refusedHeader, message.Message);
    }
    this.close();
    await MessageBox.tell(doneHeader, doneText);
  }

  async #tellFailure(errorResponse: FailedResponse, name: string) {
    if (errorResponse.status === 401) return application.Authenticator.authenticate(() => void this.send());
    await displayServerError({
      errorResponse,
      objectName: `${name} (${name.charAt(0).toLowerCase()}${name.slice(1)})`,
      whatHappened: `An error occurred while doing ${name}.`,
      parentPopup: this,
      showParentAfterOK: true,
    });
  }
}
