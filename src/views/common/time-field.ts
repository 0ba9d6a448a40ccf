import { html, nothing } from 'lit-html';
import type { AnyRecord } from '../../lib/record';
import { LocalizedStrings, textOf } from '../../nls/localized-strings';
import { DateBinding, FormatDate, FormatTime, TimeBinding } from '../../services/format';
import { showDatePicker, showTimePicker } from '../../services/pickers';
import { icon } from './icon';
import './time-field.css';

export type TimeName = 'BeginDate' | 'EndDate' | 'BeginTime' | 'EndTime';
/** What an attribute holds is told by its name. */
type AnyName = `${string}Date` | `${string}Time`;

const isDate = (name: AnyName) => name.endsWith('Date');
const bindingOf = (name: AnyName) => (isDate(name) ? DateBinding : TimeBinding);
const pictureOf = (name: AnyName) => icon(isDate(name) ? 'calendar' : 'clock');

/** Asks for a new date or time, from the present one; true once the record has it. Most fields share their labels. */
export async function pickTime(
  record: AnyRecord,
  name: AnyName,
  label = textOf('MobileClient_Views', `WorkTimeView_${name}`),
) {
  const { toField, toRecord } = bindingOf(name);
  const shown = toField(record.get(name));
  const choice = isDate(name) ? await showDatePicker(shown, 0, label) : await showTimePicker(shown, label);
  if (!choice) return false;
  record.set(name, toRecord(isDate(name) ? FormatDate(choice) : FormatTime(choice)));
  return true;
}

interface TimeButton {
  label: string;
  record: AnyRecord;
  name: AnyName;
  disabled?: boolean;
  pick(): void;
}

/** A date or time of a record, which a tap changes. */
export function timeButton({ label, record, name, disabled, pick }: TimeButton) {
  const value = bindingOf(name).toField(record.get(name));
  return html`
    <button class="time-button" aria-label="${label} ${value}" ?disabled=${disabled} @click=${pick}>
      ${value || pictureOf(name)}
    </button>`;
}

interface TimeField extends TimeButton {
  /** None where the value cannot be emptied. */
  clear?: () => void;
}

/** The same with its name above and a way to empty it. */
export function timeField({ clear, ...field }: TimeField) {
  const { Clear } = LocalizedStrings.MobileClient_Literals;
  const { label, record, name, disabled } = field;
  return html`
    <div class="field time-field">
      <span aria-hidden="true">${label}</span>
      ${timeButton(field)}
      ${
        clear && record.get(name)
          ? html`<button class="plain clear" ?disabled=${disabled} aria-label="${Clear} ${label}" @click=${clear}>${icon('cross')}</button>`
          : nothing
      }
    </div>`;
}

/** The same where nobody may change it. */
export function timeText({ label, record, name }: Pick<TimeField, 'label' | 'record' | 'name'>) {
  const value = bindingOf(name).toField(record.get(name));
  return html`<p class="time-text">${pictureOf(name)}<span class="soft">${label}</span> ${value}</p>`;
}
