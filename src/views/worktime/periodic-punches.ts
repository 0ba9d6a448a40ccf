import dayjs, { type ConfigType } from 'dayjs';
import { clock } from '../../lib/clock';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { FormatOffsetDateTime } from '../../services/format';

const TICK_MS = 10_000;
const DEFAULT_PERIOD_MINUTES = 5;

interface WorkBlock {
  readonly model: SJAModel;
  currentlyWorking(): boolean;
}
type Punch = (now: Date) => unknown;

/** The page builds a new block whenever it is drawn; punches go through the one on screen. */
const latestBlocks = new WeakMap<SJAModel, { block: WorkBlock; punch: Punch }>();

/** Minutes between two periodic punches. */
function periodicPunchMinutes() {
  const minutes = Math.trunc(AppModel.featureNumber('Minutes_Between_Periodic_GeoLoc_Collection', 0));
  return minutes < 1 ? DEFAULT_PERIOD_MINUTES : minutes;
}

const isCollected = () => UserModel.get('Employee')?.GeoLocCollectionAllowedOnPeriodicAndOptedIn() ?? false;

/** The next periodic punch is due one period after the time given, if the employee has agreed to such punches. */
export function planPeriodicPunch(assignment: SJAModel, after: ConfigType = clock.now()) {
  if (!isCollected()) return;
  const minutes = assignment.minutesBetweenPeriod ?? periodicPunchMinutes();
  assignment.nextPeriodicPunchTime = FormatOffsetDateTime(dayjs(after).add(minutes, 'minute'));
}

/** Not so once the work was set aside, to go on in another copy, or another user has logged in. */
const isOpen = (assignment: SJAModel) =>
  application.VUVeruda.currentCallReport?.getSJAByID(assignment.id as Key) === assignment;

function punchWhenDue(assignment: SJAModel) {
  const latest = latestBlocks.get(assignment);
  if (!latest?.block.currentlyWorking() || !isCollected()) return;
  const now = clock.now();
  if (assignment.nextPeriodicPunchTime && !dayjs(now).isAfter(assignment.nextPeriodicPunchTime)) return;
  planPeriodicPunch(assignment, now);
  latest.punch(now);
}

/** One timer an assignment, kept on it; the page ends it when the call report is left for good. */
export function startPeriodicPunches(block: WorkBlock, punch: Punch) {
  const assignment = block.model;
  latestBlocks.set(assignment, { block, punch });
  assignment.minutesBetweenPeriod = periodicPunchMinutes();
  if (assignment.periodicPunchDurationInterval) return;
  assignment.periodicPunchDurationInterval = clock.setInterval(() => {
    if (isOpen(assignment)) punchWhenDue(assignment);
    else clock.clear(assignment.periodicPunchDurationInterval);
  }, TICK_MS);
}
