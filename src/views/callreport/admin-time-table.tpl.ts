import { html } from 'lit-html';
import type { AdminTimeModel } from '../../models/admin-time';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { DateBinding, TimeBinding } from '../../services/format';
import { type TimeColumns, timeCells, timeTable } from '../common/time-table';
import type { AdminTimeTableView } from './admin-time-table';

function columnsOf(): TimeColumns {
  const { WorkTimeView_BeginTime, WorkTimeView_EndTime } = LocalizedStrings.MobileClient_Views;
  const { AdminTimesControl_hdrDateText } = timeTexts();
  return [
    ['BeginDate', AdminTimesControl_hdrDateText],
    ['BeginTime', WorkTimeView_BeginTime],
    ['EndTime', WorkTimeView_EndTime],
  ];
}

function readOnlyRow(time: AdminTimeModel) {
  const { BeginDate, BeginTime, EndTime } = time.attributes;
  return html`
    <td>${DateBinding.toField(BeginDate)} ${TimeBinding.toField(BeginTime)} - ${TimeBinding.toField(EndTime)}</td>`;
}

export default (table: AdminTimeTableView) => {
  const { readOnly, Disabled } = table.options;
  const columns = columnsOf();
  const editedRow = (record: AdminTimeModel) =>
    timeCells({
      record,
      columns,
      disabled: Boolean(record.get('Locked') || Disabled),
      remove: () => table.deleteAdmin(record),
    });
  return timeTable({
    title: LocalizedStrings.MobileClient_Views.AdminTimeView_TableHeader,
    minutes: table.duration,
    isOpen: true,
    toggled: table.adminTimeExpanded,
    rows: table.rows.map(
      time => html`
        <tr class="adminTimeRow_${time.id}" modelid=${time.id}>
          ${readOnly ? readOnlyRow(time) : editedRow(time)}
        </tr>`,
    ),
    edited: readOnly ? undefined : { columns, id: 'btnAddAdmin', mayAdd: table.mayAdd, add: table.addAdminTime },
  });
};
