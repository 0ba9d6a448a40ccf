import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import type { Json } from '../lib/plain';
import { type Key, recordStore } from '../lib/record-store';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { displayServerError, type ErrorResponse } from '../services/server-errors';
import { renewSession } from '../services/session';
import type { CallReportModel } from './callreport';
import { isRefused, type SaveReply } from './save-reply';
import type { ValidationMessage } from './validation-message';

interface StoredAssignment {
  PK: Key;
  ValidationMessages?: ValidationMessage[];
  IgnoreWarnings?: boolean;
  HasSignature?: boolean;
  SignatureIsBeingSaved?: boolean;
}

const SURVEY_FAILED = 'An error occurred while saving Survey.';

/** Replaces the answers alone; other edits of the open call report are not stored. */
function storeAnswers(report: CallReportModel, assignment: Key) {
  const { changedAfterFetch, ...Survey } = report.get('Survey').toJSON();
  return recordStore.update('CallReport', report.id as Key, (stored: Json) => {
    const assignments = (stored.Assignments ?? []) as StoredAssignment[];
    const source = assignments.find(({ PK }) => sameKey(PK, assignment));
    if (source) {
      const { HasSignature, SignatureIsBeingSaved } = source;
      Object.assign(source, {
        ValidationMessages: undefined,
        IgnoreWarnings: false,
        HasSignature: SignatureIsBeingSaved || HasSignature,
        SignatureIsBeingSaved: false,
        SurveyIsBeingSaved: false,
        EvidenceIsBeingSaved: false,
      });
    }
    const { IsQandADirty } = (stored.Survey ?? {}) as Json; // whether a visit carries them
    return {
      ...stored,
      Survey: { ...Survey, IsQandADirty },
      ResolutionRequired: assignments.some(({ ValidationMessages }) => ValidationMessages?.length),
      SavingAnswers: true,
      SaveAnswersSourceSJAid: assignment,
      IgnoreWarnings: false,
    };
  });
}

async function withPrompt<T>(job: Promise<T>) {
  showLoadingPrompt();
  try {
    return await job;
  } finally {
    hideLoadingPrompt();
  }
}

async function saveOffline(report: CallReportModel, assignment: Key) {
  const fail = (error: unknown, objectName: string, whatHappened: string) => {
    const errorResponse = error as ErrorResponse;
    void displayServerError({ errorResponse, objectName, data: `SJA: ${assignment}`, whatHappened });
    return undefined;
  };
  try {
    const stored = await withPrompt(storeAnswers(report, assignment));
    if (!stored) return fail({}, 'Call Report (saveAnswers)', 'An error occurred while fetching CallReport.');
  } catch (error) {
    return fail(error, 'Survey (saveAnswers - Offline)', SURVEY_FAILED);
  }
  const survey = report.get('Survey');
  survey.set('IsQandADirty', false);
  survey.unset('changedAfterFetch');
  report.set('SavingAnswers', true, { received: true }); // a later full save takes these answers along
  return [];
}

async function saveOnline(report: CallReportModel, assignment: Key, IgnoreWarnings: boolean) {
  const failure = {
    objectName: 'Survey (saveAnswers - Online)',
    data: `SJA: ${assignment}`,
    whatHappened: SURVEY_FAILED,
  };
  try {
    const reply = (await withPrompt(report.get('Survey').save({ IgnoreWarnings }))) as SaveReply;
    if (!isRefused(reply)) return reply.ValidationMessages ?? [];
    void displayServerError({ ...failure, header: LocalizedStrings.MobileClient_Main.Alert_Title });
  } catch (error) {
    const errorResponse = error as ErrorResponse;
    const isRepeated =
      errorResponse.status === 401
        ? await renewSession()
        : await application.CheckServerErrorForOfflineOption({ ...failure, errorResponse, model: report });
    if (isRepeated) return saveAnswers(report, assignment, IgnoreWarnings);
  }
  return undefined;
}

/**
 * Saves the answers alone: to the web service, or offline into the stored call report. Gives the findings about them;
 * nothing when they are not saved, which the user has been told.
 */
export function saveAnswers(
  report: CallReportModel,
  assignment: Key,
  ignoreWarnings: boolean,
): Promise<ValidationMessage[] | undefined> {
  return connection.isOnline() ? saveOnline(report, assignment, ignoreWarnings) : saveOffline(report, assignment);
}
