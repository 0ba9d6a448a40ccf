const EARTH_RADIUS_MILES = 3959;

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Along the surface, between two points given in degrees. */
export function getGreatCircleDistanceInMiles(lat1: number, lon1: number, lat2: number, lon2: number) {
  const height = Math.sin(toRadians(lat2 - lat1) / 2) ** 2;
  const width = Math.sin(toRadians(lon2 - lon1) / 2) ** 2;
  const a = height + Math.cos(toRadians(lat1)) * Math.cos(toRadians(lat2)) * width;
  return EARTH_RADIUS_MILES * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}
