import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface Address {
  /** Above 0 for a real place. */
  PK: number;
  OwnerContactName: string;
  Address1: string;
  Address2: string;
  Address3: string;
  City: string;
  State: string;
  PostalCode: string;
  IsHotel: boolean;
  /** A work location that the employee has entered. */
  IsPrivate: boolean;
  /** An employee's home, whose street is not shown. */
  IsEmployee: boolean;
}

/** A place where travel can start or end. */
export class AddressModel extends DataRecord<Address> {
  static override readonly path = 'address/';
}

export class AddressCollection extends RecordList<AddressModel> {
  static override readonly record = AddressModel;
  static override readonly path = 'address/';
  static override readonly storeName = 'addresses';
}
