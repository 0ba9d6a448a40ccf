import { isApp } from '../../device/platform';
import { AppModel } from '../../models/app';
import { AppStateModel } from '../../models/appstate';
import { CallReportCollection, CallReportModel } from '../../models/callreport';
import { SignatureModel } from '../../models/signature';
import { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { load } from '../../services/load';
import { MessageBox } from '../../services/message-box';
import { SelectTimeList } from '../calendar/time-list';
import { PageView } from '../common/page';
import { SignaturePad } from '../common/signature-pad';
import template from './signature.tpl';
import './signature.css';

interface SignatureOptions {
  crid: string;
  sjaid: string;
  storeno: string;
}

const dataOf = (sjaid: string) => `SJA: ${sjaid}`;

/** Work of the store that its manager may sign now; offline, what was taken along. */
async function fetchAssignments({ storeno, sjaid }: SignatureOptions) {
  if (AppModel.get('OnlineState')) {
    const assignments = new TimeCollection();
    const answer = await load(() => assignments.fetchSignatures(storeno), {
      objectName: 'Signature Time Collection (getViewData)',
      data: dataOf(sjaid),
      whatHappened: 'An error occurred while fetching signature.',
    });
    return answer ? assignments : undefined;
  }
  const reports = new CallReportCollection([], { online: false });
  const answer = await load(() => reports.fetch(), {
    objectName: 'Call Report-Offline (getViewData)',
    data: dataOf(sjaid),
    whatHappened: 'An error occurred while opening Signature in Offline.',
  });
  if (!answer) return undefined;
  const assignments = new TimeCollection([], { sourceTimes: reports.fetchAssignments() });
  await assignments.fetchSignatures(storeno);
  return assignments;
}

export async function getViewData(options: SignatureOptions) {
  const collection = await fetchAssignments(options);
  const signature = new SignatureModel({ StoreNo: options.storeno, StoreJobNo: options.crid });
  return collection && { signature, collection };
}

export async function getLoadData(options: SignatureOptions) {
  const { crid, sjaid } = options;
  const data = await getViewData(options);
  if (!data) return undefined;
  const model = new CallReportModel({ StoreJobNo: Number(crid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'Survey (getModelData)',
    data: dataOf(sjaid),
    whatHappened: 'An error occurred while fetching data for Signature',
  });
  if (!answer) return undefined;
  model.set({ OriginalSJA: model.getSJAByID(sjaid)?.clone() });
  return { model, data };
}

const INPUTS = ['FirstName', 'LastName', 'Comments', 'Signature', 'SendToEmailAddress', 'ManagerNotAvailable'] as const;

export interface SignatureViewOptions {
  /** Holds the signature while the page is open. */
  model: CallReportModel;
  collection: TimeCollection;
  StoreNo: string;
  crid: string;
  /** The assignment from whose call report the user comes. */
  sjaid: string;
}

/** The store manager signs, once, for all the work that is chosen here. */
export class SignatureView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.CallReportView_btnSignature,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly signature: SignatureModel;
  readonly collection: TimeCollection;
  readonly sjaid: string;
  readonly list: SelectTimeList;
  readonly pad: SignaturePad;
  isSaving = false;
  #isAskingToDiscard = false;

  constructor({ model, collection, sjaid }: SignatureViewOptions) {
    super();
    this.model = model;
    this.signature = model.get('Signature');
    this.collection = collection;
    this.sjaid = sjaid;
    this.list = this.own(new SelectTimeList(collection));
    this.list.render();
    this.pad = this.own(new SignaturePad(LocalizedStrings.MobileClient_Views.SignatureView_lblSignature));
    this.pad.setSignature(this.signature.get('Signature') ?? '');
    // What a restart has brought back is as unsaved as it was before.
    this.signature.changedAfterFetch = INPUTS.some(name => this.signature.get(name));
    this.#listen();
  }

  #listen() {
    const { signature, collection, pad } = this;
    this.listenTo(signature, 'change', () => {
      signature.changedAfterFetch = true;
    });
    this.listenTo(signature, 'change:ManagerNotAvailable', this.update);
    this.listenTo(pad, 'drawn', () => signature.set('Signature', pad.getSignature()));
    // A copy each time: the records themselves would equal those that were kept before.
    this.listenTo(collection, 'change', () =>
      AppStateModel.set('CurrentViewData', { signature: signature.toJSON(), collection: collection.toJSON() }),
    );
  }

  render() {
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  eraseSignature() {
    reportButton('Signature', 'Remove - Erase Signature');
    this.pad.clearSignature();
  }

  onNavigate() {
    if (this.signature.changedAfterFetch) {
      void this.ShowDiscardMessage();
      return false;
    }
    this.#release();
    return true;
  }

  async ShowDiscardMessage() {
    if (this.#isAskingToDiscard) return;
    this.#isAskingToDiscard = true;
    const { DiscardChangesHeader, DiscardChangesPrompt } = LocalizedStrings.MobileClient_Literals;
    const options = { ShowDiscardChangesButton: true };
    const isDiscarded = await MessageBox.confirm(DiscardChangesHeader, DiscardChangesPrompt, options);
    this.#isAskingToDiscard = false;
    if (!isDiscarded) return;
    this.signature.changedAfterFetch = false;
    application.VUVeruda.back();
  }

  /** Leaves the call report as it was: a signature is no edit of it. */
  #release() {
    const { model } = this;
    this.trigger('StopListeningToModel');
    model.unset('Signature', { silent: true });
    if (!isApp() || AppStateModel.get('OriginalModelDirty') !== false) return;
    model.changedAfterFetch = false;
    AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel: model.toJSON() });
  }
}
