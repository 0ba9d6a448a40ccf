import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { outsideLink } from '../common/outside-link';
import type { StatsPage } from './employeestats-page';

export default (page: StatsPage) => {
  const { EmployeeStatsView_NoStats, EmployeeStatsView_ImageError } = LocalizedStrings.MobileClient_Views;
  const image = html`<img class="statistics-image" alt=${EmployeeStatsView_NoStats} src=${page.imageAddress} @error=${page.onError}>`;
  return html`
    <main>
      ${
        page.isImageMissing
          ? html`<p class="notice">${EmployeeStatsView_ImageError}</p>`
          : outsideLink(page.model?.get('KPIPageURL') ?? '', image)
      }
    </main>`;
};
