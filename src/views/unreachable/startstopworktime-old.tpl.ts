/*
 * Draws the block of work times: a row for each period, the total duration, the further buttons
 * and one button that starts or stops work. It is drawn anew several times a second while work
 * runs, so it only reads from the view and changes nothing.
 */
import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDateTime } from '../../services/format';
import { clockText } from '../worktime/durations';
import { moreButtons } from '../worktime/more-buttons';
import type { StartStopWorkTimeView, WorkPeriod } from './startstopworktime-old';

/**
 * A running period has no stop and shows its start alone.
 */
function periodEntry({ start, stop }: WorkPeriod) {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <li>
      ${texts.StartStopWorkTimeView_WorkStarted}${FormatDateTime(start)}
      ${stop ? html`<br>${texts.StartStopWorkTimeView_WorkStopped}${FormatDateTime(stop)}` : nothing}
    </li>`;
}

export default (view: StartStopWorkTimeView) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const isWorking = view.currentlyWorking();
  // Label and handler are chosen together from a single reading, so the button cannot say one
  // thing and do the other.
  const [label, toggle] = isWorking
    ? [texts.StartStopWorkTimeView_StopWork, view.stopWork]
    : [texts.StartStopWorkTimeView_StartWork, view.startWork];
  return html`
    <section>
      <ul class="rows">${view.periods.map(periodEntry)}</ul>
      <p>${texts.WorkTimeView_TotalDuration}<span role="timer">${clockText(view.workSeconds, isWorking)}</span></p>
      ${moreButtons(view)}
      <button class=${isWorking ? 'stop' : 'main go'} ?disabled=${!view.StartStopAllowed} @click=${toggle}>${label}</button>
    </section>`;
};
