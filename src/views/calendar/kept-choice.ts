import { AppModel, type CalendarTab } from '../../models/app';

/** How the list of a tab was sorted and filtered last. */
export const keptChoice = (tab: CalendarTab) => ({
  selectedJobNo: AppModel.get(`${tab}_selectedJobNo`),
  selectedSortID: AppModel.get(`${tab}_selectedSortID`),
});

export function keepChoice(tab: CalendarTab, JobNo: number | null = null, SortByID: string | null = null) {
  AppModel.set(`${tab}_selectedJobNo`, JobNo);
  AppModel.set(`${tab}_selectedSortID`, SortByID);
}
