import { html, nothing } from 'lit-html';
import { View } from '../../lib/view';
import { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { AskOptions } from '../../services/ask';
import { FormatDate } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import type { ActionConfig } from '../calendar/context-menu-entries';
import { ContextMenuTimeList } from '../calendar/time-list';

interface DayRequest extends AskOptions {
  begindatetime: string;
  employeeno?: number | null;
}

/** Other changes there would meet the one that is being made on the page. */
export const NO_CHANGES: ActionConfig = {
  AllowEdit: false,
  AllowReschedule: false,
  AllowSkipRequest: false,
  AllowReassign: false,
};

/** What an employee does on the day that is being planned; the heading names the day that is listed. */
export class DayScheduleView extends View {
  readonly timeListView: ContextMenuTimeList;
  readonly #request = this.own(new LatestRequest());

  constructor(
    private day?: string | null,
    config = NO_CHANGES,
  ) {
    super();
    this.timeListView = this.own(new ContextMenuTimeList({ AllowIconClick: false, config }));
  }

  render() {
    const texts = timeTexts();
    const { ActivityCurrentSchedule } = LocalizedStrings.MobileClient_Literals;
    const day = this.#request.isRunning ? texts.dlg_Reschedule_lblActivityRetrievingText : FormatDate(this.day || null);
    const { timeListView } = this;
    this.draw(html`
      ${day ? html`<h2 aria-live="polite">${ActivityCurrentSchedule}${day}</h2>` : nothing}
      ${timeListView.timeListItemViews.length ? timeListView.el : nothing}`);
  }

  /** An answer that is still on its way is for another day, and no longer wanted. */
  keep() {
    this.#request.remove();
    this.render();
  }

  async fetch({ begindatetime, employeeno, ...options }: DayRequest) {
    const body = { begindatetime, employeeno };
    const answer = this.#request.ask(() => callService('POST', 'rescheduletimecollection/', { body }), options);
    this.render();
    const times = await answer;
    if (times) this.list(new TimeCollection(times as { Collection: object[] }), begindatetime, employeeno);
    this.render();
  }

  list(times: TimeCollection, day: string, employeeno?: number | null) {
    this.timeListView.options.EmployeeNo = employeeno;
    this.timeListView.setCollection(times);
    this.timeListView.render();
    this.day = day;
  }

  /** No day is planned any more. */
  clear() {
    this.list(new TimeCollection(), '');
    this.keep();
  }
}
