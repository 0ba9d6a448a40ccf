import { clock } from '../../lib/clock';
import { Time } from '../../services/format';

const GOOD_MS = 15 * Time.MILLISECS_PER_MINUTE;

/** A calendar stays open for days, while others plan and work: what was fetched then is good for a while only. */
export const isStillGood = (fetchedAt?: Date) =>
  fetchedAt !== undefined && clock.now().getTime() - fetchedAt.getTime() <= GOOD_MS;
