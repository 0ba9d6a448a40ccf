import type { Translation } from '../localized-strings';
import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';
import { timeAttendance } from './time-attendance';

/*
 * One word for one thing in every section:
 * assignment = affectation, assign = attribuer, job = travail, schedule = horaire (planifier), skip = omission (omettre),
 * opportunity and offer = offre, call report = rapport d'intervention, survey = questionnaire, evidence = preuve,
 * travel = déplacement, commute = trajet domicile-travail, miles = milles, mileage = millage, timesheet = feuille de temps,
 * unavailability = indisponibilité, admin time = temps administratif, work time = temps de travail, break = pause,
 * note = remarque, skill = compétence, manager = gestionnaire, store = magasin, store manager = gérant du magasin,
 * retailer = détaillant, branch = succursale, PO = bon de commande, log in = se connecter, save = sauvegarder,
 * SKU = UGS, punch = pointage, incremental task = tâche additionnelle, photo upload = envoi, audit = vérification,
 * draft = brouillon, work order = bon de travail, item = article, UPC = CUP, serial number = numéro de série,
 * card = carte, receipt = reçu, number and ID = n°.
 */
export default {
  ...mobile,
  ...records,
  ...backEnd,
  ...timeAttendance,
  ...framework,
} satisfies Translation;
