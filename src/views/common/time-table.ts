import { html, nothing, type TemplateResult } from 'lit-html';
import type { AnyRecord } from '../../lib/record';
import { LocalizedStrings } from '../../nls/localized-strings';
import { durationToHourMinutes } from '../../services/format';
import { icon } from './icon';
import { pickTime, type TimeName, timeButton } from './time-field';
import './time-table.css';

/** The times that a row offers, with their names. */
export type TimeColumns = readonly (readonly [name: TimeName, label: string])[];

interface TimeRow {
  record: AnyRecord;
  columns: TimeColumns;
  disabled: boolean;
  remove(): void;
}

export const timeCells = ({ record, columns, disabled, remove }: TimeRow) => html`
  ${columns.map(([name, label]) => {
    const pick = () => void pickTime(record, name, label);
    return html`<td>${timeButton({ label, record, name, disabled, pick })}</td>`;
  })}
  <td>
    <button
      class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Delete} ?disabled=${disabled} @click=${remove}
    >${icon('remove')}</button>
  </td>`;

interface TimeTable {
  title: string;
  /** Beside the title, unless there are none. */
  minutes: number;
  isOpen: boolean;
  toggled(event: Event): void;
  rows: TemplateResult[];
  /** None for a table that is only read. */
  edited?: { columns: TimeColumns; id: string; mayAdd: boolean; add(): void };
}

const header = (columns: TimeColumns) => html`
  <thead>
    <tr>${columns.map(([name, label]) => html`<th class=${name}>${label}</th>`)}<td></td></tr>
  </thead>`;

/** A section that opens and closes, with times that can be added and removed. */
export const timeTable = ({ title, minutes, isOpen, toggled, rows, edited }: TimeTable) => html`
  <details class="card time-table" ?open=${isOpen} @toggle=${toggled}>
    <summary class="row">${title}${minutes > 0 ? html` <span>(${durationToHourMinutes(minutes)})</span>` : nothing}${icon('next')}</summary>
    <table>
      ${edited ? header(edited.columns) : nothing}
      <tbody>${rows}</tbody>
    </table>
    ${
      edited
        ? html`<button
            class="plain" id=${edited.id} aria-label=${LocalizedStrings.MobileClient_Views.AdminTimeView_AddButton}
            ?disabled=${!edited.mayAdd} @click=${edited.add}
          >${icon('add')}</button>`
        : nothing
    }
  </details>`;
