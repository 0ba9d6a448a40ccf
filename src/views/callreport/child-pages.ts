import { openExternal } from '../../device/opening';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import { escapeMarkup } from '../../lib/markup';
import { AppModel } from '../../models/app';
import { AppStateModel } from '../../models/appstate';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { StoreRequestsDialog } from '../assembly/storerequests-dialog';
import { openSignature, saveAnswers } from './answers';
import type { CallReportView } from './callreport';
import { surveyChangesPending } from './guard';
import { startStopBreakValidation } from './work-time-modes';

const open = ({ address }: CallReportView, below: string, trigger = true) =>
  application.VUVeruda.navigate(`#${address}/${below}`, { trigger });

const reportOpener = ({ model, selectedSJA }: CallReportView, name: string, more = '') =>
  reportButton('CallReport', name, `CallReportNo = ${model.id}SJANo = ${selectedSJA}${more}.`);

/** A link to a page below; work times in disorder are mended first. */
export function followLink(page: CallReportView, event: Event, isChecked = true) {
  reportButton('CallReport', 'NavigationList Click');
  if (isChecked && startStopBreakValidation(page)) event.preventDefault();
}

export function openHistory({ sja }: CallReportView) {
  reportButton('CallReport', 'History', `SJANo=${sja.id}.`);
  openExternal(`${AppModel.featureText('App_URL')}${path`#datahistory?assignmentid=${sja.id}`}`);
}

/** The signed document should hold the answers, so they can be saved on the way. */
async function offerAnswers(page: CallReportView) {
  page.showSignatureMessageBox = false;
  if (!connection.isOnline() || !surveyChangesPending(page) || !page.SaveOnlyAnswersAllowed) {
    return openSignature(page);
  }
  const texts = LocalizedStrings.MobileClient_Views;
  const text = format(texts.CallReportView_UnsavedAnswersText, '<br><br>');
  if (!(await MessageBox.confirm(texts.CallReportView_UnsavedAnswersTitle, text))) return openSignature(page);
  page.showSignatureMessageBox = true;
  return saveAnswers(page);
}

export function Signature(page: CallReportView) {
  reportOpener(page, 'Signature', `StoreNo = ${page.sja.get('StoreNo')}`);
  return offerAnswers(page);
}

export function StoreManagerSignature(page: CallReportView) {
  reportOpener(page, 'StoreManagerSignature');
  return offerAnswers(page);
}

/** Without items the user adds some first; the work order lies behind, in both histories. */
export function AssemblyWork(page: CallReportView) {
  reportOpener(page, 'AssemblyWork');
  if (page.model.get('AssemblyItems')?.length) return open(page, 'assemblywork');
  const earlier = AppStateModel.get('EditViewHistory');
  const EditViewHistory = earlier ? `${earlier},${location.hash}` : location.hash;
  open(page, 'assemblywork', false);
  AppStateModel.set({ EditViewHistory, CurrentView: location.hash }); // which works on the same record
  open(page, 'assemblywork/add');
}

export const AssemblyItemRequests = ({ model }: CallReportView) => new StoreRequestsDialog({ model }).show();

export function KeyRecPO(page: CallReportView) {
  reportOpener(page, 'KeyRecPO');
  open(page, 'keyrecpo');
}

/** Tells how far the card has come; one that failed can be asked for again. */
export async function showRampCardActivationStatus({ sja }: CallReportView) {
  reportButton('CallReport', 'btnRampCardActivation Click');
  const cards = sja.get('CardActivation');
  const status = cards.get('RampCardStatus');
  if (!status) return;
  const texts = LocalizedStrings.MobileClient_Views;
  const header = texts[`CallReportView_RampCardActivation_${status}Status_HeaderText`];
  if (status !== 'Failed') {
    const text = texts[`CallReportView_RampCardActivation_${status}Status_MsgText`];
    await MessageBox.tell(header, format(text, escapeMarkup(cards.get('RampCardDisplayName'))));
    return;
  }
  const message = escapeMarkup(cards.get('RampCardErrorMessage'));
  const isIgnored = await MessageBox.confirm(header, message, { UseRetryIgnoreLabels: true });
  if (!isIgnored) void cards.retryActivateRampCard();
}
