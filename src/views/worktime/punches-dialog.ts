import type { FailedResponse } from '../../lib/http';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import type { PunchCollection, PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { application } from '../../services/application';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { displayServerError } from '../../services/server-errors';
import { PunchLocationDialog, type StoreRecord } from './punch-location-dialog';
import { isShortBreak, type PunchPair, pairPunches, timeOf } from './punch-pairs';
import template from './punches-dialog.tpl';

export interface PunchesDialogOptions extends DialogOptions {
  collection?: PunchCollection;
  StoreInfo?: StoreRecord;
  /** In place of the punches: the assignment whose punches are fetched. */
  sjaid?: Key;
  callback?(answer: 'ok' | 'unauth' | 'error'): void;
}

function inTimeOrder(punches: PunchCollection) {
  return [...punches].sort((a, b) => (timeOf(a) < timeOf(b) ? -1 : Number(timeOf(a) > timeOf(b))));
}

/** An assignment's punches in time order, with what was off the clock between them. */
export class PunchesDialog extends VarnBaseDialog {
  readonly id = 'punches';
  override dismissible = false;
  #pairs: PunchPair[] = [];
  #store?: StoreRecord;

  constructor(private readonly options: PunchesDialogOptions) {
    super(options);
    reportDialog('PunchesDialog');
    if (options.collection) this.#take(options.collection, options.StoreInfo);
    else if (options.sjaid !== undefined) void this.#load(options.sjaid);
  }

  #take(punches: PunchCollection, store?: StoreRecord) {
    this.#pairs = pairPunches(inTimeOrder(punches));
    this.#store = store;
  }

  async #load(sjaid: Key): Promise<void> {
    this.deferShow = true;
    showLoadingPrompt();
    const assignment = new SJAModel();
    try {
      await assignment.fetchWithPunches(sjaid).finally(hideLoadingPrompt);
    } catch (error) {
      return this.#loadFailed(sjaid, error as FailedResponse);
    }
    const punches = assignment.get('Punches');
    if (!punches?.length) return this.#end('unauth');
    this.#take(punches, assignment.get('StoreInfo'));
    this.deferShow = false;
    this.options.callback?.('ok');
  }

  async #loadFailed(sjaid: Key, errorResponse: FailedResponse) {
    if (errorResponse.status === 401) return application.Authenticator.authenticate(() => void this.#load(sjaid));
    await displayServerError({
      errorResponse,
      objectName: 'PunchDialog (Assignment)',
      data: `assignment ID: ${sjaid}`,
      whatHappened: 'An error occurred while fetching Assignment.',
    });
    this.#end('error');
  }

  #end(answer: 'unauth' | 'error') {
    this.cancelShow();
    this.options.callback?.(answer);
  }

  get pairs() {
    const minimum = AppModel.featureNumber('TimeBreakMinLimit');
    return this.#pairs.map(pair => ({ ...pair, isShort: isShortBreak(pair, minimum) }));
  }

  render() {
    this.draw(template(this));
  }

  openPunchLocationDialog(model: PunchModel) {
    reportButton('PunchesDialog', 'openPunchLocationDialog');
    new PunchLocationDialog({ model, StoreInfo: this.#store, parentPopup: this }).show();
  }

  explainShortBreak() {
    const { PunchesView_BreakErrorHeader, PunchesView_BreakErrorText } = LocalizedStrings.MobileClient_Views;
    const minimum = Math.trunc(AppModel.featureNumber('TimeBreakMinLimit'));
    void MessageBox.tell(PunchesView_BreakErrorHeader, format(PunchesView_BreakErrorText, minimum), {
      parentPopup: this,
      ShowParentAfterOk: true,
    });
  }

  goBack() {
    reportButton('PunchesDialog', 'Close Dialog');
    this.close();
  }
}
