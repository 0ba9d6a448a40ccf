import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface TimeLocation {
  PK: number;
  /** The device's time of the punch, with its offset: every order and match goes by it. */
  ClientDateTime: string;
  /** The employee agreed to be located at this kind of punch. */
  OptedIn: boolean;
  LocationCompliance: 'Compliant' | 'Non-Compliant' | 'Unknown';
  /** Miles from the store. */
  ComplianceDistance: string;
  Latitude: number;
  Longitude: number;
  /** Metres; 0 when the device gave none. */
  LatLonAccuracy: number;
  Altitude: number | null;
  AltitudeAccuracy: number | null;
  Heading: number | null;
  Speed: number | null;
  CoordsDateTime: string;
  LocationEnabled: boolean;
  LocationAuthorized: boolean;
  TimeoutExpired: boolean;
}

class TimeLocationModel extends DataRecord<TimeLocation> {}

export interface Punch {
  PK: number;
  /** Key of the assignment. */
  TimeNo: number;
  Type: 'Start' | 'Stop' | 'Periodic';
  Cause:
    | 'Start Work Punch'
    | 'Stop Work Punch'
    | 'Begin Meal Break Punch'
    | 'End Meal Break Punch'
    | 'Cancel Meal Break Punch'
    | null;
  Location: TimeLocationModel;
  /** The web service has refused the queued punch, which is never sent again. */
  hasValidationError: boolean;
  isEngaged: boolean;
  IgnoreWarnings: boolean;
  /** What the web service asked to be justified. */
  Justifications: object[];
}

export interface LocationAlert {
  type?: 'Alert' | 'LocationAlert';
  /** The distance from the store, or what was missing. */
  value?: string;
}

/** One press of a work-time button, or one sample of where the employee is while working. */
export class PunchModel extends DataRecord<Punch> {
  static override readonly path = 'punch/';
  static override readonly children = { Location: TimeLocationModel };

  /** Takes the keys that the web service gives it. */
  override async save(...args: Parameters<DataRecord<Punch>['save']>) {
    const reply = await super.save(...args);
    if (reply) this.merge(reply, { received: true });
    return reply;
  }

  /** Which notice the punch calls for: a message, or one that offers to locate again. */
  getLocationAlert(): LocationAlert {
    const { LocationCompliance, ComplianceDistance, ...location } = this.get('Location').attributes;
    if (LocationCompliance === 'Compliant' || LocationCompliance === 'Non-Compliant') {
      return { type: 'Alert', value: ComplianceDistance };
    }
    if (LocationCompliance !== 'Unknown') return {};
    if (location.OptedIn !== true) return { type: 'Alert', value: 'NotOptedIn' };
    if (location.LocationAuthorized === false) return { type: 'LocationAlert', value: 'LocationAuthorized' };
    if (location.LocationEnabled === false) return { type: 'LocationAlert', value: 'LocationEnabled' };
    if (!location.Latitude || !location.Longitude) return { type: 'LocationAlert', value: 'CurrentPosition' };
    return { type: 'Alert', value: 'InvalidStore' };
  }
}

export class PunchCollection extends RecordList<PunchModel> {
  static override readonly record = PunchModel;
}
