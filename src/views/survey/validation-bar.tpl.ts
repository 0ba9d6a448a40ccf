import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { ValidationBar } from './validation-bar';

export default (bar: ValidationBar) => html`
  <div>
    <strong class="grow">${LocalizedStrings.MobileClient_Views.SurveyView_UnResolvedErrors}</strong>
    <button class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Close} @click=${bar.stopValidating}>${icon('cross')}</button>
  </div>
  <div>
    <button class="plain" aria-label="Previous error" @click=${bar.movePrevError}>${icon('previous')}</button>
    <span class="grow" role="status">${bar.errorCount}${bar.errorCount === 1 ? ' Error' : ' Errors'}</span>
    <button class="plain" aria-label="Next error" @click=${bar.moveNextError}>${icon('next')}</button>
  </div>`;
