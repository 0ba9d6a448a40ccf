import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { openText } from '../calendar/testing';
import { AuditAssignmentSelectionView, getLoadData } from './audit-assignment-selection';
import { answer, prepare, pressAll, sentTo } from './testing';

vi.mock('../../services/web-service', { spy: true });

beforeEach(prepare);

test('each tap on an audit job creates an audit, which is listed then', async () => {
  answer('time/assignment/7', { PK: 7, Type: 'Assignment' });
  answer('auditjobs', { Collection: [{ PK: 9, JobDescription: 'Store visit' }] });
  const audit = { PK: 8, Type: 'Assignment', EmployeeInfo: { NameLFM: 'Ashdown' } };
  answer('auditingassignments', { Collection: [] }, { Collection: [audit] });
  const loaded = await getLoadData({ sjaid: '7' });
  const page = new AuditAssignmentSelectionView({ model: loaded?.model as never, ...loaded?.data });
  pages.changePage(page);
  page.el.querySelector<HTMLButtonElement>('.rows .row')?.click();
  await vi.waitFor(() => expect(page.el.textContent).toContain('Ashdown'));
  expect(sentTo('create').map(({ path }) => path)).toEqual(['assignmentreview/createauditingassignment/7/9']);
  EventDispatcher.trigger('timeUpdated');
  expect(sentTo('auditingassignments')).toHaveLength(3);
});

test('when everything fails the user is told once, and goes back once', async () => {
  const fail = () => Promise.reject(new FailedResponse(500, 'Broken'));
  for (const path of ['time/assignment/7', 'auditjobs', 'auditingassignments']) answer(path, fail);
  const isLoaded = getLoadData({ sjaid: '7' });
  await vi.waitFor(() => expect(openText()).toContain('getLoadData - SJAModel'));
  await pressAll('OK');
  expect(await isLoaded).toBeUndefined();
  expect([openText(), vi.mocked(application.VUVeruda.back).mock.calls.length]).toEqual(['', 1]);
});
