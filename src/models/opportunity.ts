import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { SJAModel } from './assignment';

export interface Opportunity {
  OpportunityNo: number;
  Type: 'Opportunity';
  Assignment: SJAModel;
  EmployeeNo: number;
  /** Accepted or declined; "" while open. */
  Response: 'A' | 'D' | '';
  StatusReasonNo: number | string;
  StatusReason: string;
  EmpCompRate: number | null;
  EmpCompRateBasis: string;
  DisplayPay: string;
  DocumentCount: number;
  Distance: number | null;
  IgnoreWarnings: boolean;
}

/** Work that is offered to an employee. */
export class OpportunityModel extends DataRecord<Opportunity> {
  static override readonly key = 'OpportunityNo';
  static override readonly path = 'opportunity/';
  static override readonly children = { Assignment: SJAModel };
}

export class OpportunityCollection extends RecordList<OpportunityModel> {
  static override readonly record = OpportunityModel;
  static override readonly path = 'opportunity/';
}
