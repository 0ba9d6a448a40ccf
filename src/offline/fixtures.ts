import { FailedResponse } from '../lib/http';
import { recordStore } from '../lib/record-store';
import { PunchModel } from '../models/punch';

/** A day's work on the device, and what the web service may say to it. */
export const fail =
  (status: number, statusText = 'error') =>
  () => {
    throw new FailedResponse(status, statusText);
  };
export const warning = { IsError: false, IsWarning: true, Message: 'Late' };
export const error = { IsError: true, IsWarning: false, Message: 'Wrong' };
export const refuse =
  (...ValidationMessages: object[]) =>
  () => ({ SaveSucceeded: false, ValidationMessages });

export const photoQuestion = (SurveyQuestionNo: number, more: object = {}) => ({
  SurveyQuestionNo,
  SequenceNo: 1,
  PhotoUploadPending: true,
  Question: { QuestionType: 10, QuestionText: 'Shelf' },
  Answer: { AnswerText: `file:///data/${SurveyQuestionNo}.jpg`, PhotoUploadPending: true },
  ...more,
});

/** A visit with two submitted assignments. */
export const visit = (more: object = {}) => ({
  StoreJobNo: 12,
  IsDirty: true,
  JobInfo: { SystemActivityID: 'Reset' },
  Assignments: [
    { PK: 1, StoreJobNo: 12, IsBeingSaved: true, IsDirty: true },
    { PK: 2, StoreJobNo: 12, IsBeingSaved: true, IsDirty: true, IgnoreWarnings: true },
  ],
  Survey: { StoreJobNo: 12, QandA: [] },
  ...more,
});
export const unit = { PK: '812', AssemblyItemNo: 5, SerialNumber: 'A1', PhotoFilePath: 'file:///data/sn.jpg' };
export const assembly = (more: object = {}) => ({
  StoreJobNo: 30,
  JobInfo: { SystemActivityID: 'Assembly' },
  AssemblyItemsIsDirty: true,
  AssemblyItemsOriginalSJA: { PK: 3, OriginalBeginDate: '2024-07-04' },
  Assignments: [{ PK: 3, StoreJobNo: 30, IsBeingSaved: true }],
  AssemblyItems: [
    { PK: 5, RetailerDeptNo: 9, SubTotal: 1.5, AssemblyItemDetails: [unit, { PK: '-1', SerialNumber: '' }] },
  ],
  ...more,
});
export const evidence = (EvidencePK: number, more: object = {}) => ({
  EvidencePK,
  StoreJobNo: 12,
  StoreJobAssignmentNo: 1,
  PageNumber: 1,
  FileName: `file:///data/Evidence/${EvidencePK}.jpg`,
  ...more,
});
export const signature = (more: object = {}) => ({
  firstPK: 1,
  AssignmentNos: [1, 2],
  StoreJobNo: 12,
  Type: 'Survey',
  ...more,
});
export const punch = (TimeNo = 1) =>
  new PunchModel({ TimeNo, Type: 'Start', Location: { ClientDateTime: '2024-07-04T12:00:00-05:00' } });

export const store = {
  reports: (...reports: { StoreJobNo: number }[]) =>
    Promise.all(reports.map(report => recordStore.put('CallReport', report, report.StoreJobNo))),
  signature: (data = signature()) => recordStore.put('Signature', data, data.firstPK),
  evidence: (data = evidence(4)) => recordStore.put('Evidence', data, data.EvidencePK),
};
export const stored = async (key = 12) => (await recordStore.get('CallReport', key)) as ReturnType<typeof visit>;
