import { UserModel } from '../../models/user';

const PREFIX = 'dlg_Reassign_AssignmentEmployeePicker_';

/** Where the user's settings keep each option. */
const SETTINGS = {
  CandidatesToShow: 'ddlCandidatesToShow',
  MaxDistanceFromStore: 'ddlDistanceFromStore',
  TeamDistrict: 'ddlTeamDistrict',
  IgnoreSkills: 'chkIgnoreSkills',
  IgnoreAvailability: 'chkIgnoreAvailability',
  ShowInactive: 'chkShowInactive',
  SortBy: 'optSortBy',
  SortAscending: 'chkSort',
} as const;

type OptionName = keyof typeof SETTINGS;

/** How candidates are asked for and sorted: as the server stores it, or as the user has chosen since. */
export type CandidateOptions = Record<OptionName, string | number | boolean | undefined>;

const names = Object.keys(SETTINGS) as OptionName[];
const toOptions = (read: (name: OptionName) => unknown) =>
  Object.fromEntries(names.map(name => [name, read(name)])) as CandidateOptions;

export const readOptions = () => toOptions(name => UserModel.get('UserSettings')?.[PREFIX + SETTINGS[name]]);

/** Until the next login, which brings those of the server again. */
export function keepOptions(options: CandidateOptions) {
  const kept = Object.fromEntries(names.map(name => [PREFIX + SETTINGS[name], options[name]]));
  const UserSettings = { ...UserModel.get('UserSettings'), ...kept } as Record<string, string | number | boolean>;
  UserModel.set({ UserSettings }, { silent: true });
}

export const isTicked = (option: CandidateOptions[OptionName]) => option === true || option === 'True';
