import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';

/** As in "2 of 3", in red while something is missing. */
export function doneOfAll(done: number, all: number) {
  const ofAll = format(LocalizedStrings.MobileClient_Views.CallreportView_AssemblyCountLabel_Text, '', '', all);
  return html`<span class=${done < all ? 'error' : ''}>${done}</span>${ofAll}`;
}
