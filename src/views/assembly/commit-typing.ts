/** Hands over what stands in the focused field, which a tap on a button need not take the focus from. */
export function commitTyping(area: HTMLElement) {
  const field = document.activeElement;
  if (area.contains(field) && field?.matches('input, textarea'))
    field.dispatchEvent(new Event('change', { bubbles: true }));
}

/** The system may end a hidden application; whoever mirrors the call report hears of it only after the document. */
export function whenHidden(keep: () => void) {
  document.addEventListener('visibilitychange', keep);
  return { remove: () => document.removeEventListener('visibilitychange', keep) };
}
