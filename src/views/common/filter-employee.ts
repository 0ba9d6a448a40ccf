import { LocalizedStrings } from '../../nls/localized-strings';
import { FilterBaseView, type FilterOptions, type PagedRow } from './filter-base';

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

type PickerOptions = Pick<FilterOptions<Employee>, 'callback' | 'parentPopup' | 'allowInactiveOptions'>;

/** Opens the picker over all employees, who are told apart by ID and department. */
export function pickEmployee(options: PickerOptions) {
  const { FilterEmployeePicker_HeaderEmployeeID, FilterEmployeePicker_HeaderDeptID } =
    LocalizedStrings.MobileClient_Views;
  new EmployeeFilterView({
    ...options,
    id: 'pupFilterEmployee',
    namespace: 'employee',
    dataPlaceHolder: LocalizedStrings.MobileClient_Literals.FindAnEmployee,
    multiColumn: [
      { name: 'EmployeeID', description: FilterEmployeePicker_HeaderEmployeeID },
      { name: 'DeptID', description: FilterEmployeePicker_HeaderDeptID },
    ],
  }).show();
}
