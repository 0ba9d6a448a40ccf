import { DataRecord } from '../lib/record';
import { LocalizedStrings } from '../nls/localized-strings';
import { reportErrorEx } from '../services/error-log';
import { format } from '../services/format';
import { AppModel } from './app';
import { AttributeCollection } from './attribute';
import { ContactAddressCollection, type PostalAddress } from './contact-address';
import { foundErrors, type ValidationMessage } from './validation-message';

export interface Employee {
  PK: number;
  /** The number that people know the employee by. */
  EmployeeID: string;
  PayrollID: string;
  DeptID: string;
  Title: string;
  NameFML: string;
  NameLFM: string;
  FirstName: string;
  LastName: string;
  NickName: string;
  IsThirdParty: boolean;

  HomePhone: string;
  MobilePhone: string;
  OfficePhone: string;
  PrimaryAddress: PostalAddress & { Latitude: number | null; Longitude: number | null };
  PrimaryEAddress: { EAddress: string };
  HomeAddresses: ContactAddressCollection;
  Addresses: ContactAddressCollection;
  Phones: object[];
  EAddresses: object[];
  EmployeeAttributes: AttributeCollection;

  HRManager: { PK: string; NameFML: string; Title: string; PhoneNumber: string; Email?: string };
  HomeStore: { PK: number; DisplayHomeStore: string; LongName: string };
  DistrictForDisplay: { No: number | string; District: string }[];
  LastLoginDateTime: string;
  Status: string;
  EmploymentStatus: string;
  /** What managers have noted, in short. */
  EmployeeNotes: string;
  SkillsForDisplay: { Category: string; Skills: string }[];
  /** There are statistics to show. */
  HasKPIImage: boolean;
  /** Where they are explained. */
  KPIPageURL: string;
  PayMileage: boolean;

  /** Hours as entered; `EmployeeStandardMinutes` is the same in minutes. */
  EmployeeStandardHours: number | string | null;
  EmployeeStandardMinutes: number | null;
  DisplayCompanyStandardHours: string;
  /** Empty where the company's hours hold. */
  DisplayEmployeeStandardHours: string;
  /** Miles that the employee is willing to drive for work. */
  MaxTravelDistance: number | string | null;
  ShowMaxTravelDistance: boolean;

  GeoLocOptInMethod: 'Admin Opt In' | 'Employee Opt In' | 'None';
  /** Nothing while opted out. */
  GeoLocOptInDateTime: string | null;
  IsDirty: boolean;
  IgnoreWarnings: boolean;
}

const MAX_HOURS_DECIMALS = 2;
const NO_LISTS = { HomeAddresses: [], Addresses: [], Phones: [], EAddresses: [], EmployeeAttributes: [] };

const isFeatureOn = (name: string) => Math.trunc(AppModel.featureNumber(name, 0)) !== 0;

type Entry = number | string | null | undefined;
const isNumeric = (entry: Entry) => String(entry ?? '').trim() !== '' && Number.isFinite(Number(entry));
/** An entry left empty is none. */
const isNoNumber = (entry: Entry) => entry != null && entry !== '' && !isNumeric(entry);
const countDecimals = (entry: Entry) => (isNumeric(entry) ? (String(entry).trim().split('.')[1] ?? '').length : 0);

/** An employee's profile. */
export class EmployeeModel extends DataRecord<Employee> {
  static override readonly path = 'employee/profile';
  static override readonly children = {
    HomeAddresses: ContactAddressCollection,
    Addresses: ContactAddressCollection,
    EmployeeAttributes: AttributeCollection,
  };

  protected override defaults() {
    return NO_LISTS;
  }

  /** A missing list leaves the one that is there; data that cannot be read leaves everything. */
  override parse(answer: object) {
    const isGiven = ([name, value]: [string, unknown]) => value != null || !(name in NO_LISTS);
    try {
      return super.parse(Object.fromEntries(Object.entries(answer).filter(isGiven)));
    } catch (error) {
      reportErrorEx(error, 'parse', '', 'An error occurred in the parse function in EmployeeModel.');
      return {};
    }
  }

  protected override childChanged(name: string) {
    if (name === 'EmployeeAttributes') this.set('IsDirty', true);
    this.triggerBaseChange();
  }

  getTemplateData() {
    return this.toJSON();
  }

  /** With the name that colleagues use. */
  fullName() {
    const { NameLFM = '', NickName } = this.attributes;
    return NickName ? `${NameLFM} (${NickName})` : NameLFM;
  }

  IsThirdPartyEmployee() {
    return this.get('IsThirdParty');
  }

  GeoLocCollectionAllowedOnPeriodic() {
    return isFeatureOn('Allow_Periodic_GeoLoc_Collection');
  }

  GeoLocCollectionAllowedOnStartStop() {
    return isFeatureOn('Allow_Start_Stop_GeoLoc_Collection');
  }

  GeoLocCollectionAllowed() {
    return this.GeoLocCollectionAllowedOnPeriodic() || this.GeoLocCollectionAllowedOnStartStop();
  }

  GeoLocCollectionOptedIn() {
    if (this.GeoLocCollectionCanOptIn()) return Boolean(this.get('GeoLocOptInDateTime'));
    return this.get('GeoLocOptInMethod') === 'Admin Opt In';
  }

  GeoLocCollectionAllowedOnPeriodicAndOptedIn() {
    return this.GeoLocCollectionAllowedOnPeriodic() && this.GeoLocCollectionOptedIn();
  }

  GeoLocCollectionAllowedOnStartStopAndOptedIn() {
    return this.GeoLocCollectionAllowedOnStartStop() && this.GeoLocCollectionOptedIn();
  }

  GeoLocCollectionAllowedAndOptedIn() {
    return this.GeoLocCollectionAllowed() && this.GeoLocCollectionOptedIn();
  }

  /** Only then is it the employee's own choice. */
  GeoLocCollectionCanOptIn() {
    return this.get('GeoLocOptInMethod') === 'Employee Opt In';
  }

  beforeUpdate(validationMessages: ValidationMessage[]) {
    const texts = LocalizedStrings.MobileClient_Models;
    const distance = this.get('MaxTravelDistance');
    const hours = this.get('EmployeeStandardHours');
    const tooManyDecimals = format(texts.ValidateEmpStdHours_DecimalValueExceeded, MAX_HOURS_DECIMALS);
    const findings = foundErrors('Employee', [
      [isNoNumber(distance), texts.ValidateMaxTravelMiles_HasIntegerValue],
      [countDecimals(distance) > 0, texts.ValidateMaxTravelMiles_HasDecimalPlaces],
      [isNoNumber(hours), texts.ValidateEmpStdHours_HasNumericValue],
      [countDecimals(hours) > MAX_HOURS_DECIMALS, tooManyDecimals],
    ]);
    validationMessages.push(...findings);
  }
}
