/*
 * Fits the shared employee page to overdue work by giving it texts, tab, count and fetch; the base
 * class does the rest.
 */
import type { Query } from '../../lib/address';
import { TimeCollection } from '../../models/time-collection';
import { timeTexts } from '../../nls/localized-strings';
import { EmployeeListPage } from './employee-list';

/** An employee's work whose day has passed. */
export class OverduePage extends EmployeeListPage<TimeCollection> {
  readonly heading = timeTexts().MyCalendar_lblOverDueContent;
  protected readonly place = 'Overdue';
  protected readonly subject = 'overdue';
  protected readonly tab = 'Overdue';
  protected readonly countName = 'OverdueCount';

  protected async fetchList(data: Query, { options }: TimeCollection) {
    // Filling a new list with the shown one's options leaves the shown one unchanged while the
    // request runs.
    const list = new TimeCollection([], options);
    await list.fetchOverdue({ data });
    return list;
  }
}
