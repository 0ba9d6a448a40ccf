import type { Key } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { SignatureModel } from '../../models/signature';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton, reportDialog } from '../../services/app-action-log';
import { type SigningKind, SigningPage } from '../callreport/signing-page';
import { type AssemblyPageOptions, copyItems, fetchWorkOrder } from '../callreport/work-order';
import { AssemblyItemListView } from './assemblyitem-list';
import './storemanagersignature.css';
import template from './storemanagersignature.tpl';

export async function getLoadData(options: AssemblyPageOptions) {
  const model = await fetchWorkOrder(options, 'Survey (getModelData - storemanagersignature)');
  return model && { model, data: await getViewData(options) };
}

/** A new signature; one that the call report holds for this assignment goes before it. */
export async function getViewData({ crid, sjaid }: AssemblyPageOptions) {
  return { Signature: new SignatureModel({ StoreJobNo: crid, firstPK: sjaid }) };
}

const KIND: SigningKind = {
  Type: 'Assembly',
  place: 'StoreManagerSignature',
  sending: {
    objectName: "Store Manager's Signature (saveSignature - Online)",
    whatHappened: 'An error occurred while saving Signature in Online.',
  },
  storing: {
    objectName: "Store Manager's Signature (saveSignature - Offline)",
    whatHappened: 'An error occurred while saving Signature in Offline.',
  },
  reading: {
    objectName: 'callReports (saveSignatureSucceeded - Offline)',
    whatHappened: 'An error occurred while saving Signature in CallReport.',
  },
  marking: {
    objectName: 'Signature (saveSignatureSucceeded - Offline)',
    whatHappened: 'An error occurred while saving Signature.',
  },
};

interface StoreManagerSignatureOptions {
  callReport: CallReportModel;
  sja: SJAModel;
}

/** The page on which the store manager confirms every assembled item, and signs for them. */
export class StoreManagerSignatureDialog extends SigningPage {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.CallReportView_StoreManagerSignatureLabel,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly kind = KIND;
  override readonly reportMarks = { HasManagerSignature: true };
  readonly assemblyItemList: AssemblyItemListView;

  constructor({ callReport: model, sja }: StoreManagerSignatureOptions) {
    super(model, String(sja.id));
    const assemblyItems = copyItems(model.get('AssemblyItems'));
    this.assemblyItemList = this.own(new AssemblyItemListView({ assemblyItems, displayMode: 'approval', sja, model }));
    this.listenTo(this.assemblyItemList, 'assemblyItemsChanged', () => {
      this.#takeApprovals();
      this.update();
    });
    reportDialog('StoreManagerSignatureDialog');
  }

  get assignmentNos(): Key[] {
    return [Number(this.sjaid)];
  }

  /** Nobody signs for what was not looked at. */
  get isSignatureEnabled() {
    return this.model.get('AssemblyItems').getAllApprovedForSignature();
  }

  #takeApprovals() {
    this.model.get('AssemblyItems').set(this.assemblyItemList.assemblyItems);
  }

  override render() {
    this.#takeApprovals();
    this.assemblyItemList.render();
    super.render();
  }

  update() {
    this.draw(template(this));
  }

  onBack() {
    reportButton('StoreManagerSignature', 'Back');
  }

  /** A look at the serial numbers keeps everything as it is, also where they cannot be had. */
  override onNavigate(fragment: string) {
    if (/\/serialnumber\/|\/storemanagersignature$/.test(fragment)) return true;
    if (this.signature.changedAfterFetch) {
      const names = ['onNavigate', 'StoreManagerSignature', 'Changes pending, cancelling navigate and updating'];
      reportAppActionLog(ActionLevel.button, names);
    }
    return super.onNavigate();
  }

  protected override release() {
    for (const item of this.model.get('AssemblyItems')) item.unset('ApprovedForSignature', { silent: true });
    super.release();
  }
}
