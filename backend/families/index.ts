import type { Family } from '../service';
import inbox from './inbox';
import session from './session';

/** All requests of the service. To add some: a file beside this one, and a line here. */
export const families: Family[] = [session, inbox];
