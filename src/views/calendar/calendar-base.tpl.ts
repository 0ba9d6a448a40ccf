import dayjs, { type Dayjs } from 'dayjs';
import { html, nothing } from 'lit-html';
import { classMap } from 'lit-html/directives/class-map.js';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDate, FormatTime } from '../../services/format';
import { bitmap } from '../common/bitmap';
import { icon } from '../common/icon';
import type { BaseCalendarView } from './calendar-base';
import type { IconStack, iconStacks, TimeData } from './day-records';
import type { ViewName } from './scheduler';
import { timeBlocks } from './time-blocks';
import { notice } from './work-list.tpl';

export interface DayCell extends ReturnType<typeof iconStacks> {
  day: Dayjs;
  records: TimeData[];
  isOutside: boolean;
  isToday: boolean;
  isSelected: boolean;
}

type Steps = -1 | 0 | 1;

/** A text for wide screens and one for narrow ones. */
const fitting = (long: string, short: string) =>
  html`<span class="if-wide">${long}</span><span class="if-narrow">${short}</span>`;

function arrow(calendar: BaseCalendarView, steps: Steps, picture: 'previous' | 'next') {
  const { date, viewName } = calendar.getScheduler();
  const target = date.add(steps, viewName).format(viewName === 'month' ? 'MMMM, YYYY' : 'ddd M/DD');
  return html`
    <button class="plain" aria-label=${target} @click=${() => calendar._navigateSchedulerDate(steps)}>${icon(picture)}</button>`;
}

function viewButton(calendar: BaseCalendarView, viewName: ViewName, text: string) {
  const isShown = calendar.getScheduler().viewName === viewName;
  return html`
    <button aria-pressed=${isShown} @click=${() => calendar._navigateSchedulerView(viewName)}>${text}</button>`;
}

function navigators(calendar: BaseCalendarView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { date } = calendar.getScheduler();
  return html`
    <div class="calendar-nav">
      ${arrow(calendar, -1, 'previous')}
      <button class="plain month-name" @click=${calendar.openDatePicker}>
        ${icon('calendar')}${fitting(date.format('MMMM, YYYY'), date.format('MMM, YYYY'))}
      </button>
      ${arrow(calendar, 1, 'next')}
      <div class="views">
        <button @click=${() => calendar._navigateSchedulerDate(0)}>${texts.Calendar_nav_today}</button>
        <div class="segments">
          ${viewButton(calendar, 'month', texts.Calendar_nav_month)}
          ${viewButton(calendar, 'week', texts.Calendar_nav_week)}
        </div>
      </div>
    </div>`;
}

const columnHead = (day: Dayjs, viewName: ViewName) =>
  html`<span class="weekday">${viewName === 'week' ? day.format('ddd M/DD') : fitting(day.format('dddd'), day.format('ddd'))}</span>`;

const stackClass = ({ kinds, bitmapName }: IconStack) =>
  [...kinds.map(kind => `${kind}IconStack`), `tcc${bitmapName.replace(/[^\w-]/g, '')}`].join(' ');

const picture = (stack: IconStack) => html`<span class=${stackClass(stack)}>${bitmap(stack.bitmapName)}</span>`;

const counted = (stack: IconStack) => html`<span class="stack">${picture(stack)}<small>(${stack.count})</small></span>`;

function dayCell(calendar: BaseCalendarView, cell: DayCell, dayNames: Intl.DateTimeFormat) {
  const { day, unavailability, stacks, isOutside, isToday, isSelected } = cell;
  const count = stacks.reduce((sum, stack) => sum + stack.count, 0);
  return html`
    <button
      class=${classMap({ day: true, outside: isOutside, today: isToday })}
      aria-label=${`${dayNames.format(day.toDate())} (${count})`}
      aria-pressed=${isSelected}
      @click=${(event: Event) => calendar.schedulerSlotClicked(event, day)}
    >
      <span class="day-head">
        ${calendar.getScheduler().viewName === 'month' ? html`<b>${day.date()}</b>` : nothing}
        ${unavailability.count ? picture(unavailability) : nothing}
      </span>
      <span class="stacks">${stacks.map(counted)}</span>
    </button>`;
}

const timeColumn = ({ records }: DayCell) => html`
  <div class="time-column">
    ${timeBlocks(records).map(
      ({ record, spacePx }) => html`
        <div
          style=${`margin-top: ${spacePx}px`}
          data-pk=${record.PK ?? nothing}
          data-begindate=${FormatDate(record.BeginDate)}
        >${bitmap(record.BitmapName)} ${FormatTime(record.BeginTime)} - ${FormatTime(record.EndTime)}</div>`,
    )}
  </div>`;

export default (calendar: BaseCalendarView, cells: DayCell[]) => {
  const { viewName } = calendar.getScheduler();
  const { weekViewTimeList: dayList } = calendar;
  const dayNames = new Intl.DateTimeFormat(dayjs.locale(), { weekday: 'long', month: 'long', day: 'numeric' });
  return html`
    <section class="card">
      ${navigators(calendar)}
      <div class=${`days ${viewName}`}>
        ${cells.slice(0, 7).map(({ day }) => columnHead(day, viewName))}
        ${cells.map(cell => dayCell(calendar, cell, dayNames))}
        ${viewName === 'week' && !dayList ? cells.map(timeColumn) : nothing}
      </div>
    </section>
    ${viewName === 'week' && dayList ? calendar.dayArea() : notice(calendar.failureText)}`;
};
