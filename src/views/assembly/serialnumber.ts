import { AppModel } from '../../models/app';
import type { AssemblyItem } from '../../models/assembly-item';
import {
  AddNewAssemblyItemDetail,
  type AssemblyItemDetail,
  AssemblyItemDetailStarted,
} from '../../models/assembly-item-details';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { type AssemblyPageOptions, fetchWorkOrder, isWorkOrderReadOnly } from '../callreport/work-order';
import type { JustificationReason } from '../common/justification-reasons';
import { isRefusalPage } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { AssemblyItemListView } from './assemblyitem-list';
import type { AssemblyPhotoDialog } from './assemblyphoto-dialog';
import { commitTyping, whenHidden } from './commit-typing';
import './serialnumber.css';
import { leaveUnsaved } from './save-work-order';
import template from './serialnumber.tpl';
import { type SerialNumberWork, update } from './serialnumber-done';
import { mobileSerialPhotoCaptured, saveSerialPhotos } from './serialnumber-photos';

interface SerialNumberOptions extends AssemblyPageOptions {
  assemblyitemno: string;
}

export async function getLoadData(options: SerialNumberOptions) {
  const model = await fetchWorkOrder(options, 'Serial Number (getModelData)');
  const data = model && (await getViewData(options, model));
  return model && data && { model, data };
}

/** Why a serial number may be missing or stand twice. An item that is gone, or has a new key since, leads back. */
export async function getViewData({ assemblyitemno }: SerialNumberOptions, model: CallReportModel) {
  if (model.get('AssemblyItems')?.get(assemblyitemno)) return AppModel.get('AssemblyJustificationReasons') || [];
  application.VUVeruda.back();
  return undefined;
}

interface SerialNumberPageOptions {
  model: CallReportModel;
  sja: SJAModel;
  assemblyItemPK: string;
  assemblyJustificationReasons: object[];
  /** Any text makes the page read-only. */
  disabled?: string | null;
}

/** The serial number of each assembled unit of one item, with a photo of it. Saved when the page is left. */
export class SerialNumberPage extends PageView implements SerialNumberWork {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.SerialNumberListView_Serials,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  /** A copy, but its units are the call report's own. */
  readonly assemblyItem: AssemblyItem;
  readonly assemblyJustificationReasons: JustificationReason[];
  readonly disabled: boolean;
  /** Photos that could not be sent on the way online can still be replaced, and the new ones saved. */
  readonly hasfailedSNPhotos: boolean;
  readonly assemblyItemList: AssemblyItemListView;
  /** The unit whose photo is open. */
  openPhoto?: { dialog: AssemblyPhotoDialog; detail: AssemblyItemDetail };
  /** The units as they stand could not be saved. */
  #isRefused = false;

  constructor({ model, sja, assemblyItemPK, assemblyJustificationReasons, disabled }: SerialNumberPageOptions) {
    super();
    this.model = model;
    this.sja = sja;
    this.assemblyItem = { ...model.get('AssemblyItems').get(assemblyItemPK)?.attributes } as AssemblyItem;
    this.assemblyJustificationReasons = assemblyJustificationReasons as JustificationReason[];
    this.disabled = Boolean(disabled) || isWorkOrderReadOnly(model, sja);
    this.createMissingAssemblyItemDetails();
    // A new photo takes the mark of the failed one away, and after a restart still has to be saved.
    const isLeftUnsaved = this.disabled && model.assemblyChangedAfterFetch;
    this.hasfailedSNPhotos = isLeftUnsaved || this.details.some(detail => detail.isSNPhotoUploadFailed);
    this.assemblyItemList = this.own(
      new AssemblyItemListView({
        assemblyItems: [this.assemblyItem],
        displayMode: 'quantity',
        disabled: this.disabled,
        createMissingAssemblyItemDetails: true,
        enforceMinimumAssemblyItemDetails: true,
      }),
    );
    this.listenTo(this.assemblyItemList, 'assemblyItemsChanged', this.takeChange);
    this.listenTo(EventDispatcher, 'photo_captured', (photo, button, { targetType }) => {
      if (targetType === 'SerialNumber') mobileSerialPhotoCaptured(this, button, photo);
    });
    this.own(whenHidden(() => this.#keepTyping()));
  }

  get details() {
    return this.assemblyItem.AssemblyItemDetails;
  }

  render() {
    this.assemblyItemList.render();
    this.renderSerialNumberList();
    this.trigger('ListenToModel');
  }

  renderSerialNumberList() {
    this.draw(template(this));
  }

  /** That every unit has a row is no change of the work order. */
  createMissingAssemblyItemDetails() {
    const { assemblyItem, model } = this;
    assemblyItem.AssemblyItemDetails ??= [];
    if (this.details.length >= assemblyItem.Quantity) return;
    while (this.details.length < assemblyItem.Quantity) AddNewAssemblyItemDetail(assemblyItem);
    const { assemblyChangedAfterFetch } = model;
    this.updateModel();
    model.assemblyChangedAfterFetch = assemblyChangedAfterFetch;
    model.trigger('statechange');
  }

  updateModel() {
    this.#isRefused = false;
    const { model, assemblyItem } = this;
    const record = model.get('AssemblyItems').get(assemblyItem.PK);
    record?.set(assemblyItem, { silent: true });
    record?.trigger('change', record); // units are edited in place, which the record cannot see
    model.assemblyChangedAfterFetch = true;
    model.trigger('statechange');
  }

  takeChange() {
    this.updateModel();
    this.renderSerialNumberList();
  }

  /** A new number is judged anew at Done. */
  serialChanged(detail: AssemblyItemDetail, SerialNumber: string) {
    if (SerialNumber === (detail.SerialNumber ?? '')) return;
    const keys = `AssemblyItemNo=${this.assemblyItem.PK} AssemblyItemDetailNo=${detail.PK}`;
    const names = ['Function', 'SerialNumber', 'serialChanged'];
    reportAppActionLog(ActionLevel.function, names, `${keys} SerialNumber=${SerialNumber}.`);
    Object.assign(detail, { SerialNumber, Justifications: [], ValidationResults: null });
    this.takeChange();
  }

  #keepTyping() {
    commitTyping(this.content);
    const { openPhoto } = this;
    if (openPhoto && !this.disabled) this.serialChanged(openPhoto.detail, openPhoto.dialog.serialNumber);
  }

  btnDone_clicked() {
    reportButton('SerialNumber', 'Done');
    this.#keepTyping();
    if (this.disabled && !this.hasfailedSNPhotos) application.VUVeruda.back();
    else void this.#save();
  }

  async #save() {
    this.#isRefused = !(await update(this));
  }

  btnAdd_clicked() {
    reportButton('SerialNumber', 'Add');
    this.assemblyItemList.quantityChanged(this.assemblyItem, this.assemblyItem.Quantity + 1);
    scrollBy({ top: innerHeight });
  }

  async deleteAssemblyItemDetail(detail: AssemblyItemDetail) {
    reportButton('SerialNumber', 'DeleteAssemblyItemDetail', `AssemblyItemDetailNo=${detail.PK}.`);
    if (AssemblyItemDetailStarted(detail) && !(await this.#confirmDeletion(detail))) return;
    const { assemblyItem } = this;
    assemblyItem.AssemblyItemDetails = this.details.filter(other => other !== detail);
    this.assemblyItemList.quantityChanged(assemblyItem, assemblyItem.Quantity - 1);
  }

  #confirmDeletion(detail: AssemblyItemDetail) {
    const { SerialNumberView_DeleteSN_Title, SerialNumberView_DeleteSN_Text } = LocalizedStrings.MobileClient_Views;
    const text = format(SerialNumberView_DeleteSN_Text, this.details.indexOf(detail) + 1);
    return MessageBox.confirm(SerialNumberView_DeleteSN_Title, text);
  }

  isUnsaved() {
    this.#keepTyping();
    return (!this.disabled || this.hasfailedSNPhotos) && this.model.assemblyChangedAfterFetch;
  }

  onNavigate(fragment: string) {
    const isChanged = this.isUnsaved();
    const { openPhoto } = this;
    openPhoto?.dialog.close();
    if (openPhoto && !isRefusalPage(fragment)) return false;
    if (!isChanged) return true;
    const names = ['onNavigate', 'SerialNumber', 'Changes pending, cancelling navigate and updating'];
    reportAppActionLog(ActionLevel.button, names);
    void (this.#isRefused ? leaveUnsaved(this) : this.#save());
    return false;
  }

  saveSerialPhotos() {
    return saveSerialPhotos(this);
  }
}
