import type { EmployeeModel } from '../../models/employee';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';

export interface GeolocationOptions extends DialogOptions {
  /** The employee, when the caller has the record. */
  model?: EmployeeModel;
  /** Else whose record is fetched; none is the user's own. */
  employeeno?: string;
  /** Receives the new value of `GeoLocOptInDateTime` once it is saved. */
  callback?(optedIn: string | null): void;
  deeplinkcallback?(answer: 'ok' | 'unauth' | 'error'): void;
}

/** Lets an employee agree to location data in punches, or take that back. */
export class GeolocationDatacollectionView extends VarnBaseDialog {
  readonly id = 'geolocationdatacollection';

  constructor(readonly options: GeolocationOptions) {
    super(options);
  }

  render() {}
}
