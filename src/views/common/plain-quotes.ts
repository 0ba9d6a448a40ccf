import { IsIOS } from '../../device/platform';

/** iOS types curly quotes, which no name holds. */
export function sanitizeIOSSmartPunctuation(field: HTMLInputElement) {
  if (!IsIOS()) return;
  const plain = field.value.replace(/[\u2018\u2019]/g, "'").replace(/[\u201c\u201d]/g, '"');
  if (plain !== field.value) field.value = plain;
}
