import { html, nothing } from 'lit-html';
import type { AnyRecord } from '../../lib/record';
import { LocalizedStrings } from '../../nls/localized-strings';
import { DateBinding, FormatDate, FormatTime, TimeBinding } from '../../services/format';
import { showDatePicker, showTimePicker } from '../../services/pickers';
import { icon } from './icon';
import './time-field.css';

export type TimeName = 'BeginDate' | 'BeginTime' | 'EndTime';

const bindingOf = (name: TimeName) => (name === 'BeginDate' ? DateBinding : TimeBinding);

/** Asks for a new date or time, from the present one; true once the record has it. */
export async function pickTime(record: AnyRecord, name: TimeName) {
  const { toField, toRecord } = bindingOf(name);
  const shown = toField(record.get(name));
  const choice = name === 'BeginDate' ? await showDatePicker(shown) : await showTimePicker(shown);
  if (!choice) return false;
  record.set(name, toRecord(name === 'BeginDate' ? FormatDate(choice) : FormatTime(choice)));
  return true;
}

interface TimeButton {
  label: string;
  record: AnyRecord;
  name: TimeName;
  disabled?: boolean;
  pick(): void;
}

/** A date or time of a record, which a tap changes. */
export function timeButton({ label, record, name, disabled, pick }: TimeButton) {
  const value = bindingOf(name).toField(record.get(name));
  const picture = icon(name === 'BeginDate' ? 'calendar' : 'clock');
  return html`
    <button class="time-button" aria-label="${label} ${value}" ?disabled=${disabled} @click=${pick}>
      ${value || picture}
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
