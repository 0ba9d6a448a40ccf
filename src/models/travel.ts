import { AddressModel } from './address';
import { BreakTimeCollection } from './break-time';
import { type TimeRecord, timeBase } from './time';

/** Figures that the web service computes and pages show as they are. */
type TravelFigures = Record<
  | 'DisplayActivity'
  | 'DisplayCreateDateTime'
  | 'DisplayDistanceComputed'
  | 'DisplayNetDistance'
  | 'DisplayMileageRate'
  | 'DisplayMileagePayrollDate'
  | 'DisplayMapPointEstValue'
  | 'DisplayTravelTimeValue'
  | 'DisplayDifferenceValue'
  | 'DisplayLessCommuteTimeValue'
  | 'DisplayNetTimeValue'
  | 'DisplayTotalMilesValue'
  | 'DisplayLessCommuteMilesValue'
  | 'DisplayNetMilesValue'
  | 'DisplayNetMilesReimbValue'
  | 'DisplayRateValue'
  | 'DisplayMileageValue',
  string
>;

export interface Travel extends TimeRecord, TravelFigures {
  FromAddress: AddressModel;
  ToAddress: AddressModel;
  JobNo: number | null;
  Drove: boolean;
  Commute: boolean;
  IsFromMyHome: boolean;
  IsToMyHome: boolean;
  /** Above 0 once chosen. */
  CommuteOverrideReasonNo: number | null;
  CommuteOverrideReasonDescription: string | null;
  TimeLocked: boolean;
  MileageLocked: boolean;
  IsMileageOrTimeLocked: boolean;
  /** The web service has computed the mileage. */
  MileageApprovable: boolean;
  EstimateOverUnderPercent: number;
  Taxable: boolean;
  ParentEmpCompRateBasis: string | null;
  JobEmpCompBasis: string | null;
  /** Its card shows the drove and commute line. */
  ShowCommuteInfo: boolean;
  Justifications: object[];
}

export class TravelModel extends timeBase<Travel> {
  static override readonly path = 'time/travel/';
  static override readonly children = {
    FromAddress: AddressModel,
    ToAddress: AddressModel,
    BreakTimes: BreakTimeCollection,
  };
  /** The user changed the record since it was loaded. */
  changedAfterFetch = false;
  /** The user chose the place, so that no proposal replaces it. */
  isUserSelectedFromAddress = false;
  isUserSelectedToAddress = false;
}
