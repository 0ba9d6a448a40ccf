import { FilterBaseView } from './filter-base';

/** Finds an employee; answers name, number, ID and whether the employee works for a third party. */
export class EmployeeFilterView extends FilterBaseView<
  [name: string, pk: number, employeeid: string, isthirdparty: boolean]
> {}
