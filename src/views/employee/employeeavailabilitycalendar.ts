import dayjs from 'dayjs';
import { clock } from '../../lib/clock';
import { withBreaks } from '../../lib/markup';
import { AppModel } from '../../models/app';
import {
  DAYS_A_WEEK,
  erase,
  mark,
  readPeriods,
  type Span,
  type WorkSchedule,
  writePeriods,
} from '../../models/work-schedule';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { DialogOptions } from '../../services/dialog';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { EditorDialog } from '../common/editor-dialog';
import './employeeavailabilitycalendar.css';
import template from './employeeavailabilitycalendar.tpl';
import { type Area, areaBetween, type Cell, nextScale, shownHours, slotsOf, type Timescale } from './week-grid';

interface AvailabilityCalendarOptions extends DialogOptions {
  availabilityType: 'Current' | 'Future';
  availabilitySchedule: WorkSchedule;
}

/** An hour any lower could not hold its label. */
const MIN_HOUR_PX = 14;

const titleOf = (BeginDate: string) =>
  format(LocalizedStrings.MobileClient_Views.EmployeeAvailabilityCalendarView_lblAvailabilityStarting, BeginDate);

/** Marks on a week when an employee cannot work; `finished` gives the edited schedule after OK. */
export class EmployeeAvailabilityCalendarDialog extends EditorDialog {
  readonly id = 'pupEmployeeAvailabilityCalendarDialog';
  override minWidth = 280;
  override maxWidth = undefined;
  readonly firstDayOfWeek = AppModel.featureNumber('First_Day_Of_Week', 1) - 1;
  readonly schedulerStartDate = dayjs(clock.now())
    .startOf('day')
    .subtract((clock.now().getDay() - this.firstDayOfWeek + DAYS_A_WEEK) % DAYS_A_WEEK, 'day');
  timescale: Timescale = 60;
  /** Touches mark; else they erase. */
  isSelectable = true;
  hours = shownHours(0);
  periods: Span[];
  #touched?: Cell;
  #reached?: Cell;

  constructor(private readonly options: AvailabilityCalendarOptions) {
    super(options);
    this.periods = readPeriods(options.availabilitySchedule, this.firstDayOfWeek);
  }

  get title() {
    const { availabilityType, availabilitySchedule } = this.options;
    if (availabilityType === 'Current')
      return LocalizedStrings.MobileClient_Views.EmployeeAvailabilityView_lblAvailability;
    const { BeginDate } = availabilitySchedule;
    return titleOf(BeginDate ? dayjs(BeginDate).format('MM/DD/YYYY') : '');
  }

  render() {
    this.update();
    const observer = new ResizeObserver(() => this.resizeScheduler());
    observer.observe(this.el);
    this.own({ remove: () => observer.disconnect() });
  }

  update() {
    this.draw(template(this));
  }

  /** Leaves out hours where the window is too low for all of them. */
  resizeScheduler() {
    const week = this.el.querySelector<HTMLElement>('.week');
    const days = this.el.querySelector<HTMLElement>('.day-name');
    if (!week || !days || !this.isOpen) return;
    const others = this.el.offsetHeight - week.offsetHeight + days.offsetHeight;
    const hours = shownHours(others + shownHours(0).length * MIN_HOUR_PX - window.innerHeight);
    if (hours.length === this.hours.length) return;
    this.hours = hours;
    this.update();
  }

  toggleDrawMode() {
    this.isSelectable = !this.isSelectable;
    this.update();
  }

  setTimescale() {
    this.timescale = nextScale[this.timescale];
    this.update();
  }

  /** What the finger has gone over so far. */
  get selection(): Area | undefined {
    return this.#touched && this.#reached && areaBetween(this.#touched, this.#reached, this.timescale);
  }

  slotSelectStart(event: PointerEvent) {
    const cell = cellOf(event.target as Element);
    if (!cell || this.#touched || event.button !== 0) return;
    event.preventDefault();
    (event.currentTarget as Element).setPointerCapture(event.pointerId); // it may leave the grid, and end elsewhere
    this.#touched = cell;
    this.#reached = cell;
    this.update();
  }

  slotHover({ clientX, clientY }: PointerEvent) {
    if (!this.#touched) return;
    this.#reached = this.#cellNear(clientX, clientY) ?? this.#reached;
    this.update();
  }

  /** The cell at a point, or else the nearest at the edge of the grid. */
  #cellNear(x: number, y: number) {
    const cells = this.el.querySelectorAll('.quarter');
    const first = cells[0].getBoundingClientRect();
    const last = cells[cells.length - 1].getBoundingClientRect();
    const within = (value: number, from: number, to: number) => Math.min(Math.max(value, from + 1), to - 1);
    const element = document.elementFromPoint(within(x, first.left, last.right), within(y, first.top, last.bottom));
    return element && cellOf(element);
  }

  slotSelectEnd() {
    const { selection } = this;
    if (!selection) return;
    const apply = this.isSelectable ? mark : erase;
    for (const slot of slotsOf(selection, this.timescale)) this.periods = apply(this.periods, slot);
    this.isChanged = true;
    this.slotSelectCancel();
  }

  slotSelectCancel() {
    this.#touched = undefined;
    this.#reached = undefined;
    this.update();
  }

  explain() {
    const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
    const header = this.options.availabilityType === 'Current' ? this.title : titleOf('');
    void MessageBox.tell(header, withBreaks(texts.Style_ToolTipHelp_EmployeeSchedule_Text), {
      parentPopup: this,
      ShowParentAfterOk: true,
    });
  }

  accept() {
    const { availabilitySchedule } = this.options;
    const BlackOuts = writePeriods(this.periods, availabilitySchedule.BlackOuts, this.schedulerStartDate);
    this.dialogResult = { ...availabilitySchedule, BlackOuts };
    this.close();
  }

  giveUp() {
    this.close();
  }
}

function cellOf(element: Element): Cell | undefined {
  const { day, minute } = (element as HTMLElement).dataset;
  return day === undefined ? undefined : { day: Number(day), minute: Number(minute) };
}
