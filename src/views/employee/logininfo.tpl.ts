import { html, nothing } from 'lit-html';
import type { AppSessionModel } from '../../models/app-session';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDateTime } from '../../services/format';
import { pickTime, timeField } from '../common/time-field';
import { line } from './line';
import type { LoginInfoPage, LoginInfoView } from './logininfo';

function date({ range }: LoginInfoView, name: 'FromDate' | 'ToDate', label: string) {
  return timeField({
    label: label + LocalizedStrings.MobileClient_Literals.Colon,
    record: range,
    name,
    pick: () => pickTime(range, name, label),
    clear: () => range.set(name, ''),
  });
}

function entry(view: LoginInfoView, session: AppSessionModel) {
  const texts = timeTexts();
  const { ServerLoginDateTime, AppEXEName, UserAgent } = session.attributes;
  const rows = [
    [
      LocalizedStrings.MobileClient_Views.LoginInfoItem_grdHeaderDateandTimeText,
      ServerLoginDateTime && FormatDateTime(ServerLoginDateTime),
    ],
    [texts.dlg_AppSessionHistory_grdHeaderAppUsed_Content, AppEXEName],
    [texts.dlg_AppSessionHistory_grdHeaderUserAgent_Content, UserAgent],
  ] as const;
  return html`
    <li>
      <button class="row" @click=${() => view.open(session)}>
        <span class="grow">${rows.map(([label, value]) => (value ? line(label, value) : nothing))}</span>
      </button>
    </li>`;
}

export default (view: LoginInfoView) => {
  const texts = timeTexts();
  return html`
    <div class="columns">
      ${date(view, 'FromDate', texts.dlg_AppSessionHistory_lblFromDateContent)}
      ${date(view, 'ToDate', texts.dlg_AppSessionHistory_lblToDateContent)}
    </div>
    <button @click=${view.displayButton}>${LocalizedStrings.MobileClient_Literals.Display}</button>
    <ul class="rows employee-records">${view.collection.models.map(session => entry(view, session))}</ul>`;
};

export const loginInfoPage = (page: LoginInfoPage) => html`
  <main>${page.view.el}</main>
  <footer class="actions">
    <button @click=${page.leave}>${LocalizedStrings.MobileClient_Literals.Back}</button>
  </footer>`;
