import { html, nothing } from 'lit-html';
import type { AdminTimeModel } from '../../models/admin-time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { DateBinding, durationToHourMinutes, TimeBinding } from '../../services/format';
import { icon } from '../common/icon';
import { pickTime, timeButton } from '../common/time-field';
import type { AdminTimeTableView } from './admin-time-table';

const NAMES = ['BeginDate', 'BeginTime', 'EndTime'] as const;

function columnNames() {
  const { WorkTimeView_BeginTime, WorkTimeView_EndTime } = LocalizedStrings.MobileClient_Views;
  const { AdminTimesControl_hdrDateText } = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  return [AdminTimesControl_hdrDateText, WorkTimeView_BeginTime, WorkTimeView_EndTime];
}

function readOnlyRow(time: AdminTimeModel) {
  const { BeginDate, BeginTime, EndTime } = time.attributes;
  return html`
    <td>${DateBinding.toField(BeginDate)} ${TimeBinding.toField(BeginTime)} - ${TimeBinding.toField(EndTime)}</td>`;
}

function editedRow(table: AdminTimeTableView, time: AdminTimeModel) {
  const disabled = Boolean(time.get('Locked') || table.options.Disabled);
  const labels = columnNames();
  const { Delete } = LocalizedStrings.MobileClient_Literals;
  return html`
    ${NAMES.map((name, index) => {
      const pick = () => void pickTime(time, name);
      return html`<td>${timeButton({ label: labels[index], record: time, name, disabled, pick })}</td>`;
    })}
    <td>
      <button class="plain" aria-label=${Delete} ?disabled=${disabled} @click=${() => table.deleteAdmin(time)}>
        ${icon('remove')}
      </button>
    </td>`;
}

const header = () => html`
  <thead>
    <tr>${columnNames().map(name => html`<th>${name}</th>`)}<td></td></tr>
  </thead>`;

export default (table: AdminTimeTableView) => {
  const { readOnly } = table.options;
  const texts = LocalizedStrings.MobileClient_Views;
  const total = table.duration > 0 ? html` <span>(${durationToHourMinutes(table.duration)})</span>` : nothing;
  return html`
    <details class="card admin-times" open @toggle=${table.adminTimeExpanded}>
      <summary class="row">${texts.AdminTimeView_TableHeader}${total}</summary>
      <table>
        ${readOnly ? nothing : header()}
        <tbody>
          ${table.rows.map(
            time => html`
              <tr class="adminTimeRow_${time.id}" modelid=${time.id}>
                ${readOnly ? readOnlyRow(time) : editedRow(table, time)}
              </tr>`,
          )}
        </tbody>
      </table>
      ${
        readOnly
          ? nothing
          : html`<button class="plain" id="btnAddAdmin" aria-label=${texts.AdminTimeView_AddButton}
              ?disabled=${!table.mayAdd} @click=${table.addAdminTime}>${icon('add')}</button>`
      }
    </details>`;
};
