import { html, nothing } from 'lit-html';
import { clock } from '../../lib/clock';
import { View } from '../../lib/view';
import { BreakTimeModel, requiredBreakMinutes } from '../../models/break-time';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { FormatOffsetDateTime, format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { icon } from '../common/icon';
import { BreakTimeRowView } from './break-time-row';
import { createNewPunch } from './punch-recording';
import type { WorkTimeNewView } from './work-time';

/** The meal breaks of the assignment, one under the other. */
export class BreakTimeView extends View {
  #rows = new Map<BreakTimeModel, BreakTimeRowView>();

  constructor(private readonly block: WorkTimeNewView) {
    super();
    this.el.className = 'meal-breaks';
  }

  get collection() {
    return this.block.model.get('BreakTimes');
  }

  render() {
    this.#updateRows();
    const rows = [...this.#rows.values()];
    for (const row of rows) row.render();
    const { BreaktimeView_AddMealBreak } = LocalizedStrings.MobileClient_Views;
    const isAddOffered = this.block.mode === 'edit' && !this.block.currentlyWorking();
    this.draw(html`
      ${rows.map(row => row.el)}
      ${
        isAddOffered
          ? html`<button id="btnAddBreak" ?disabled=${!this.#mayAdd()} @click=${this.addMealBreak}>
              ${icon('add')} ${BreaktimeView_AddMealBreak}
            </button>`
          : nothing
      }`);
  }

  /** A break without any time has a row only if it was made or emptied here. */
  #updateRows() {
    const rows = this.#rows;
    this.#rows = new Map();
    for (const each of this.collection) {
      const hasTime = each.get('BeginTime') || each.get('EndTime');
      const row = rows.get(each) ?? (hasTime ? this.own(new BreakTimeRowView(this.block, each)) : undefined);
      if (row) this.#rows.set(each, row);
      rows.delete(each);
    }
    for (const row of rows.values()) row.remove();
  }

  /** One empty break at a time. */
  #mayAdd() {
    const { EmployeeNo, Locked, IsHourglass, IsBlue } = this.block.model.attributes;
    if (this.block.breatTimesDisabled || EmployeeNo === 0 || Locked || IsHourglass || IsBlue) return false;
    const isComplete = (each: BreakTimeModel) => each.get('BeginTime') && each.get('EndTime');
    return [...this.#rows.keys()].every(isComplete);
  }

  #add(BeginTime: string | null, FromEditmode: boolean) {
    const added = new BreakTimeModel({ PK: this.collection.newKey(), BeginTime, EndTime: null, FromEditmode });
    this.#rows.set(added, this.own(new BreakTimeRowView(this.block, added)));
    this.collection.add(added);
  }

  beginMealBreak() {
    reportButton('BreakTime', 'Begin Meal Break');
    const begin = FormatOffsetDateTime(clock.now());
    this.#add(begin, false);
    void createNewPunch(this.block, 'Stop', begin, 'Begin Meal Break Punch');
  }

  addMealBreak() {
    reportButton('BreakTime', 'Add Meal Break');
    this.#add(null, true);
  }

  async explainBegin() {
    reportButton('BreakTime', 'Begin MealBreak Help');
    const texts = LocalizedStrings.MobileClient_Views;
    const text = this.collection.length
      ? texts.BreaktimeView_EndMealBreakClockHelp_Text
      : texts.BreaktimeView_BeginMealBreakClockHelp_Text;
    await MessageBox.tell(texts.BreaktimeView_MealBreakClockHelp_Title, format(text, requiredBreakMinutes()));
  }
}
