import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { pages, popups } from '../../services/screen';
import { openText, press } from '../calendar/testing';
import { answer, answerLater, choose, explain, prepare, pressAll, SAVED, sentTo, WARNED } from '../scheduling/testing';
import { EmployeeNotesInfoDialog } from './employeenotes-dialog';
import { EmployeeProfileDialog } from './employeeprofile-dialog';

vi.mock('../../services/web-service', { spy: true });

const note = { PK: 5, ContactNo: 17, Category: 'Old scheme', Comment: 'On time', CreatedUserName: 'Ruth' };
const grant = (...rights: string[]) =>
  UserModel.set('Permissions', Object.fromEntries(rights.map(right => [right, '1'])), { silent: true });

beforeEach(async () => {
  await prepare();
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  grant('ViewEmployeeInfo', 'EditContactNote');
  answer('employeenotes/', { Collection: [note] });
  answer('employeeinfo', { PK: 17, NameFML: 'Owen Hart' });
  answer('contactnotecategories', [
    { Category: 'Praise', Active: true },
    { Category: 'Old scheme', Active: false },
    { Category: 'Older scheme', Active: false },
  ]);
});

const saves = () => sentTo('employeenotes/').filter(({ body }) => body);

async function openNotes() {
  const list = new EmployeeNotesInfoDialog({ EmployeeNo: 17 });
  list.show();
  await vi.waitUntil(() => list.isOpen);
  return list;
}

async function openNote(entry = '.row') {
  const list = await openNotes();
  popups.open?.el.querySelector<HTMLElement>(entry)?.click();
  await vi.waitUntil(() => popups.open?.id === 'pupEditEmployeeNote');
  return list;
}

test('a new note is sent once, again with accepted warnings, and the list follows', async () => {
  const list = await openNote('[aria-label=Add]');
  answer('employeenotes/-1', WARNED, SAVED);
  explain('Helps others');
  choose('Praise' as never);
  const ok = popups.open?.el.querySelector('.main') as HTMLElement;
  ok.click();
  ok.click();
  await vi.waitFor(() => expect(openText()).toContain('Far away'));
  await pressAll('OK');
  await vi.waitUntil(() => list.isOpen);
  const sent = { PK: -1, ContactNo: 17, Category: 'Praise', Comment: 'Helps others', IsDeleted: false };
  expect(saves().map(({ body }) => body)).toMatchObject([
    { ...sent, IgnoreWarnings: false },
    { ...sent, IgnoreWarnings: true },
  ]);
  expect(list.dialogResult).toBe(true);
});

test('a new note whose answer was lost is changed by the next attempt', async () => {
  const older = { ...note, Category: 'Praise' };
  answer('employeenotes/', { Collection: [older] });
  const list = await openNote('[aria-label=Add]');
  answer('employeenotes/-1', () => Promise.reject(new FailedResponse(0, 'error')));
  answer('employeenotes/6', SAVED);
  explain('On time');
  choose('Praise' as never);
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('saveEmpNote'));
  answer('employeenotes/', { Collection: [older, { ...older, PK: 6, contactnoteno: 6 }] });
  await pressAll('OK');
  explain('On time today');
  await press('OK');
  await vi.waitUntil(() => list.isOpen);
  expect(saves().map(({ path, body }) => [path, body.contactnoteno, body.Comment])).toEqual([
    ['employeenotes/-1', -1, 'On time'],
    ['employeenotes/6', 6, 'On time today'],
  ]);
});

test('a note that is being saved is neither given up nor changed, and comes back when it is refused', async () => {
  const list = await openNote();
  const refuse = answerLater('employeenotes/5');
  explain('Always on time');
  const editor = popups.open;
  await press('OK');
  const field = editor?.el.querySelector('textarea') as HTMLTextAreaElement;
  field.focus();
  expect([pages.routeLocker?.('calendar'), document.activeElement === field]).toEqual([false, false]);
  refuse({ SaveSucceeded: false, ValidationMessages: [{ IsError: true, IsWarning: false, Message: 'Too short' }] });
  await vi.waitFor(() => expect(openText()).toContain('Too short'));
  await pressAll('OK');
  await vi.waitUntil(() => popups.open === editor);
  field.focus();
  expect([field.value, document.activeElement === field]).toEqual(['Always on time', true]);
  editor?.close();
  list.close();
});

test('after a failed deletion the note can be saved, and is not deleted by that', async () => {
  await openNote();
  answer('employeenotes/5', () => Promise.reject(new FailedResponse(500, 'Broken')), SAVED);
  explain('Always on time');
  await pressAll('Delete', 'OK');
  await vi.waitFor(() => expect(openText()).toContain('saveEmpNote'));
  await pressAll('OK', 'OK');
  await vi.waitUntil(() => saves().length === 2);
  expect(saves().map(({ body }) => [body.IsDeleted, body.Comment])).toEqual([
    [true, 'Always on time'],
    [false, 'Always on time'],
  ]);
});

test('a note keeps its old category; unchanged it is neither asked about nor sent', async () => {
  const list = await openNote();
  const options = [...(popups.open?.el.querySelectorAll('option') ?? [])].map(({ text }) => text);
  expect(options).toEqual(['(none)', 'Praise', 'Old scheme']);
  await press('OK');
  await vi.waitUntil(() => list.isOpen);
  expect([saves().length, list.dialogResult]).toEqual([0, false]);
});

test('whoever wrote a note is shown over it, and the way back leads to the first profile', async () => {
  answer('employeenotes/', { Collection: [{ ...note, CreatedUserEmployeeNo: 43 }] });
  const first = new EmployeeProfileDialog({ model: new EmployeeModel({ PK: 17, NameFML: 'Owen Hart' }) });
  first.show();
  await press('Manage Notes');
  await vi.waitUntil(() => popups.open?.id === 'pupEmployeeNotesInfoDialog');
  popups.open?.el.querySelector<HTMLElement>('.row')?.click();
  await press('Ruth');
  await vi.waitFor(() => expect(openText()).toContain('Employee Profile'));
  for (const button of ['Close', 'Cancel', 'Back']) await press(button);
  expect(popups.open).toBe(first);
  first.close();
});

test('who may only read notes can change none', async () => {
  grant('ViewEmployeeInfo', 'ViewContactNote');
  await openNote();
  const { el } = popups.open as { el: HTMLElement };
  expect([...el.querySelectorAll('.buttons button')].map(({ textContent }) => textContent)).toEqual(['Close']);
  expect(el.querySelectorAll('select:disabled, textarea:disabled')).toHaveLength(2);
});

test('without the right to see employees nothing is asked for, and nothing opens', async () => {
  grant('EditContactNote');
  const told = await new Promise(callback => new EmployeeNotesInfoDialog({ EmployeeNo: 17, callback }));
  const list = new EmployeeNotesInfoDialog({ EmployeeNo: 17 });
  list.show();
  expect([told, await list.finished, sentTo('').length]).toEqual(['unauth', false, 0]);
});
