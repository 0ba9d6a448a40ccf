import type { CalendarTab } from '../../models/app';

/** Where to look for work when a tab has none. */
const WITH_NEXT: Record<CalendarTab, CalendarTab[]> = {
  Overdue: ['Overdue', 'Unscheduled', 'Opportunity'],
  Unscheduled: ['Unscheduled', 'Opportunity'],
  Opportunity: ['Opportunity'],
  Schedule: [],
};

/** The tab on which the calendar opens: the one asked for, else the last one as long as it has work. */
export function chooseTab(
  asked: CalendarTab | '' | undefined,
  last: CalendarTab | '' | null | undefined,
  hasItems: (tab: CalendarTab) => boolean,
): CalendarTab {
  const firstOf = (tabs: CalendarTab[]) => tabs.find(hasItems) ?? 'Schedule';
  if (asked === 'Opportunity') return firstOf(['Opportunity', 'Overdue', 'Unscheduled']);
  return asked || firstOf(WITH_NEXT[last || 'Overdue']);
}
