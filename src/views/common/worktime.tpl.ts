import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { durationToHourMinutes } from '../../services/format';
import { type TimeName, timeField, timeText } from './time-field';
import type { WorkTimeView } from './worktime';
import './worktime.css';

function field(view: WorkTimeView, name: TimeName, label: string) {
  const { model: record, options } = view;
  if (options.readOnly) return timeText({ label, record, name });
  const handlers = { pick: () => view.pick(name), clear: () => view.clear(name) };
  return timeField({ label, record, name, disabled: options.disabled, ...handlers });
}

export default (view: WorkTimeView) => {
  const { showBeginDate = true, showBeginTime = true, showEndTime = true, showDuration = false } = view.options;
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    ${showBeginDate ? field(view, 'BeginDate', texts.WorkTimeView_BeginDate) : nothing}
    ${showBeginTime ? field(view, 'BeginTime', texts.WorkTimeView_BeginTime) : nothing}
    ${showEndTime ? field(view, 'EndTime', texts.WorkTimeView_EndTime) : nothing}
    ${
      showDuration
        ? html`<p><span class="soft">${texts.WorkTimeView_TotalDuration}</span>${durationToHourMinutes(view.model.get('Duration') ?? 0)}</p>`
        : nothing
    }`;
};
