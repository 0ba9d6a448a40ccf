/*
 * Fits the shared employee page to work on offer: it gives the texts, the tab and the count, a
 * list view with its own log names, and a fetch of opportunities. Showing, filtering and changing
 * the employee stay with the base class.
 */
import type { Query } from '../../lib/address';
import { OpportunityCollection } from '../../models/opportunity';
import { timeTexts } from '../../nls/localized-strings';
import { WorkList } from '../calendar/work-list';
import { EmployeeListPage } from './employee-list';

class OpportunityList extends WorkList {
  protected override readonly logged = {
    place: 'Opportunities',
    filter: 'FilterJobs',
    clear: 'Delete Opportunity',
  };
}

/** All work that is on offer to one employee. */
export class OpportunitiesPage extends EmployeeListPage<OpportunityCollection> {
  readonly heading = timeTexts().MyCalendar_tabItemOpportunitiesText;
  protected readonly place = 'Opportunities';
  protected readonly subject = 'opportunities';
  protected readonly tab = 'Opportunity';
  protected readonly countName = 'OpportunitiesCount';

  protected override createList() {
    return new OpportunityList(this);
  }

  /**
   * The shown list that the base class passes is not needed: the new collection takes no options
   * from it.
   */
  protected async fetchList(data: Query) {
    const offers = new OpportunityCollection();
    await offers.fetch({ data });
    return offers;
  }
}
