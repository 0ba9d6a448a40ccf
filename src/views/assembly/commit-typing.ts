/** Hands over what stands in the focused field, which a tap on a button need not take the focus from. */
export function commitTyping(area: HTMLElement) {
  const field = document.activeElement;
  if (area.contains(field) && field?.matches('input, textarea'))
    field.dispatchEvent(new Event('change', { bubbles: true }));
}
