import { path } from '../../lib/address';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { FormatSystemDate } from '../../services/format';
import { type LoadFailure, load } from '../../services/load';
import { callService } from '../../services/web-service';

export interface CommuteOverrideReason {
  PK: number;
  Description: string;
  Active: boolean;
}

interface TravelOptions {
  /** The assignment that the travel belongs to. */
  sjaid?: string;
  /** None or 0 for a new travel. */
  travid?: string;
  begindate?: string;
  employeeno?: string;
  /** The user may not enter such a travel. */
  failCallBack(): void;
}

/** A login empties the list of reasons that all pages share, so a page that is being edited has its own. */
export interface TravelData {
  sja?: SJAModel;
  reasons?: readonly CommuteOverrideReason[];
}

/** What was last loaded beside each travel. */
const loadedData = new WeakMap<TravelModel, TravelData>();

const isNew = ({ travid }: TravelOptions) => Number(travid || 0) === 0;
const hasAssignment = ({ sjaid }: TravelOptions) => Number(sjaid) > 0;

/** A setting that is missing forbids nothing. */
function isAllowed(options: TravelOptions) {
  const setting = hasAssignment(options) ? 'Allow_Travel_With_Assignment' : 'Allow_Travel_Without_Assignment';
  return !isNew(options) || AppModel.featureNumber(setting) !== 0;
}

async function checkAuthority(employeeno: string) {
  const answer = await load(() => callService('GET', path`checkemployee/${employeeno}`), {
    objectName: 'Check Authority Employee',
    data: `Employee: ${employeeno}`,
    whatHappened: 'An error occurred while checking authority over employee.',
  });
  return answer as { HasAuthority: boolean } | undefined;
}

const failureOf = ({ sjaid = '' }: TravelOptions, objectName: string, whatHappened: string): LoadFailure => ({
  objectName,
  data: `SJA: ${sjaid}`,
  whatHappened,
});

async function getModelData(options: TravelOptions) {
  const model = new TravelModel({ PK: Number(options.travid || 0) });
  const failure = failureOf(options, 'Travel (getModelData)', 'An error occurred while fetching data for AddTravel');
  if (!(await load(() => model.fetch(), failure))) return undefined;
  if (isNew(options)) begin(model, options);
  return model;
}

/** Unless told otherwise, a new travel is today's, and of the employee whose calendar is shown. */
export function begin(travel: TravelModel, { employeeno, begindate }: Partial<TravelOptions> = {}) {
  const EmployeeNo = Number(employeeno) || AppModel.get('calendarEmployeeNo') || Number(UserModel.ownEmployee().id);
  const BeginDate = FormatSystemDate(begindate || undefined) || FormatSystemDate(); // a link may hold anything
  travel.set({ PK: 0, EmployeeNo, BeginDate }, { received: true });
}

async function loadReasons(options: TravelOptions, stays: boolean) {
  const known = AppModel.get('CommuteOverrideReasons') as CommuteOverrideReason[] | null;
  if (known) return known;
  const whatHappened = 'An error occurred while fetching Commute Override List.';
  const failure = failureOf(options, 'Commute Override Reason List (getViewData)', whatHappened);
  const request = () => callService('GET', 'commuteoverridereasons/', { cache: false });
  const answer = (await load(request, { ...failure, stays })) as { Collection: CommuteOverrideReason[] } | undefined;
  if (answer) AppModel.set('CommuteOverrideReasons', answer.Collection);
  return answer?.Collection;
}

async function loadAssignment(options: TravelOptions, stays: boolean): Promise<TravelData | undefined> {
  const { sjaid, travid } = options;
  if (hasAssignment(options)) {
    const sja = new SJAModel({ PK: Number(sjaid) });
    const whatHappened = 'An error occurred while fetching Assignment.';
    const failure = failureOf(options, 'Assignment (getViewData)', whatHappened);
    return (await load(() => sja.fetch(), { ...failure, stays })) ? { sja } : undefined;
  }
  if (!(Number(travid) > 0)) return {};
  const sja = new SJAModel();
  const failure = failureOf(options, 'Travel (getViewData)', 'An error occurred while fetching data for AddTravel');
  const answer = await load(() => sja.fetchByTravel(Number(travid)), { ...failure, stays });
  if (!answer) return undefined;
  return Number(sja.id) > 0 ? { sja } : {};
}

async function loadViewData(options: TravelOptions, stays = false) {
  const reasons = await loadReasons(options, stays);
  const data = reasons && (await loadAssignment(options, stays));
  return data && { ...data, reasons };
}

/** For a travel that is being edited: a failure is told, but never in the way back to it. */
export async function getViewData(options: TravelOptions, model: TravelModel): Promise<TravelData | undefined> {
  return (await loadViewData(options, true)) ?? loadedData.get(model) ?? {};
}

/** A new travel for an assignment takes place on its day. */
function join(travel: TravelModel, assignment: SJAModel) {
  const { PK, BeginDate, JobNo, EmployeeNo } = assignment.attributes;
  travel.set(
    {
      ParentTimeNo: PK,
      JobNo,
      ...(BeginDate && { BeginDate }),
      ...(EmployeeNo && { EmployeeNo }),
    },
    { received: true },
  );
}

/** Loads a travel, or prepares a new one, if the user may enter it. */
export async function getLoadData(options: TravelOptions) {
  UserModel.ownEmployee();
  const { employeeno = '', failCallBack } = options;
  if (!isAllowed(options)) return void failCallBack();
  if (Number(employeeno) > 0) {
    const answer = await checkAuthority(employeeno);
    if (!answer) return undefined;
    if (!answer.HasAuthority) return void failCallBack();
  }
  const model = await getModelData(options);
  const data = model && (await loadViewData(options));
  if (!model || !data) return undefined;
  if (isNew(options) && Number(data.sja?.id) > 0) join(model, data.sja as SJAModel);
  loadedData.set(model, data);
  return { model, data };
}
