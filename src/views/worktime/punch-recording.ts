import type { ConfigType } from 'dayjs';
import { canLocate } from '../../device/location';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { DataRecord } from '../../lib/record';
import type { SJAModel } from '../../models/assignment';
import { type Punch, PunchModel } from '../../models/punch';
import type { SaveReply } from '../../models/save-reply';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PunchPoll } from '../../offline/punch-poll';
import { application } from '../../services/application';
import { FormatOffsetDateTime } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError } from '../../services/server-errors';
import { validate } from '../common/validation-dialog';
import { explainLocation, isRetryWanted } from './location-alerts';
import type { Coordinates } from './location-compliance';
import { type LocationFailure, locatePunch } from './punch-location';

/** The store of the call report, as plain data. */
export interface StoreLocation {
  PK?: number;
  Address?: Coordinates | null;
}

/** What shows an assignment's punches. */
export interface PunchBlock {
  readonly model: SJAModel;
  readonly StoreInfo?: StoreLocation;
  /** The page was left, so nobody is asked about locations any more. */
  readonly stopLocationRetry?: boolean;
  render(): void;
}

interface JustifiedSave {
  TeamNo: number | null;
  ParentTimeNo: number;
  Justifications: object[];
}

function isOptedIn(type: Punch['Type']) {
  const employee = UserModel.get('Employee');
  return type === 'Periodic'
    ? employee.GeoLocCollectionAllowedOnPeriodicAndOptedIn()
    : employee.GeoLocCollectionAllowedOnStartStopAndOptedIn();
}

/** Makes a punch, kept on the device until it is sent; its position is asked for only if the employee has agreed. */
export function makePunch({ model }: PunchBlock, Type: Punch['Type'], time: ConfigType, Cause: Punch['Cause'] = null) {
  const OptedIn = isOptedIn(Type);
  const punch = new PunchModel({
    TimeNo: model.get('PK'),
    Type,
    Cause,
    Location: {
      ClientDateTime: typeof time === 'string' ? time : FormatOffsetDateTime(time),
      OptedIn,
      LocationCompliance: 'Unknown',
    },
    hasValidationError: false,
    isEngaged: false,
  });
  PunchPoll.keep(punch);
  return { punch, mayLocate: OptedIn && canLocate() };
}

/** Makes a punch and records it, with the position when the employee has agreed to it. */
export async function createNewPunch(
  block: PunchBlock,
  type: Punch['Type'],
  time: ConfigType,
  cause: Punch['Cause'] = null,
) {
  const { punch, mayLocate } = makePunch(block, type, time, cause);
  if (!mayLocate) return recordNewPunch(block, punch);
  if (type === 'Stop') showLoadingPrompt();
  const failure = await locatePunch(punch, block.StoreInfo);
  if (type === 'Stop') hideLoadingPrompt();
  return recordNewPunch(block, punch, failure);
}

/** Shows a punch in its assignment and sends it; `failure` says why it has no position of use. */
export async function recordNewPunch(block: PunchBlock, punch: PunchModel, failure?: LocationFailure): Promise<void> {
  PunchPoll.keep(punch);
  block.model.get('Punches').add(punch);
  block.render();
  if (!PunchPoll.isOwn(punch)) return PunchPoll.push(punch.clone()); // another user has logged in meanwhile

  let reply: SaveReply;
  try {
    reply = (await punch.save()) as SaveReply;
  } catch (error) {
    return keepUnsent(block, punch, error as FailedResponse, failure);
  }
  if (reply.SaveSucceeded === false) return dropRefused(block, punch, reply, failure);
  if (connection.isOnline()) PunchPoll.pop(punch);
  else PunchPoll.push(punch.clone());
  if (punch.get('Type') === 'Periodic') return;
  block.render();
  await offerRetry(block, punch, failure);
}

async function dropRefused(
  block: PunchBlock,
  punch: PunchModel,
  { ValidationMessages }: SaveReply,
  failure?: LocationFailure,
) {
  PunchPoll.pop(punch);
  block.model.get('Punches').remove(punch);
  block.render();
  if (!ValidationMessages?.length) {
    await displayServerError({ ...describe(punch), header: LocalizedStrings.MobileClient_Main.Alert_Title });
    return;
  }
  const TeamNo = block.model.get('TeamNo');
  const record = new DataRecord<JustifiedSave>({ TeamNo, ParentTimeNo: punch.get('TimeNo') });
  if (!(await validate(ValidationMessages, { record }))) return;
  punch.set({ IgnoreWarnings: true, Justifications: record.get('Justifications') });
  await recordNewPunch(block, punch, failure);
}

async function keepUnsent(
  block: PunchBlock,
  punch: PunchModel,
  errorResponse: FailedResponse,
  failure?: LocationFailure,
) {
  const isAsked = connection.isOnline() && punch.get('Type') !== 'Periodic';
  PunchPoll.push(punch.clone()); // first of all: whoever has to log in may never come to save
  if (isAsked && errorResponse.status === 401) return application.Authenticator.authenticate();
  const retry = offerRetry(block, punch, failure);
  if (isAsked) {
    const model = application.VUVeruda.currentCallReport;
    await application.CheckServerErrorForOfflineOption({ ...describe(punch), errorResponse, model });
  }
  await retry;
}

const describe = (punch: PunchModel) => ({
  objectName: 'Punch (recordNewPunch - Online)',
  data: `SJA: ${punch.get('TimeNo')}`,
  whatHappened: 'An error occurred while saving Punch.',
});

/** Tells why a punch has no position; when the employee asks for it, it is located again and sent again. */
async function offerRetry(block: PunchBlock, punch: PunchModel, failure?: LocationFailure) {
  if (!failure || block.stopLocationRetry || punch.get('Type') === 'Periodic') return;
  if (!(await isRetryWanted(punch, failure))) return;
  await recordNewPunch(block, punch, await locatePunch(punch, block.StoreInfo, true));
}

/** Explains where a punch was made; null for a time without a punch. */
export async function displayLocationAlerts(block: PunchBlock, punch: PunchModel | null) {
  const { type, value } = punch?.getLocationAlert() ?? {};
  if (punch && type === 'LocationAlert') await offerRetry(block, punch, value as LocationFailure);
  else await explainLocation(punch);
}
