import { minutesOfDay } from '../../models/clock-time';
import type { TimeData } from './day-records';

/** From a gap of so many minutes on, so many pixels. */
const SPACES = [
  [90, 32],
  [60, 16],
  [30, 8],
] as const;

const beginOf = ({ BeginTime }: TimeData) => minutesOfDay(BeginTime);

/** A day's records by their time, each with the space that tells how long nothing happens before it. */
export function timeBlocks(records: readonly TimeData[]) {
  const ordered = records.toSorted((a, b) => beginOf(a) - beginOf(b));
  return ordered.map((record, index) => {
    const gap = index ? beginOf(record) - minutesOfDay(ordered[index - 1].EndTime) : 0;
    const [, spacePx = 0] = SPACES.find(([minutes]) => gap >= minutes) ?? [];
    return { record, spacePx };
  });
}
