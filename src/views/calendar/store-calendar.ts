import { AppModel } from '../../models/app';
import { EventDispatcher } from '../../services/event-dispatcher';
import { callService } from '../../services/web-service';
import { BaseCalendarView, type CalendarOptions } from './calendar-base';
import type { TimeData } from './day-records';
import { type CycleRequest, FetchCycle, type FetchParameters } from './fetch-cycle';

interface StoreCalendarViewOptions extends CalendarOptions {
  storeNo: number;
  storeName: string;
}

/** Everyone's work in one store; raises "dataBound" whenever it is there. */
export class StoreCalendarView extends BaseCalendarView {
  storeNo: number;
  storeName: string;
  readonly #cycle = this.own(new FetchCycle(this, 'StoreCalendar (Populate)'));

  constructor({ storeNo, storeName, ...options }: StoreCalendarViewOptions) {
    super({ ...options, SecurityCheckAssignments: true });
    this.storeNo = storeNo;
    this.storeName = storeName;
    this.on('dateChanging', () => AppModel.set('Store_selectedJobNo', null));
    this.listenTo(EventDispatcher, 'sortAndFilterChanged', (JobNo, SortByID) =>
      AppModel.set({ Store_selectedJobNo: JobNo, Store_selectedSortID: SortByID }),
    );
    this.listenTo(EventDispatcher, 'getJobNoAndSortID', answer =>
      answer(AppModel.get('Store_selectedJobNo'), AppModel.get('Store_selectedSortID')),
    );
  }

  override get emptyText() {
    return this.storeNo > 0 ? super.emptyText : '';
  }

  setStoreNo(storeNo: number, storeName: string) {
    this.storeNo = storeNo;
    this.storeName = storeName;
    if (storeNo > 0) void this.populate();
  }

  async populate(force = false) {
    const store = this.storeNo > 0 ? { StoreNo: this.storeNo } : {};
    await this.#cycle.run(store, force, parameters => this.#request(parameters));
  }

  #request(query: FetchParameters): CycleRequest[] {
    this.sourceScheduledTimes = [];
    this.refreshScheduledCollection();
    if (!query.StoreNo) return [];
    return [
      {
        answer: callService('GET', 'storecalendar/', { query: { ...query } }),
        take: answer => {
          this.sourceScheduledTimes = answer as TimeData[];
        },
        whatHappened: 'An error occurred while fetching store calendar times.',
      },
    ];
  }
}
