import { connection } from '../lib/connection';
import { groupBy } from '../lib/group';
import { escapeMarkup } from '../lib/markup';
import type { AnswerModel } from '../models/answer';
import { getAssemblyItemSkuTypeGroupKey } from '../models/assembly-item';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import type { QandAModel } from '../models/question';
import type { SurveyModel } from '../models/survey';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import type { PhotoUpload } from '../services/photo-transfer';

/** A photo that waits on the device until the web service has it. */
export interface DevicePhoto extends Pick<PhotoUpload, 'photoAnswerIdentifier' | 'answeredAs' | 'postbackurl'> {
  kind: 'Survey' | 'SN' | 'KeyRecPO' | 'Receipt';
  file: string | null;
  /** The photos of one question go out together. */
  question?: QandAModel;
  /** Where it belongs, if to one assignment alone. */
  assignment?: SJAModel | null;
  /** Says that it was not sent, with what fills the text: markup. */
  warning: [text: string, ...names: string[]];
  /** The same for several of its kind. */
  jointWarning?: string;
  /** It waits no more: the web service has it under a number, or the user goes on without it. */
  end(photoNo?: number): void;
  /** It cannot be sent for now. */
  fail?(): void;
}

const SILENTLY = { silent: true };
const texts = () => LocalizedStrings.MobileClient_Views;

const isPending = (answer: AnswerModel) => answer.get('PhotoUploadPending') === true;

/** The photo of a question, or those of its grid, the last one first. */
function photosOfQuestion(question: QandAModel, survey: SurveyModel, assignment?: SJAModel | null): DevicePhoto[] {
  const own = question.get('Answer');
  const text = `${question.get('SequenceNo')}. ${question.get('Question').get('QuestionText')}`;
  const toPhoto = (answer: AnswerModel) => ({
    kind: 'Survey' as const,
    file: answer.get('AnswerText'),
    question,
    assignment,
    postbackurl: survey.getpostbackurl(),
    end(AnswerPhotoNo?: number) {
      answer.set({ PhotoUploadPending: false, ...(AnswerPhotoNo && { AnswerPhotoNo, IsPhotoDirty: false }) }, SILENTLY);
      const isLeft = own.isGrid() && own.rows.some(row => row.Answers.models.some(isPending));
      question.set('PhotoUploadPending', isLeft, SILENTLY);
    },
  });
  const { SyncEngine_SurveyPhoto_FailedUpload_Message, SyncEngine_SurveyGridPhoto_FailedUpload_Message } = texts();
  const warning: DevicePhoto['warning'] = [SyncEngine_SurveyPhoto_FailedUpload_Message, text];
  if (!own.isGrid()) return [{ ...toPhoto(own), photoAnswerIdentifier: `${question.id}_${survey.id}`, warning }];
  const cells = own.rows.flatMap(row => row.Answers.models.filter(isPending).map(cell => ({ row, cell })));
  return cells.reverse().map(({ row, cell }) => {
    const answeredAs = cell.get('GridQuestionColumnNo');
    const column = row.QuestionColumns.find(each => each.GridQuestionColumnNo === answeredAs);
    const columnText = `${column?.SequenceNo}. ${column?.Question.get('QuestionText')}`;
    const place = escapeMarkup(row.GridQuestionRow.Description);
    return {
      ...toPhoto(cell),
      photoAnswerIdentifier: cell.get('PhotoAnswerIdentifier'),
      answeredAs,
      warning: place ? [SyncEngine_SurveyGridPhoto_FailedUpload_Message, text, '<br>', place, columnText] : warning,
    };
  });
}

function surveyPhotos(report: CallReportModel) {
  const photosOf = (survey?: SurveyModel, assignment?: SJAModel | null) =>
    (survey?.get('QandA')?.models ?? [])
      .filter(question => question.get('PhotoUploadPending') === true)
      .flatMap(question => photosOfQuestion(question, survey as SurveyModel, assignment));
  const tasks = report.get('IncrementalCallReportSurveysToSave')?.models ?? [];
  const ownerOf = (task: (typeof tasks)[number]) => report.getSJAByID(task.get('PrimaryStoreJobAssignmentNo'));
  return [
    ...photosOf(report.get('Survey')),
    ...tasks.flatMap(task => photosOf(task as object as SurveyModel, ownerOf(task))),
  ];
}

const assemblyAddress = (report: CallReportModel) => `${connection.serviceRoot}assemblyphoto/${report.id}`;

/** Units are known to the user by their place in their item. */
function serialPhotos(report: CallReportModel): DevicePhoto[] {
  const units = (report.get('AssemblyItems')?.models ?? []).flatMap(item =>
    (item.get('AssemblyItemDetails') ?? []).map((unit, index) => ({ unit, place: String(index + 1) })),
  );
  const waiting = units.filter(({ unit }) => unit.PhotoFilePath);
  return waiting.map(({ unit, place }) => ({
    kind: 'SN',
    file: unit.PhotoFilePath,
    photoAnswerIdentifier: unit.PK,
    postbackurl: assemblyAddress(report),
    warning: [texts().SerialNumberView_SerialNumberPhotoPKMissing_Singular, place],
    jointWarning: texts().SerialNumberView_SerialNumberPhotoPKMissing_Plural,
    end(PhotoNo) {
      unit.PhotoFilePath = null;
      if (!PhotoNo) return;
      Object.assign(unit, { isSNPhotoUploadFailed: false, PhotoNo });
      reportAppActionLog(
        ActionLevel.function,
        ['Function', 'Syncengine', 'putNextSerialPhoto-NewPhotoNo'],
        `AssemblyItemNo=${unit.AssemblyItemNo} AssemblyItemDetailNo=${unit.PK} PhotoNo=${PhotoNo}.`,
      );
    },
    fail() {
      unit.isSNPhotoUploadFailed = true;
    },
  }));
}

/** One for all items of a department, whose first one decides. */
function labelPhotos(report: CallReportModel): DevicePhoto[] {
  const groups = groupBy(report.get('AssemblyItems')?.models ?? [], getAssemblyItemSkuTypeGroupKey);
  const waiting = [...groups].filter(([, [first]]) => first.get('KeyRecPhotoFilePath'));
  return waiting.map(([photoAnswerIdentifier, items]) => {
    const { IsExpense, KeyRecPhotoFilePath: file, RetailerDeptDescription } = items[0].attributes;
    const name = IsExpense ? texts().KeyRecPOView_ExpenseAssemblyHeader : RetailerDeptDescription;
    return {
      kind: 'KeyRecPO',
      file: file as string,
      photoAnswerIdentifier,
      postbackurl: assemblyAddress(report),
      warning: [texts().KeyRecPOView_KeyRecPOPhotoPKMissing_Singular, escapeMarkup(name)],
      jointWarning: texts().KeyRecPOView_KeyRecPOPhotoPKMissing_Plural,
      end(KeyRecPhotoNo) {
        const marks = { KeyRecPhotoFilePath: null, ...(KeyRecPhotoNo && { KeyRecPhotoNo }) };
        for (const item of items) if (item.get('KeyRecPhotoFilePath')) item.set(marks, SILENTLY);
      },
    };
  });
}

function receiptPhotos(report: CallReportModel): DevicePhoto[] {
  const receipts = (report.get('Assignments')?.models ?? []).flatMap(assignment =>
    (assignment.get('CardTransactions')?.models ?? []).map(receipt => ({ assignment, receipt })),
  );
  const waiting = receipts.filter(({ receipt }) => receipt.get('ReceiptPhotoFilePath'));
  return waiting.map(({ assignment, receipt }) => ({
    kind: 'Receipt',
    file: receipt.get('ReceiptPhotoFilePath'),
    assignment,
    photoAnswerIdentifier: receipt.get('PK'),
    postbackurl: `${connection.serviceRoot}cardmanagement/${report.id}/${receipt.id}/savereceiptphoto`,
    warning: [texts().CardTransactionView_ReceiptPhotoNotStored, escapeMarkup(receipt.get('TransactionID'))],
    end(photoNo) {
      const ReceiptPhotoNo = photoNo ?? receipt.get('OriginalReceiptPhotoNo');
      const marks = { ReceiptPhotoNo, OriginalReceiptPhotoNo: ReceiptPhotoNo, HasPhoto: Boolean(ReceiptPhotoNo) };
      receipt.set({ ReceiptPhotoFilePath: null, ...marks }, SILENTLY);
    },
  }));
}

/** All photos of a call report that wait, in the order in which they go out. */
export const devicePhotos = (report: CallReportModel) => [
  ...surveyPhotos(report),
  ...serialPhotos(report),
  ...labelPhotos(report),
  ...receiptPhotos(report),
];
