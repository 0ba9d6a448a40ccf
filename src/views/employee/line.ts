import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';

/** A named value in a list's entry. */
export const line = (name: string, value: unknown) =>
  html`<span class="line"><span class="soft">${name}${LocalizedStrings.MobileClient_Literals.Colon}</span> ${value}</span>`;
