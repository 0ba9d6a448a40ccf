import dayjs from 'dayjs';
import { html, nothing } from 'lit-html';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportDialog } from '../../services/app-action-log';
import { application } from '../../services/application';
import { VarnBaseDialog } from '../../services/dialog';
import { FormatSystemDate } from '../../services/format';

interface AddTaskMenuOptions {
  /** The day of the new item, as it is displayed or as the web service writes it. */
  DisplayDate?: string;
  AllowAddTravel?: boolean;
}

/** Offers what the user may add to the calendar, and opens the page for it. */
export class AddTaskMenuDialog extends VarnBaseDialog {
  readonly id = 'addTaskMenu';
  override dismissible = true;
  override minWidth = 300;
  override maxWidth = 300;
  readonly #day: string;
  readonly #allowsTravel: boolean;

  constructor({ DisplayDate = '', AllowAddTravel = false }: AddTaskMenuOptions) {
    super();
    reportDialog('AddTaskMenu');
    this.#day = FormatSystemDate(dayjs(DisplayDate, ['YYYY-MM-DD', 'MM/DD/YYYY'], true));
    this.#allowsTravel = AllowAddTravel;
  }

  render() {
    const texts = LocalizedStrings.MobileClient_Views;
    const { AssignmentTemplate_PART_AddTravel_Content: travel } =
      LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
    const mayAssign = UserModel.HasPermission('SL_Allow_RepWhoWhereWhen_Scheduling');
    const mayBeUnavailable = UserModel.HasPermission('AllowAddTimeOffEmployee');
    this.draw(html`
      <ul class="rows">
        ${mayAssign ? this.#entry(texts.AddTaskMenu_AddAssignmentText, 'Add Assignment', '#addassignment/') : nothing}
        ${mayBeUnavailable ? this.#entry(texts.AddTaskMenu_AddUnavailabilityText, 'Add Unavailability', '#timeoff/0/') : nothing}
        ${this.#allowsTravel ? this.#entry(travel, 'Add Travel', '#travel?begindate=') : nothing}
      </ul>`);
  }

  #entry(label: string, recorded: string, address: string) {
    return html`<li><button class="row" @click=${() => this.open(recorded, address)}><span class="grow">${label}</span></button></li>`;
  }

  async open(recorded: string, address: string) {
    reportAppActionLog(ActionLevel.button, ['Menu', 'AddTaskMenu', recorded]);
    this.close();
    await this.finished;
    application.VUVeruda.navigate(address + this.#day, { trigger: true });
  }
}
