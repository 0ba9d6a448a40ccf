import { escapeMarkup } from '../lib/markup';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel, FailedSurveyPhoto } from '../models/callreport';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { addFindings, uploadWarning } from './findings';

interface Warning {
  text: string;
  files: string[];
  /** Where the photo belongs, if to one assignment alone. */
  assignment?: SJAModel | null;
}

function surveyText({ QuestionText, RowInfo, ColumnQuestionInfo }: FailedSurveyPhoto) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (!RowInfo) return format(texts.SyncEngine_SurveyPhoto_FailedUpload_Message, QuestionText);
  const row = escapeMarkup(RowInfo);
  return format(texts.SyncEngine_SurveyGridPhoto_FailedUpload_Message, QuestionText, '<br>', row, ColumnQuestionInfo);
}

/** One sentence for all; without names there is none. */
function nameAll(names: unknown[], files: string[], one: string, many: string): Warning[] {
  const escaped = names.map(escapeMarkup);
  const last = escaped.pop();
  if (last === undefined) return [];
  return [{ files, text: escaped.length ? format(many, escaped.join(', '), last) : format(one, last) }];
}

const WARNINGS = {
  Survey: (report: CallReportModel): Warning[] =>
    report.failedSurveyPhotoUploads.map(photo => ({
      text: surveyText(photo),
      files: [photo.file],
      assignment: report.getSJAByID(photo.assignment ?? ''),
    })),

  SN(report: CallReportModel) {
    const texts = LocalizedStrings.MobileClient_Views;
    const one = texts.SerialNumberView_SerialNumberPhotoPKMissing_Singular;
    const units = report.get('AssemblyItems')?.models.flatMap(item => item.get('AssemblyItemDetails') ?? []) ?? [];
    const files = units.flatMap(unit => (unit.isSNPhotoUploadFailed && unit.PhotoFilePath) || []);
    return nameAll(report.failedSNPhotoUploads, files, one, texts.SerialNumberView_SerialNumberPhotoPKMissing_Plural);
  },

  KeyRecPO(report: CallReportModel) {
    const texts = LocalizedStrings.MobileClient_Views;
    const one = texts.KeyRecPOView_KeyRecPOPhotoPKMissing_Singular;
    const files = report.get('AssemblyItems')?.models.flatMap(item => item.get('KeyRecPhotoFilePath') || []) ?? [];
    return nameAll(report.failedKeyRecPOPhotoUploads, files, one, texts.KeyRecPOView_KeyRecPOPhotoPKMissing_Plural);
  },

  Receipt: (report: CallReportModel): Warning[] =>
    report.failedReceiptPhotoUploads.map(receipt => ({
      text: format(
        LocalizedStrings.MobileClient_Views.CardTransactionView_ReceiptPhotoNotStored,
        escapeMarkup(receipt.get('TransactionID')),
      ),
      files: [receipt.get('ReceiptPhotoFilePath') as string],
      assignment: report.get('Assignments').models.find(each => each.get('CardTransactions')?.get(receipt.id)),
    })),
};

type PhotoKind = keyof typeof WARNINGS;
const EVERY_KIND = Object.keys(WARNINGS) as PhotoKind[];

/** The page on which the work of a call report was saved last. */
function savedAssignment(report: CallReportModel) {
  const { models } = report.get('Assignments');
  const source = report.get('SavingAnswers') === true && report.getSJAByID(report.get('SaveAnswersSourceSJAid'));
  return (
    source || models.find(each => each.get('IsDirty')) || models.find(each => each.get('IsBeingSaved')) || models[0]
  );
}

/** Tells each photo that could not be uploaded once. */
export async function tellFailedPhotos(report: CallReportModel, kinds = EVERY_KIND) {
  for (const kind of kinds) {
    const warnings = WARNINGS[kind](report);
    report[`failed${kind}PhotoUploads`] = [];
    for (const { text, files, assignment } of warnings) {
      const holder = assignment ?? savedAssignment(report);
      if (kind === 'Survey' && report.get('SavingAnswers') === true) holder?.set('SurveyIsBeingSaved', true);
      await addFindings(holder && [report, holder], [uploadWarning(text, files)], 'photo');
    }
  }
}
