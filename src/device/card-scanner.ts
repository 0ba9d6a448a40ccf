import { takePhoto } from './camera';
import { remove } from './files';
import { IsIOS } from './platform';
import { readText } from './text-reader';

const PHOTO_PIXELS = 2000;
const MASTERCARD = /^(5[1-5]|222[1-9]|22[3-9]|2[3-6]|27[01]|2720)/;
/** Every company card begins so; its holder knows only the other ten digits. */
const COMPANY_PREFIX = '560017';

export interface ScannedCard {
  cardType: string;
  cardNumber: string;
}

/** The check digit of a card number tells most misreadings. */
function isCardNumber(digits: string) {
  const sum = Array.from(digits, Number)
    .reverse()
    .reduce((total, digit, i) => total + (i % 2 ? [0, 2, 4, 6, 8, 1, 3, 5, 7, 9][digit] : digit), 0);
  return digits.length === 16 && sum % 10 === 0;
}

/** A company card is reported as the scanners of the two phone systems report a card they do not know. */
const reportCompanyCard = (digits: string): ScannedCard =>
  IsIOS() ? { cardType: '', cardNumber: digits } : { cardType: 'Unknown', cardNumber: `${digits}00000` };

/** Finds a card number in the lines of a text, its digits in groups or not. */
export function findCard(lines: string[]): ScannedCard | undefined {
  for (const line of lines) {
    for (const [group] of line.matchAll(/\d[\d ]{8,}\d/g)) {
      const digits = group.replaceAll(' ', '');
      const number = digits.length === 10 ? COMPANY_PREFIX + digits : digits;
      if (!isCardNumber(number)) continue;
      if (number.startsWith(COMPANY_PREFIX)) return reportCompanyCard(number.slice(COMPANY_PREFIX.length));
      if (MASTERCARD.test(number)) return { cardType: 'MasterCard', cardNumber: number };
    }
  }
  return undefined;
}

/** Reads a card's number from a photo that is gone afterwards. */
export async function scan(): Promise<ScannedCard> {
  const photo = await takePhoto({ maxPixels: PHOTO_PIXELS, quality: 100 });
  try {
    const { lines } = await readText(photo);
    const card = findCard(lines.map(({ text }) => text));
    if (!card) throw new Error('The photo shows no card number.');
    return card;
  } finally {
    await remove(photo);
  }
}
