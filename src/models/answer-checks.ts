import { groupBy } from '../lib/group';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import type { AnswerModel, GridRow } from './answer';
import { QuestionType } from './question-definition';
import { errorMessage, type ValidationMessage, warningMessage } from './validation-message';

const NUMBER = /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i;

/** Null for a text that is no finite decimal number as a whole. */
export const readNumber = (text: string) => (NUMBER.test(text) && Number.isFinite(Number(text)) ? Number(text) : null);

const isDisabled = ({ entry }: AnswerModel) => entry?.get('IsEnabled') === false;

export function isShown(row: GridRow, cell: AnswerModel) {
  if (!row.BranchingInfo.length) return true;
  const column = row.BranchingInfo.find(({ Key }) => Key === cell.get('GridQuestionColumnNo'))?.Value;
  return !!column && (column.Active || !column.EnabledByOthers);
}

const unansweredCells = (row: GridRow) =>
  row.Answers.models.filter(cell => !cell.get('AnswerText') && isShown(row, cell));

export const missingCells = (row: GridRow) =>
  row.GridQuestionRow.Required ? unansweredCells(row).filter(cell => cell.question.get('IsRequired')) : [];

export function isUnanswered(answer: AnswerModel, ignoreGridAnswer = false) {
  if (isDisabled(answer)) return false;
  if (answer.isGrid()) return answer.rows.some(row => unansweredCells(row).length > 0);
  return !ignoreGridAnswer && !answer.get('AnswerText');
}

export function isRequiredUnanswered(answer: AnswerModel, ignoreGridAnswer = false) {
  if (isDisabled(answer)) return false;
  if (answer.isGrid()) return answer.rows.some(row => missingCells(row).length > 0);
  return !ignoreGridAnswer && !!answer.question.get('IsRequired') && !answer.get('AnswerText');
}

const reportMissing = (answer: AnswerModel, text: string) =>
  (answer.allowsCompletionWithoutAnswers ? warningMessage : errorMessage)('UnansweredRequiredQuestion', text);

function checkPhoto(answer: AnswerModel) {
  if (answer.get('AnswerText')?.trim()) return [];
  const texts = LocalizedStrings.Strings_Survey;
  const found: string[] = [];
  if (answer.get('AnswerPhotoCaption')?.trim())
    found.push(texts.Answer_Validate_PictureAnswerPhotoHasCaptionTextTrueCondition);
  if (answer.get('AnswerRepPhotoTags')?.some(tag => tag.IsSelected)) {
    found.push(texts.Answer_Validate_PictureAnswerPhotoHasTagsWithoutPhoto);
  }
  return found;
}

function checkText(answer: AnswerModel) {
  const text = answer.get('AnswerText') ?? '';
  const longest = answer.question.get('MaxValueOrLen');
  if (text && !text.trim()) return [LocalizedStrings.Strings_Survey.Answer_Validate_TextAnswerWhiteSpaceText];
  if (longest == null || text.length <= longest) return [];
  return [format(LocalizedStrings.MobileClient_Models.QandA_TextValidation_TooLong, longest)];
}

function checkNumber(answer: AnswerModel) {
  const texts = LocalizedStrings.Strings_Survey;
  const text = answer.get('AnswerText') ?? '';
  if (!text) return [];
  if (readNumber(text) === null) return [texts.Answer_Validate_NumericAnswerAnswerTextLenFalseCondition_Mobile];

  const number = answer.get('AnswerNumber');
  if (number == null) return [];
  const { MinValueOrLen, MaxValueOrLen, DecimalPlaces } = answer.question.attributes;
  const least = MinValueOrLen ?? Number.NEGATIVE_INFINITY;
  const most = MaxValueOrLen ?? Number.POSITIVE_INFINITY;
  if (number < least || number > most) {
    const show = (bound: number) => String(bound).replace('Infinity', '∞');
    return [format(texts.Answer_Validate_NumericAnswerAnswerTextLenTrueCondition_Mobile, show(least), show(most))];
  }
  const decimals = text.trim().split('.')[1]?.length ?? 0;
  if (DecimalPlaces == null || decimals <= DecimalPlaces) return [];
  return [format(LocalizedStrings.MobileClient_Models.QandA_NumericValidation_DecimalValueExceeded, DecimalPlaces)];
}

/** Rows of a grid with added rows whose first cells read the same. */
function checkUniqueness(answer: AnswerModel) {
  const [firstColumn] = answer.question.get('GridQuestionColumns');
  if (answer.question.get('QuestionType') !== QuestionType.DynamicGrid || !firstColumn?.UniqueAnswer) return [];
  const text = LocalizedStrings.MobileClient_Views.QandAView_ValidateGridDynamicUniqueness;
  const firstCells = answer.rows.map((row, index) => ({ text: row.Answers.at(0)?.get('AnswerText'), no: index + 1 }));
  const alike = groupBy(
    firstCells.filter(cell => cell.text),
    cell => cell.text,
  );
  return [...alike.values()]
    .filter(cells => cells.length > 1)
    .map(cells => format(text, cells.map(cell => cell.no).join(', ')));
}

function checkGrid(answer: AnswerModel, ignoreMissing: boolean) {
  const texts = LocalizedStrings.MobileClient_Models;
  const inCells = answer.rows.flatMap(row => {
    const missing = missingCells(row);
    return row.Answers.models.flatMap(cell => checkAnswer(cell, ignoreMissing, !missing.includes(cell)));
  });
  const found = checkUniqueness(answer).map(text => errorMessage('QAndA', text));
  const isMissing = ({ type }: ValidationMessage) => type === 'UnansweredRequiredQuestion';
  if (inCells.some(isMissing)) found.push(reportMissing(answer, texts.QAndA_GridValidation_RequiresAnswer));
  if (!inCells.every(isMissing)) found.push(errorMessage('QAndA', texts.QAndA_GridValidation_ContainsErrors));
  return found;
}

const CHECKS: Partial<Record<QuestionType, (answer: AnswerModel) => string[]>> = {
  [QuestionType.Text]: checkText,
  [QuestionType.LongText]: checkText,
  [QuestionType.Photo]: checkPhoto,
  [QuestionType.Numeric]: checkNumber,
  [QuestionType.Currency]: checkNumber,
};

/** A missing answer is the only finding; it counts unless the caller checks required questions elsewhere. */
export function checkAnswer(answer: AnswerModel, ignoreMissing = false, ignoreGridAnswer = false): ValidationMessage[] {
  if (isDisabled(answer)) return [];
  if (answer.isGrid()) return checkGrid(answer, ignoreMissing);
  if (!ignoreMissing && isRequiredUnanswered(answer, ignoreGridAnswer)) {
    return [reportMissing(answer, LocalizedStrings.Strings_Survey.Answer_Validate_AnswerBaseQuestionRequired_Mobile)];
  }
  const check = CHECKS[answer.question.get('QuestionType')];
  return check?.(answer).map(text => errorMessage('QAndA', text)) ?? [];
}
