import type { AddressFilters } from '../../models/address';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';

export type AddressKind = 'Home' | 'Employee' | 'Store' | 'Hotel' | 'Private';
export type PickerName = 'Retailer' | 'Supervisor' | 'Team' | 'Region' | 'Branch' | 'District';

/** What the search for each kind of address can be narrowed down by; none is needed where the list is short. */
export const pickersOf: Record<AddressKind, readonly PickerName[] | undefined> = {
  Home: undefined,
  Employee: ['Supervisor', 'Team', 'Region', 'Branch', 'District'],
  Store: ['Retailer', 'Team', 'Region', 'Branch', 'District'],
  Hotel: [],
  Private: undefined,
};

export const pickerTexts = (): Record<PickerName, { label: string; title: string }> => {
  const labels = timeTexts();
  const titles = LocalizedStrings.MobileClient_Views;
  return {
    Retailer: {
      label: labels.dlg_AddressSearch_lblRetailerContent,
      title: titles.AddressSearchView_DataHolderRetailer,
    },
    Supervisor: {
      label: labels.dlg_AddressSearch_lblSupervisorContent,
      title: titles.AddressSearchView_DataHolderSupervisor,
    },
    Team: { label: labels.dlg_AddressSearch_lblTeamContent, title: titles.AddressSearchView_DataHolderTeam },
    Region: { label: labels.dlg_AddressSearch_lblRegionContent, title: titles.AddressSearchView_DataHolderRegion },
    Branch: { label: labels.dlg_AddressSearch_lblBranchContent, title: titles.AddressSearchView_DataHolderBranch },
    District: {
      label: labels.dlg_AddressSearch_lblDistrictContent,
      title: titles.AddressSearchView_DataHolderDistrict,
    },
  };
};

/** From the widest to the narrowest: each lies within those before it. */
const LEVELS: readonly PickerName[] = ['Team', 'Region', 'Branch', 'District'];

type Key = number | string;
interface Choice {
  text: string;
  key: Key;
  /** What was chosen above it at that time. */
  within: Record<string, Key | undefined>;
}

/** The parts of the organisation that the search is narrowed down to. */
export class OrganisationFilter {
  readonly choices: Partial<Record<PickerName, Choice>> = {};

  #above(name: PickerName): PickerName[] {
    return LEVELS.slice(0, Math.max(0, LEVELS.indexOf(name)));
  }

  /** The keys chosen above a level, by the names that the web service gives them. */
  parametersFor(name: PickerName): Record<string, Key | undefined> {
    return Object.fromEntries(this.#above(name).map(level => [`${level}No`, this.choices[level]?.key]));
  }

  /** Narrower choices stay only if they were made within this very one. */
  choose(name: PickerName, text: string, key: Key) {
    this.choices[name] = { text, key, within: this.parametersFor(name) };
    for (const level of LEVELS) {
      if (this.#above(level).includes(name) && this.choices[level]?.within[`${name}No`] !== key) this.clear(level);
    }
  }

  clear(name: PickerName) {
    delete this.choices[name];
  }
}

/** What is typed; the field names are those of the search. */
type TypedFilters = Pick<AddressFilters, 'name' | 'address' | 'city' | 'state' | 'postalCode'>;

/** Only what the kind of address takes, and has a value. */
export function toFilters(kind: AddressKind, typed: TypedFilters, { choices }: OrganisationFilter): AddressFilters {
  const pickers = pickersOf[kind];
  if (!pickers) return { filterType: kind };
  const filters: [string, unknown][] = [
    ...Object.entries(typed),
    ...pickers.map((name): [string, unknown] => [`${name.toLowerCase()}no`, choices[name]?.key]),
  ];
  return { ...Object.fromEntries(filters.filter(([, value]) => value)), filterType: kind };
}

/** Without any filter there would be too many addresses. */
export const isTooWide = (kind: AddressKind, filters: AddressFilters) =>
  Boolean(pickersOf[kind]) && Object.keys(filters).length === 1;
