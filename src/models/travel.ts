import dayjs from 'dayjs';
import { clock } from '../lib/clock';
import type { Json } from '../lib/plain';
import { LocalizedStrings, textOf } from '../nls/localized-strings';
import { AddressModel } from './address';
import { BreakTimeCollection } from './break-time';
import { type TimeRecord, timeBase } from './time';
import { foundErrors, type ValidationMessage } from './validation-message';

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

const OLDEST_YEARS = 25;

const isChosen = (address?: AddressModel) => Number(address?.get('PK')) > 0;

/** The way of an employee from one place to another. */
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
  /** As it was sent, while no answer has come. */
  sent?: Json;

  /** What the user chose and sent stays so after a restart too. */
  getModelState() {
    const { isUserSelectedFromAddress, isUserSelectedToAddress, sent } = this;
    return { isUserSelectedFromAddress, isUserSelectedToAddress, sent };
  }

  setModelState(state: object) {
    Object.assign(this, state);
  }

  protected override defaults() {
    return {
      ...super.defaults(),
      Type: 'Travel',
      Activity: 'Travel',
      BitmapName: 'IconTravelPending',
      DisplayActivity: textOf('Strings_Travel', 'Activity_TravelText'),
      MileageApprovable: false,
    };
  }

  /** The web service's total of breaks is out of date once a break changes. */
  protected override childChanged(name: string) {
    if (name === 'BreakTimes') this.unset('BreakDuration');
    this.triggerBaseChange();
  }

  /** Travel between two known places that is no commute, though it starts or ends at home or a hotel. */
  commuteOverrideReasonRequired() {
    const [from, to] = [this.get('FromAddress'), this.get('ToAddress')];
    if (this.get('Commute') || !isChosen(from) || !isChosen(to)) return false;
    return Boolean(from.get('IsHotel') || to.get('IsHotel') || this.get('IsFromMyHome') || this.get('IsToMyHome'));
  }

  /** What is locked nobody can put right here, so it is left to the web service. */
  override beforeUpdate(messages: ValidationMessage[]) {
    const { TimeLocked, MileageLocked } = this.attributes;
    if (!TimeLocked) this.#checkTimes(messages);
    if (!MileageLocked) this.#checkPlaces(messages);
  }

  #checkTimes(messages: ValidationMessage[]) {
    super.beforeUpdate(messages);
    this.get('BreakTimes')?.beforeUpdate(messages);
    const day = this.get('BeginDate');
    const earliest = dayjs(clock.now()).subtract(OLDEST_YEARS, 'year');
    const isTooOld = day && dayjs(day).startOf('day').isBefore(earliest);
    messages.push(...foundErrors('Travel', [[isTooOld, LocalizedStrings.Strings_Travel.Validate_DateTooOld]]));
  }

  #checkPlaces(messages: ValidationMessage[]) {
    const texts = LocalizedStrings.Strings_Travel;
    const isReasonOpen = this.commuteOverrideReasonRequired() && !this.get('TimeLocked');
    const findings = foundErrors('Travel', [
      [!isChosen(this.get('FromAddress')), texts.Validate_SelectFromAddress],
      [!isChosen(this.get('ToAddress')), texts.Validate_SelectToAddress],
      [isReasonOpen && !(Number(this.get('CommuteOverrideReasonNo')) > 0), texts.Validate_SelectCommuteOverrideReason],
    ]);
    messages.push(...findings);
  }
}
