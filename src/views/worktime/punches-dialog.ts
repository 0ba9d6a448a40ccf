import type { Key } from '../../lib/record-store';
import { SJAModel } from '../../models/assignment';
import { shortestBreakMinutes } from '../../models/break-time';
import type { PunchCollection, PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { PunchLocationDialog, type StoreRecord } from './punch-location-dialog';
import { isShortBreak, type PunchPair, pairPunches } from './punch-pairs';
import { punchTime } from './punch-replay';
import template from './punches-dialog.tpl';

interface PunchesDialogOptions extends DialogOptions {
  collection?: PunchCollection;
  StoreInfo?: StoreRecord;
  /** In place of the punches: the assignment whose punches are fetched. */
  sjaid?: Key;
  callback?(answer: 'ok' | 'unauth' | 'error'): void;
}

/** By the real time, which the texts of two time zones do not tell. */
const inTimeOrder = (punches: PunchCollection) => [...punches].sort((a, b) => punchTime(a).diff(punchTime(b)));

/** An assignment's punches in time order, with what was off the clock between them. */
export class PunchesDialog extends VarnBaseDialog {
  readonly id = 'punches';
  #pairs: PunchPair[] = [];
  #store?: StoreRecord;

  constructor(private readonly options: PunchesDialogOptions) {
    super(options);
    reportDialog('PunchesDialog');
    if (options.collection) this.#take(options.collection, options.StoreInfo);
    else if (options.sjaid !== undefined) {
      this.deferShow = true;
      void this.#load(options.sjaid);
    }
  }

  #take(punches: PunchCollection, store?: StoreRecord) {
    this.#pairs = pairPunches(inTimeOrder(punches));
    this.#store = store;
  }

  async #load(sjaid: Key) {
    const assignment = new SJAModel();
    const answer = await ask(() => assignment.fetchWithPunches(sjaid), {
      objectName: 'PunchDialog (Assignment)',
      data: `assignment ID: ${sjaid}`,
      whatHappened: 'An error occurred while fetching Assignment.',
    });
    const punches = assignment.get('Punches');
    if (punches?.length) {
      this.#take(punches, assignment.get('StoreInfo'));
      this.deferShow = false;
    } else this.cancelShow();
    this.options.callback?.(answer ? (punches?.length ? 'ok' : 'unauth') : 'error');
  }

  get pairs() {
    const minimum = shortestBreakMinutes();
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
    void MessageBox.tell(PunchesView_BreakErrorHeader, format(PunchesView_BreakErrorText, shortestBreakMinutes()), {
      parentPopup: this,
      ShowParentAfterOk: true,
    });
  }

  goBack() {
    reportButton('PunchesDialog', 'Close Dialog');
    this.close();
  }
}
