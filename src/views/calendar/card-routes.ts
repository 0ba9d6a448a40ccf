import { path } from '../../lib/address';
import type { AdminTimeModel } from '../../models/admin-time';
import type { SJAModel } from '../../models/assignment';
import type { TimeOffModel } from '../../models/time-off';
import type { TravelModel } from '../../models/travel';
import { application } from '../../services/application';
import { MinDateText } from '../../services/format';

export const navigate = (fragment: string) => application.VUVeruda.navigate(fragment, { trigger: true });

export const callReportRoute = (sja: SJAModel) => path`#callreport/${sja.get('StoreJobNo')}/${sja.id}`;

export const travelRoute = (travel: TravelModel) =>
  path`#travel?travelno=${travel.id}&assignmentid=${travel.get('ParentTimeNo') ?? 0}`;

export const timeOffRoute = (timeOff: TimeOffModel) => path`#timeoff/${timeOff.get('BlackOut')?.id}/${MinDateText}`;

/** Admin times are edited together, on the assignment that owns them. */
export const adminTimeRoute = (time: AdminTimeModel | SJAModel) =>
  path`#admintime/${time.attributes.ParentTimeNo || time.id}`;
