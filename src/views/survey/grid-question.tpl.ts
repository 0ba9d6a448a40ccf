import { html, nothing } from 'lit-html';
import type { GridRow } from '../../models/answer';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { GridQuestionListItemView } from './grid-question';

function rowLine(grid: GridQuestionListItemView, row: GridRow) {
  const label = grid.getRowLabel(row);
  const { total, answered, isMissing } = grid.countCells(row);
  return html`
    <li class="grid-row">
      <button class="row" @click=${() => grid.openRow(row)}>
        <span class="grow label">${label}</span>
        <span class=${isMissing ? 'count error' : 'count'}>${answered} / ${total}</span>
        ${icon('next')}
      </button>
      ${
        grid.isDynamic
          ? html`
            <button
              class="plain"
              aria-label="${LocalizedStrings.MobileClient_Literals.Delete} ${label}"
              ?disabled=${!grid.mayDelete}
              @click=${() => grid.deleteRow(row)}
            >${icon('remove')}</button>`
          : nothing
      }
    </li>`;
}

export default (grid: GridQuestionListItemView) => html`
  <ul class="rows">${grid.rows.map(row => rowLine(grid, row))}</ul>
  ${
    grid.isDynamic
      ? html`
        <button class="add" ?disabled=${grid.isDisabled} @click=${() => grid.addRow()}>
          ${icon('add')}${LocalizedStrings.MobileClient_Literals.Add}
        </button>`
      : nothing
  }`;
