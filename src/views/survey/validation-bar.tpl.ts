import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { icon } from '../common/icon';
import type { ValidationBar } from './validation-bar';

export default (bar: ValidationBar) => {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
  <div>
    <strong class="grow">${texts.SurveyView_UnResolvedErrors}</strong>
    <button class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Close} @click=${bar.stopValidating}>${icon('cross')}</button>
  </div>
  <div>
    <button class="plain" aria-label=${texts.SurveyView_PreviousError} @click=${bar.movePrevError}>${icon('previous')}</button>
    <span class="grow" role="status">${format(texts[`SurveyView_ErrorCount_${bar.errorCount === 1 ? 'Singular' : 'Plural'}`], bar.errorCount)}</span>
    <button class="plain" aria-label=${texts.SurveyView_NextError} @click=${bar.moveNextError}>${icon('next')}</button>
  </div>`;
};
