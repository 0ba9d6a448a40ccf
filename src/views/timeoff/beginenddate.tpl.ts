import { html, nothing } from 'lit-html';
import { bind } from '../../lib/bind';
import { timeTexts } from '../../nls/localized-strings';
import { pickTime, type TimeName, timeField, timeText } from '../common/time-field';
import type { BeginEndDateView } from './beginenddate';

function time({ model: record, isReadOnly }: BeginEndDateView, name: TimeName, label: string) {
  if (isReadOnly) return timeText({ label, record, name });
  const pick = () => pickTime(record, name, label);
  return timeField({ label, record, name, pick, clear: () => record.set(name, '') });
}

const weekday = ({ model, isReadOnly, days }: BeginEndDateView, name: 'BeginDay' | 'EndDay', label: string) => html`
  <label class="field">
    ${label}
    <select ?disabled=${isReadOnly} ${bind(model, name)}>
      <option value=""></option>
      ${days.map(({ DayNo, Description }) => html`<option value=${DayNo}>${Description}</option>`)}
    </select>
  </label>`;

const box = (label: string, isChecked: boolean, disabled: boolean, change: (event: Event) => void) => html`
  <label class="check">
    <input type="checkbox" .checked=${isChecked} ?disabled=${disabled} @change=${change}>${label}
  </label>`;

export default (view: BeginEndDateView) => {
  const texts = timeTexts();
  const { isReadOnly, allDayChanged, recurringChanged } = view;
  const { isAllDay, isRecurring } = view.boxes;
  const pair = isReadOnly ? 'form' : 'columns';
  return html`
    <div class=${pair} ?hidden=${isRecurring}>
      ${time(view, 'BeginDate', texts.dlg_BlackOut_lblStartDateContent)}
      ${time(view, 'EndDate', texts.dlg_BlackOut_lblEndDateContent)}
    </div>
    <div class=${pair} ?hidden=${isAllDay}>
      ${time(view, 'BeginTime', texts.dlg_BlackOut_lblStartTimeContent)}
      ${time(view, 'EndTime', texts.dlg_BlackOut_lblEndTimeContent)}
    </div>
    <div class="columns" ?hidden=${!isRecurring}>
      ${weekday(view, 'BeginDay', texts.dlg_BlackOut_lblStartDayContent)}
      ${weekday(view, 'EndDay', texts.dlg_BlackOut_lblEndDayContent)}
    </div>
    <div class="columns">
      ${box(texts.dlg_BlackOut_chkAllDayContent, isAllDay, isReadOnly, allDayChanged)}
      ${
        isRecurring === undefined
          ? nothing
          : box(texts.dlg_BlackOut_chkRecurringContent, isRecurring, isReadOnly, recurringChanged)
      }
    </div>`;
};
