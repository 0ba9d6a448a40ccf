import dayjs from 'dayjs';
import { html } from 'lit-html';
import { DAYS_A_WEEK } from '../../models/work-schedule';
import { LocalizedStrings } from '../../nls/localized-strings';
import { formatNumber } from '../../services/format';
import { icon } from '../common/icon';
import type { EmployeeAvailabilityCalendarDialog } from './employeeavailabilitycalendar';
import { type Cell, isUnavailable, isWithin, QUARTER_MINUTES } from './week-grid';

const DAYS = Array.from({ length: DAYS_A_WEEK }, (_, day) => day);
const QUARTERS = [0, 1, 2, 3];
/** No clock changes on it. */
const NEW_YEAR = dayjs('2000-01-01');

function quarter(dialog: EmployeeAvailabilityCalendarDialog, cell: Cell) {
  const { selection, timescale } = dialog;
  const marks = [
    'quarter',
    isUnavailable(cell, dialog.periods) && 'slot-selected',
    selection && isWithin(cell, selection) && 'touched',
    (cell.minute + QUARTER_MINUTES) % timescale === 0 && 'slot-end',
  ];
  return html`<span class=${marks.filter(Boolean).join(' ')} data-day=${cell.day} data-minute=${cell.minute}></span>`;
}

const hour = (dialog: EmployeeAvailabilityCalendarDialog, number: number) => html`
  <span class="hour">${NEW_YEAR.hour(number).format('h A')}</span>
  ${QUARTERS.map(part => DAYS.map(day => quarter(dialog, { day, minute: number * 60 + part * QUARTER_MINUTES })))}`;

export default (dialog: EmployeeAvailabilityCalendarDialog) => {
  const { OK, Cancel, Unavailable } = LocalizedStrings.MobileClient_Literals;
  const minutes = formatNumber(dialog.timescale, { style: 'unit', unit: 'minute', unitDisplay: 'short' });
  return html`
    <header>
      <button class="plain" @click=${dialog.setTimescale}>${minutes}</button>
      <h1 tabindex="-1">${dialog.title}</h1>
      <button class="plain" aria-label=${dialog.title} @click=${dialog.explain}>${icon('help')}</button>
    </header>
    <div
      class="week"
      style="--hours: ${dialog.hours.length}"
      @pointerdown=${dialog.slotSelectStart}
      @pointermove=${dialog.slotHover}
      @pointerup=${dialog.slotSelectEnd}
      @pointercancel=${dialog.slotSelectCancel}
    >
      <button class="draw-mode" aria-label=${Unavailable} aria-pressed=${dialog.isSelectable} @click=${dialog.toggleDrawMode}></button>
      ${DAYS.map(day => html`<strong class="day-name">${dialog.schedulerStartDate.add(day, 'day').format('ddd')}</strong>`)}
      ${dialog.hours.map(number => hour(dialog, number))}
    </div>
    <div class="buttons side-by-side">
      <button class="main" @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.giveUp}>${Cancel}</button>
    </div>`;
};
