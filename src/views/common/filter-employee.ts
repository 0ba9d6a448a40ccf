import { FilterBaseView, type PagedRow } from './filter-base';

type Employee = [name: string, pk: number, employeeid: string, isthirdparty: boolean];

/** Finds an employee; answers name, number, ID and whether the employee works for a third party. */
export class EmployeeFilterView extends FilterBaseView<Employee> {
  protected override getFetchParameters() {
    return {
      ...super.getFetchParameters(),
      ActiveUser: this.showsInactiveUsers ? undefined : 1,
      ActiveEmployee: this.showsInactiveReps ? undefined : 1,
    };
  }

  protected toChoice({ Label, PK, EmployeeID, IsThirdParty }: PagedRow): Employee {
    return [Label, PK, EmployeeID as string, IsThirdParty as boolean];
  }
}
