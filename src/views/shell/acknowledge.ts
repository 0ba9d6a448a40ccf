import type { FailedResponse } from '../../lib/http';
import { oneAtATime } from '../../lib/one-at-a-time';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { FormatOffsetDateTime } from '../../services/format';
import { decorateExternalHyperlinks } from '../../services/links';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import { PageView } from '../common/page';
import template from './acknowledge.tpl';
import './acknowledge.css';

const leaveFor = (fragment: string) => application.VUVeruda.navigate(fragment, { trigger: true, replace: true });

/** The employer's rules for recording time; nobody gets past them without an answer. */
export class AcknowledgeView extends PageView {
  override headerConfig = { menuBtn: false, mailBtn: false };
  override panelDisabled = true;
  readonly isTracked: boolean;
  #redirectAllowed = false;

  constructor({ ShowGeoLocOptInMethod }: { ShowGeoLocOptInMethod: boolean }) {
    super();
    this.isTracked = ShowGeoLocOptInMethod;
    decorateExternalHyperlinks(this.el);
  }

  render() {
    this.draw(template(this));
  }

  onNavigate() {
    return this.#redirectAllowed;
  }

  readonly accept = oneAtATime(() => this.#accept());

  async #accept() {
    const { VUVeruda } = application;
    reportButton('Acknowledge', 'Acknowledged');
    showLoadingPrompt();
    try {
      await callService('POST', 'loginacknowledgement/', { body: FormatOffsetDateTime(), answer: 'text' });
    } catch (error) {
      return this.#tellFailure(error as FailedResponse);
    } finally {
      hideLoadingPrompt();
    }
    this.#redirectAllowed = true;
    if (VUVeruda.previousPageRoute === '#home') VUVeruda.previousPageRoute = undefined;
    leaveFor('#home');
  }

  cancel() {
    reportButton('Acknowledge', 'Cancel');
    this.#redirectAllowed = true;
    leaveFor('#logout');
  }

  async #tellFailure(errorResponse: FailedResponse) {
    this.#redirectAllowed = true;
    const isTold =
      errorResponse.status === 401 ||
      (await displayServerError({
        errorResponse,
        objectName: 'Acknowledgement',
        whatHappened: 'An error occurred while doing Acknowledgement.',
      }));
    if (isTold) leaveFor('#login');
  }
}
