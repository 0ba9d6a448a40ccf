import { isApp } from '../../device/platform';
import { OpenCVPlugin } from '../../device/plugins';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import type { Key } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import type { CardActivationModel } from '../../models/card-activation';
import type { CardTransactionsCollection } from '../../models/card-transactions';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { keepOriginal } from '../callreport/open-assignment';
import { isRefusalPage } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { resetModelDirty } from '../common/recovery';
import { whileSaving } from '../common/while-saving';
import template from './cardmanagement.tpl';
import { checkForCardActivationStatusReasonMessage } from './cards';
import { type CardPageOptions, fetchReportOfCards } from './loading';
import { mobileReceiptPhotoCaptured, photoChangesPending } from './receipts';
import { saveReceiptPhotos } from './save-receipts';
import './cardmanagement.css';

interface CardManagementData {
  /** Receipts can be found and cut out on photos. */
  isOpenCVSupported: boolean;
}

export async function getViewData(): Promise<CardManagementData> {
  if (!isApp()) return { isOpenCVSupported: false };
  const answer: unknown = await OpenCVPlugin.isOpenCVSupported().catch(() => false);
  return { isOpenCVSupported: answer === true };
}

export async function getLoadData(options: CardPageOptions) {
  const model = await fetchReportOfCards(options, 'CardManagementPage');
  return model && { model, data: await getViewData() };
}

interface CardManagementOptions {
  model: CallReportModel;
  StoreJobNo: Key;
  SJAID: Key;
  IsOpenCVSupported?: boolean;
}

/** The purchase card of one assignment, and what was bought with it. Receipts are sent when the page is left. */
export class CardManagementPage extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.CallReportView_BtnCardManagement,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly cardModel: CardActivationModel;
  readonly cardTransactions: CardTransactionsCollection;
  readonly original: SJAModel;
  /** Transactions whose new photo already waits on the device. */
  readonly keptPhotos: Set<unknown>;
  readonly isOpenCVSupported: boolean;
  /** The page's own fragment. */
  readonly address: string;
  readonly openedAt = clock.now();

  /** As it was when the page was drawn. */
  allowCardActivation = false;
  /** The way back is called "Done" while there is something left to do. */
  allowChanges = false;
  /** A photo, as it is looked at or cut; the way back only closes it. */
  dialog?: Popup;

  constructor({ model, StoreJobNo, SJAID, IsOpenCVSupported = false }: CardManagementOptions) {
    super();
    this.model = model;
    this.sja = model.getSJAByID(SJAID) as SJAModel; // the route has made sure of it
    this.original = keepOriginal(model, this.sja);
    this.cardModel = this.sja.get('CardActivation');
    this.cardTransactions = this.sja.get('CardTransactions');
    const kept = this.cardTransactions.models.filter(each => each.get('ReceiptPhotoFilePath'));
    this.keptPhotos = new Set(kept.map(({ id }) => id));
    this.isOpenCVSupported = IsOpenCVSupported;
    this.address = path`callreport/${StoreJobNo}/${SJAID}/cardmanagement`;
    this.#listen();
  }

  #listen() {
    this.listenTo(this.cardModel, 'change', () => {
      this.update();
      checkForCardActivationStatusReasonMessage(this);
    });
    this.listenTo(this.cardTransactions, 'change add remove reset', this.update);
    this.listenTo(
      EventDispatcher,
      'photo_captured',
      (photo, btnid) => void mobileReceiptPhotoCaptured(this, btnid, photo),
    );
    pages.once('shown', this.#refresh, this);
    this.el.addEventListener('click', event => {
      if ((event.target as Element).closest('.back')) this.onBack(event);
    });
  }

  /** Asks for the card's status, or at least for what was bought since. */
  async #refresh() {
    const { cardModel } = this;
    const isActive = cardModel.getCurrentCardInfo().Active;
    const refresh = () => (isActive ? cardModel.refreshCurrentCard() : cardModel.fetchCardTransactions());
    if (connection.isOnline() && !(await refresh())) return;
    this.#setAllowChanges();
    this.update();
  }

  #setAllowChanges() {
    this.allowChanges =
      this.cardModel.cardActivationAllowed() || this.cardTransactions.getReceiptInfo().IsMissingReceipts;
  }

  render() {
    this.allowCardActivation = this.cardModel.cardActivationAllowed();
    this.#setAllowChanges();
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  /** Saves by itself: a page that was opened by a link is left for good, and the router would ask about its receipts. */
  onBack(event: Event) {
    reportButton('CardManagement', 'Cancel(onBack)');
    this.trigger('StopListeningToModel');
    resetModelDirty();
    if (!this.isUnsaved()) return;
    event.preventDefault();
    void this.#save();
  }

  isUnsaved() {
    return !this.isDone && photoChangesPending(this);
  }

  onNavigate(fragment: string) {
    const { dialog } = this;
    dialog?.close();
    if (dialog && !isRefusalPage(fragment)) return false;
    if (!this.isUnsaved()) return true;
    const names = ['onNavigate', 'CardManagement', 'Changes pending, cancelling navigate and updating'];
    reportAppActionLog(ActionLevel.button, names);
    void this.#save(fragment);
    return false;
  }

  /** Sends or stores the receipts, then leaves: to the card's number, or else back. */
  async #save(fragment = '') {
    if (!(await whileSaving(this, () => saveReceiptPhotos(this)))) return;
    const { VUVeruda } = application;
    if (fragment.includes('/cardmanagement/cardentry')) VUVeruda.navigate(`#${fragment}`, { trigger: true });
    else VUVeruda.back();
  }
}
