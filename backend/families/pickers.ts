import { type Employee, employeeId, employees, nameLast, TEAMS } from '../data/employees.ts';
import { type Store, stores } from '../data/stores.ts';
import type { World } from '../data/world.ts';
import { Refusal } from '../refusal.ts';
import type { Call, Service } from '../service.ts';

const DEFAULT_PAGE = 120;

const employeeRow = (employee: Employee) => ({
  PK: employee.PK,
  Label: nameLast(employee),
  EmployeeID: employeeId(employee),
  DeptID: TEAMS.find(({ TeamNo }) => TeamNo === employee.TeamNo)?.team,
  IsThirdParty: employee.IsThirdParty,
});

const storeRow = ({ PK, LongName, TDLinxID, Address }: Store) => ({
  PK,
  Label: LongName,
  TDLinxId: TDLinxID,
  StreetAddress: Address.Address1,
  City: Address.City,
});

function rowsOf(world: World, kind: string, isActiveOnly: boolean) {
  if (kind === 'employee')
    return employees(world)
      .where(({ active }) => active || !isActiveOnly)
      .map(employeeRow);
  if (kind === 'store') return [...stores(world).values()].map(storeRow);
  throw new Refusal(404, `There is no list of "${kind}".`);
}

/** The whole list in its order, each row with its place, so that the clients can go on from anywhere. */
function filteredRows({ world, text, query }: Call) {
  const typed = query('filter').toLowerCase();
  const isActiveOnly = query('activeemployee') === '1';
  return rowsOf(world, text('kind'), isActiveOnly)
    .filter(row => Object.values(row).some(value => String(value).toLowerCase().includes(typed)))
    .sort((one, other) => one.Label.localeCompare(other.Label))
    .map((row, index) => ({ RowNum: index + 1, ...row }));
}

export default function pickers(service: Service) {
  service.get('pageddata/:kind/', call => {
    const rows = filteredRows(call);
    const first = Number(call.query('rowstart')) || 1;
    const last = Number(call.query('rowend')) || DEFAULT_PAGE;
    return { RecordCount: rows.length, Records: rows.slice(first - 1, last) };
  });

  /** The rows around the first one that begins with the letter or a later one. */
  service.get('pageddata/:kind/char/:letter', call => {
    const rows = filteredRows(call);
    const size = Number(call.query('pagesize')) || DEFAULT_PAGE;
    const letter = call.text('letter');
    const found = rows.findIndex(
      ({ Label }) => Label.slice(0, 1).localeCompare(letter, 'en', { sensitivity: 'base' }) >= 0,
    );
    const middle = found < 0 ? rows.length : found;
    const first = Math.max(0, Math.min(middle - Math.floor(size / 2), rows.length - size));
    return { RecordCount: rows.length, Records: rows.slice(first, first + size) };
  });
}
