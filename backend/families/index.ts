import type { Family } from '../service.ts';
import inbox from './inbox.ts';
import session from './session.ts';

/** All requests of the service. To add some: a file beside this one, and a line here. */
export const families: Family[] = [session, inbox];
