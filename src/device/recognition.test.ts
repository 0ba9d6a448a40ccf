import { beforeEach, expect, test, vi } from 'vitest';
import { prepareZXingModule, writeBarcode } from 'zxing-wasm';
import writerAddress from 'zxing-wasm/full/zxing_full.wasm?url';
import { LocalizedStrings } from '../nls/localized-strings';
import { findCard } from './card-scanner';
import { write } from './files';
import { MLKit } from './plugins';
import { actAsPhone, paint } from './testing';

beforeEach(() => {
  actAsPhone();
  Object.assign(LocalizedStrings, { MobileClient_Literals: { Cancel: 'Cancel' } });
});

/** A camera that looks at a picture. */
async function showToCamera(picture: ImageBitmap) {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 640, height: 480 });
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  const draw = () => {
    context.fillStyle = 'white';
    context.fillRect(0, 0, 640, 480);
    context.drawImage(picture, 100, 150);
  };
  draw();
  setInterval(draw, 50);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(canvas.captureStream());
}

async function printBarcode(text: string, format: 'UPCA' | 'Code128') {
  prepareZXingModule({ overrides: { locateFile: () => writerAddress } });
  const { image } = await writeBarcode(text, { format, scale: 3 });
  return createImageBitmap(image as Blob);
}

test.each([
  ['036000291452', 'UPCA', undefined],
  ['SN-4711', 'Code128', ['CODE_39', 'CODE_128']],
] as const)('the camera reads the barcode %s', async (text, format, formats) => {
  await showToCamera(await printBarcode(text, format));
  expect(await MLKit.scanBarcode(formats && [...formats])).toEqual([true, text]);
  expect(document.querySelector('dialog')).toBeNull();
});

test('a cancelled scan reads nothing; an unknown kind of barcode is a failure', async () => {
  await showToCamera(await createImageBitmap(new ImageData(1, 1)));
  const scan = MLKit.scanBarcode();
  const cancel = await vi.waitUntil(() => document.querySelector<HTMLButtonElement>('dialog.scanner button'));
  cancel.click();
  await vi.waitFor(() => expect(document.querySelector('dialog.scanner')).toBeNull());
  expect(await scan).toEqual([]);
  await expect(MLKit.scanBarcode(['ABC'])).rejects.toThrow('ABC');
});

test('two lines of a label are read, each word with its place in the photo', async () => {
  const photo = await paint({ width: 600, height: 200 }, context => {
    context.fillStyle = 'black';
    context.font = '40px sans-serif';
    context.fillText('Order 4512', 40, 70);
    context.fillText('Serial ABC123', 40, 150);
  });
  const { elements, lines } = await MLKit.readText(await write('Photos', 'label.jpg', photo));
  expect(lines).toEqual([{ text: 'Order 4512' }, { text: 'Serial ABC123' }]);
  expect(elements.map(({ text }) => text)).toEqual(['Order', '4512', 'Serial', 'ABC123']);
  const { left, top, right, bottom } = elements[0].rect;
  expect([left, top, right, bottom].map(value => Math.round(value / 20))).toEqual([2, 2, 7, 4]);
});

test.each([
  [
    'grouped digits',
    ['VALID 12/29', '5555 5555 5555 4444'],
    { cardType: 'MasterCard', cardNumber: '5555555555554444' },
  ],
  ['a misread digit', ['5555 5555 5555 4445'], undefined],
  ['another make of card', ['4111 1111 1111 1111'], undefined],
  ['the own digits of a company card', ['123 456 7891'], { cardType: 'Unknown', cardNumber: '123456789100000' }],
])('a card number is found among %s', (_, lines, card) => {
  expect(findCard(lines)).toEqual(card);
});
