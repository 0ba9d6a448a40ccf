const MASTERCARD_RANGE = { from: 2221, to: 2720 };
const MASTERCARD_PREFIXES = [
  ...['51', '52', '53', '54', '55'],
  ...Array.from({ length: MASTERCARD_RANGE.to - MASTERCARD_RANGE.from + 1 }, (_, i) =>
    String(MASTERCARD_RANGE.from + i),
  ),
];
/** Every Comdata card begins so; its holder types the digits that follow. */
export const COMDATA_PREFIX = '560017';
const COMDATA_DIGITS = 10;
const MASTERCARD_DIGITS = 16;

const toDigits = (text: string) => text.replace(/\D/g, '');

/** Groups what is typed as it is printed on the card, and tells whether the card is known to be a Comdata one. */
export function groupCardDigits(text: string) {
  const digits = toDigits(text).slice(0, MASTERCARD_DIGITS);
  const isMastercard = MASTERCARD_PREFIXES.some(prefix => digits.startsWith(prefix));
  const mayBecomeOne = MASTERCARD_PREFIXES.some(prefix => prefix.startsWith(digits));
  const groups = isMastercard ? digits.match(/\d{1,4}/g) : /^(\d{0,3})(\d{0,3})(\d{0,4})/.exec(digits)?.slice(1);
  return { text: (groups ?? []).filter(Boolean).join(' '), isComdata: !isMastercard && !mayBecomeOne };
}

/** The whole number, as far as it was typed. */
export function completeCardDigits(text: string) {
  const digits = toDigits(text);
  return digits.length === COMDATA_DIGITS ? COMDATA_PREFIX + digits : digits;
}
