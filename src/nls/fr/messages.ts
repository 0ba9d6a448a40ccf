import type { Translation } from '../localized-strings';
import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';
import { timeAttendance } from './time-attendance';

/*
 * One word for one thing in every section:
 * assignment = affectation, assign = affecter, job = travail, schedule = horaire (planifier), skip = omission (omettre),
 * opportunity and offer = offre, call report = rapport d'intervention, survey = questionnaire, evidence = preuve,
 * travel = déplacement, commute = trajet domicile-travail, unavailability = indisponibilité, timesheet = feuille de temps,
 * admin time = temps administratif, work time = temps de travail, break = pause, manager = gestionnaire, store = magasin,
 * skill = compétence, retailer = détaillant, branch = succursale, serial number = numéro de série.
 */
export default {
  ...mobile,
  ...records,
  ...backEnd,
  ...timeAttendance,
  ...framework,
} satisfies Translation;
