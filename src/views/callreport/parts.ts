import { sameKey } from '../../lib/address';
import type { Json } from '../../lib/plain';
import type { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import type { CallReportModel } from '../../models/callreport';
import { withoutAnswers } from '../../models/survey';

/** What each page may change of an assignment. Whoever saves leaves the rest as it was loaded, or is stored. */
const PARTS = {
  visit: [
    ...(['BeginDate', 'BeginTime', 'EndTime', 'BreakTimes', 'BreakDuration', 'IsDirty', 'IsBreakTimesDirty'] as const),
    ...(['WorkBeginTimePunch', 'WorkEndTimePunch', 'Justifications'] as const),
  ],
  adminTimes: ['AdminTimes', 'IsAdminTimesDirty', 'Justifications'],
  receipts: ['CardTransactions'],
  workOrder: ['Assy_Amount', 'Justifications'],
  findings: ['Justifications'],
} as const satisfies Record<string, readonly (keyof StoreJobAssignment)[]>;

export type Part = keyof typeof PARTS;

export interface AssignmentPage {
  readonly model: CallReportModel;
  readonly sja: SJAModel;
}

export function partOf(sja: SJAModel, part: Part): Json {
  const edited = sja.toJSON();
  return Object.fromEntries(PARTS[part].map(name => [name, edited[name]]));
}

/**
 * The call report as it is sent with one part of the work: all else is as it was loaded. Answers stay out, those to extra
 * tasks too, since the visit may have been worked elsewhere meanwhile.
 */
export function withPart({ model, sja }: AssignmentPage, part: Part, marks: Json = {}): Json {
  const { Survey, ...report } = model.withoutEdits();
  const own = { ...partOf(sja, part), IsBeingSaved: true, ...marks };
  const take = (each: Json) => (sameKey(each.PK, sja.id) ? { ...each, ...own } : each);
  const Assignments = (report.Assignments as Json[]).map(take);
  return {
    ...report,
    ...(Survey ? { Survey: withoutAnswers(Survey as Json) } : {}),
    IncrementalCallReportSurveysToSave: [],
    Assignments,
  };
}
