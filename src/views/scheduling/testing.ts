import { vi } from 'vitest';
import { UserModel } from '../../models/user';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { press, setUp, turn } from '../calendar/testing';
import { PageView } from '../common/page';

export interface Sent {
  path: string;
  body: Record<string, unknown>;
}

export const sent: Sent[] = [];
type Answer = unknown | (() => unknown);
let answers: Record<string, Answer[]> = {};
let ready: Promise<void> | undefined;

/** What requests with this part answer, one after the other; the last answer stays. The latest part that fits counts. */
export function answer(path: string, ...replies: Answer[]) {
  answers[path] = replies;
}

/** The path's first answer waits until the test gives it. */
export function answerLater(path: string, ...others: Answer[]) {
  let send: (reply: unknown) => void;
  const reply = new Promise(resolve => {
    send = resolve;
  });
  answer(path, () => reply, ...others);
  return (data: unknown) => send(data);
}

export const sentTo = (part: string) => sent.filter(({ path }) => path.includes(part));

class EmptyPage extends PageView {
  render() {}
}

/** The test mocks the web service module; each test begins on an empty page. */
export async function prepare() {
  ready ??= setUp();
  await ready;
  vi.clearAllMocks();
  sent.length = 0;
  answers = {};
  UserModel.set({ UserSettings: {}, Permissions: {} }, { silent: true });
  vi.mocked(callService).mockImplementation(async (method, path, options) => {
    sent.push({ path, body: structuredClone(options?.body) as Sent['body'] });
    const key = Object.keys(answers).findLast(each => `${method} ${path}`.includes(each));
    const replies = key ? answers[key] : [{ Collection: [] }];
    const reply = replies.length > 1 ? replies.shift() : replies[0];
    return typeof reply === 'function' ? reply() : reply;
  });
  pages.changePage(new EmptyPage());
}

/** Presses each of the popups' buttons as it comes. */
export async function pressAll(...labels: string[]) {
  for (const label of labels) {
    await press(label);
    await turn();
  }
}

export const warning = { IsError: false, IsWarning: true, Message: 'Far away' };
export const SAVED = { SaveSucceeded: true, ValidationMessages: [] };
export const WARNED = { SaveSucceeded: false, ValidationMessages: [warning] };

/** In the form of the open popup. */
function enter(field: 'select' | 'textarea', value: string, event: string) {
  const element = popups.open?.el.querySelector(field) as HTMLSelectElement | HTMLTextAreaElement;
  element.value = value;
  element.dispatchEvent(new Event(event));
}
export const choose = (key: number) => enter('select', String(key), 'change');
export const explain = (text: string) => enter('textarea', text, 'input');
