import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../lib/connection';
import { openRecordStore } from '../lib/record-store';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AppModel } from './app';
import { ContactAddressCollection, ContactAddressModel } from './contact-address';
import { type Employee, EmployeeModel } from './employee';
import { EmployeeNotesCollection, EmployeeNotesModel } from './employee-note';
import { EmployeeSkillEvidenceModel, EmployeeSkillsCollection } from './employee-skill';
import type { ValidationMessage } from './validation-message';

let sent: unknown[];
let answer: unknown;

beforeAll(() => {
  openRecordStore({ version: 1, stores: ['App', 'contactaddresses'], secrets: [] });
  return loadLocalizedStrings('en');
});

beforeEach(() => {
  sent = [];
  answer = {};
  Object.assign(connection, { baseUrl: 'https://host/', serviceRoot: 'https://host/', headers: () => ({}) });
  connection.isOnline = () => true;
  connection.request = async (method, address, body, query) => {
    sent.push({ method, address: address.replace('https://host/', ''), body, query });
    return answer;
  };
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json(answer));
});
afterEach(() => vi.restoreAllMocks());

test('home addresses come wrapped from the web service and plain from the device', () => {
  const employee = new EmployeeModel({
    PK: 1,
    HomeAddresses: { Collection: [{ PK: 5, City: 'Ely' }] },
    Colour: 'red',
  } as object);
  const restored = new EmployeeModel(JSON.parse(JSON.stringify(employee)));
  expect(restored.get('HomeAddresses').get(5)?.get('City')).toBe('Ely');
  expect(restored.getTemplateData()).toEqual(employee.toJSON());
  expect(restored.toJSON()).toMatchObject({ Colour: 'red', Addresses: [], Phones: [], EmployeeAttributes: [] });
});

test('an answer keeps the lists that it lacks, and one that cannot be read changes nothing', async () => {
  const employee = new EmployeeModel({ PK: 1, NameFML: 'Ann', HomeAddresses: [{ PK: 5 }] });
  answer = { HomeAddresses: null, NameFML: 'Bea' };
  await employee.fetch();
  answer = { HomeAddresses: { Wrong: 1 }, NameFML: 'Cid' };
  await employee.fetch();
  expect([employee.get('HomeAddresses').length, employee.get('NameFML')]).toEqual([1, 'Bea']);
  expect(sent[0]).toMatchObject({ method: 'GET', address: 'employee/profile/1' });
});

test('every edited attribute is told, and makes the employee dirty', () => {
  const employee = new EmployeeModel({ EmployeeAttributes: [{ PK: 1, Entity: 'Employee' }] });
  const told = vi.fn();
  employee.get('EmployeeAttributes').at(0)?.set('ValueString', 'a');
  employee.on('change', told);
  employee.get('EmployeeAttributes').at(0)?.set('ValueString', 'b');
  expect([employee.get('IsDirty'), told.mock.calls.length]).toEqual([true, 1]);
});

test.each<[Partial<Employee>, { periodic: string; startStop: string }, string]>([
  [{ GeoLocOptInMethod: 'Admin Opt In' }, { periodic: '0', startStop: '1' }, 'allowed startStop'],
  [{ GeoLocOptInMethod: 'Admin Opt In' }, { periodic: '0', startStop: 'no' }, ''],
  [{ GeoLocOptInMethod: 'Employee Opt In', GeoLocOptInDateTime: '' }, { periodic: '1', startStop: '1' }, 'choice'],
  [
    { GeoLocOptInMethod: 'Employee Opt In', GeoLocOptInDateTime: '03/10/2026' },
    { periodic: '1', startStop: '' },
    'allowed periodic choice',
  ],
  [{ GeoLocOptInMethod: 'None', GeoLocOptInDateTime: '03/10/2026' }, { periodic: '1', startStop: '1' }, ''],
])('locations of %o with %o', (data, { periodic, startStop }, expected) => {
  const Features = { Allow_Periodic_GeoLoc_Collection: periodic, Allow_Start_Stop_GeoLoc_Collection: startStop };
  AppModel.set({ Features }, { silent: true });
  const employee = new EmployeeModel(data);
  const rules = {
    allowed: employee.GeoLocCollectionAllowedAndOptedIn(),
    periodic: employee.GeoLocCollectionAllowedOnPeriodicAndOptedIn(),
    startStop: employee.GeoLocCollectionAllowedOnStartStopAndOptedIn(),
    choice: employee.GeoLocCollectionCanOptIn(),
  };
  const holding = Object.entries(rules).filter(([, holds]) => holds);
  expect(holding.map(([name]) => name).join(' ')).toBe(expected);
});

const NO_INTEGER = 'Max Travel Miles allows only integer values.';
const NO_DECIMALS = 'Max Travel Miles does not allow decimal places.';
const NO_NUMBER = 'Employee Standard Hours allows only numeric values.';
const TOO_FINE = 'Employee Standard Hours cannot exceed 2 decimal places.';

test.each<[Partial<Employee>, string[]]>([
  [{ MaxTravelDistance: 25, EmployeeStandardHours: 37.25 }, []],
  [{ MaxTravelDistance: '25.', EmployeeStandardHours: ' +37.25' }, []],
  [{ MaxTravelDistance: '', EmployeeStandardHours: null }, []],
  [{ MaxTravelDistance: '25.0', EmployeeStandardHours: '37.125' }, [NO_DECIMALS, TOO_FINE]],
  [{ MaxTravelDistance: 'far', EmployeeStandardHours: '1.234h' }, [NO_INTEGER, NO_NUMBER]],
  [{ MaxTravelDistance: ' ', EmployeeStandardHours: 'Infinity' }, [NO_INTEGER, NO_NUMBER]],
])('preferences %o', (data, texts) => {
  const findings: ValidationMessage[] = [];
  new EmployeeModel(data).beforeUpdate(findings);
  expect(findings).toEqual(texts.map(Message => ({ IsError: true, IsWarning: false, type: 'Employee', Message })));
});

test('a private address is saved under its owner', async () => {
  const address = new ContactAddressModel({ PK: 0, OwnerContactName: 'Ann' });
  answer = { SaveSucceeded: true, AddressNo: 12 };
  await address.saveAs(true);
  await address.saveAs(false, true);
  const listing = { IsPrivate: true, IsActive: true, SortName: 'Ann', Country: 'United States of America' };
  const request = { method: 'PUT', address: 'contact/address/0' };
  expect(sent).toMatchObject([
    { ...request, body: { ...listing, IgnoreWarnings: false }, query: { IsPrivateAddress: true } },
    { ...request, body: { IgnoreWarnings: true }, query: { IsPrivateAddress: false } },
  ]);
  expect(address.get('AddressNo')).toBe(12);
});

test('addresses are local only for those who ask', () => {
  connection.isOnline = () => false;
  const stores = [undefined, true, false].map(online => new ContactAddressCollection([], { online }).store);
  expect(stores).toEqual([undefined, undefined, 'contactaddresses']);
});

test('notes and skills of one employee are asked for afresh and replace the list', async () => {
  const notes = new EmployeeNotesCollection([{ PK: 1 }]);
  answer = { Collection: [{ PK: 2 }] };
  await notes.fetchWithOptions({ data: { EmployeeNo: 42 } });
  const skills = new EmployeeSkillsCollection();
  answer = [{ EmployeeSkillNo: 3, EmployeeSkillEvidences: [{ PK: 4 }] }];
  await skills.fetchWithOptions({ data: { EmployeeNo: 42 } });
  expect(notes.models.map(note => note.id)).toEqual([2]);
  const asked = vi.mocked(window.fetch).mock.calls.filter(([address]) => String(address).includes('/employee'));
  expect(asked.map(([address, options]) => [address, options?.cache])).toEqual([
    ['https://host/employeenotes/?EmployeeNo=42', 'reload'],
    ['https://host/employee/skills/42?EmployeeNo=42', 'reload'],
  ]);

  const evidences = skills.at(0)?.get('EmployeeSkillEvidences');
  expect(evidences?.at(0)).toBeInstanceOf(EmployeeSkillEvidenceModel);
  evidences?.add({ FileName: 'a.pdf' });
  expect(skills.at(0)?.get('IsDirty')).toBe(true);
});

test('a new note goes to its key of -1', async () => {
  await new EmployeeNotesModel({ PK: -1, ContactNo: 42 }).save({ IgnoreWarnings: false });
  expect(sent).toMatchObject([{ method: 'PUT', address: 'employeenotes/-1', body: { ContactNo: 42 } }]);
});
