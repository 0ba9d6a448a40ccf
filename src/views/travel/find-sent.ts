import { sameKey } from '../../lib/address';
import type { Json } from '../../lib/plain';
import { isSameDay, minutesOfDay } from '../../models/clock-time';
import type { Travel } from '../../models/travel';
import { FormatSystemDate } from '../../services/format';
import { callService } from '../../services/web-service';

type StoredTravel = Partial<Pick<Travel, 'PK' | 'Type' | 'BeginDate' | 'BeginTime' | 'EndTime' | 'EmployeeNo'>> &
  Partial<Record<'FromAddress' | 'ToAddress', { PK?: number } | null>>;

/** The key that a new travel got, if it has reached the web service though no answer came back. */
export async function findSent(travel: Json) {
  const { PK, BeginDate, BeginTime, EndTime, FromAddress, ToAddress, EmployeeNo: employeeno } = travel as StoredTravel;
  if (PK) return PK;
  const body = { begindatetime: FormatSystemDate(BeginDate), employeeno };
  const times = (await callService('POST', 'rescheduletimecollection/', { body })) as { Collection?: StoredTravel[] };
  const stored = times.Collection?.find(
    other =>
      other.Type === 'Travel' &&
      isSameDay(other.BeginDate, BeginDate) && // the day's times begin with those of the night before
      minutesOfDay(other.BeginTime) === minutesOfDay(BeginTime) &&
      minutesOfDay(other.EndTime) === minutesOfDay(EndTime) &&
      sameKey(other.FromAddress?.PK, FromAddress?.PK) &&
      sameKey(other.ToAddress?.PK, ToAddress?.PK),
  );
  return stored?.PK;
}
