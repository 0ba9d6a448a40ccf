import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDate, FormatTime } from '../../services/format';
import { icon } from '../common/icon';
import { timeField } from '../common/time-field';
import { clockText } from './durations';
import { fact, pushPin } from './fact.tpl';
import { moreButtons } from './more-buttons';
import type { WorkTimeNewView } from './work-time';

type WorkTime = 'BeginDate' | 'BeginTime' | 'EndTime';

const nameOf = (name: WorkTime) => LocalizedStrings.MobileClient_Views[`WorkTimeView_${name}`];

function field(block: WorkTimeNewView, name: WorkTime) {
  return timeField({
    label: nameOf(name),
    record: block.model,
    name,
    disabled: block.breatTimesDisabled,
    pick: () => void block.pick(name),
    clear: block.mayClear(name) ? () => block.clear(name) : undefined,
  });
}

function clockFace(block: WorkTimeNewView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const isRunning = block.currentlyWorking();
  const { BeginDate, BeginTime } = block.model.attributes;
  const withSeconds = isRunning || !BeginDate || !BeginTime;
  return html`
    <div class="clock">
      <strong role="timer">${clockText(block.workSeconds, withSeconds)}</strong>
      <small class="soft">${texts.StartStopWorkTimeView_WorkDuration}</small>
    </div>`;
}

function startStopButtons(block: WorkTimeNewView) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (block.mode === 'edit' || block.isOnBreak) return nothing;
  const start = html`
    <button class="main go" @click=${block.startWork}>
      ${icon('start')} ${texts.StartStopWorkTimeView_StartWork}
    </button>`;
  const stop = html`
    <button class="stop" @click=${block.stopWork}>${icon('stop')} ${texts.StartStopWorkTimeView_StopWork}</button>`;
  const { breakTimes } = block;
  const mealBreak = html`
    <div class="with-help">
      <button class="meal" @click=${() => breakTimes.beginMealBreak()}>
        ${icon('meal')} ${texts.BreaktimeView_BeginMealBreak}
      </button>
      <button
        class="plain" aria-label=${texts.BreaktimeView_MealBreakClockHelp_Title}
        @click=${() => breakTimes.explainBegin()}
      >${icon('help')}</button>
    </div>`;
  const isWorking = block.currentlyWorking();
  const isStartOffered = !isWorking && !block.model.get('EndTime');
  if (!isWorking && !(isStartOffered && block.StartStopAllowed)) return nothing;
  return html`<div class="work-buttons">
    ${isStartOffered ? start : nothing}
    ${isWorking && block.StartStopAllowed ? stop : nothing}
    ${isWorking ? mealBreak : nothing}
  </div>`;
}

function editedTimes(block: WorkTimeNewView) {
  return html`
    <div class="columns">${field(block, 'BeginDate')} ${field(block, 'BeginTime')}</div>
    ${block.breakTimes.el}
    ${block.currentlyWorking() ? nothing : html`<div class="columns">${field(block, 'EndTime')}</div>`}`;
}

function recordedTimes(block: WorkTimeNewView) {
  const { BeginDate, BeginTime, EndTime, WorkBeginTimePunch, WorkEndTimePunch } = block.model.attributes;
  const { currentStartTime } = block.CallReport;
  const date = BeginDate || currentStartTime;
  if (!date) return block.breakTimes.el;
  const begin = BeginTime || currentStartTime;
  const { WorkBeginTimePushPin, WorkEndTimePushPin } = block.pins;
  const beginPin = pushPin(WorkBeginTimePushPin, WorkBeginTimePunch, () => block.explainPin('WorkBeginTime'));
  const endPin = pushPin(WorkEndTimePushPin, WorkEndTimePunch, () => block.explainPin('WorkEndTime'));
  return html`
    ${fact(nameOf('BeginDate'), FormatDate(date))}
    ${fact(nameOf('BeginTime'), [begin ? FormatTime(begin) : '', beginPin])}
    ${block.breakTimes.el}
    ${block.currentlyWorking() ? nothing : fact(nameOf('EndTime'), [EndTime ? FormatTime(EndTime) : '', endPin])}`;
}

function entry({ entryDateTime }: WorkTimeNewView) {
  if (!entryDateTime) return nothing;
  const { StartStopWorkTimeView_EntryDate, StartStopWorkTimeView_EntryTime } = LocalizedStrings.MobileClient_Views;
  const { Colon } = LocalizedStrings.MobileClient_Literals;
  return html`
    ${fact(StartStopWorkTimeView_EntryDate + Colon, FormatDate(entryDateTime))}
    ${fact(StartStopWorkTimeView_EntryTime + Colon, FormatTime(entryDateTime))}`;
}

export default (block: WorkTimeNewView) => html`
  <section>${clockFace(block)} ${startStopButtons(block)}</section>
  <section class="times">
    ${block.mode === 'edit' ? editedTimes(block) : recordedTimes(block)}
    ${entry(block)}
    ${moreButtons(block)}
  </section>`;
