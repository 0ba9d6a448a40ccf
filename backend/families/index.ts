import type { Family } from '../service.ts';
import assignments from './assignments.ts';
import calendar from './calendar.ts';
import inbox from './inbox.ts';
import peopleAndPlaces from './people-and-places.ts';
import session from './session.ts';

/** All requests of the service. To add some: a file beside this one, and a line here. */
export const families: Family[] = [session, inbox, calendar, assignments, peopleAndPlaces];
