import { MLKit } from '../../device/plugins';
import { connection } from '../../lib/connection';
import { lastCall } from '../../lib/last-call';
import { escapeMarkup } from '../../lib/markup';
import type { SKU } from '../../models/assembly-item';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import {
  type AssemblyPageOptions,
  copyItems,
  fetchWorkOrder,
  isWorkOrderReadOnly,
  takeItems,
} from '../callreport/work-order';
import { PageView } from '../common/page';
import { sanitizeIOSSmartPunctuation } from '../common/plain-quotes';
import { fetchProducts } from '../common/retailer-products';
import template from './addassemblywork.tpl';
import { AssemblyItemListView } from './assemblyitem-list';

const FILTER_DELAY_MS = 200;

export async function getLoadData(options: AssemblyPageOptions) {
  const model = await fetchWorkOrder(options, 'Add Assembly Work (getModelData)');
  const data = model && (await getViewData(options, model));
  return model && data && { model, data };
}

/** The products of the store's retailer. A link from outside may lead here although nothing can be added any more. */
export async function getViewData({ sjaid }: AssemblyPageOptions, model: CallReportModel) {
  if (isWorkOrderReadOnly(model, model.getSJAByID(sjaid))) {
    application.VUVeruda.back();
    return undefined;
  }
  const isKnown = model.get('SKUs') || !connection.isOnline();
  if (!isKnown && !(await fetchProducts(model, 'Add Assembly Work (getViewData)'))) return undefined;
  return model.get('SKUs') ?? [];
}

interface AddAssemblyWorkOptions {
  model: CallReportModel;
  skus?: SKU[];
}

/** Finds products by typing or by their barcode, and adds them to the work order, which its own page saves. */
export class AddAssemblyWorkPage extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.AddAssemblyWorkView_Title,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly assemblyItemList: AssemblyItemListView;
  readonly #isLastInput = lastCall();

  constructor({ model, skus }: AddAssemblyWorkOptions) {
    super();
    this.model = model;
    const assemblyItems = copyItems(model.get('AssemblyItems'));
    this.assemblyItemList = this.own(new AssemblyItemListView({ assemblyItems, skus, displayMode: 'add' }));
    this.listenTo(this.assemblyItemList, 'assemblyItemsChanged', () => {
      takeItems(model, this.assemblyItemList.assemblyItems);
      this.draw(template(this));
    });
  }

  render() {
    this.assemblyItemList.render();
    this.draw(template(this));
    this.trigger('ListenToModel');
  }

  get doneLabel() {
    const { Done } = LocalizedStrings.MobileClient_Literals;
    const texts = LocalizedStrings.MobileClient_Views;
    const count = this.assemblyItemList.assemblyItems.length;
    if (!count) return Done;
    const unit = count === 1 ? texts.AddAssemblyWorkView_Item_SingularText : texts.AddAssemblyWorkView_Item_PluralText;
    return `${Done} (${count} ${unit})`;
  }

  async search(event: Event) {
    if (await this.#isLastInput(FILTER_DELAY_MS)) this.displayFilters(event.target as HTMLInputElement);
  }

  displayFilters(field: HTMLInputElement) {
    sanitizeIOSSmartPunctuation(field);
    scrollTo(0, 0);
    this.assemblyItemList.filterSKUs(field.value.toLowerCase());
  }

  async scanUPC() {
    reportButton('AddAssemblyWork', 'ScanUPC');
    try {
      const [isRead, code] = await MLKit.scanBarcode();
      if (isRead && code) await this.assemblyItemList.selectUPC(code);
    } catch (error) {
      const { AddAssemblyWorkView_ScanBarCode_Error } = LocalizedStrings.MobileClient_Views;
      const reason = escapeMarkup((error as Error).message);
      const text = [AddAssemblyWorkView_ScanBarCode_Error, reason].filter(Boolean).join(': ');
      await MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text);
    }
  }

  btnOK_clicked() {
    reportButton('AddAssemblyWork', 'OK');
    application.VUVeruda.back();
  }
}
