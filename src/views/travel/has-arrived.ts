import { sameKey } from '../../lib/address';
import { minutesOfDay } from '../../models/clock-time';
import type { Travel, TravelModel } from '../../models/travel';
import { FormatSystemDate } from '../../services/format';
import { callService } from '../../services/web-service';

type StoredTravel = Partial<Pick<Travel, 'Type' | 'BeginTime' | 'EndTime'>> &
  Partial<Record<'FromAddress' | 'ToAddress', { PK?: number } | null>>;

/** Whether the web service has a new travel, whose answer may have been lost; false when it cannot be asked. */
export async function hasArrived(travel: TravelModel) {
  const { BeginDate, BeginTime, EndTime, FromAddress, ToAddress, EmployeeNo: employeeno } = travel.attributes;
  const body = { begindatetime: FormatSystemDate(BeginDate), employeeno };
  const times = (await callService('POST', 'rescheduletimecollection/', { body }).catch(() => undefined)) as
    | { Collection?: StoredTravel[] }
    | undefined;
  return Boolean(
    times?.Collection?.some(
      other =>
        other.Type === 'Travel' &&
        minutesOfDay(other.BeginTime) === minutesOfDay(BeginTime) &&
        minutesOfDay(other.EndTime) === minutesOfDay(EndTime) &&
        sameKey(other.FromAddress?.PK, FromAddress?.id) &&
        sameKey(other.ToAddress?.PK, ToAddress?.id),
    ),
  );
}
