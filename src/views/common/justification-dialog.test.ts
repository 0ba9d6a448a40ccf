import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { chooseFile, saveBytes } from '../../device/chosen-files';
import { write } from '../../device/files';
import { actAsPhone } from '../../device/testing';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { EmployeeModel } from '../../models/employee';
import { JustificationModel } from '../../models/justification';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { justify, resumeJustification } from './justification-dialog';

vi.mock('../../services/web-service', { spy: true });
vi.mock('../../device/chosen-files', { spy: true });

const reason = { JustificationReasonNo: 3, Description: 'Late', RequiresExplanation: true };

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set('OnlineState', true, { silent: true });
  UserModel.set('Employee', new EmployeeModel({ NameLFM: 'Chef, Ruth' }), { silent: true });
  vi.mocked(callService).mockResolvedValue({
    Collection: [reason, { ...reason, JustificationReasonNo: 4, RequiresExplanation: false }],
  });
});

const part = (selector: string) => popups.open?.el.querySelector(selector) as HTMLInputElement;
const button = (name: string) =>
  [...(popups.open?.el.querySelectorAll('button') ?? [])].find(
    ({ textContent, ariaLabel }) => (ariaLabel ?? textContent)?.replace(/\s+/g, ' ').trim() === name,
  ) as HTMLButtonElement;
const isOpen = (id: string) => vi.waitFor(() => expect(popups.open?.id).toBe(id));

function enter(selector: string, value: string) {
  part(selector).value = value;
  part(selector).dispatchEvent(new Event('input'));
  return !button('OK').disabled;
}

async function open(JustificationType: string, options = {}) {
  const answer = justify(new JustificationModel({ JustificationType }), options);
  await isOpen('justification');
  return { answer };
}

test('a reason may want an explanation of four characters', async () => {
  const { answer } = await open("Edit Other Employee's Time");
  const isReady = [
    enter('select', '3'),
    enter('textarea', 'abc'),
    enter('textarea', 'abcd'),
    enter('textarea', 'abc'),
    enter('select', '4'),
    enter('select', ''),
    enter('select', '4'),
  ];
  expect(isReady).toEqual([false, false, true, false, true, false, true]);
  button('OK').click();
  expect((await answer)?.toJSON()).toEqual({
    JustificationType: "Edit Other Employee's Time",
    JustificationReasonNo: 4,
    Explanation: 'abc',
  });
});

test('evidence goes with the justification only when its list is confirmed', async () => {
  const { answer } = await open('Override Auto Schedule');
  enter('select', '4');
  for (const [end, count] of [
    ['Cancel', 0],
    ['OK', 1],
  ] as const) {
    button('Evidence (0)').click();
    await isOpen('justification-evidence');
    expect(button('OK').disabled).toBe(true);
    button('Add').click();
    await isOpen('add-justification-evidence');
    vi.mocked(chooseFile).mockResolvedValueOnce(new File(['\xff any'], 'note.txt'));
    button('Browse').click();
    await vi.waitFor(() => expect(part('textarea').value).toBe('note.txt'));
    button('OK').click();
    await isOpen('justification-evidence');
    button('note.txt').click();
    button(end).click();
    await vi.waitFor(() => expect(button(`Evidence (${count})`)).toBeTruthy());
  }
  const [bytes, name] = vi.mocked(saveBytes).mock.lastCall ?? [];
  expect([await new Blob([bytes as Uint8Array<ArrayBuffer>]).text(), name]).toEqual(['\xff any', 'note.txt']);
  button('OK').click();
  expect((await answer)?.toJSON()).toMatchObject({
    JustificationEvidences: [
      {
        FileName: 'note.txt',
        EnteredBy: 'Chef, Ruth',
        IsDirty: true,
        Blob: btoa('\xc3\xbf any'),
        DateEntered: expect.any(String),
      },
    ],
  });
});

test.each([
  [{}, ['Lost']],
  [{ includeInActiveReasons: true }, ['Lost', 'Automatic']],
])('offline the reasons about serial numbers are at hand, with %j', async (options, offered) => {
  const stored = (Description: string, JustificationType: string, Active: boolean) => ({
    JustificationReasonNo: 1,
    Description,
    JustificationType,
    Active,
  });
  const type = 'Blank Assembly Serial Number';
  AppModel.set({
    OnlineState: false,
    AssemblyJustificationReasons: [
      stored('Lost', type, true),
      stored('Automatic', type, false),
      stored('Twice', 'Duplicate Assembly Serial Number', true),
    ],
  });
  const { answer } = await open(type, options);
  expect([...part('select').querySelectorAll('option')].slice(1).map(({ text }) => text)).toEqual(offered);
  expect(part('textarea')).toBeNull();
  button('Cancel').click();
  expect(await answer).toBeUndefined();
});

test('offline the other reasons are asked for while there is a connection', async () => {
  AppModel.set({ OnlineState: false, AssemblyJustificationReasons: [] });
  const { answer } = await open('Emp Off Schedule');
  expect(part('select').querySelectorAll('option')).toHaveLength(3);
  button('Cancel').click();
  await answer;
});

test('without reasons the user is told, and nobody waits', async () => {
  vi.mocked(callService).mockRejectedValue({ status: 500, statusText: 'Oops' });
  const answer = justify(new JustificationModel({ JustificationType: 'Emp Off Schedule' }));
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('Status Reason List'));
  button('OK').click();
  expect(await answer).toBeUndefined();
});

test('a photo that arrives after a restart goes into the justification that asked for it', async () => {
  actAsPhone();
  const photo = await write('Evidence', '1798731223123.jpg', 'photo');
  const justificationModel = { JustificationType: 'Override Auto Schedule', JustificationReasonNo: 4 };
  const justificationEvidenceCollection = [{ FileName: 'note.txt' }];
  const kept = { fromRestore: true, justificationModel, justificationEvidenceCollection };
  const record = new SJAModel({ Justifications: [{}] });
  const answer = resumeJustification(photo, { targetType: 'Evidence', path: 'Evidence', ...kept }, record);
  for (const popup of ['add-justification-evidence', 'justification-evidence', 'justification']) {
    await isOpen(popup);
    await vi.waitFor(() => expect(button('OK').disabled).toBe(false));
    button('OK').click();
  }
  actAsPhone(false);
  expect(await answer).toBe(true);
  expect(record.toJSON().Justifications).toMatchObject([
    {},
    { JustificationEvidences: [{ FileName: 'note.txt' }, { FileName: '1798731223123.jpg', Blob: btoa('photo') }] },
  ]);
});
