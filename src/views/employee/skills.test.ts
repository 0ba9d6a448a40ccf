import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { pages, popups } from '../../services/screen';
import { openText, press, turn } from '../calendar/testing';
import type { EditorDialog } from '../common/editor-dialog';
import { answer, choose, prepare, pressAll, SAVED, sentTo } from '../scheduling/testing';
import { EmployeeSkillDialog } from './employeeskills-dialog';
import { resumeSkillDocument } from './resume-skill-document';

vi.mock('../../services/web-service', { spy: true });

const OWN = 42;
const OTHER = 17;
const level = (SkillNo: number, Proficiency: string, NominalValue: number, RangeStart: number, RangeEnd: number) => ({
  SkillNo,
  Proficiency,
  NominalValue,
  RangeStart,
  RangeEnd,
});
const levels = [
  level(1, 'Beginner', 5, 4, 6),
  level(1, 'Expert', 8, 6, 9),
  level(2, 'no', 1, 0, 2),
  level(2, 'YES', 3, 2, 4),
];
const catalogue = {
  CategorySkills: [
    { SkillNo: 1, Name: 'French', Category: 'Languages', ManagerAssigned: false, Description: 'Speaks it' },
    { SkillNo: 2, Name: 'Forklift', Category: 'Licences', ManagerAssigned: true, Length: 30, AssignDate: '05/04/2024' },
  ],
  Categories: ['Licences', 'Languages'],
};
const stored = (EmployeeNo: number, data: object = {}) => ({
  PK: 9,
  EmployeeSkillNo: 9,
  EmployeeNo,
  SkillNo: 1,
  Skill: 'French',
  Category: 'Languages',
  Score: 5,
  Proficiency: 'Beginner',
  ManagerAssigned: false,
  EvidenceCount: 1,
  EmployeeSkillEvidences: [{ PK: 3, EmployeeSkillEvidenceNo: 3, FileName: 'C:\\proof\\French.pdf' }],
  ...data,
});

beforeEach(async () => {
  await prepare();
  UserModel.set('Employee', new EmployeeModel({ PK: OWN }), { silent: true });
  answer('employee/skills', { Collection: [stored(OWN)] });
  answer('categoryskills', catalogue);
  answer('skilllevels', levels);
  answer('employee/skill/', SAVED);
});

const saves = () => sentTo('employee/skill/').map(({ body }) => body);
const failure = () => Promise.reject(new FailedResponse(500, 'Broken'));
const buttons = (name: string) => popups.open?.el.querySelectorAll<HTMLElement>(`[aria-label^="${name}"]`) ?? [];

async function openList(PK = OWN) {
  const list = new EmployeeSkillDialog({ EmployeeModel: new EmployeeModel({ PK, NameFML: 'Mara Lindqvist' }) });
  list.show();
  await vi.waitUntil(() => list.isOpen);
  return list;
}

const editorOpens = () => vi.waitUntil(() => popups.open?.id === 'pupEditEmployeeSkill');

async function openSkill(PK = OWN) {
  const list = await openList(PK);
  popups.open?.el.querySelector<HTMLElement>('.row')?.click();
  await editorOpens();
  return list;
}

async function pick(field: string, entry: string) {
  buttons(field)[0].click();
  await press(entry);
  await editorOpens();
}

test.each([
  ['stays exactly as it was', 7, undefined, { Score: 7, OriginalScore: 7, OriginalNominalValue: 8 }],
  ['becomes the value of another level', 7, 5, { Score: 5, OriginalScore: 7 }],
  ['between two levels shows none and stays', 6, undefined, { Score: 6, OriginalScore: 6 }],
])('a stored score %s', async (_outcome, Score, chosen, expected) => {
  answer('employee/skills', { Collection: [stored(OWN, { Score })] });
  await openSkill();
  expect(popups.open?.el.querySelector('select')?.selectedOptions[0].text).toBe(Score === 6 ? '(none)' : 'Expert');
  if (chosen) choose(chosen);
  await press('OK');
  await vi.waitUntil(() => sentTo('employee/skills').length === 2);
  expect(saves()).toMatchObject([expected]);
});

test('a new skill brings its category, dates and last level, and is sent once', async () => {
  const list = await openList();
  buttons('Add')[0].click();
  await editorOpens();
  await pick('Skill', 'Forklift');
  expect(openText()).not.toContain('Proficiency');
  const ok = popups.open?.el.querySelector('.main') as HTMLElement;
  ok.click();
  ok.click();
  await vi.waitUntil(() => list.isOpen);
  expect(saves()).toMatchObject([{ EmployeeSkillNo: 0, SkillNo: 2, Category: 'Licences', Score: 3 }]);
  expect(saves()[0]).toMatchObject({ AssignDate: expect.stringMatching(/^2024-05-04T00:00:00/) });
  expect(saves()[0].ExpireDate).toBeTruthy();
  expect(saves()[0]).not.toHaveProperty('IgnoreWarnings');
  expect(list.dialogResult).toBe(true);
});

test('a new skill whose answer was lost is not given twice', async () => {
  const list = await openList();
  buttons('Add')[0].click();
  await editorOpens();
  await pick('Skill', 'Forklift');
  answer('employee/skill/', () => Promise.reject(new FailedResponse(0, 'error')), SAVED);
  answer('employee/skills', { Collection: [stored(OWN), stored(OWN, { PK: 10, EmployeeSkillNo: 10, SkillNo: 2 })] });
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('saveEmployeeSkill'));
  await pressAll('OK', 'OK');
  await vi.waitUntil(() => list.isOpen);
  expect(saves().map(({ EmployeeSkillNo, SkillNo }) => [EmployeeSkillNo, SkillNo])).toEqual([
    [0, 2],
    [10, 2],
  ]);
});

test('another category drops the skill that was chosen', async () => {
  await openList();
  buttons('Add')[0].click();
  await editorOpens();
  await pick('Skill', 'French');
  expect(openText()).toContain('Speaks it');
  await pick('Category', 'Licences');
  expect(openText()).not.toMatch(/French|Speaks it|Expert/);
  answer('employee/skill/', { SaveSucceeded: false, ValidationMessages: [{ IsError: true, Message: 'No skill' }] });
  await pressAll('OK');
  await vi.waitFor(() => expect(openText()).toContain('No skill'));
  await pressAll('OK');
  expect([popups.open?.id, saves()[0].SkillNo, saves()[0].Score]).toEqual(['pupEditEmployeeSkill', -1, -1]);
});

test.each([
  ['own skills', OWN, '', false, [1, 1, 'Cancel']],
  ["another's without a right", OTHER, '', false, [0, 0, 'Close']],
  ["another's with every right", OTHER, 'Manage_EmployeeSkills', false, [1, 1, 'Cancel']],
  ["a manager's own kind", OTHER, 'Manage_ManagerAssigned_EmployeeSkills', true, [1, 1, 'Cancel']],
  ['not of that kind', OTHER, 'Manage_ManagerAssigned_EmployeeSkills', false, [1, 0, 'Close']],
])('who may add, delete and edit: %s', async (_case, employeeNo, right, ManagerAssigned, expected) => {
  UserModel.set('Permissions', { [right]: '1' }, { silent: true });
  answer('employee/skills', { Collection: [stored(employeeNo, { ManagerAssigned })] });
  await openList(employeeNo);
  const counts = [buttons('Add').length, buttons('Delete').length];
  popups.open?.el.querySelector<HTMLElement>('.row')?.click();
  await editorOpens();
  expect([...counts, popups.open?.el.querySelector('.buttons button:last-child')?.textContent]).toEqual(expected);
});

test('a list or an editor that could not load opens with what there is, and tells the failure', async () => {
  answer('employee/skills', failure, { Collection: [stored(OWN)] });
  answer('skilllevels', failure);
  new EmployeeSkillDialog({ EmployeeModel: new EmployeeModel({ PK: OWN }) }).show();
  await vi.waitFor(() => expect(openText()).toContain('Item being processed: Employee Skills.'));
  await pressAll('OK');
  expect([buttons('Add').length, buttons('Delete').length]).toEqual([1, 0]);
  await press('Back');

  await openList();
  popups.open?.el.querySelector<HTMLElement>('.row')?.click();
  await vi.waitFor(() => expect(openText()).toContain('Item being processed: Edit Employee Skill.'));
  await pressAll('OK');
  await press('OK');
  await vi.waitUntil(() => saves().length);
  expect(saves()).toMatchObject([{ Score: 5, Skill: 'French' }]);
});

test('a link from outside to skills that the user may not manage asks for nothing', async () => {
  const told = await new Promise(deeplinkcallback => new EmployeeSkillDialog({ EmployeeNo: OTHER, deeplinkcallback }));
  expect([told, sentTo('').length]).toEqual(['unauth', 0]);
});

test('a removal stays one after a new login; after a failure the edits are still there', async () => {
  answer('employee/skill/', () => Promise.reject(new FailedResponse(401, '')), failure, SAVED);
  await openSkill();
  choose(8);
  await pressAll('Remove Skill', 'OK');
  await vi.waitFor(() => expect(openText()).toContain('saveEmployeeSkill'));
  await pressAll('OK');
  await editorOpens();
  expect(popups.open?.el.querySelector('select')?.value).toBe('8');
  await press('OK');
  await vi.waitUntil(() => saves().length === 3);
  expect(saves().map(({ IsDeleted }) => IsDeleted)).toEqual([true, true, undefined]);
});

test('documents change only with OK, are not lost by leaving the page, and travel with the skill', async () => {
  await openSkill();
  await pressAll('Documentation (1)');
  expect(openText()).toContain('French.pdf');
  expect(openText()).not.toContain('proof');
  const mayLeave = () => pages.routeLocker?.('calendar') !== false;
  expect(mayLeave()).toBe(true);
  buttons('Delete')[0].click();
  expect(mayLeave()).toBe(false);
  await pressAll('Cancel', 'Cancel', 'Documentation (1)');
  buttons('Delete')[0].click();
  await pressAll('OK');
  expect(openText()).toContain('Documentation (0)');
  await press('OK');
  await vi.waitUntil(() => saves().length);
  expect(saves()).toMatchObject([{ EmployeeSkillEvidences: [] }]);
});

test('a photo that outlived a restart goes on through every popup; a file that is gone stops the save', async () => {
  const skillModel = stored(OWN, { Score: 8, OriginalScore: 7, OriginalNominalValue: 8 });
  const options = {
    targetType: 'Evidence' as const,
    path: 'Evidence',
    employeeModel: { PK: OWN },
    skillModel,
    skillEvidenceCollection: skillModel.EmployeeSkillEvidences,
  };
  const isSaved = resumeSkillDocument('file:///DATA/Evidence/171.jpg', options);
  await pressAll('OK');
  expect(openText()).toMatch(/French.pdf.*171.jpg/);
  const wouldBeLost = () => (popups.open as unknown as EditorDialog).isChanged;
  expect(wouldBeLost()).toBe(true);
  await pressAll('OK');
  await editorOpens();
  await pressAll('Documentation (2)');
  expect(wouldBeLost()).toBe(false); // accepted, it waits with the skill
  await pressAll('Cancel');
  await editorOpens();
  expect(openText()).toContain('Documentation (2)');
  // There is no such file here, so the save is refused and the list never follows.
  await pressAll('OK');
  expect(openText()).toContain('failed to upload');
  await pressAll('OK');
  expect([await isSaved, saves().length, popups.open]).toEqual([false, 0, undefined]);
});

test('changes are dropped only when the user says so', async () => {
  const list = await openSkill();
  const mayLeave = () => pages.routeLocker?.('calendar') !== false;
  expect(mayLeave()).toBe(true);
  choose(8);
  await pressAll('Cancel', 'Cancel');
  await editorOpens();
  expect(mayLeave()).toBe(false);
  await pressAll('Discard Changes');
  await turn();
  expect([list.isOpen, list.dialogResult, saves().length, mayLeave()]).toEqual([true, undefined, 0, true]);
});
