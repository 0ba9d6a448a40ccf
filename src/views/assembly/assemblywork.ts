import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { isOrderHeldBack } from '../../offline/waiting';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import {
  type AssemblyPageOptions,
  copyItems,
  fetchWorkOrder,
  isWorkOrderReadOnly,
  takeItems,
} from '../callreport/work-order';
import { PageView } from '../common/page';
import { whileSaving } from '../common/while-saving';
import { AssemblyItemListView } from './assemblyitem-list';
import template from './assemblywork.tpl';
import { commitTyping, whenHidden } from './commit-typing';
import { leaveUnsaved, saveWorkOrder } from './save-work-order';

export async function getLoadData(options: AssemblyPageOptions) {
  const model = await fetchWorkOrder(options, 'Assembly Work (getLoadData)');
  return model && { model };
}

interface AssemblyWorkOptions {
  model: CallReportModel;
  sja: SJAModel;
}

/** What was assembled at the store, and how much of it. Changes are saved when the page is left. */
export class AssemblyWorkPage extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.AssemblyWorkView_AssembledListText,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly disabled: boolean;
  /** Photos that could not be sent on the way online can still be replaced. */
  readonly hasfailedSNPhotos: boolean;
  readonly assemblyItemList: AssemblyItemListView;
  /** Where the user was heading; nowhere means back. */
  afterSaveNavigateHash = '';
  /** The items as they stand could not be saved. */
  #isRefused = false;

  constructor({ model, sja }: AssemblyWorkOptions) {
    super();
    this.model = model;
    this.sja = sja;
    this.disabled = isWorkOrderReadOnly(model, sja);
    const assemblyItems = copyItems(model.get('AssemblyItems'));
    this.hasfailedSNPhotos = assemblyItems.some(item =>
      item.AssemblyItemDetails?.some(detail => detail.isSNPhotoUploadFailed),
    );
    this.assemblyItemList = this.own(
      new AssemblyItemListView({
        assemblyItems,
        disabled: this.disabled,
        sja,
        model,
        enforceMinimumAssemblyItemDetails: true,
      }),
    );
    this.listenTo(this.assemblyItemList, 'assemblyItemsChanged', () => {
      this.#isRefused = false;
      takeItems(model, this.assemblyItemList.assemblyItems);
    });
    this.own(whenHidden(() => commitTyping(this.el)));
  }

  render() {
    this.assemblyItemList.render();
    this.draw(template(this));
    this.trigger('ListenToModel');
  }

  isUnsaved() {
    commitTyping(this.el);
    return (!this.disabled || this.hasfailedSNPhotos) && this.model.assemblyChangedAfterFetch;
  }

  btnOK_clicked() {
    reportButton('AssemblyWork', 'OK');
    this.afterSaveNavigateHash = '';
    const isSavedAgain = !this.disabled && isOrderHeldBack(this.model, this.sja);
    if (this.isUnsaved() || isSavedAgain) void this.saveCallReport();
    else application.VUVeruda.back();
  }

  btnAdd_clicked() {
    reportButton('AssemblyWork', 'Add');
    application.VUVeruda.navigate(`#callreport/${this.model.id}/${this.sja.id}/assemblywork/add`, { trigger: true });
  }

  onNavigate(fragment: string) {
    if (!this.isUnsaved()) return true;
    const isOnOrder = fragment.includes('assemblywork/');
    if (this.#isRefused) {
      if (!isOnOrder) void leaveUnsaved(this);
      return isOnOrder; // what is wrong may have to be mended there
    }
    const names = ['onNavigate', 'AssemblyWork', 'Changes pending, cancelling navigate and updating'];
    reportAppActionLog(ActionLevel.button, names);
    const isSerialNumber = fragment.includes('assemblywork/serialnumber');
    // A save would give a new item another key; the page of its serial numbers saves it.
    if (isSerialNumber && Number.parseInt(fragment.split('/').at(-1) as string, 10) < 0) return true;
    this.afterSaveNavigateHash = isOnOrder ? `#${fragment}` : '';
    void this.saveCallReport();
    return false;
  }

  async saveCallReport() {
    const isSaved = await whileSaving(this, () =>
      saveWorkOrder(this, { objectName: 'Assembly Work (saveCallReport)' }),
    );
    this.#isRefused = !isSaved;
    if (!isSaved) return;
    if (this.afterSaveNavigateHash) application.VUVeruda.navigate(this.afterSaveNavigateHash, { trigger: true });
    else application.VUVeruda.back();
  }
}
