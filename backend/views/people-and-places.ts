import { attributesOf } from '../data/attributes.ts';
import { type Employee, employees, nameFirst, nameLast } from '../data/employees.ts';
import { jobs } from '../data/jobs.ts';
import { type Store, stores } from '../data/stores.ts';
import type { World } from '../data/world.ts';

/** The descriptions of job, store and employee that travel with other records and have requests of their own. */

export function jobInfo(world: World, jobNo: number) {
  const { TeamNo: _team, Activity: _activity, allowsCards: _cards, ...job } = jobs(world).need(jobNo);
  return { ...job, JobID: job.ID, Title: job.JobDescription, JobAttributes: attributesOf(world, 'Job', jobNo) };
}

export const storeInfo = (world: World, storeNo: number) => storeRow(stores(world).need(storeNo));

export const storeRow = ({ manager, phone, ...store }: Store) => ({
  ...store,
  StoreContactInfoCollection: {
    StoreContactInfo: [
      { PersonNameLFMNT: manager, Phone: phone, EAddress: `${manager.split(' ')[0].toLowerCase()}@example.com` },
    ],
  },
});

export const employeeInfo = (world: World, employeeNo: number) => employeeRow(world, employees(world).need(employeeNo));

const employeeRow = (world: World, employee: Employee) => ({
  PK: employee.PK,
  NameLFM: nameLast(employee),
  NameFML: nameFirst(employee),
  FirstName: employee.FirstName,
  LastName: employee.LastName,
  IsExternal: employee.IsThirdParty,
  EmployeeAttributes: attributesOf(world, 'Employee', employee.PK),
});
