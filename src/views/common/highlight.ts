import { html } from 'lit-html';

/** A label with every match of the text that the user looks for marked. */
export function highlightFilterText(filterText: string, label = '') {
  if (!filterText) return label;
  const pattern = new RegExp(`(${filterText.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'i');
  return label.split(pattern).map((piece, index) => (index % 2 ? html`<em class="error">${piece}</em>` : piece));
}
