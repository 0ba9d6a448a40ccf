import { DataRecord } from '../lib/record';
import { ContactAddressCollection } from './contact-address';

interface PostalAddress {
  Address1: string;
  Address2: string;
  Address3: string;
  City: string;
  State: string;
  PostalCode: string;
  Latitude: number | null;
  Longitude: number | null;
}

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
  PrimaryAddress: PostalAddress;
  PrimaryEAddress: { EAddress: string };
  HomeAddresses: ContactAddressCollection;
  Addresses: ContactAddressCollection;
  Phones: object[];
  EAddresses: object[];

  HRManager: { PK: string; NameFML: string; Title: string; PhoneNumber: string; Email?: string };
  HomeStore: { PK: number; DisplayHomeStore: string; LongName: string };
  DistrictForDisplay: { No: number | string; District: string }[];
  LastLoginDateTime: string;
  /** There are statistics to show. */
  HasKPIImage: boolean;
  PayMileage: boolean;

  /** Hours as entered; `EmployeeStandardMinutes` is the same in minutes. */
  EmployeeStandardHours: number | string | null;
  EmployeeStandardMinutes: number | null;
  DisplayCompanyStandardHours: string;
  /** Miles that the employee is willing to drive for work. */
  MaxTravelDistance: number | string | null;
  ShowMaxTravelDistance: boolean;

  GeoLocOptInMethod: 'Admin Opt In' | 'Employee Opt In' | 'None';
  /** Nothing while opted out. */
  GeoLocOptInDateTime: string | null;
  IsDirty: boolean;
  IgnoreWarnings: boolean;
}

export class EmployeeModel extends DataRecord<Employee> {
  static override readonly path = 'employee/profile';
  static override readonly children = {
    HomeAddresses: ContactAddressCollection,
    Addresses: ContactAddressCollection,
  };

  IsThirdPartyEmployee() {
    return this.get('IsThirdParty');
  }
}
