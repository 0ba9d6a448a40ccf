import { html, nothing } from 'lit-html';
import type { PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDateTimeWithSeconds } from '../../services/format';
import { icon } from '../common/icon';
import { locationIcon, locationIconOf } from './location-icon';
import { timeOf } from './punch-pairs';
import type { PunchesDialog } from './punches-dialog';

function entry(dialog: PunchesDialog, label: string, punch?: PunchModel) {
  if (!punch) return nothing;
  const location = punch.get('Location')?.attributes;
  const content = html`
    <span class="grow">
      <small class="soft">${label}</small>
      ${FormatDateTimeWithSeconds(timeOf(punch))}
    </span>
    ${locationIcon(locationIconOf(location))}`;
  return location?.OptedIn === true
    ? html`<button class="row" @click=${() => dialog.openPunchLocationDialog(punch)}>${content}</button>`
    : html`<div class="row">${content}</div>`;
}

const shortBreakNotice = (dialog: PunchesDialog) => html`
  <button
    class="plain urgent"
    aria-label=${LocalizedStrings.MobileClient_Views.PunchesView_BreakErrorHeader}
    @click=${dialog.explainShortBreak}
  >${icon('urgent')}</button>`;

export default (dialog: PunchesDialog) => {
  const { Details, Back } = LocalizedStrings.MobileClient_Literals;
  const { PunchesView_Stop, PunchesView_Start, PunchesView_Periodic } = LocalizedStrings.MobileClient_Views;
  const { pairs } = dialog;
  const isMarked = pairs.some(({ isShort }) => isShort);
  const line = (content: unknown, isShort = false) => html`
    <li class=${isMarked ? 'marked' : ''}>
      ${isShort ? shortBreakNotice(dialog) : nothing}
      <div class="punch">${content}</div>
    </li>`;
  return html`
    <h1 tabindex="-1">${Details}</h1>
    <ul class="rows punches">
      ${pairs.map(({ Stop, Start, Periodic, isShort }) => [
        Stop || Start
          ? line([entry(dialog, `${PunchesView_Stop}:`, Stop), entry(dialog, `${PunchesView_Start}:`, Start)], isShort)
          : nothing,
        Periodic ? line(entry(dialog, PunchesView_Periodic, Periodic)) : nothing,
      ])}
    </ul>
    <div class="buttons"><button class="main" @click=${dialog.goBack}>${Back}</button></div>`;
};
