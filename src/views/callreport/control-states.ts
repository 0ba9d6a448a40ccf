import { connection } from '../../lib/connection';
import { areAnswersHeldBack, isVisitHeldBack } from '../../offline/waiting';
import { assemblyStep } from './assembly';
import type { CallReportView } from './callreport';
import { changesPending, surveyChangesPending } from './guard';

/** What the call report's rules may forbid. */
const WORK_CONTROLS = [
  'setEditTime',
  'setStartStop',
  'startstopWorkTime',
  'adminTimes',
  'AuditScoreExpander',
  'evidenceli',
  'btnAssemblyWork',
  'btnDocumentCount',
  'btnStoreManagerSignature',
  'btnKeyRecAndPO',
  'btnSaveQandA',
] as const;

/** What needs the right day. */
const DAY_CONTROLS = [
  'setEditTime',
  'setStartStop',
  'startstopWorkTime',
  'AuditScoreExpander',
  'btnAssemblyWork',
  'btnStoreManagerSignature',
  'btnKeyRecAndPO',
  'btnSaveQandA',
  'btnSignature',
] as const;

export type Control = (typeof WORK_CONTROLS)[number] | 'btnQAndA' | 'btnSignature' | 'btnSave' | 'btnSaveDraft';

export type Disabled = ReadonlySet<Control>;

export const isProjected = ({ sja }: Pick<CallReportView, 'sja'>) => sja.get('EmployeeNo') === 0;

/** Nothing is saved on such an assignment. */
const isClosed = ({ sja }: CallReportView) =>
  Boolean(sja.get('IsHourglass') || sja.get('IsBlue') || sja.get('Status') === 'Skip Approved');

export const isOutsideDay = ({ isSJAEditable, isRestrictWorkStart }: CallReportView) =>
  !isSJAEditable || isRestrictWorkStart;

export function hasQuestions({ model, selectedSJA }: CallReportView) {
  return model.get('Survey')?.get('QandA')?.length > 0 || model.hasIncrCallReportQandA(selectedSJA);
}

/** The store manager signs what is done: the required answers, and work of the last day. */
export function isOpenSJAReadyForSignature({ model, sja }: CallReportView) {
  if (!sja.propertiesAllowSignature()) return false;
  const isEarly = sja.get('JobInfo')?.get('SignatureAllowedBeforeSurveyCompletion');
  if (!isEarly && model.get('Survey')?.HasUnansweredRequiredQuestions()) return false;
  const isRecorded = sja.get('BeginDate') && sja.get('BeginTime') && sja.get('EndTime');
  return !isRecorded || sja.isInTheLast24Hours();
}

function assemblyRules(page: CallReportView): readonly Control[] {
  if (!page.isAssembly) return [];
  if (page.isAssemblyReadonly) return WORK_CONTROLS;
  const step = assemblyStep(page);
  if (step === 'items') return ['btnStoreManagerSignature', 'btnKeyRecAndPO'];
  return [step === 'signature' ? 'btnKeyRecAndPO' : 'btnStoreManagerSignature'];
}

/** An assembly job is saved as a draft until it has a Key Rec. */
function saveRules(page: CallReportView): readonly Control[] {
  const isDraft = page.isAssembly && !page.hasKeyRec;
  const { model, sja } = page;
  const isOffline = !connection.isOnline();
  const areAnswersOpen = isOffline && areAnswersHeldBack(model, sja);
  // The answers of completed work are not saved alone.
  const isVisitOpen = isVisitHeldBack(model, sja) || (areAnswersOpen && sja.get('Status') === 'Completed');
  // Beside extra tasks answers are saved with the visit only, also those given before the tasks were known.
  const isChanged = changesPending(page) || (surveyChangesPending(page) && !page.SaveOnlyAnswersAllowed);
  const canSave = !isClosed(page) && (isChanged || (isOffline && isVisitOpen));
  const canSaveAnswers = !isClosed(page) && (surveyChangesPending(page) || areAnswersOpen);
  return [
    ...(canSave && !isDraft ? [] : (['btnSave'] as const)),
    ...(canSave && isDraft ? [] : (['btnSaveDraft'] as const)),
    ...(canSaveAnswers ? [] : (['btnSaveQandA'] as const)),
  ];
}

/** The controls that are off as things stand. */
export function disabledControls(page: CallReportView): Disabled {
  return new Set<Control>([
    ...(isProjected(page) ? ([...WORK_CONTROLS, 'btnQAndA'] as const) : []),
    ...(isOutsideDay(page) ? DAY_CONTROLS : []),
    ...assemblyRules(page),
    ...saveRules(page),
    ...(hasQuestions(page) ? [] : (['btnQAndA'] as const)),
    ...(page.model.get('DocumentCount') > 0 ? [] : (['btnDocumentCount'] as const)),
    ...(isOpenSJAReadyForSignature(page) ? [] : (['btnSignature'] as const)),
  ]);
}
