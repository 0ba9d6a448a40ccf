import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import { recordStore } from '../../lib/record-store';
import { CallReportModel } from '../../models/callreport';
import type { EvidenceCollection, EvidenceModel } from '../../models/evidence';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { load } from '../../services/load';
import { MessageBox } from '../../services/message-box';
import { deviceOpenFile, openInBrowser } from '../../services/open-file';
import type { PhotoCaptureOptions } from '../../services/photos';
import { pages } from '../../services/screen';
import { callService } from '../../services/web-service';
import '../common/evidence.css';
import { fetchCallReport } from '../common/fetch-call-report';
import { PageView } from '../common/page';
import { AddEvidenceMenuDialog } from './add-evidence';
import template from './evidence-list.tpl';
import { fetchEvidence } from './fetch-evidence';

interface EvidenceOptions {
  crid: string;
  sjaid: string;
}

const LIST_FAILED = 'An error occurred while fetching Evidence List.';

export const getViewData = ({ crid, sjaid }: EvidenceOptions) =>
  load(() => fetchEvidence(crid, sjaid), {
    objectName: 'Evidence List (getViewData)',
    data: `SJA: ${sjaid}`,
    whatHappened: LIST_FAILED,
    model: application.VUVeruda.currentCallReport,
  });

export async function getLoadData(options: EvidenceOptions) {
  const model = await fetchCallReport(options, {
    objectName: 'EvidenceList (getLoadData)',
    data: `SJA: ${options.sjaid}, StoreJobNo: ${options.crid}`,
    whatHappened: 'An error occurred while fetching the Call Report.',
  });
  if (!model) return undefined;
  const data = await getViewData(options);
  if (!data) return undefined;
  model.unset('EvidenceItems');
  return { model, data };
}

const isSignature = (evidence: EvidenceModel) => evidence.get('HasSignature') === true;

interface EvidenceListOptions {
  model: CallReportModel;
  collection: EvidenceCollection;
  StoreJobNo: string;
  SJAID: string;
}

/** The photos and documents that prove the work of one assignment. */
export class EvidenceListPage extends PageView {
  override headerConfig = {
    title: timeTexts().dlg_Evidence_hdrEvidenceText,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  override panelDisabled = true;
  collection: EvidenceCollection;
  /** Told only until something was added or deleted. */
  isEmptinessTold: boolean;
  /** There was a signature when the user came. */
  readonly hasSignature: boolean;

  readonly model: CallReportModel;

  constructor(private readonly options: EvidenceListOptions) {
    super();
    this.model = options.model;
    this.collection = options.collection;
    this.isEmptinessTold = !this.collection.length;
    this.hasSignature = this.collection.models.some(isSignature);
    this.listenTo(EventDispatcher, 'photo_captured', this.#resume);
  }

  render() {
    this.#show(this.collection);
    this.trigger('ListenToModel');
  }

  /** The list shows what waits for its upload. */
  get isOnDevice() {
    return Boolean(this.collection.store);
  }

  #show(collection: EvidenceCollection) {
    const { StoreJobNo } = this.options;
    this.collection = collection;
    for (const evidence of collection) {
      const URL = connection.serviceRoot + path`evidencebytes/${evidence.id}`;
      evidence.set({ StoreJobNo, URL }, { silent: true, received: true });
    }
    this.draw(template(this));
  }

  async evidenceUpdated() {
    const { StoreJobNo, SJAID } = this.options;
    const collection = await ask(() => fetchEvidence(StoreJobNo, SJAID), {
      objectName: 'Evidence List (evidenceUpdated)',
      data: `SJA: ${SJAID}`,
      whatHappened: LIST_FAILED,
      model: application.VUVeruda.currentCallReport,
      isAskedOnce: true,
      goesBack: true,
    });
    if (!collection || pages.currentPageView !== this) return;
    this.isEmptinessTold = false;
    this.#show(collection);
    this.model.set('EvidenceItems', collection);
    if (this.isOnDevice) await this.#noteOnWork();
  }

  /** On the open call report, whose summary shows the assignment as it was loaded, and on the one of the device. */
  async #noteOnWork() {
    const { StoreJobNo, SJAID } = this.options;
    const note = (report: CallReportModel) => {
      for (const each of [report.getSJAByID(SJAID), report.get('OriginalSJA')]) if (each) this.collection.noteOn(each);
      return report;
    };
    note(this.model);
    await recordStore.update('CallReport', StoreJobNo, stored => note(new CallReportModel(stored)).toJSON());
  }

  addEvidence() {
    reportButton('Evidence List', 'Add New Evidence');
    this.#openMenu();
  }

  #openMenu() {
    const { StoreJobNo, SJAID } = this.options;
    const evidenceUpdated = () => void this.evidenceUpdated();
    const menu = new AddEvidenceMenuDialog({ StoreJobNo, SJAID, known: this.collection, evidenceUpdated });
    menu.show();
    return menu;
  }

  /** The phone stopped the application while the camera was open. */
  #resume(photo: Address, _button: string, { fromRestore }: PhotoCaptureOptions) {
    if (fromRestore) this.#openMenu().use(photo);
  }

  /** A phone shows the file with another application. */
  open(evidence: EvidenceModel) {
    const { URL: address, FileName: name } = evidence.attributes as { URL: string; FileName: string };
    if (isApp()) void deviceOpenFile({ address, name, online: true });
    else openInBrowser(address);
  }

  async deleteEvidence(evidence: EvidenceModel) {
    reportButton('EvidenceListItem', 'Delete Evidence');
    const texts = LocalizedStrings.MobileClient_Views;
    const { EvidenceListView_DeleteEvidenceHeaderText: header, EvidenceListView_DeleteEvidenceMsgText: text } = texts;
    if (!(await MessageBox.confirm(header, text))) return;
    const isDeleted = await ask(() => remove(evidence, this.isOnDevice), {
      objectName: 'Evidence (btnDelete_clicked - Online)',
      data: `Callreport: ${evidence.get('StoreJobNo')}`,
      whatHappened: 'An error occurred while deleting Evidence.',
      model: application.VUVeruda.currentCallReport,
      isAskedOnce: true,
    });
    if (isDeleted) await this.evidenceUpdated();
    else if (!this.isOnDevice && !connection.isOnline()) application.VUVeruda.back();
  }

  onNavigate() {
    // Only the web service knows of signatures; a list from the device says nothing about them.
    const isUnsigned = this.hasSignature && !this.isOnDevice && !this.collection.models.some(isSignature);
    const sja = application.VUVeruda.currentCallReport?.getSJAByID(this.options.SJAID);
    if (isUnsigned) sja?.set('HasSignature', false, { received: true }); // no edit of the work
    this.trigger('StopListeningToModel');
    this.model.unset('EvidenceItems');
    return true;
  }
}

async function remove(evidence: EvidenceModel, isOnDevice: boolean) {
  if (isOnDevice) await evidence.destroy();
  else {
    const mobileevidence = { ...evidence.toJSON(), DeleteMe: true };
    await callService('POST', 'evidence/', { body: { mobileevidence, sStoreJobNo: evidence.get('StoreJobNo') } });
  }
  return true;
}
