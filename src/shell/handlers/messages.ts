import { InboxItemCollection, InboxItemModel, MessageModel } from '../../models/inbox';
import { load } from '../../services/load';
import type { RouteRun } from '../route-run';
import { fetchCode, reportHandler } from './common';
import { checkDownLoadApp } from './download-app';

/** Fetches the inbox; the router keeps it for the messages. */
async function loadInbox(run: RouteRun) {
  const inbox = run.shell.inboxcollection ?? new InboxItemCollection();
  reportHandler('loadInbox');
  const answer = await load(() => inbox.fetch(), {
    objectName: 'Inbox (loadInbox)',
    whatHappened: 'An error occurred while fetching InboxItems.',
  });
  if (!answer) return undefined;
  run.shell.inboxcollection = inbox;
  return inbox;
}

async function inboxlist(run: RouteRun) {
  const collection = await loadInbox(run);
  if (!collection || !(await checkDownLoadApp())) return;
  const { InboxListPage } = await fetchCode(import('../../views/shell/inbox-list'));
  run.show(new InboxListPage({ collection }));
}

async function message(run: RouteRun, mvid: string) {
  const inbox = run.shell.inboxcollection ?? (await loadInbox(run));
  if (!inbox) return;
  const model = new MessageModel({ PK: Number(mvid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'Message (message)',
    data: `Message: ${mvid}`,
    whatHappened: 'An error occurred while fetching Message.',
  });
  if (!answer) return;
  // The message may have come after the inbox was fetched.
  const inboxitem = inbox.get(mvid) ?? new InboxItemModel({ ...model.get('InboxItem'), PK: Number(mvid) });
  const { MessageView } = await fetchCode(import('../../views/shell/message'));
  run.show(new MessageView({ model, inboxitem }));
}

export const messageHandlers = { inboxlist, message };
