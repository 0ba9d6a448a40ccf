import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { toCurrency } from '../../services/format';
import type { AssemblyItemTableView } from './assemblyitem-table';

type Group = AssemblyItemTableView['groups'][number];

const money = (amount?: number) => (amount ? toCurrency(amount) : '');

const itemRow = ({ AssemblySKU, Quantity, UnitCost, SubTotal }: Group['rows'][number]) => html`
  <tr>
    <th scope="row">${AssemblySKU}</th>
    <td>${Quantity}</td>
    <td>${money(UnitCost)}</td>
    <td>${money(SubTotal)}</td>
  </tr>`;

function table({ label, rows, total }: Group) {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <table>
      <caption>${label}</caption>
      <thead>
        <tr>
          <th scope="col">${texts.AssemblyItemTableView_SKULabel}</th>
          <th scope="col">${texts.AssemblyItemTableView_QtyLabel}</th>
          <th scope="col">${texts.AssemblyItemTableView_PriceLabel}</th>
          <th scope="col">${texts.AssemblyItemTableView_TotalCostLabel}</th>
        </tr>
      </thead>
      <tbody>${rows.map(itemRow)}</tbody>
      <tfoot>
        <tr>
          <th scope="row" colspan="3">${label} ${texts.AssemblyItemTableView_TotalCostLabel}</th>
          <td>${toCurrency(total)}</td>
        </tr>
      </tfoot>
    </table>`;
}

export default (view: AssemblyItemTableView) => html`${view.groups.map(table)}`;
