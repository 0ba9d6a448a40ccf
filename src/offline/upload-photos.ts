import { remove } from '../device/files';
import { path } from '../lib/address';
import { connection } from '../lib/connection';
import type { FailedResponse } from '../lib/http';
import type { Key } from '../lib/record-store';
import type { AnswerModel } from '../models/answer';
import { type AssemblyItemModel, getAssemblyItemSkuTypeGroupKey } from '../models/assembly-item';
import type { AssemblyItemDetail } from '../models/assembly-item-details';
import type { CallReportModel, FailedSurveyPhoto } from '../models/callreport';
import type { CardTransactionModel } from '../models/card-transactions';
import type { QandAModel } from '../models/question';
import type { SurveyModel } from '../models/survey';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import type { PhotoUpload } from '../services/photo-transfer';
import { uploadPhoto } from '../services/photo-upload';
import { displayServerError } from '../services/server-errors';
import { renewSession } from '../services/session';
import { callService } from '../services/web-service';
import { mayRetry } from './attempts';
import { write } from './findings';
import { requireOwnWork } from './own-work';
import { runThrough, TryAgain } from './switch-step';

interface LocalPhoto extends Pick<PhotoUpload, 'photoAnswerIdentifier' | 'answeredAs' | 'postbackurl'> {
  /** Where it lies on the device. */
  file: string | null;
  /** Whose attempts are counted. */
  owner: object;
  /** Takes the photo's new number. */
  take(photoNo: number): void;
  giveUp(file: string): void;
}

const SILENTLY = { silent: true };

/** Once it is sent, the call report is stored at once, so that no photo goes out twice. */
async function putNext(report: CallReportModel, { file, owner, take, giveUp, ...target }: LocalPhoto) {
  if (!file) return;
  requireOwnWork();
  const answer = await uploadPhoto({ photo: file, isRefusalTold: true, ...target }).catch(() => null);
  if (answer === null && mayRetry(owner)) throw new TryAgain();
  if (answer) take(answer.photoNo);
  else if (!report.isLossAccepted(file)) giveUp(file);
  const isKept = await write(report);
  // The page of an answer goes on showing its file, and items of two departments may share a label.
  if (answer && isKept && !JSON.stringify(report).includes(file)) await remove(file);
}

function takeAnswerPhoto(answer: AnswerModel, AnswerPhotoNo: number) {
  answer.set({ AnswerPhotoNo, PhotoUploadPending: false, IsPhotoDirty: false }, SILENTLY);
}

const isPending = (cell: AnswerModel) => cell.get('PhotoUploadPending') === true;

interface PendingQuestion {
  report: CallReportModel;
  survey: SurveyModel;
  question: QandAModel;
  /** The assignment that an incremental survey belongs to. */
  assignment?: Key;
}

export async function putNextPhoto({ report, survey, question, assignment }: PendingQuestion) {
  const answer = question.get('Answer');
  const postbackurl = survey.getpostbackurl();
  const giveUp = (file: string, cell?: Partial<FailedSurveyPhoto>) => {
    const QuestionText = `${question.get('SequenceNo')}. ${question.get('Question').get('QuestionText')}`;
    report.failedSurveyPhotoUploads.push({ file, QuestionText, assignment, ...cell });
  };
  if (answer.isGrid()) {
    await putCells(report, answer, postbackurl, giveUp);
    if (answer.rows.some(row => row.Answers.models.some(isPending))) return undefined;
    question.set('PhotoUploadPending', false, SILENTLY);
    return write(report);
  }
  return putNext(report, {
    file: answer.get('AnswerText'),
    owner: question,
    photoAnswerIdentifier: `${question.id}_${survey.id}`,
    postbackurl,
    take(photoNo) {
      question.set('PhotoUploadPending', false, SILENTLY);
      takeAnswerPhoto(answer, photoNo);
    },
    giveUp: file => giveUp(file),
  });
}

/** The photos of a grid, the last one first. */
async function putCells(
  report: CallReportModel,
  grid: AnswerModel,
  postbackurl: string,
  giveUp: (file: string, cell: Partial<FailedSurveyPhoto>) => void,
) {
  const cells = grid.rows.flatMap(row => row.Answers.models.filter(isPending).map(cell => ({ row, cell })));
  for (const { row, cell } of cells.reverse()) {
    const columnNo = cell.get('GridQuestionColumnNo');
    const photo: LocalPhoto = {
      file: cell.get('AnswerText'),
      owner: cell,
      photoAnswerIdentifier: cell.get('PhotoAnswerIdentifier'),
      answeredAs: columnNo,
      postbackurl,
      take: photoNo => takeAnswerPhoto(cell, photoNo),
      giveUp(file) {
        const column = row.QuestionColumns.find(each => each.GridQuestionColumnNo === columnNo);
        giveUp(file, {
          RowInfo: row.GridQuestionRow.Description,
          ColumnQuestionInfo: `${column?.SequenceNo}. ${column?.Question.get('QuestionText')}`,
        });
      },
    };
    await runThrough(() => putNext(report, photo));
  }
}

const assemblyAddress = (report: CallReportModel) => `${connection.serviceRoot}assemblyphoto/${report.id}`;

/** `snindex` is the unit's place in its item, counted from 1. */
export const putNextSerialPhoto = (report: CallReportModel, detail: AssemblyItemDetail, snindex: number) =>
  putNext(report, {
    file: detail.PhotoFilePath,
    owner: detail,
    photoAnswerIdentifier: detail.PK,
    postbackurl: assemblyAddress(report),
    take(PhotoNo) {
      Object.assign(detail, { PhotoFilePath: null, isSNPhotoUploadFailed: false, PhotoNo });
      reportAppActionLog(
        ActionLevel.function,
        ['Function', 'Syncengine', 'putNextSerialPhoto-NewPhotoNo'],
        `AssemblyItemNo=${detail.AssemblyItemNo} AssemblyItemDetailNo=${detail.PK} PhotoNo=${PhotoNo}.`,
      );
    },
    giveUp() {
      detail.isSNPhotoUploadFailed = true;
      report.failedSNPhotoUploads.push(snindex);
    },
  });

export const putNextKeyRecPOPhoto = (report: CallReportModel, item: AssemblyItemModel) =>
  putNext(report, {
    file: item.get('KeyRecPhotoFilePath'),
    owner: item,
    photoAnswerIdentifier: getAssemblyItemSkuTypeGroupKey(item),
    postbackurl: assemblyAddress(report),
    take(KeyRecPhotoNo) {
      const waiting = report.get('AssemblyItems').models.filter(each => each.get('KeyRecPhotoFilePath'));
      for (const each of waiting.filter(
        other => getAssemblyItemSkuTypeGroupKey(other) === getAssemblyItemSkuTypeGroupKey(item),
      )) {
        each.set({ KeyRecPhotoNo, KeyRecPhotoFilePath: null }, SILENTLY);
      }
    },
    giveUp() {
      const { KeyRecPOView_ExpenseAssemblyHeader: expense } = LocalizedStrings.MobileClient_Views;
      report.failedKeyRecPOPhotoUploads.push(item.get('IsExpense') ? expense : item.get('RetailerDeptDescription'));
    },
  });

export const putNextReceiptPhoto = (report: CallReportModel, receipt: CardTransactionModel) =>
  putNext(report, {
    file: receipt.get('ReceiptPhotoFilePath'),
    owner: receipt,
    photoAnswerIdentifier: receipt.get('PK'),
    postbackurl: `${connection.serviceRoot}cardmanagement/${report.id}/${receipt.id}/savereceiptphoto`,
    take: photoNo =>
      receipt.set({ ReceiptPhotoFilePath: null, ReceiptPhotoNo: photoNo, OriginalReceiptPhotoNo: photoNo }, SILENTLY),
    giveUp: () => report.failedReceiptPhotoUploads.push(receipt),
  });

export async function deleteNextReceiptPhoto(report: CallReportModel, receipt: CardTransactionModel) {
  showLoadingPrompt();
  try {
    await callService('POST', path`cardmanagement/${receipt.id}/deletereceiptphoto`).finally(hideLoadingPrompt);
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) {
      if (await renewSession()) throw new TryAgain();
      return requireOwnWork();
    }
    const isRefused = errorResponse.status === 403;
    errorResponse.forbiddenResponseHandled = isRefused; // the page for refusals would not say what was refused
    void displayServerError({
      errorResponse: { ...errorResponse, isTransfer: isRefused },
      objectName: 'CardTransaction',
      data: `TransactionNo: ${receipt.id}`,
      whatHappened: 'An error occurred while trying to delete Receipt Photo.',
    });
    return undefined;
  }
  receipt.FormData = undefined;
  receipt.FormDataImgSrc = undefined;
  const none = { ReceiptPhotoNo: null, ReceiptPhotoFilePath: null, OriginalReceiptPhotoNo: null, HasPhoto: false };
  receipt.set(none, SILENTLY);
  return write(report);
}
