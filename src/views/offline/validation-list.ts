import dayjs from 'dayjs';
import { html, nothing } from 'lit-html';
import { path } from '../../lib/address';
import { View } from '../../lib/view';
import type { SJACollection, SJAModel } from '../../models/assignment';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type ListedTime, TimeListView } from '../calendar/time-list';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';

/** Errors weigh more than warnings, so only they are counted when there are any. */
function countFindings(assignment: SJAModel) {
  const messages = assignment.get('ValidationMessages') ?? [];
  const errors = messages.filter(message => message.IsError).length;
  const warnings = messages.filter(message => message.IsWarning).length;
  const { ValidationErrors, ValidationWarnings } = LocalizedStrings.MobileClient_Literals;
  if (errors) return `${ValidationErrors}: ${errors}`;
  return warnings ? `${ValidationWarnings}: ${warnings}` : '';
}

class TimeListItemSelectView extends View {
  constructor(private readonly assignment: SJAModel) {
    super(document.createElement('li'));
  }

  render() {
    const { assignment } = this;
    this.draw(html`
      <a class="row" href=${path`#callreportvalidation/${assignment.get('StoreJobNo')}/${assignment.id}`}>
        <span class="grow">
          ${summaryCard(assignment)}
          <strong class="error">${countFindings(assignment) || nothing}</strong>
        </span>
        ${icon('next')}
      </a>`);
  }
}

function minuteOfDay(assignment: SJAModel) {
  const { EndTime, LatestEndTime } = assignment.attributes;
  const end = dayjs(EndTime && dayjs(EndTime).isValid() ? EndTime : LatestEndTime);
  return end.hour() * 60 + end.minute();
}

/** What was worked, else what was planned. */
function compareTimes(a: SJAModel, b: SJAModel) {
  const date = ({ attributes }: SJAModel) => attributes.BeginDate || attributes.EarliestBeginDate || '';
  const time = ({ attributes }: SJAModel) => attributes.BeginTime || attributes.EarliestBeginTime || '';
  const compare = (one: string, other: string) => Number(one > other) - Number(one < other);
  return compare(date(a), date(b)) || compare(time(a), time(b)) || minuteOfDay(a) - minuteOfDay(b) || 0;
}

/** Assignments with what the web service found wrong with them. */
export class ValidationTimeList extends TimeListView {
  constructor(assignments: SJACollection) {
    assignments.models.sort(compareTimes);
    super(assignments);
  }

  createTimeListItem(assignment: ListedTime) {
    const item = new TimeListItemSelectView(assignment as SJAModel);
    item.render();
    return item;
  }
}
