import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { upload } from '../device/file-transfer';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { failures } from '../lib/http';
import { AppModel } from '../models/app';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { reportAppActionLog } from './app-action-log';
import { application, type Reauthentication } from './application';
import { EventDispatcher } from './event-dispatcher';
import type { PhotoUpload } from './photo-transfer';
import { uploadPhoto } from './photo-upload';
import { popups } from './screen';
import { callAddress } from './web-service';

vi.mock('../device/file-transfer', { spy: true });
vi.mock('./app-action-log', { spy: true });
vi.mock('./web-service', { spy: true });

const reply = ({ id = '7_12|3', no = '55', saved = 'true', message = '', code = 200 }) =>
  `<PhotoUploadReply><ResponseCode>${code}</ResponseCode><SaveSucceeded>${saved}</SaveSucceeded>
  <ErrorMessage>${message}</ErrorMessage><ModifiedPhotoNos><Photo><Id>${id}</Id><No>${no}</No></Photo></ModifiedPhotoNos></PhotoUploadReply>`;

const base = 'https://firm.example/';
const photo: PhotoUpload = {
  photo: 'file:///data/QandAPhoto/1.jpg',
  photoAnswerIdentifier: '7_12|3',
  postbackurl: `${base}photoanswer/12|3`,
};
const chosen = { ...photo, photo: new File(['x'], 'x.jpg'), caption: 'Shelf' };
const authenticate = vi.fn<Reauthentication['authenticate']>();

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set('SessionID', 'first', { silent: true });
  Object.assign(application, { AppModel, Authenticator: { authenticate } });
  connection.baseUrl = base;
  vi.mocked(reportAppActionLog).mockReturnValue();
});
afterEach(() => vi.resetAllMocks());

test('a photo of the device gets its number, and the log every tenth of the way', async () => {
  vi.mocked(upload).mockImplementationOnce(async (_file, tell) => {
    for (const sent of [3, 9, 10, 11, 57, 100]) tell?.({ sent, total: 100 });
    return { response: reply({}) };
  });
  expect(await uploadPhoto(photo)).toEqual({ photoNo: 55 });
  expect(vi.mocked(upload).mock.lastCall?.[0]).toEqual({
    path: photo.photo,
    address: `${base}photoanswer/12%7C3`,
    field: 'image_7_12|3',
    type: 'image/jpeg',
    headers: { PXAuth: 'first', Connection: 'close' },
  });
  const told = vi.mocked(reportAppActionLog).mock.calls.map(([, [, , name], detail]) => `${name} ${detail}`);
  expect(told.map(text => /\((\w+)\)( progress: \d+%)?/.exec(text)?.[0])).toEqual([
    '(progress) progress: 10%',
    '(progress) progress: 57%',
    '(progress) progress: 100%',
    '(success)',
  ]);
});

test('after a new login the same photo goes out with the new session; without one the run ends', async () => {
  const refusal = { http_status: 401, exception: 'refused' };
  vi.mocked(upload)
    .mockRejectedValueOnce(refusal)
    .mockResolvedValueOnce({ response: reply({}) });
  authenticate.mockImplementationOnce(retry => {
    AppModel.set('SessionID', 'second', { silent: true });
    retry?.();
  });
  expect(await uploadPhoto(photo)).toEqual({ photoNo: 55 });
  expect(vi.mocked(upload).mock.lastCall?.[0].headers.PXAuth).toBe('second');

  vi.mocked(callAddress).mockResolvedValueOnce(reply({ code: 401, saved: 'false' }));
  authenticate.mockImplementationOnce((_retry, dropped) => dropped?.());
  expect(await uploadPhoto(chosen)).toBeUndefined();
});

test.each([
  ['a refusal', reply({ message: 'Too dark' }), 'Too dark'],
  ['a save that failed', reply({ saved: 'false' }), ''],
  ['the number of another photo', reply({ id: '8_12|3' }), ''],
  ['a photo without a number', reply({ no: '0' }), ''],
  ['an unreadable reply', '<html><br>Oops', ''],
])('%s counts as a failure', async (_case, response, ErrorMessage) => {
  vi.mocked(upload).mockResolvedValueOnce({ response });
  await expect(uploadPhoto(photo)).rejects.toMatchObject({ body: { ErrorMessage } });
});

test('a browser posts the chosen file as a form; a refusal leaves the page', async () => {
  const refused = vi.fn();
  EventDispatcher.once('forbiddenResponse', refused);
  vi.mocked(callAddress)
    .mockResolvedValueOnce(reply({ id: '3' }))
    .mockResolvedValueOnce(reply({ code: 403, saved: 'false', message: 'Not yours' }));
  expect(await uploadPhoto({ ...chosen, answeredAs: 3 })).toEqual({ photoNo: 55 });
  const [, address, options] = vi.mocked(callAddress).mock.calls[0];
  expect(address).toBe(`${base}photoanswer/12%7C3?html=1`);
  const form = options?.body as FormData;
  expect([...form.keys()]).toEqual(['caption_7_12|3', 'image_7_12|3']);
  expect(await uploadPhoto(chosen)).toBeUndefined();
  expect(refused).toHaveBeenCalledWith('Not yours');
});

test('an outdated client is led from a photo to the page that says so', async () => {
  const heard = vi.fn();
  failures.once('failed', heard);
  vi.mocked(upload).mockRejectedValueOnce({ http_status: 470, exception: 'refused', target: photo.postbackurl });
  expect(await uploadPhoto(photo)).toBeUndefined();
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith(expect.objectContaining({ status: 470 })));
});

test("the refusal of a device's photo leads nowhere: its sender tells it", async () => {
  const heard = vi.fn();
  failures.once('failed', heard);
  EventDispatcher.once('forbiddenResponse', heard);
  vi.mocked(upload)
    .mockRejectedValueOnce({ http_status: 403, exception: 'refused', target: photo.postbackurl })
    .mockResolvedValueOnce({ response: reply({ code: 403, saved: 'false', message: 'Not yours' }) });
  await expect(uploadPhoto(photo)).rejects.toMatchObject({ status: 403 });
  await expect(uploadPhoto(photo)).rejects.toMatchObject({ status: 200 });
  await new Promise(done => setTimeout(done));
  expect(heard).not.toHaveBeenCalled();
});

test('a user who has waited long enough may give up', async () => {
  vi.mocked(callAddress).mockReturnValueOnce(new Promise(() => {}));
  vi.spyOn(clock, 'wait').mockResolvedValue();
  const answer = uploadPhoto(chosen);
  for (const button of [0, 1]) {
    await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('taking a while'));
    popups.open?.el.querySelectorAll('button')[button].click();
  }
  expect(await answer).toBeUndefined();
});

test('a photo that arrives while the user is asked whether to wait on is taken, and the question goes', async () => {
  let arrive!: (reply: string) => void;
  vi.mocked(callAddress).mockReturnValueOnce(
    new Promise(done => {
      arrive = done;
    }),
  );
  vi.spyOn(clock, 'wait').mockResolvedValue();
  const answer = uploadPhoto(chosen);
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('taking a while'));
  arrive(reply({}));
  expect(await answer).toEqual({ photoNo: 55 });
  expect(popups.open).toBeUndefined();
});
