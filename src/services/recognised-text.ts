import type { ReadElement, ReadText } from '../device/text-reader';
import { ActionLevel, reportAppActionLog } from './app-action-log';

/** A word of a photo, as the user can pick it. */
export interface PickableText extends ReadElement {
  /** The one that is probably meant. */
  preSelectText?: boolean;
}

const OUTLINE_MARGIN_PX = 2;

/** The word that follows the first label found, as in "PO: 4711". */
export function getElementsFromTextLines(lines: ReadText['lines'], targetElements: readonly string[]) {
  for (const { text } of lines) {
    const words = text.replaceAll(':', ' ').split(' ').filter(Boolean);
    const label = words.slice(0, -1).findIndex(word => targetElements.some(target => word.includes(target)));
    if (label >= 0) return words[label + 1];
  }
  return null;
}

function withoutPrefix(text: string, prefix: string) {
  return text.startsWith(prefix) ? text.slice(prefix.length).replace(/^:/, '') : undefined;
}

function preSelect(element: PickableText, reason: string) {
  element.preSelectText = true;
  reportAppActionLog(ActionLevel.function, ['Function', 'Utils', 'prepareTexts'], `text=${element.text} (${reason})`);
}

/** Takes known labels off the words, and marks at most one word as probably meant. */
export function prepareTexts(texts: PickableText[], prefixes: readonly string[], makeInitialSelection: boolean) {
  let isSelected = !makeInitialSelection;
  for (const element of texts) {
    for (const prefix of prefixes) {
      const rest = withoutPrefix(element.text, prefix);
      if (rest === undefined) continue;
      element.text = rest;
      if (isSelected || !rest) continue;
      isSelected = true;
      preSelect(element, 'Pre-selecting text from a recognized prefix');
    }
  }
  if (!isSelected && texts.length === 1) preSelect(texts[0], 'Pre-selecting single recognized text element');
}

/** The box around a word, to be laid over its photo. */
export function getTextOutline({ text, rect, preSelectText }: PickableText) {
  const outline = document.createElement('div');
  outline.className = preSelectText ? 'text-outline pre-select' : 'text-outline';
  outline.dataset.text = text;
  const { left, top, right, bottom } = rect;
  Object.assign(outline.style, {
    position: 'absolute',
    left: `${left - OUTLINE_MARGIN_PX}px`,
    top: `${top - OUTLINE_MARGIN_PX}px`,
    width: `${right - left + 2 * OUTLINE_MARGIN_PX}px`,
    height: `${bottom - top + 2 * OUTLINE_MARGIN_PX}px`,
  });
  return outline;
}
