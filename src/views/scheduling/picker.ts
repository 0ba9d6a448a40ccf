import type { AskOptions } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import './scheduling.css';

/** A popup that lists what the web service offers for a new assignment. */
export abstract class PickerView extends VarnBaseDialog {
  override dismissible = true;
  readonly #request = this.own(new LatestRequest());

  constructor() {
    super();
    this.el.classList.add('assignment-picker');
  }

  get isLoading() {
    return this.#request.isRunning;
  }

  /** Nothing comes after a failure, nor when something else has been asked for since; the caller draws what it has. */
  protected async fetch<Reply>(path: string, body: object, failure: AskOptions) {
    const request = () => callService('POST', `addassignment/${path}`, { body }) as Promise<Reply>;
    const options = { ...failure, data: ' ', isQuiet: true, parentPopup: this };
    const answer = this.#request.ask(request, options);
    this.render();
    return answer;
  }

  /** The answer that is on its way is not wanted any more. */
  protected forget() {
    this.#request.remove();
  }
}
