import { DataRecord } from '../../lib/record';
import { VarnBaseDialog } from '../../services/dialog';
import { type CandidateOptions, isTicked, readOptions } from './candidate-options';
import template from './employee-picker-options.tpl';
import './scheduling.css';

/** Numbers from the first to the last of each range, by its step. */
const numbers = (...ranges: [first: number, last: number, step: number][]) =>
  ranges.flatMap(([first, last, step]) =>
    Array.from({ length: (last - first) / step + 1 }, (_, index) => String(first + index * step)),
  );

/** What each list offers. */
export const OFFERED = {
  CandidatesToShow: numbers([1, 20, 1], [25, 100, 5], [150, 300, 25], [350, 500, 50]),
  MaxDistanceFromStore: numbers([10, 50, 10], [75, 200, 25], [300, 500, 25]),
  TeamDistrict: ['0', '1', '2'],
  SortBy: ['Default', 'Distance', 'Capacity', 'Employee'],
};

/** The entry for a stored value: an empty one stands for the usual entry, one that is not offered for none. */
function entryFor(stored: unknown, name: keyof typeof OFFERED, usual: string) {
  const value = stored === '' ? usual : String(stored);
  return OFFERED[name].includes(value) ? value : undefined;
}

const isUsualOrder = (SortBy?: string) => SortBy === 'Default';

/** The stored options as the controls show them. */
function toChoices(stored: CandidateOptions) {
  const SortBy = entryFor(stored.SortBy || '', 'SortBy', 'Default');
  const isDescending =
    stored.SortAscending === 'False' || stored.SortAscending === false || stored.SortAscending === '';
  return {
    CandidatesToShow: entryFor(stored.CandidatesToShow, 'CandidatesToShow', '3'),
    MaxDistanceFromStore: entryFor(stored.MaxDistanceFromStore, 'MaxDistanceFromStore', '40'),
    TeamDistrict: entryFor(stored.TeamDistrict, 'TeamDistrict', '2'),
    IgnoreSkills: isTicked(stored.IgnoreSkills),
    IgnoreAvailability: isTicked(stored.IgnoreAvailability),
    ShowInactive: isTicked(stored.ShowInactive),
    SortBy,
    SortAscending: isUsualOrder(SortBy) || !isDescending,
  };
}

export type Choices = ReturnType<typeof toChoices>;

/** The form in which the server keeps a tick. */
const toText = (isOn: boolean) => (isOn ? 'True' : 'False');

/** Sets which employees are offered for an assignment, and in which order; its result is the options. */
export class EmployeePickerOptionsDialog extends VarnBaseDialog {
  readonly id = 'pupEmployeePickerOptions';
  override maxWidth = 400;
  readonly choices = new DataRecord<Choices>(toChoices(readOptions()));

  get isSortFixed() {
    return isUsualOrder(this.choices.get('SortBy'));
  }

  render() {
    this.draw(template(this));
  }

  setSortCheckboxState() {
    if (this.isSortFixed) this.choices.set('SortAscending', true);
    this.render();
  }

  btnClose_Clicked() {
    const choices = this.choices.attributes as Choices;
    this.dialogResult = {
      ...choices,
      IgnoreSkills: toText(choices.IgnoreSkills),
      IgnoreAvailability: toText(choices.IgnoreAvailability),
      ShowInactive: toText(choices.ShowInactive),
    } satisfies CandidateOptions;
    this.close();
  }
}
