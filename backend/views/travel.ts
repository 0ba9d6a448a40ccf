import { findPlace, type Place } from '../data/address-book.ts';
import { assignments, workMinutes } from '../data/assignments.ts';
import { type Address, milesBetween } from '../data/places.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { commuteOverrideReasons, type Travel, travels } from '../data/travels.ts';
import type { World } from '../data/world.ts';
import { dayOf, minutesBetween, shown } from '../local-time.ts';
import { payText, type Viewer } from './assignment.ts';

const RATE_OF_A_MILE = 0.67;
const MILES_OF_A_MINUTE = 0.6;
const ROAD_IS_LONGER = 1.2;
const MINUTES_TO_COMPUTE = 10;
/** The first miles and minutes of a commute are the employee's own. */
const OWN_MILES = 2;
const OWN_MINUTES = 10;

export const addressRecord = (place: Place) => ({
  PK: place.PK,
  OwnerContactName: place.OwnerContactName,
  Address1: place.Address1,
  Address2: place.Address2,
  Address3: place.Address3,
  City: place.City,
  State: place.State,
  PostalCode: place.PostalCode,
  IsHotel: place.kind === 'Hotel',
  IsPrivate: place.kind === 'Private',
  IsEmployee: place.kind === 'Employee',
});

export function roadMiles(world: World, fromNo: number, toNo: number): number {
  const from = findPlace(world, fromNo);
  const to = findPlace(world, toNo);
  if (!from?.Latitude || !to?.Latitude) return 0;
  return Math.round(milesBetween(from as Address, to as Address) * ROAD_IS_LONGER * 10) / 10;
}

/** The figures that pay and timesheet stand on. */
export function travelFigures(world: World, travel: Travel) {
  const miles = travel.Drove ? roadMiles(world, travel.fromNo, travel.toNo) : 0;
  const minutes = workMinutes(travel);
  const netMiles = Math.max(0, miles - (travel.Commute ? OWN_MILES : 0));
  return {
    miles,
    netMiles,
    minutes,
    netMinutes: Math.max(0, minutes - (travel.Commute ? OWN_MINUTES : 0)),
    estimate: Math.round(miles / MILES_OF_A_MINUTE),
    mileage: netMiles * RATE_OF_A_MILE,
  };
}

const hours = (minutes: number) => `${Math.floor(minutes / 60)}:${String(Math.abs(minutes) % 60).padStart(2, '0')}`;
const money = (amount: number) => `$${amount.toFixed(2)}`;
const distance = (miles: number) => `${miles.toFixed(1)} mi`;

function displayTexts(world: World, travel: Travel, isComputed: boolean) {
  const { miles, netMiles, minutes, netMinutes, estimate, mileage } = travelFigures(world, travel);
  return {
    DisplayActivity: 'Travel',
    DisplayCreateDateTime: shown(travel.createdAt, 'M/D/YYYY h:mm A'),
    DisplayDistanceComputed: isComputed ? distance(miles) : '',
    DisplayNetDistance: distance(netMiles),
    DisplayMileageRate: money(RATE_OF_A_MILE),
    DisplayMileagePayrollDate: travel.isPaid ? 'Paid' : '',
    DisplayMapPointEstValue: hours(estimate),
    DisplayTravelTimeValue: hours(minutes),
    DisplayDifferenceValue: hours(Math.abs(minutes - estimate)),
    EstimateOverUnderPercent: estimate ? Math.round(((estimate - minutes) / estimate) * 100) : 0,
    DisplayLessCommuteTimeValue: travel.Commute ? hours(minutes - netMinutes) : '',
    DisplayNetTimeValue: hours(netMinutes),
    DisplayTotalMilesValue: distance(miles),
    DisplayLessCommuteMilesValue: travel.Commute ? distance(miles - netMiles) : '',
    DisplayNetMilesValue: distance(netMiles),
    DisplayNetMilesReimbValue: distance(netMiles),
    DisplayRateValue: money(RATE_OF_A_MILE),
    DisplayMileageValue: money(mileage),
    DisplayPay: payText(netMinutes),
    DisplayPayrollDate: travel.isPaid ? 'Paid' : '',
  };
}

export function travelRecord({ world, now }: Viewer, travel: Travel) {
  const { fromNo, toNo, isPaid, createdAt, ...own } = travel;
  const isComputed = minutesBetween(createdAt, now) >= MINUTES_TO_COMPUTE;
  const placeOf = (addressNo: number) => {
    const place = findPlace(world, addressNo);
    return place ? addressRecord(place) : {};
  };
  const parent = assignments(world).get(travel.ParentTimeNo ?? 0);
  return {
    Type: 'Travel',
    ...own,
    Activity: 'Travel',
    JobNo: parent ? storeJobs(world).need(parent.StoreJobNo).JobNo : null,
    TeamNo: null,
    EndDate: dayOf(travel.EndTime),
    Duration: workMinutes(travel),
    FromAddress: placeOf(fromNo),
    ToAddress: placeOf(toNo),
    CommuteOverrideReasonDescription:
      commuteOverrideReasons.find(({ PK }) => PK === travel.CommuteOverrideReasonNo)?.Description ?? null,
    TimeLocked: isPaid,
    MileageLocked: isPaid,
    IsMileageOrTimeLocked: isPaid,
    AllowUnApprove: isPaid,
    AllowDelete: !isPaid,
    MileageApprovable: isComputed,
    BitmapName: isComputed ? 'IconTravel' : 'IconTravelPending',
    BitmapPriorityLevel: 3,
    ParentEmpCompRateBasis: null,
    JobEmpCompBasis: null,
    Taxable: false,
    ...displayTexts(world, travel, isComputed),
  };
}

export const travelsOf = (viewer: Viewer, employeeNo: number) =>
  travels(viewer.world)
    .where(({ EmployeeNo }) => EmployeeNo === employeeNo)
    .map(travel => travelRecord(viewer, travel));
