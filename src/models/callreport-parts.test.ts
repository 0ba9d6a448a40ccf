import { beforeAll, beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { openRecordStore, recordStore } from '../lib/record-store';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { DocumentCollection, DocumentModel } from './document';
import { IncrementalSurveyModel } from './incremental-survey';
import { SignatureCollection, SignatureModel } from './signature';
import type { ValidationMessage } from './validation-message';

let sent: string[];

beforeAll(async () => {
  openRecordStore({ name: 'callreport-parts', version: 1, stores: ['Evidence', 'Signature', 'Document'], secrets: [] });
  await loadLocalizedStrings('en');
});

beforeEach(() => {
  sent = [];
  connection.serviceRoot = '/svc/';
  connection.isOnline = () => true;
  connection.request = async (method, address) => {
    sent.push(`${method} ${address}`);
    return { Collection: [] };
  };
});

const SIGNED = { AssignmentNos: 7, FirstName: 'A', LastName: 'B', Signature: 'M1 2' };
const NO_ASSIGNMENT = 'Please select at least one assignment to sign for.';

test.each<[object, string[]]>([
  [SIGNED, []],
  [{}, [NO_ASSIGNMENT, 'Please enter a First Name.', 'Please enter a Last Name.', 'Signature is missing.']],
  [{ ManagerNotAvailable: true, SendToEmailAddress: 'a' }, [NO_ASSIGNMENT]],
  [{ ...SIGNED, SendToEmailAddress: 'a' }, ['The Email Address is not valid.']],
])('signature %j is told %j', (data, texts) => {
  const messages: ValidationMessage[] = [];
  new SignatureModel(data).beforeUpdate(messages);
  expect(messages.map(({ Message }) => Message)).toEqual(texts);
});

test('an assignment leaves its signature, which stays under a key of its own for the others', async () => {
  for (const [firstPK, AssignmentNos] of [
    [7, [7, 8]],
    [9, [9]],
  ] as const) {
    await new SignatureModel({ firstPK, AssignmentNos: [...AssignmentNos], online: false }).save();
  }
  const signatures = new SignatureCollection();
  await signatures.fetch();
  await signatures.release(['7', '9']);
  expect(await recordStore.getAll('Signature')).toMatchObject([{ firstPK: 8, AssignmentNos: [8] }]);
  expect(sent).toEqual([]);
});

test('a signature goes to the web service, until the user goes on offline', async () => {
  const signature = new SignatureModel({ StoreJobNo: 12 });
  await signature.save({ IgnoreWarnings: true });
  await new SignatureModel({ ...signature.toJSON(), online: false }).save({ firstPK: 31 });
  expect(sent).toEqual(['PUT /svc/storemanagersignature/sja/0']);
  expect(await recordStore.get('Signature', 31)).toMatchObject({ StoreJobNo: 12 });
});

test('a document follows the working mode, its list only a request', async () => {
  const document = new DocumentModel({ _id: '12-7' });
  connection.isOnline = () => false;
  await new DocumentCollection([], { crid: 12 }).fetch();
  await document.save({ cached: true });
  expect(sent).toEqual(['GET /svc/callreports/12/documents']);
  const stored = new DocumentCollection([], { crid: 12, online: false });
  await stored.fetch();
  expect(stored.toJSON()).toEqual([{ _id: '12-7', cached: true }]);
});

test('an incremental survey is asked for by assignment and job; its photos go to its key as it is', async () => {
  const survey = new IncrementalSurveyModel({ SJANoAndJobNo: '12|7' });
  await survey.fetchOffline();
  expect(sent).toEqual(['GET /svc/incrementalcallreportsurveys/12/7/offline']);
  expect(survey.getpostbackurl()).toBe('/svc/photoanswer/12|7');
});
