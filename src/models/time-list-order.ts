import dayjs from 'dayjs';
import { sameKey } from '../lib/address';
import { SJACollection, SJAModel } from './assignment';
import { minutesOfDay } from './clock-time';
import { OpportunityCollection, OpportunityModel } from './opportunity';
import type { timeBase } from './time';
import type { TimeCollection } from './time-collection';
import { compareTexts } from './time-order';

type Item = timeBase | OpportunityModel;
export type TimeList = TimeCollection | SJACollection | OpportunityCollection;
type Order<T> = (a: T, b: T) => number;

/** Work on offer is sorted and filtered by its assignment. */
const subjectOf = (item: Item): timeBase => (item instanceof OpportunityModel ? item.getAssignment() : item);

/** A text of an assignment; other records have neither store nor job. */
type TextOf = (assignment: SJAModel) => string | null | undefined;
const textFrom = (subject: timeBase, textOf: TextOf) => (subject instanceof SJAModel && textOf(subject)) || '';

const jobText =
  (name: 'ID' | 'Description' | 'JobDescription' | 'ProjectDescription'): TextOf =>
  assignment =>
    assignment.get('JobInfo')?.get(name);
const storeName: TextOf = assignment => assignment.get('StoreLongName');

const WINDOW = {
  BeginDate: 'EarliestBeginDate',
  BeginTime: 'EarliestBeginTime',
  EndDate: 'LatestEndDate',
  EndTime: 'LatestEndTime',
} as const;
type MomentName = keyof typeof WINDOW;

/** The record's own date or time, else that of the window in which it may be scheduled. */
const momentOf = (subject: timeBase, name: MomentName) =>
  [subject.get(name), subject.get(WINDOW[name])].find(value => dayjs(value ?? null).isValid());

const dateOf = (name: MomentName) => (subject: timeBase) => {
  const moment = momentOf(subject, name);
  return moment ? dayjs(moment).valueOf() : undefined;
};
const timeOf = (name: MomentName) => (subject: timeBase) => {
  const moment = momentOf(subject, name);
  return moment ? minutesOfDay(moment) : undefined;
};
const distanceOf = (item: Item) => (item as timeBase).get('Distance') ?? undefined;

/** By each value in turn. What lacks one comes first; two that lack it are equal, whatever follows. */
function compareValues<T>(a: T, b: T, values: ((item: T) => number | undefined)[]) {
  for (const read of values) {
    const first = read(a);
    const second = read(b);
    if (first === undefined || second === undefined) return Number(second === undefined) - Number(first === undefined);
    if (first !== second) return first - second;
  }
  return undefined;
}

/** By time of day, whatever the day. */
const timeCollectionSortByTime = (a: Item, b: Item) =>
  compareValues(subjectOf(a), subjectOf(b), [timeOf('BeginTime'), timeOf('EndTime')]) ?? 0;

const byDate: Order<Item> = (a, b) =>
  compareValues(subjectOf(a), subjectOf(b), [dateOf('BeginDate'), dateOf('EndDate')]) ?? timeCollectionSortByTime(a, b);

const byDistance: Order<Item> = (a, b) => compareValues(a, b, [distanceOf]) ?? 0;

const withoutSigns = (text: string) => text.replace(/[^A-Za-z0-9]/g, ' ');
const { compare: compareNames } = new Intl.Collator();

/** Each decides what those before it leave equal; stored dates and times sort as texts. */
const DEFAULT_ORDERS: Order<timeBase>[] = [
  (a, b) => compareTexts(dayText(a), dayText(b)),
  (a, b) => compareTexts(timeText(a), timeText(b)),
  byDistance,
  (a, b) => compareNames(withoutSigns(textFrom(a, storeName)), withoutSigns(textFrom(b, storeName))),
  (a, b) => compareTexts(textFrom(a, jobText('JobDescription')), textFrom(b, jobText('JobDescription'))),
  (a, b) => compareTexts(textFrom(a, jobText('ProjectDescription')), textFrom(b, jobText('ProjectDescription'))),
  (a, b) => compareValues(a, b, [subject => (subject instanceof SJAModel ? subject.get('PK') : undefined)]) ?? 0,
];
const dayText = (subject: timeBase) => subject.get('BeginDate') || subject.get('EarliestBeginDate') || '';
const timeText = (subject: timeBase) => subject.get('BeginTime') || subject.get('EarliestBeginTime') || '';

function timeCollectionSortByDateTimeAndStore(a: timeBase, b: timeBase) {
  for (const compare of DEFAULT_ORDERS) {
    const order = compare(a, b);
    if (order) return order;
  }
  return 0;
}

const byDefault: Order<Item> = (a, b) => timeCollectionSortByDateTimeAndStore(subjectOf(a), subjectOf(b));

const byText = (textOf: TextOf): Order<Item> => {
  const keyOf = (item: Item) => withoutSigns(textFrom(subjectOf(item), textOf).toUpperCase());
  return (a, b) => compareTexts(keyOf(a), keyOf(b)) || byDefault(a, b);
};

/** By the values of the choice in the "Sort and Filter" popup. */
const ORDERS = new Map<string | null | undefined, Order<Item>>([
  ['optTime', timeCollectionSortByTime],
  ['optDate', byDate],
  ['optStore', byText(storeName)],
  ['optProjectJobNo', byText(jobText('ID'))],
  ['optProjectJobDesc', byText(jobText('Description'))],
  ['optPostalCode', byText(assignment => assignment.get('StoreInfo')?.get('Address')?.PostalCode)],
  ['optDistance', byDistance],
]);

function filterByJob(list: TimeList, jobNo: number): TimeList {
  const items: Item[] = list.models;
  const isOfJob = (item: Item) => {
    const subject = subjectOf(item);
    return subject instanceof SJAModel && sameKey(subject.get('JobNo'), jobNo);
  };
  const matches = items.filter(isOfJob);
  return items[0] instanceof OpportunityModel
    ? new OpportunityCollection(matches as OpportunityModel[])
    : new SJACollection(matches as SJAModel[]);
}

/** The list in the chosen order: itself, or a new one of one job's assignments, with that job's description. */
export function timeCollectionSortAndfilter(
  collection: TimeList,
  SelectedJobNo?: number | null,
  SelectedSortID?: string | null,
) {
  const isFiltered = Boolean(SelectedJobNo && SelectedJobNo > 0);
  const list = isFiltered ? filterByJob(collection, Number(SelectedJobNo)) : collection;
  const items: Item[] = list.models;
  const selectedJob = isFiltered && items.length ? textFrom(subjectOf(items[0]), jobText('JobDescription')) : null;
  items.sort(ORDERS.get(SelectedSortID) ?? byDefault); // goes past the list's own order, and tells nobody
  return { list, selectedJob };
}
