import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { groupBy } from '../../lib/group';
import { onceATurn } from '../../lib/once-a-turn';
import type { Popup } from '../../lib/popups';
import { getAssemblyItemSkuTypeGroupKey } from '../../models/assembly-item';
import { AssemblyItemCollection } from '../../models/assembly-item-collection';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { SignatureModel } from '../../models/signature';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { load } from '../../services/load';
import { type AssemblyPageOptions, copyItems, fetchWorkOrder } from '../callreport/work-order';
import { confirmDiscard, isRefusalPage } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { AssemblyItemTableView } from './assemblyitem-table';
import './keyrecpo.css';
import template from './keyrecpo.tpl';
import { mobileKeyRecPhotoCaptured, saveKeyRecPhotos } from './keyrecpo-photos';

export async function getLoadData(options: AssemblyPageOptions) {
  const data = await getViewData(options);
  const model = data && (await fetchWorkOrder(options, 'KeyRec&PO (getModelData)'));
  return model && { model, data };
}

/** The store manager's signature, which is only shown: offline it may not be at hand. */
export async function getViewData({ crid, sjaid }: AssemblyPageOptions, model?: CallReportModel) {
  const held: unknown = sameKey(model?.id, crid) && model?.get('Signature');
  if (held instanceof SignatureModel && sameKey(held.id, sjaid)) return { signature: held };
  const signature = new SignatureModel({ firstPK: sjaid });
  const answer = await load(
    () => (connection.isOnline() ? signature.fetch() : signature.fetch().catch(() => signature)),
    {
      objectName: 'KeyRec&PO (getViewData)',
      data: `SJA: ${sjaid}`,
      whatHappened: 'An error occurred while fetching Signature.',
    },
  );
  return answer ? { signature } : undefined;
}

type NumberName = 'KeyRec' | 'PurchaseOrderID';

interface KeyRecPOOptions {
  model: CallReportModel;
  sja: SJAModel;
  signature: SignatureModel;
}

/** The retailer's numbers for the assembled items. They are saved with the call report, only their photos at once. */
export class KeyRecPOView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.KeyRecPOView_POKeyRecHeader,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly signature: SignatureModel;
  readonly assemblyItems: AssemblyItemCollection;
  readonly disabled: boolean;
  readonly tables: AssemblyItemTableView[];
  /** The items as they were when the page opened, also before a restart. */
  readonly #original: object[];
  isChanged: boolean;
  photosBeingRead = 0;
  /** The photo, or the choice of a number from its words. */
  dialog?: Popup;
  /** A number goes into all items of its group, which may be hundreds. */
  readonly #refresh = onceATurn(() => this.update());

  constructor({ model, sja, signature }: KeyRecPOOptions) {
    super();
    this.model = model;
    this.sja = sja;
    this.signature = signature;
    this.assemblyItems = model.get('AssemblyItems') ?? new AssemblyItemCollection();
    this.disabled = sja.get('Status') === 'Completed';
    this.tables = this.#createTables();
    this.#original = model.get('OriginalAssemblyItems') ?? copyItems(this.assemblyItems);
    this.isChanged = model.get('HasKeyRecPOChanges') === true;
    this.listenTo(this.assemblyItems, 'change', () => {
      this.isChanged = true;
      model.set('HasKeyRecPOChanges', true);
      void this.#refresh();
    });
    this.listenTo(EventDispatcher, 'photo_captured', (photo, button, { targetType }) => {
      if (targetType === 'KeyRecPO') void mobileKeyRecPhotoCaptured(this, button, photo);
    });
  }

  /** Of copies: the numbers that are typed change nothing in them. */
  #createTables() {
    const items = copyItems(this.assemblyItems);
    const kinds = [
      { skuType: 'General' as const, members: items.filter(({ IsExpense }) => IsExpense === false) },
      { skuType: 'Expense' as const, members: items.filter(({ IsExpense }) => IsExpense !== false) },
    ];
    return kinds
      .filter(({ members }) => members.length)
      .map(({ skuType, members }) => {
        const table = new AssemblyItemTableView({ collection: new AssemblyItemCollection(members), skuType });
        table.render();
        return this.own(table);
      });
  }

  /** The departments, and last the expense items. */
  get groups() {
    const { KeyRecPOView_ExpenseAssemblyHeader } = LocalizedStrings.MobileClient_Views;
    const groups = [...groupBy(this.assemblyItems, getAssemblyItemSkuTypeGroupKey)].map(([key, [first]]) => ({
      key,
      first,
      label: key === 'expense' ? KeyRecPOView_ExpenseAssemblyHeader : (first.get('RetailerDeptDescription') ?? ''),
    }));
    const rank = ({ key }: { key: string }) => Number(key === 'expense');
    return groups.sort((a, b) => rank(a) - rank(b) || a.label.localeCompare(b.label));
  }

  getSkuTypeGroupModels(key: string) {
    return this.assemblyItems.models.filter(item => getAssemblyItemSkuTypeGroupKey(item) === key);
  }

  /** While the page is shown, the call report holds what a restart needs of it. */
  render() {
    const own = { OriginalAssemblyItems: this.#original, HasKeyRecPOChanges: this.isChanged };
    this.model.set(own, { silent: true });
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  keyRecPO_changed(key: string, name: NumberName, value: string) {
    for (const item of this.getSkuTypeGroupModels(key)) {
      if ((item.get(name) ?? '') !== value) item.set(name, value);
    }
  }

  /** Ignored while it runs. */
  async btnDone_clicked() {
    if (this.isBusy) return;
    reportButton('KeyRecPO', 'OK');
    const save = async () => (await this.#validateKeyRecPO()) && saveKeyRecPhotos(this);
    if (await whileSaving(this, save)) this.#saveKeyRecPO();
  }

  async #validateKeyRecPO() {
    const messages: ValidationMessage[] = [];
    this.assemblyItems.beforeUpdate(messages);
    return !messages.length || validate(messages, { record: this.sja });
  }

  /** Leaves the numbers to the call report's own save. */
  #saveKeyRecPO() {
    this.model.changedAfterFetch = true;
    application.VUVeruda.back();
  }

  onNavigate(fragment: string) {
    const { dialog } = this;
    dialog?.close();
    // A refused request leads away by itself, whatever is open, and once only.
    const isWaiting = dialog || this.photosBeingRead > 0; // numbers that no one has seen would go into the visit
    if (isWaiting && !isRefusalPage(fragment)) return false;
    if (!this.disabled && !this.isDone && this.isChanged) {
      const names = ['onNavigate', 'KeyRecPO', 'Changes pending, cancelling navigate and updating'];
      reportAppActionLog(ActionLevel.button, names);
      void this.#askToDiscard();
      return false;
    }
    this.#release();
    return true;
  }

  async #askToDiscard() {
    if (!(await confirmDiscard())) return;
    this.isChanged = false;
    this.model.set('HasKeyRecPOChanges', false, { silent: true });
    this.assemblyItems.reset(this.#original);
    application.VUVeruda.goOn();
  }

  /** The call report goes on without what only this page needs. */
  #release() {
    this.trigger('StopListeningToModel');
    this.model.unset('OriginalAssemblyItems', { silent: true });
    this.model.unset('HasKeyRecPOChanges', { silent: true });
  }
}
