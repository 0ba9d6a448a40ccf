import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatTime } from '../../services/format';
import { icon } from '../common/icon';
import { timeField } from '../common/time-field';
import type { BreakTimeRowView } from './break-time-row';
import { fact, pushPin } from './fact.tpl';

const fieldNames = () => {
  const { WorkTimeView_BeginTime, WorkTimeView_EndTime } = LocalizedStrings.MobileClient_Views;
  return { BeginTime: WorkTimeView_BeginTime, EndTime: WorkTimeView_EndTime };
};

function fields(row: BreakTimeRowView) {
  const names = row.isRunning ? (['BeginTime'] as const) : (['BeginTime', 'EndTime'] as const);
  return html`<div class="columns">${names.map(name =>
    timeField({
      label: fieldNames()[name],
      record: row.model,
      name,
      disabled: row.block.breatTimesDisabled,
      pick: () => void row.pick(name),
      clear: row.mayClear(name) ? () => row.clear(name) : undefined,
    }),
  )}</div>`;
}

function times(row: BreakTimeRowView) {
  const { BeginTime, EndTime, BreakBeginTimePunch, BreakEndTimePunch } = row.model.attributes;
  const labels = fieldNames();
  const pins = row.model.preparePushPinIcons();
  const timeOf = (time: string | null | undefined) => (time ? FormatTime(time) : '');
  const beginPin = pushPin(pins.BreakBeginPushPin, BreakBeginTimePunch, () => row.explainPin('BeginTime'));
  const endPin = pushPin(pins.BreakEndTimePushPin, BreakEndTimePunch, () => row.explainPin('EndTime'));
  return html`
    ${fact(labels.BeginTime, [timeOf(BeginTime), beginPin])}
    ${row.isRunning ? nothing : fact(labels.EndTime, [timeOf(EndTime), endPin])}`;
}

function buttons(row: BreakTimeRowView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { breatTimesDisabled } = row.block;
  const { length } = row;
  const end = html`<button
      class="main ${length === 'full' ? 'go' : 'caution'}" ?disabled=${breatTimesDisabled} @click=${row.endMealBreak}>
      ${texts.BreakTimeView_btnEndMealBreak_Text}
    </button>`;
  const cancel = html`
    <div class="with-help">
      <button class="stop" ?disabled=${breatTimesDisabled} @click=${row.cancelMealBreak}>
        ${texts.BreakTimeView_btnCancelMealBreak_Text}
      </button>
      <button
        class="plain" aria-label=${texts.BreaktimeView_MealBreakClockHelp_Title}
        ?disabled=${breatTimesDisabled} @click=${row.explainCancel}
      >${icon('help')}</button>
    </div>`;
  return html`<div class="work-buttons">
    ${length === 'tooShort' ? nothing : end}
    ${length === 'full' ? nothing : cancel}
  </div>`;
}

export default (row: BreakTimeRowView) => {
  const isEdited = row.block.mode === 'edit';
  const isShort = row.length !== 'full';
  const { Literal_Duration } = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const { text } = row.duration;
  const duration = isShort ? html`<span class="error">${icon('warning')} ${text}</span>` : text;
  return html`
    <h2>${LocalizedStrings.MobileClient_Views.BreakTimeView_MealBreak_HeaderText}</h2>
    ${isEdited ? fields(row) : times(row)}
    ${fact(Literal_Duration + LocalizedStrings.MobileClient_Literals.Colon, duration)}
    ${!isEdited && row.isRunning ? buttons(row) : nothing}`;
};
