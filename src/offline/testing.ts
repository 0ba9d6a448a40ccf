import { vi } from 'vitest';
import { connection } from '../lib/connection';
import type { FailedResponse } from '../lib/http';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { UserModel } from '../models/user';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { uploadPhoto } from '../services/photo-upload';
import { callService } from '../services/web-service';
import { SyncEngine } from './sync-engine';

type Answer = (path: string, body: Record<string, unknown>) => unknown;

/** Every request and upload in order, as "PUT surveys/12" or "UPLOAD assemblyphoto/12 812". */
export const sent: string[] = [];
export const bodies: Record<string, unknown>[] = [];
/** What the web service answers where a test says nothing else. */
const TAKEN = { SaveSucceeded: true, ValidationMessages: [] };
let prepared: [path: string, answer: Answer][] = [];

/** Answers requests whose line holds `path`, until the next test. */
export const prepare = (path: string, answer: Answer) => prepared.unshift([path, answer]);

async function answer(line: string, body: object = {}) {
  if (line.includes('_new/')) return undefined; // the logs
  sent.push(line);
  bodies.push(JSON.parse(JSON.stringify(body)));
  const found = prepared.find(([path]) => line.includes(path));
  return found ? found[1](line, bodies.at(-1) as Record<string, unknown>) : undefined;
}

/** Before all tests of a file, which mocks the modules of uploads and of the web service. */
export async function prepareOfflineWork() {
  openRecordStore({
    version: 1,
    stores: ['CallReport', 'Signature', 'Evidence', 'Document', 'IncrementalSurvey', 'Punches', 'App', 'User'],
    secrets: [],
  });
  await loadLocalizedStrings('en');
  connection.baseUrl = connection.serviceRoot = 'https://svc/';
  connection.request = async (method, address, body) =>
    (await answer(`${method} ${address.replace('https://svc/', '')}`, body as object)) ?? TAKEN;
  vi.mocked(callService).mockImplementation((method, path) => answer(`${method} ${path}`));
  let photoNo = 7000;
  vi.mocked(uploadPhoto).mockImplementation(async ({ postbackurl, photoAnswerIdentifier }) => {
    const line = `UPLOAD ${postbackurl.replace('https://svc/', '')} ${photoAnswerIdentifier}`;
    try {
      await answer(line);
    } catch (error) {
      if ((error as FailedResponse).status === 401) return undefined; // nobody has logged in again
      throw error;
    }
    return { photoNo: ++photoNo };
  });
}

/** Before each test: an empty device of user 1, who is offline. */
export async function goBackOffline() {
  sent.length = bodies.length = 0;
  prepared = [];
  await recordStore.clear(['CallReport', 'Signature', 'Evidence', 'Document']);
  UserModel.set('RDUserNo', 1);
  AppModel.set({ OnlineState: true, RDUserNo: 1 });
  AppModel.set('OnlineState', false);
}

/** Makes the switch, and answers how it ended, with every event on the way. */
export async function toggle() {
  const events: unknown[][] = [];
  const listener = {};
  SyncEngine.on('all', (...event) => events.push(event), listener);
  await SyncEngine.toggle();
  SyncEngine.off(undefined, undefined, listener);
  return { events, end: events.at(-1) };
}
