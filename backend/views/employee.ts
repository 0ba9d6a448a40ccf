import { appSessions } from '../data/app-sessions.ts';
import { attributesOf } from '../data/attributes.ts';
import { type ContactAddress, contactAddresses } from '../data/contact-addresses.ts';
import { type Employee, employeeId, employees, nameFirst, nameLast, TEAMS } from '../data/employees.ts';
import { districts } from '../data/places.ts';
import { employeeSkills, skillLevels, skills } from '../data/skills.ts';
import { FIRST_STORE, stores } from '../data/stores.ts';
import { users } from '../data/users.ts';
import type { World } from '../data/world.ts';
import { collection } from '../service.ts';

const COMPANY_HOURS = '40:00';
const MINUTES_OF_AN_HOUR = 60;

const emailOf = ({ FirstName, LastName }: Employee) =>
  `${FirstName}.${LastName}`.toLowerCase().replaceAll(' ', '').concat('@example.com');

const hoursText = (minutes: number | null) =>
  minutes === null
    ? ''
    : `${Math.floor(minutes / MINUTES_OF_AN_HOUR)}:${String(minutes % MINUTES_OF_AN_HOUR).padStart(2, '0')}`;

export const contactAddressRecord = ({ EmployeeNo: _employee, isHome: _home, ...address }: ContactAddress) => address;

export const levelOf = (skillNo: number, score: number) =>
  skillLevels.find(level => level.SkillNo === skillNo && level.RangeStart < score && score < level.RangeEnd)
    ?.Proficiency ?? '';

function skillsForDisplay(world: World, employeeNo: number) {
  const own = employeeSkills(world).where(({ EmployeeNo }) => EmployeeNo === employeeNo);
  const held = skills.filter(({ SkillNo }) => own.some(skill => skill.SkillNo === SkillNo));
  const categories = [...new Set(held.map(({ Category }) => Category))];
  return categories.map(Category => ({
    Category,
    Skills: held
      .filter(skill => skill.Category === Category)
      .map(({ Name }) => Name)
      .join(', '),
  }));
}

function lastLogin(world: World, employeeNo: number) {
  const [user] = users(world).where(({ EmployeeNo }) => EmployeeNo === employeeNo);
  const logins = appSessions(world).where(({ RdUserNo }) => RdUserNo === user?.RDUserNo);
  return (
    logins
      .map(({ LoginDateTime }) => LoginDateTime)
      .sort()
      .at(-1) ?? ''
  );
}

function managerOf(world: World, { managerNo }: Employee) {
  const manager = employees(world).get(managerNo ?? 0);
  if (!manager) return { PK: '', NameFML: '', Title: '', Email: '', PhoneNumber: '' };
  return {
    // The clients hide a manager whose number is no text.
    PK: String(manager.PK),
    NameFML: nameFirst(manager),
    Title: manager.Title,
    Email: emailOf(manager),
    PhoneNumber: manager.phone,
  };
}

export function employeeRecord(world: World, employee: Employee) {
  const { PK, standardMinutes, optedInAt, home, phone, managerNo: _manager, active, TeamNo, ...own } = employee;
  const homeStore = stores(world).need(FIRST_STORE + (PK % 40));
  const addresses = contactAddresses(world).where(({ EmployeeNo }) => EmployeeNo === PK);
  return {
    ...own,
    PK,
    EmployeeID: employeeId(employee),
    PayrollID: `P${PK}`,
    DeptID: TEAMS.find(team => team.TeamNo === TeamNo)?.team,
    NameFML: nameFirst(employee),
    NameLFM: nameLast(employee),
    NickName: '',
    HasKPIImage: true,
    KPIPageURL: '',
    PayMileage: !employee.IsThirdParty,
    HomePhone: '',
    MobilePhone: phone,
    OfficePhone: '555-0100',
    PrimaryAddress: home,
    PrimaryEAddress: { EAddress: emailOf(employee) },
    HRManager: managerOf(world, employee),
    HomeStore: { PK: homeStore.PK, LongName: homeStore.LongName, DisplayHomeStore: homeStore.LongName },
    DistrictForDisplay: districts.map(({ PK: No, Label: District }) => ({ No, District })),
    EmployeeNotes: '',
    Status: active ? 'Active' : 'Inactive',
    EmploymentStatus: 'Part time',
    LastLoginDateTime: lastLogin(world, PK),
    DisplayCompanyStandardHours: COMPANY_HOURS,
    DisplayEmployeeStandardHours: hoursText(standardMinutes),
    EmployeeStandardHours: standardMinutes === null ? null : standardMinutes / MINUTES_OF_AN_HOUR,
    EmployeeStandardMinutes: standardMinutes,
    ShowMaxTravelDistance: true,
    GeoLocOptInDateTime: optedInAt || null,
    SkillsForDisplay: skillsForDisplay(world, PK),
    HomeAddresses: collection(addresses.filter(({ isHome }) => isHome).map(contactAddressRecord)),
    Addresses: addresses.filter(({ isHome }) => !isHome).map(contactAddressRecord),
    Phones: [],
    EAddresses: [],
    EmployeeAttributes: attributesOf(world, 'Employee', PK),
  };
}
