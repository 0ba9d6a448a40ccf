import type { Family } from '../service.ts';
import addAssignment from './add-assignment.ts';
import addresses from './addresses.ts';
import appSessions from './app-sessions.ts';
import assembly from './assembly.ts';
import assignments from './assignments.ts';
import calendar from './calendar.ts';
import callReports from './call-reports.ts';
import cards from './cards.ts';
import employee from './employee.ts';
import evidence from './evidence.ts';
import inbox from './inbox.ts';
import notes from './notes.ts';
import offline from './offline.ts';
import opportunities from './opportunities.ts';
import peopleAndPlaces from './people-and-places.ts';
import photos from './photos.ts';
import pickers from './pickers.ts';
import punches from './punches.ts';
import scheduling from './scheduling.ts';
import session from './session.ts';
import signatures from './signatures.ts';
import skills from './skills.ts';
import statistics from './statistics.ts';
import timeOff from './time-off.ts';
import timesheets from './timesheets.ts';
import travel from './travel.ts';

/** All requests of the service. To add some: a file beside this one, and a line here. */
export const families: Family[] = [
  session,
  inbox,
  calendar,
  assignments,
  peopleAndPlaces,
  callReports,
  photos,
  punches,
  offline,
  cards,
  evidence,
  signatures,
  assembly,
  employee,
  skills,
  notes,
  appSessions,
  statistics,
  travel,
  addresses,
  timeOff,
  timesheets,
  opportunities,
  pickers,
  addAssignment,
  scheduling,
];
