/** Where and when a work-time button was pressed. Times keep the offset with which the device sent them. */
interface PunchLocation {
  PK: number;
  ClientDateTime: string;
  OptedIn: boolean;
  LocationCompliance: 'Compliant' | 'Non-Compliant' | 'Unknown';
}

export interface Punch {
  PK: number;
  TimeNo: number;
  Type: 'Start' | 'Stop' | 'Periodic';
  Cause: string | null;
  Location: PunchLocation;
}

/** A punch that is sent again is the same punch: its answer may have been lost on the way. */
export const samePunch = (one: Omit<Punch, 'PK'>, other: Omit<Punch, 'PK'>) =>
  one.TimeNo === other.TimeNo && one.Type === other.Type && secondOf(one) === secondOf(other);

const secondOf = ({ Location }: Omit<Punch, 'PK'>) => Math.floor(Date.parse(Location.ClientDateTime) / 1000);
