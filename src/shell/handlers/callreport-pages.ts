import type { Query } from '../../lib/address';
import { path, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { AppStateModel } from '../../models/appstate';
import type { SKU } from '../../models/assembly-item';
import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { DocumentCollection } from '../../models/document';
import { EvidenceCollection } from '../../models/evidence';
import { OpportunityModel } from '../../models/opportunity';
import { SignatureModel } from '../../models/signature';
import { TimeCollection } from '../../models/time-collection';
import { openVisit } from '../../views/callreport/guard';
import { ModelListener } from '../model-listener';
import { type PageLoaders, type ShownPage, showPage } from '../page-loading';
import type { RouteRun } from '../route-run';
import { heldReport, replaceFragment, tellMissingAssignment } from './callreport';
import { fetchCode, reportHandler } from './common';

interface ChildOptions {
  crid: string;
  sjaid: string;
}

/** Shared with the visit's own page, and guarded as long as it has edits; nothing when the assignment is missing. */
function holdVisit({ shell }: RouteRun, model: CallReportModel, sjaid: string) {
  const sja = model.getSJAByID(sjaid);
  if (!sja) return undefined;
  shell.currentCallReport = model;
  shell.openWork = openVisit({ model, sja });
  return sja;
}

/** Shows a page below the call report, on the same record, so that unsaved edits survive the visit. */
async function showChild<Options extends ChildOptions, Data>(
  run: RouteRun,
  loaders: PageLoaders<Options, CallReportModel, Data>,
  options: Options,
  createPage: (model: CallReportModel, sja: SJAModel, data?: Data) => ShownPage | Promise<ShownPage>,
) {
  await showPage(run, {
    loaders,
    options,
    rebuild: data => new CallReportModel(data),
    currentModel: heldReport(run.shell, options.crid, options.sjaid),
    storeOriginalDirty: true,
    async initView(model, data) {
      const sja = holdVisit(run, model, options.sjaid);
      if (sja) return createPage(model, sja, data);
      await tellMissingAssignment();
      run.back();
      return undefined;
    },
  });
}

const reportChild = (name: string, crid: string, sjaid: string, more?: Query) =>
  reportHandler(name, { crno: crid, sjano: sjaid, ...more });

/** Who works on the answers elsewhere. */
interface SurveyLock {
  EditedByOther?: boolean;
  EditorInfo?: unknown;
}

const isReadOnly = (sja: SJAModel) =>
  Boolean(sja.get('IsHourglass') || sja.get('IsBlue') || sja.get('Status') === 'Skip Approved');

async function showSurvey(run: RouteRun, crid: string, sjaid: string, validatrequiredquestions?: true) {
  reportChild('survey', crid, sjaid);
  const { SurveyView, ...loaders } = await fetchCode(import('../../views/survey/survey'));
  const options = { crid, sjaid, validatrequiredquestions };
  await showChild(run, loaders, options, (model, sja, data?: { locksurvey?: SurveyLock }) => {
    const lock = data?.locksurvey ?? (model.get('Survey')?.attributes as SurveyLock | undefined);
    return new SurveyView({
      model,
      QandAVisible: model.get('QandAVisible'),
      Disabled: isReadOnly(sja),
      ValidateRequiredQuestions: validatrequiredquestions,
      EditedByOther: lock?.EditedByOther,
      EditorInfo: lock?.EditorInfo,
      keptAnswers: run.isReturning ? Object.values(AppStateModel.keptAnswers()) : [],
    });
  });
}

function surveyrequiredquestions(run: RouteRun, crid: string, sjaid: string) {
  replaceFragment(run, path`#callreport/${crid}/${sjaid}/survey`);
  return showSurvey(run, crid, sjaid, true);
}

async function cardmanagement(run: RouteRun, crid: string, sjaid: string) {
  reportHandler('cardmanagement', { crid, sjaid });
  const { CardManagementPage, ...loaders } = await fetchCode(import('../../views/cardmanagement/cardmanagement'));
  await showChild(run, loaders, { crid, sjaid }, (model, _, data?: { isOpenCVSupported: boolean }) => {
    const IsOpenCVSupported = data?.isOpenCVSupported;
    return new CardManagementPage({ model, StoreJobNo: crid, SJAID: sjaid, IsOpenCVSupported });
  });
}

async function cardentry(run: RouteRun, crid: string, sjaid: string) {
  reportHandler('cardentry', { crid, sjaid });
  const { CardEntryPage, ...loaders } = await fetchCode(import('../../views/cardmanagement/cardentry'));
  await showChild(run, loaders, { crid, sjaid }, model => {
    return new CardEntryPage({ model, StoreJobNo: crid, SJAID: sjaid });
  });
}

async function evidencelist(run: RouteRun, crid: string, sjaid: string) {
  reportHandler('evidencelist', { crid, sjaid });
  const { EvidenceListPage, ...loaders } = await fetchCode(import('../../views/callreport/evidence-list'));
  await showChild(run, loaders, { crid, sjaid }, (model, _, data?: EvidenceCollection | object[]) => {
    const evidence = model.get('EvidenceItems') ?? data;
    const collection = evidence instanceof EvidenceCollection ? evidence : new EvidenceCollection(evidence);
    return new EvidenceListPage({ model, collection, StoreJobNo: crid, SJAID: sjaid });
  });
}

/** Edits of a signature count as edits of its call report, but that it is there is none. */
function holdSignature(model: CallReportModel, signature: SignatureModel | object | undefined, isHeld: boolean) {
  const { changedAfterFetch } = model;
  ModelListener.stopListeningToModel();
  if (!isHeld) model.set('Signature', signature as SignatureModel);
  model.listenToAttribute('Signature', SignatureModel);
  model.changedAfterFetch = changedAfterFetch;
  return model.get('Signature');
}

/** The signature at hand may be another assignment's; one that is still plain data was kept over a restart. */
function holdManagerSignature(model: CallReportModel, sjaid: string, signature?: SignatureModel | object) {
  const held: unknown = model.get('Signature');
  const isOther = held instanceof SignatureModel && !sameKey(held.id, sjaid);
  return holdSignature(model, signature, Boolean(held) && !isOther);
}

interface SurveySignature {
  signature: SignatureModel | object;
  /** Assignments of the store that can be signed for. */
  collection: TimeCollection | object[];
}

/** The open assignment is among them, also when neither the web service nor the recovery record names it. */
function toSign(model: CallReportModel, sjaid: string, collection?: SurveySignature['collection']) {
  const times = new TimeCollection(collection instanceof TimeCollection ? collection.models : collection);
  const open = model.get('OriginalSJA');
  if (open && !times.get(sjaid)) times.add(open);
  return times;
}

async function signature(run: RouteRun, crid: string, sjaid: string, storeno: string) {
  reportChild('signature', crid, sjaid, { storeno });
  const { SignatureView, ...loaders } = await fetchCode(import('../../views/callreport/signature'));
  await showChild(run, loaders, { storeno, crid, sjaid }, (model, _, data?: SurveySignature) => {
    const collection = toSign(model, sjaid, data?.collection);
    holdSignature(model, data?.signature ?? {}, model.has('Signature'));
    return new SignatureView({ model, collection, StoreNo: storeno, crid, sjaid });
  });
}

async function assemblywork(run: RouteRun, crid: string, sjaid: string) {
  reportChild('assemblywork', crid, sjaid);
  const { AssemblyWorkPage, ...loaders } = await fetchCode(import('../../views/assembly/assemblywork'));
  await showChild(run, loaders, { crid, sjaid }, (model, sja) => new AssemblyWorkPage({ model, sja }));
}

async function addassemblywork(run: RouteRun, crid: string, sjaid: string) {
  reportChild('addassemblywork', crid, sjaid);
  const { AddAssemblyWorkPage, ...loaders } = await fetchCode(import('../../views/assembly/addassemblywork'));
  await showChild(run, loaders, { crid, sjaid }, (model, _, skus?: SKU[]) => {
    return new AddAssemblyWorkPage({ model, skus });
  });
}

async function serialnumber(
  run: RouteRun,
  crid: string,
  sjaid: string,
  assemblyitemno: string,
  disabled: string | null,
) {
  reportChild('serialnumber', crid, sjaid, { assemblyitemno });
  const { SerialNumberPage, ...loaders } = await fetchCode(import('../../views/assembly/serialnumber'));
  const options = { crid, sjaid, assemblyitemno };
  await showChild(run, loaders, options, (model, sja, assemblyJustificationReasons: object[] = []) => {
    const assemblyItemPK = assemblyitemno;
    return new SerialNumberPage({ model, sja, assemblyItemPK, assemblyJustificationReasons, disabled });
  });
}

async function storemanagersignature(run: RouteRun, crid: string, sjaid: string) {
  reportChild('storemanagersignature', crid, sjaid);
  const { StoreManagerSignatureDialog, ...loaders } = await fetchCode(
    import('../../views/assembly/storemanagersignature'),
  );
  await showChild(run, loaders, { crid, sjaid }, (callReport, sja, data?: { Signature: SignatureModel }) => {
    holdManagerSignature(callReport, sjaid, data?.Signature);
    return new StoreManagerSignatureDialog({ callReport, sja });
  });
}

async function keyrecpo(run: RouteRun, crid: string, sjaid: string) {
  reportChild('keyrecpo', crid, sjaid);
  const { KeyRecPOView, ...loaders } = await fetchCode(import('../../views/assembly/keyrecpo'));
  await showChild(run, loaders, { crid, sjaid }, (model, sja, data?: { signature: SignatureModel }) => {
    return new KeyRecPOView({ model, sja, signature: holdManagerSignature(model, sjaid, data?.signature) });
  });
}

/** What the documents belong to is guarded as it was before the restart. */
async function openParent(run: RouteRun, parent: CallReportModel | OpportunityModel, sjaid: string) {
  if (parent instanceof OpportunityModel) {
    const { openOffer } = await fetchCode(import('../../views/scheduling/opportunity'));
    run.shell.openWork = openOffer(parent);
    return;
  }
  holdVisit(run, parent, sjaid);
}

async function documents(run: RouteRun, crid: string, sjaid: string, nav: string) {
  reportHandler('documents', { crid, sjaid, nav });
  const { DocumentListPage, getLoadData } = await fetchCode(import('../../views/shell/documents'));
  await showPage(run, {
    loaders: { getLoadData },
    options: { crid },
    rebuild: data => new DocumentCollection(data as unknown as object[], { online: connection.isOnline(), crid }),
    parent: run.shell.currentCallReport ?? run.shell.currentOpportunity,
    parentRebuilt: parent => openParent(run, parent, sjaid),
    initView: collection => new DocumentListPage({ StoreJobNo: crid, collection, allowNav: nav }),
  });
}

export const callReportPageHandlers = {
  survey: (run: RouteRun, crid: string, sjaid: string) => showSurvey(run, crid, sjaid),
  surveyrequiredquestions,
  cardmanagement,
  cardentry,
  evidencelist,
  /** There is no page for one piece of evidence. */
  evidence: evidencelist,
  documents,
  signature,
  assemblywork,
  addassemblywork,
  serialnumber,
  storemanagersignature,
  keyrecpo,
};
