export type Query = Record<string, string | number | boolean | null | undefined>;

/** One value as a path segment or query value; a colon stays, since the web service reads times and keys with it. */
export const encodeValue = (value: unknown) => encodeURIComponent(String(value ?? '')).replaceAll('%3A', ':');

/** Encodes each inserted value: path`callreports/${storeJobNo}/documents`. */
export const path = (parts: TemplateStringsArray, ...values: unknown[]) =>
  String.raw({ raw: parts }, ...values.map(encodeValue));

/** Values that are missing leave their name out; an empty text stays. */
export function withQuery(address: string, query: Query = {}) {
  const pairs = Object.entries(query)
    .filter(([, value]) => value != null)
    .map(([name, value]) => `${name}=${encodeValue(value)}`);
  if (!pairs.length) return address;
  return address + (address.includes('?') ? (/[?&]$/.test(address) ? '' : '&') : '?') + pairs.join('&');
}

/** A route's key: digits with an optional minus; anything else is no key. */
export const wholeNumber = (text: unknown) => (/^-?\d{1,15}$/.test(String(text ?? '')) ? Number(text) : undefined);

/** Keys match by value, number and text alike; a missing one matches nothing. */
export const sameKey = (a: unknown, b: unknown) =>
  a != null && b != null && a !== '' && b !== '' && String(a) === String(b);
