import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ImageUtils, MLKit } from '../../device/plugins';
import { actAsPhone } from '../../device/testing';
import { AppModel } from '../../models/app';
import { pages } from '../../services/screen';
import { answer, prepare, reset } from '../callreport/testing';
import { PageView } from '../common/page';
import { AssemblyPhotoDialog, coverText } from './assemblyphoto-dialog';

vi.mock('../../services/web-service', { spy: true });
vi.mock('../../device/plugins', () => ({
  ImageUtils: { rotateImage: vi.fn() },
  MLKit: { readText: vi.fn(), scanBarcode: vi.fn() },
}));

const PIXEL = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
const rect = { left: 0, top: 0, right: 9, bottom: 9 };
const words = (...texts: string[]) => texts.map(text => ({ text, rect }));
const reads = (...texts: string[]) =>
  vi.mocked(MLKit.readText).mockResolvedValueOnce({ elements: words(...texts), lines: texts.map(text => ({ text })) });

beforeAll(prepare);
beforeEach(() => {
  reset();
  actAsPhone();
  class EmptyPage extends PageView {
    render() {}
  }
  pages.changePage(new EmptyPage());
});
afterEach(() => actAsPhone(false));

test.each([
  ['ABC123', ['123', 'ABC', 'A'], ['ABC', '123']],
  ['ABC123', ['ABC'], []],
  ['1212', ['12'], []],
  ['1212', ['12', '12'], ['12', '12']],
])('"%s" is made of %j by %j', (text, parts, expected) => {
  expect(coverText(text, words(...parts)).map(word => word.text)).toEqual(expected);
});

function show(serialNumber: string) {
  const photo = { disabled: false, photoFilePath: PIXEL, snPrefixes: ['S/N'] };
  const dialog = new AssemblyPhotoDialog({ parentPage: 'serialnumber', serialNumber, ...photo });
  dialog.show();
  return dialog;
}

async function open() {
  const dialog = show('');
  await vi.waitFor(() => expect(outlines(dialog)).not.toEqual([]));
  return dialog;
}

const outlines = ({ el }: AssemblyPhotoDialog) => [...el.querySelectorAll<HTMLElement>('.text-outline')];
const orders = (dialog: AssemblyPhotoDialog) => outlines(dialog).map(({ dataset }) => dataset.order);
const field = ({ el }: AssemblyPhotoDialog) => el.querySelector('textarea')?.value;

test('the number after its label is taken at once, words join by taps, and none makes it too long', async () => {
  reads('Grill', 'S/N:ABC', 'D'.repeat(48));
  const dialog = await open();
  expect([field(dialog), orders(dialog)]).toEqual(['ABC', [undefined, '1', undefined]]);
  outlines(dialog)[0].click();
  outlines(dialog)[1].click();
  expect([field(dialog), orders(dialog)]).toEqual(['Grill', ['1', undefined, undefined]]);
  outlines(dialog)[2].click();
  await answer('S/N cannot exceed 50 characters.', 'OK');
  await vi.waitFor(() => expect(dialog.isOpen).toBe(true));
  expect(field(dialog)).toBe('Grill');

  void dialog.scanSerialNumberBarcode();
  await answer('BarcodeScanFormats feature setting is not set', 'OK');
  AppModel.set('Features', { Assembly_SerialNumber_BarcodeScanFormats: 'UPC_A, CODE_128' });
  vi.mocked(MLKit.scanBarcode).mockResolvedValueOnce([true, '9'.repeat(60)]);
  await dialog.scanSerialNumberBarcode();
  expect(MLKit.scanBarcode).toHaveBeenCalledWith(['UPC_A', 'CODE_128']);
  dialog.close();
  expect(await dialog.finished).toMatchObject({ newSerialNumber: '9'.repeat(60), action: undefined });
});

test('a turned photo is told at once, and what the user has typed outlives it', async () => {
  reads('noise');
  const dialog = await open();
  expect(field(dialog)).toBe('noise');
  const turned = vi.fn();
  dialog.on('photoPathUpdated', turned);
  vi.mocked(ImageUtils.rotateImage).mockResolvedValue(`${PIXEL}#turned`);
  reads('S/N77', 'K');
  await dialog.rotatePhoto(90);
  await vi.waitFor(() => expect(field(dialog)).toBe('77'));
  expect(turned).toHaveBeenCalledWith(`${PIXEL}#turned`);

  dialog.clearSerialNumber();
  outlines(dialog)[1].click();
  reads('S/N77', 'K');
  await dialog.rotatePhoto(-90);
  await vi.waitFor(() => expect(orders(dialog)).toEqual([undefined, '1']));
  expect(field(dialog)).toBe('K');
  vi.mocked(ImageUtils.rotateImage).mockRejectedValueOnce(new Error('No <room>'));
  void dialog.rotatePhoto(90);
  await answer('Error rotating photo: No <room>', 'OK');
  await vi.waitFor(() => expect(dialog.isOpen).toBe(true));

  turned.mockClear();
  const late = dialog.rotatePhoto(90);
  dialog.close();
  await late;
  expect(turned).not.toHaveBeenCalled();
});

test('Enter at the end of a typed number does not become part of it', async () => {
  reads('noise');
  const dialog = await open();
  const typed = dialog.el.querySelector('textarea') as HTMLTextAreaElement;
  typed.value = 'ABC\n';
  typed.dispatchEvent(new Event('input'));
  dialog.close();
  expect(await dialog.finished).toMatchObject({ newSerialNumber: 'ABC' });
});

test('a photo that cannot be read can still be looked at', async () => {
  vi.mocked(MLKit.readText).mockRejectedValueOnce(new Error('blurred'));
  const dialog = show('ABC');
  await answer('Error reading text from photo: blurred', 'OK');
  await vi.waitFor(() => expect(dialog.isOpen).toBe(true));
  expect([field(dialog), dialog.el.querySelectorAll('img').length]).toEqual(['ABC', 1]);
});
