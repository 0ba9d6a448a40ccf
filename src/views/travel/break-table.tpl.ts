import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type TimeColumns, timeCells, timeTable } from '../common/time-table';
import type { BreakTimeTableView } from './break-table';

export default (table: BreakTimeTableView) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const columns: TimeColumns = [
    ['BeginTime', texts.WorkTimeView_BeginTime],
    ['EndTime', texts.WorkTimeView_EndTime],
  ];
  const { collection, options, minutes, mayAdd, add } = table;
  const disabled = options.Disabled;
  return timeTable({
    title: texts.BreakTimeView_TableHeader,
    minutes,
    isOpen: false,
    toggled: table.expanded,
    rows: collection.models.map(
      record => html`<tr>${timeCells({ record, columns, disabled, remove: () => collection.remove(record) })}</tr>`,
    ),
    edited: { columns, id: 'btnAddBreak', mayAdd, add },
  });
};
