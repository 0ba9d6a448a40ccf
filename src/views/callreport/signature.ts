import { connection } from '../../lib/connection';
import type { Key } from '../../lib/record-store';
import { AppStateModel } from '../../models/appstate';
import type { SJAModel } from '../../models/assignment';
import { CallReportCollection, type CallReportModel } from '../../models/callreport';
import { SignatureModel } from '../../models/signature';
import { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { load } from '../../services/load';
import { SelectTimeList } from '../calendar/time-list';
import { fetchCallReport } from '../common/fetch-call-report';
import template from './signature.tpl';
import { type SigningKind, SigningPage } from './signing-page';

interface SignatureOptions {
  crid: string;
  sjaid: string;
  storeno: string;
}

const dataOf = (sjaid: string) => `SJA: ${sjaid}`;

/** Work of the store that its manager may sign now; offline, what was taken along. */
async function fetchAssignments({ storeno, sjaid }: SignatureOptions, model?: CallReportModel) {
  if (connection.isOnline()) {
    const assignments = new TimeCollection();
    const answer = await load(() => assignments.fetchSignatures(storeno), {
      objectName: 'Signature Time Collection (getViewData)',
      data: dataOf(sjaid),
      whatHappened: 'An error occurred while fetching signature.',
      model,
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

export async function getViewData(options: SignatureOptions, model?: CallReportModel) {
  const collection = await fetchAssignments(options, model);
  const signature = new SignatureModel({ StoreNo: options.storeno, StoreJobNo: options.crid });
  return collection && { signature, collection };
}

export async function getLoadData(options: SignatureOptions) {
  const data = await getViewData(options);
  if (!data) return undefined;
  const model = await fetchCallReport(options, {
    objectName: 'Survey (getModelData)',
    whatHappened: 'An error occurred while fetching data for Signature',
  });
  return model && { model, data };
}

interface SignatureViewOptions {
  /** Holds the signature while the page is open. */
  model: CallReportModel;
  collection: TimeCollection;
  StoreNo: string;
  crid: string;
  /** The assignment from whose call report the user comes. */
  sjaid: string;
}

const KIND: SigningKind = {
  Type: 'Survey',
  place: 'Signature',
  sending: {
    objectName: 'Signature - Online (saveSignature)',
    whatHappened: 'An error occurred while saving Signature.',
  },
  storing: {
    objectName: 'Signature - Offline (saveSignature)',
    whatHappened: 'An error occurred while saving Signature.',
  },
  reading: {
    objectName: 'callReports (saveSignatureSucceeded)',
    whatHappened: 'An error occurred while saving Signature in callReport.',
  },
  marking: {
    objectName: 'Signature (saveSignatureSucceeded)',
    whatHappened: 'An error occurred while saving Signature for Assignment.',
  },
};

/** The store manager signs, once, for all the work that is chosen here. */
export class SignatureView extends SigningPage {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.CallReportView_btnSignature,
    backBtn: true,
    mailBtn: false,
  };
  readonly kind = KIND;
  readonly collection: TimeCollection;
  readonly list: SelectTimeList;

  constructor({ model, collection, sjaid }: SignatureViewOptions) {
    super(model, sjaid);
    const { signature } = this;
    this.collection = collection;
    this.list = this.own(new SelectTimeList(collection));
    this.list.render();
    this.listenTo(signature, 'change:ManagerNotAvailable', this.update);
    // A copy each time: the records themselves would equal those that were kept before.
    this.listenTo(collection, 'change', () =>
      AppStateModel.set('CurrentViewData', { signature: signature.toJSON(), collection: collection.toJSON() }),
    );
  }

  get assignmentNos() {
    const chosen = this.collection.models.filter(time => (time as SJAModel).get('selected') === true);
    return chosen.map(time => time.id as Key);
  }

  update() {
    this.draw(template(this));
  }
}
