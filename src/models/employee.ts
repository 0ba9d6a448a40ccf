import { DataRecord } from '../lib/record';

export interface Employee {
  PK: number;
  IsThirdParty: boolean;
  HasKPIImage: boolean;
}

export class EmployeeModel extends DataRecord<Employee> {
  static override readonly path = 'employee/profile';

  IsThirdPartyEmployee() {
    return this.get('IsThirdParty');
  }
}
