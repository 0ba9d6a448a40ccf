import { table } from './world.ts';

export interface SurveyLock {
  StoreJobNo: number;
  RDUserNo: number;
  editor: string;
}

/** Who is answering the questions of a call report. */
export const surveyLocks = table<SurveyLock>('Survey lock', lock => lock.StoreJobNo);
