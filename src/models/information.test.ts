import { beforeAll, beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AttributeCollection, AttributeModel } from './attribute';
import { JobInfoModel } from './information';

let sent: string[];

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  sent = [];
  connection.serviceRoot = '/';
  connection.request = async (method, address) => {
    sent.push(`${method} ${address}`);
    return { SaveSucceeded: true, ValidationMessages: [] };
  };
});

test('a job shows its window, keeps missing times empty, and is edited with its attributes', () => {
  const job = new JobInfoModel({
    EarliestBeginDate: '2024-05-14T00:00:00',
    EarliestBeginTime: '2024-05-14T08:30:00',
    LatestEndTime: '',
    JobAttributes: [{ PK: 1, Entity: 'Job' }],
  });
  expect(job.getTemplateData()).toMatchObject({
    EarliestBeginDate: '05/14/2024',
    EarliestBeginTime: '8:30 AM',
    LatestEndTime: '',
    JobAttributes: [{ PK: 1, Entity: 'Job' }],
  });
  job.get('JobAttributes').models[0].set('ValueString', 'x');
  expect(job.get('IsDirty')).toBe(true);
});

test.each([
  ['a new value', 5, 'x', ['PUT /employeeattribute/5'], 5],
  ['a first value', -3, 'x', ['PUT /employeeattribute/-3'], -3],
  ['a deleted value', 5, ' ', ['DELETE /employeeattribute/5'], expect.stringMatching(/^-\d+$/)],
  ['a blank that was never stored', -3, '', [], -3],
])('%s is stored', async (_, PK, ValueString, requests, key) => {
  const value = new AttributeModel({ PK, Entity: 'Employee', ValueString });
  expect(await value.update()).toMatchObject({ ValidationMessages: [] });
  expect([sent, value.get('PK')]).toEqual([requests, key]);
});

test('values of several entities may have the same key', () => {
  const values = new AttributeCollection([
    { PK: 1, Entity: 'Job' },
    { PK: 1, Entity: 'Employee' },
    { PK: 1, Entity: 'Job', ValueString: 'again' },
  ]);
  expect(values.toJSON()).toEqual([
    { PK: 1, Entity: 'Job', ValueString: 'again' },
    { PK: 1, Entity: 'Employee' },
  ]);
});
