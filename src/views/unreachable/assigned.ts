/*
 * Lists an employee's work without a day, on top of a base page that does the drawing and supplies
 * the query; this class adds the texts, the request and the button for new tasks.
 */
import type { Query } from '../../lib/address';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import { TimeCollection } from '../../models/time-collection';
import { timeTexts } from '../../nls/localized-strings';
import { addNewTask, mayAddTask } from '../calendar/add-task';
import { firstDate } from '../calendar/scheduler';
import { EmployeeListPage } from './employee-list';

/** An employee's work that has no day yet. */
export class AssignedPage extends EmployeeListPage<TimeCollection> {
  readonly heading = timeTexts().MyCalendar_tabItemUnScheduledText;
  protected readonly place = 'My Assignments';
  protected readonly subject = 'My Assignments';
  protected readonly tab = 'Unscheduled';
  protected readonly countName = 'UnscheduledCount';

  override render() {
    // Set before the base class draws, so that the list already knows whether to offer the button.
    this.list.isAddOffered = mayAddTask();
    super.render();
  }

  protected async fetchList(data: Query, { options }: TimeCollection) {
    // Fills a fresh collection with the same options, so the list on display stays untouched if
    // the request fails.
    const list = new TimeCollection([], options);
    await list.fetchUnscheduled({ data });
    return list;
  }

  btnAddNewTask_click() {
    addNewTask(firstDate(AppModel.get('calendarDisplayDate'), clock.now()), '#travel');
  }
}
