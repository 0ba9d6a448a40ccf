import { html } from 'lit-html';
import type { AppSessionModel } from '../../models/app-session';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDateTime, FormatDateTimeWithSeconds, format } from '../../services/format';
import { fact } from '../common/fact';
import type { AppSessionDialog, AppSessionPage } from './appsession';

export function sessionTitle(session: AppSessionModel) {
  const time = session.get('LoginDateTime');
  return format(timeTexts().dlg_SessionDetails_expHeader_HeaderText, time ? FormatDateTime(time) : '');
}

const timeText = (time?: string) => (time ? FormatDateTimeWithSeconds(time) : '');

function details({ attributes: session }: AppSessionModel) {
  const texts = timeTexts();
  const { Colon } = LocalizedStrings.MobileClient_Literals;
  const section = (title: string, rows: [label: string, value: unknown][]) => html`
    <section>
      <h2>${title}</h2>
      <dl>${rows.map(([label, value]) => fact(label + Colon, value))}</dl>
    </section>`;
  return [
    section(texts.dlg_SessionDetails_gbWho_Header, [
      [texts.dlg_SessionDetails_lblApplicationUser_Content, session.AppUserName],
      [texts.dlg_SessionDetails_lblNetworkLoginName_Content, session.OSUserName],
      [texts.dlg_SessionDetails_lblDomain_Content, session.OSDomainName],
      [texts.dlg_SessionDetails_lblSessionNumber_Content, session.PK],
    ]),
    section(texts.dlg_SessionDetails_gbWhen_Header, [
      [texts.dlg_SessionDetails_lblSuccessfulLoginLocalTime_Content, timeText(session.LoginDateTime)],
      [texts.dlg_SessionDetails_lblSuccessfulLoginServerTime_Content, timeText(session.ServerLoginDateTime)],
      [texts.dlg_SessionDetails_lblSuccessfulLogoffLocalTime_Content, timeText(session.LogoutDateTime)],
      [texts.dlg_SessionDetails_lblSessionClosedLocalTime_Content, timeText(session.ClosedDateTime)],
    ]),
    section(texts.dlg_SessionDetails_gbWhere_Header, [
      [texts.dlg_SessionDetails_lblComputerName_Content, session.OSMachineName],
      [texts.dlg_SessionDetails_lblAppUsed_Content, session.AppEXEName],
    ]),
    section(texts.dlg_SessionDetails_gbWhat_Header, [
      [texts.dlg_SessionDetails_lblOSVersion_Content, session.OSVersion],
      [texts.dlg_SessionDetails_lblMDACVersion_Content, session.MDACVersion],
      [LocalizedStrings.MobileClient_Views.AppSessionView_lblAppInfo_Content, session.AppInfo],
    ]),
    section(texts.dlg_SessionDetails_gbWeb_Header, [
      [texts.dlg_SessionDetails_lblUserHostAddress_Content, session.UserHostAddress],
      [texts.dlg_SessionDetails_lblURLReferrer_Content, session.UrlReferrer],
      [texts.dlg_SessionDetails_lblUserAgent_Content, session.UserAgent],
    ]),
  ];
}

export const sessionPage = (page: AppSessionPage) => html`
  <main class="employee-record">${details(page.model)}</main>
  <footer class="actions">
    <button @click=${page.leave}>${LocalizedStrings.MobileClient_Literals.Close}</button>
  </footer>`;

export const sessionDialog = (dialog: AppSessionDialog) => html`
  <h1 tabindex="-1">${sessionTitle(dialog.model)}</h1>
  <div class="form employee-record scrolling" tabindex="0">${details(dialog.model)}</div>
  <div class="buttons">
    <button class="main" @click=${dialog.leave}>${LocalizedStrings.MobileClient_Literals.Close}</button>
  </div>`;
