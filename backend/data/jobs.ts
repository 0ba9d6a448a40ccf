import type { JobInfo } from '../../src/models/information.ts';
import { at, plusDays } from '../local-time.ts';
import { table } from './world.ts';

export interface Job extends Omit<JobInfo, 'JobID' | 'Title' | 'JobAttributes' | 'IsDirty'> {
  TeamNo: number;
  Activity: string;
  allowsCards: boolean;
}

export const JOBS = {
  shelfReset: 301,
  priceCheck: 302,
  sampling: 303,
  displayBuild: 304,
  supplyRun: 305,
  rampRun: 306,
  audit: 307,
  grillAssembly: 308,
  promotionTask: 309,
  recallTask: 310,
  seasonChange: 311,
  freezerCount: 312,
} as const;

/** The plan that selects which products an assembly job pays for. */
const ASSEMBLY_COMP_PLAN = 12;

export const jobs = table<Job>(
  'Job',
  ({ PK }) => PK,
  ({ madeAt }) => {
    const job = (PK: number, JobDescription: string, more?: Partial<Job>): Job => ({
      PK,
      TeamNo: 1,
      Activity: 'In-Store Work',
      ID: `J-${PK}`,
      Description: JobDescription,
      JobDescription,
      ProjectID: 'P-24',
      ProjectDescription: 'Summer in the aisles',
      JobStatusReason: '',
      SchedulingMode: 'RepWhoWhen',
      SystemActivityID: 'InStore',
      EarliestBeginDate: at(plusDays(madeAt, -60), '00:00'),
      LatestEndDate: at(plusDays(madeAt, 60), '00:00'),
      EarliestBeginTime: '',
      LatestEndTime: '',
      Duration: 60,
      InstoreMinPercent: 0.8,
      EvidenceRequired: false,
      EvidenceAllowed: true,
      RequireTimePunches: null,
      RestrictWorkStart: false,
      SignatureAllowedBeforeSurveyCompletion: true,
      HasSurveyForm: true,
      SurveyFormActive: true,
      AddCompletedWorkAllowed: true,
      CompanyCompPlanNo: null,
      ShowCardBalance: false,
      IncidentalExpensePerStoreJob: null,
      allowsCards: false,
      ...more,
    });
    const home = { TeamNo: 2, ProjectID: 'P-31', ProjectDescription: 'Garden season' };
    return [
      job(JOBS.shelfReset, 'Reset the cold drinks shelf', {
        Duration: 120,
        EvidenceRequired: true,
        SignatureAllowedBeforeSurveyCompletion: false,
      }),
      job(JOBS.priceCheck, 'Price and stock check', { Duration: 45 }),
      job(JOBS.sampling, 'Iced tea tasting', {
        Duration: 180,
        SchedulingMode: 'MgrWhoWhen',
        RestrictWorkStart: true,
        EarliestBeginTime: at(madeAt, '09:00'),
        LatestEndTime: at(madeAt, '19:00'),
      }),
      job(JOBS.displayBuild, 'Build the end-of-aisle display', { Duration: 90, RequireTimePunches: true }),
      job(JOBS.supplyRun, 'Buy and set up demo supplies', { allowsCards: true, ShowCardBalance: true }),
      job(JOBS.rampRun, 'Restock the tasting kit', { allowsCards: true, IncidentalExpensePerStoreJob: 50 }),
      job(JOBS.audit, 'Quality audit of a store visit', {
        SystemActivityID: 'Audit',
        SchedulingMode: 'MgrAudit',
        Duration: 30,
      }),
      job(JOBS.grillAssembly, 'Assemble grills and garden chairs', {
        ...home,
        SystemActivityID: 'Assembly',
        CompanyCompPlanNo: ASSEMBLY_COMP_PLAN,
        Duration: 150,
        RequireTimePunches: false,
      }),
      job(JOBS.promotionTask, 'Photograph the oat bar promotion', {
        SchedulingMode: 'IncrementalTask',
        Duration: 10,
        HasSurveyForm: false,
      }),
      job(JOBS.recallTask, 'Ask for the recall notice', {
        SchedulingMode: 'IncrementalTask',
        Duration: 5,
        HasSurveyForm: false,
      }),
      job(JOBS.seasonChange, 'Change over to the summer range', {
        ...home,
        SchedulingMode: 'RepWhoWhereWhen',
        SurveyFormActive: false,
      }),
      job(JOBS.freezerCount, 'Night count of the freezers', { ...home, SchedulingMode: 'RepWho', Duration: 240 }),
    ];
  },
);
