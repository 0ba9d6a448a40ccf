import type { Json } from '../lib/plain';
import { DataRecord } from '../lib/record';
import { DateBinding, TimeBinding } from '../services/format';
import { AttributeCollection } from './attribute';
import type { PostalAddress } from './contact-address';

export interface JobInfo {
  PK: number;
  ID: string;
  Description: string;
  JobDescription: string;
  ProjectDescription: string;
  ProjectID: string;
  JobID: string;
  Title: string;
  JobStatusReason: string;
  /** Who decides who does the job, when and where. */
  SchedulingMode:
    | 'RepWho'
    | 'RepWhoWhen'
    | 'RepWhoWhereWhen'
    | 'MgrWhoWhen'
    | 'MgrWho_RepWhen'
    | 'MgrWhen_RepWho'
    | 'MgrAudit'
    | 'IncrementalTask';
  /** "Assembly" marks an assembly job. */
  SystemActivityID: string;
  EarliestBeginDate: string;
  LatestEndDate: string;
  EarliestBeginTime: string;
  LatestEndTime: string;
  /** Planned minutes. */
  Duration: number;
  /** The least share of the planned minutes that must be worked when work is stopped. */
  InstoreMinPercent: number;
  EvidenceRequired: boolean;
  EvidenceAllowed: boolean;
  RequireTimePunches: boolean | null;
  /** Work may be started only on its scheduled day. */
  RestrictWorkStart: boolean;
  SignatureAllowedBeforeSurveyCompletion: boolean;
  HasSurveyForm: boolean;
  /** The form can already be printed. */
  SurveyFormActive: boolean;
  AddCompletedWorkAllowed: boolean;
  /** Selects the products of an assembly job. */
  CompanyCompPlanNo: number | null;
  ShowCardBalance: boolean;
  IncidentalExpensePerStoreJob: number | null;
  JobAttributes: AttributeCollection;
  IsDirty: boolean;
}

export class JobInfoModel extends DataRecord<JobInfo> {
  static override readonly path = 'jobinfo';
  static override readonly children = { JobAttributes: AttributeCollection };

  protected override childChanged() {
    this.set('IsDirty', true);
  }

  getTemplateData(): Json {
    return {
      ...this.toJSON(),
      EarliestBeginDate: DateBinding.toField(this.get('EarliestBeginDate')),
      LatestEndDate: DateBinding.toField(this.get('LatestEndDate')),
      EarliestBeginTime: TimeBinding.toField(this.get('EarliestBeginTime')),
      LatestEndTime: TimeBinding.toField(this.get('LatestEndTime')),
    };
  }
}

export interface StoreInfo {
  PK: number;
  LongName: string;
  Address: PostalAddress & { Latitude?: number | null; Longitude?: number | null };
  BitmapName: string;
  RetailerNo: number;
  TDLinxID: string;
  LastVisit: string;
  /** Ticked in a picker. */
  IsSelected: boolean;
  StoreContactInfoCollection: { StoreContactInfo: { PersonNameLFMNT: string; Phone: string; EAddress: string }[] };
}

export class StoreInfoModel extends DataRecord<StoreInfo> {
  static override readonly path = 'storeinfo';

  getTemplateData() {
    return this.toJSON();
  }
}

export interface EmployeeInfo {
  PK: number;
  /** Last name first. */
  NameLFM: string;
  NameFML: string;
  FirstName: string;
  LastName: string;
  IsExternal: boolean;
  EmployeeAttributes: AttributeCollection;
  IsDirty: boolean;
}

export class EmployeeInfoModel extends DataRecord<EmployeeInfo> {
  static override readonly path = 'employeeinfo';
  static override readonly children = { EmployeeAttributes: AttributeCollection };

  protected override childChanged() {
    this.set('IsDirty', true);
  }

  getTemplateData() {
    return this.toJSON();
  }
}
