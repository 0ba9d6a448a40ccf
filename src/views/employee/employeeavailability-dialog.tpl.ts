import { html, nothing } from 'lit-html';
import { bind, type Converter } from '../../lib/bind';
import type { WorkSchedule } from '../../models/work-schedule';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDate } from '../../services/format';
import { icon } from '../common/icon';
import { availableHours } from './available-hours';
import type { EmployeeAvailabilityDialog } from './employeeavailability-dialog';

const HOURS_MAX_LENGTH = 6;
const MILES_MAX_LENGTH = 4;

type Entry = Converter<number | string | null>;

const miles: Entry = {
  toField: value => String(value ?? ''),
  toRecord: text => text || null,
};

/** With two decimals, as long as there are no more; some phones have only a comma to type. */
const hours: Entry = {
  toRecord: text => miles.toRecord(text.replace(',', '.')),
  toField: value => (/^\d+(\.\d?)?$/.test(String(value)) ? Number(value).toFixed(2) : miles.toField(value)),
};

const info = (editor: EmployeeAvailabilityDialog, header: string, text: string) => html`
  <button class="plain" aria-label=${header} @click=${() => editor.explain(header, text)}>${icon('info')}</button>`;

function week(schedule: WorkSchedule) {
  const texts = LocalizedStrings.MobileClient_Literals;
  const [sunday, ...others] = availableHours(schedule);
  const names = [texts.Mon, texts.Tue, texts.Wed, texts.Thu, texts.Fri, texts.Sat, texts.Sun];
  return html`
    <dl class="available">
      ${[...others, sunday].map((text, day) => html`<dt>${names[day]}${texts.Colon}</dt><dd>${text}</dd>`)}
    </dl>`;
}

function preferences(editor: EmployeeAvailabilityDialog) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { employee } = editor;
  const row = (label: string, help: string, value: unknown) => html`
    <div class="preference"><span class="grow">${label}</span>${info(editor, label, help)}${value}</div>`;
  return html`
    ${row(
      texts.EmployeeAvailabilityView_lblCompStdHours,
      texts.CompStdHours_TooltipMessage,
      html`<span class="value">${employee.get('DisplayCompanyStandardHours')}</span>`,
    )}
    ${row(
      texts.EmployeeAvailabilityView_lblEmpStdHours,
      texts.EmpStdHours_TooltipMessage,
      html`<input
        id="txtEmployeeStandardHours"
        class="value"
        inputmode="decimal"
        aria-label=${texts.EmployeeAvailabilityView_lblEmpStdHours}
        maxlength=${HOURS_MAX_LENGTH}
        ?disabled=${!editor.mayEditHours}
        ${bind(employee, 'EmployeeStandardHours', hours)}
      >`,
    )}
    ${
      employee.get('ShowMaxTravelDistance')
        ? row(
            texts.EmployeeAvailabilityView_lblMaxTravelMiles,
            texts.MaxTravelMiles_TooltipMessage,
            html`<input
              id="txtMaxTravelDistance"
              class="value"
              inputmode="numeric"
              aria-label=${texts.EmployeeAvailabilityView_lblMaxTravelMiles}
              maxlength=${MILES_MAX_LENGTH}
              ${bind(employee, 'MaxTravelDistance', miles)}
            >`,
          )
        : nothing
    }`;
}

function future(editor: EmployeeAvailabilityDialog) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { Style_ToolTipHelp_EmployeeSchedule_Text: help } = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const { isFutureChecked, futureDate } = editor;
  const explanation = info(editor, texts.EmployeeAvailabilityView_lblFutureAvailability, help);
  const label = isFutureChecked
    ? texts.EmployeeAvailabilityView_lblFutureAvailabilityStarting
    : texts.EmployeeAvailabilityView_lblFutureAvailability;
  return html`
    <div class="preference">
      <label class="check grow">
        <input
          id="chkFutureAvailability"
          type="checkbox"
          .checked=${isFutureChecked}
          @change=${editor.futureavailabilitychanged}
        >
        ${label}
      </label>
      ${isFutureChecked ? nothing : explanation}
    </div>
    ${
      isFutureChecked
        ? html`
          <div class="preference">
            <button class="start-date" aria-label="${label} ${futureDate && FormatDate(futureDate)}" @click=${() => editor.selectWorkDate()}>
              ${icon('calendar')}${futureDate && FormatDate(futureDate)}
            </button>
            ${explanation}
            ${pencil('editFutureAvailability', label, editor.editFuture)}
          </div>
          ${week(editor.future)}`
        : nothing
    }`;
}

const pencil = (id: string, label: string, edit: () => unknown) => html`
  <button class="plain" id=${id} aria-label="${LocalizedStrings.MobileClient_Literals.Edit} ${label}" @click=${edit}>
    ${icon('edit')}
  </button>`;

export default (editor: EmployeeAvailabilityDialog) => {
  const { EmployeeAvailability, OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const { EmployeeAvailabilityView_lblAvailability: availability } = LocalizedStrings.MobileClient_Views;
  const { Style_ToolTipHelp_AvailabilitySchedule_Text: help } =
    LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  return html`
    <h1 tabindex="-1">${EmployeeAvailability}</h1>
    <div class="scrolling">
      ${preferences(editor)}
      <div class="preference">
        <h2 class="grow">${availability}</h2>
        ${info(editor, availability, help)}
        ${pencil('editCurrentAvailability', availability, editor.editCurrent)}
      </div>
      ${week(editor.current)}
      ${future(editor)}
    </div>
    <div class="buttons side-by-side">
      <button class="main" @click=${editor.accept}>${OK}</button>
      <button @click=${editor.giveUp}>${Cancel}</button>
    </div>`;
};
