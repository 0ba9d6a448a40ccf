import { html, nothing } from 'lit-html';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format, formatNumber } from '../../services/format';
import type { OpportunityThresholdDialog } from './calendar-warnings';
import './opportunity-threshold.css';

function textsOf(isFull: boolean) {
  const texts = LocalizedStrings['Strings_Kelterra.Application.Silverlight'];
  const kind = isFull ? 'HighOpportunity' : 'WarningOpportunity';
  return {
    description: texts[`dlg_OpportunitiesWarning_msgPART_MessageDescription_${kind}_Text`],
    share: texts[`dlg_OpportunitiesWarning_msgPART_ProgressBarMessage_${kind}_Text`],
  };
}

export default (dialog: OpportunityThresholdDialog) => {
  const { limit, opportunitiesCount: count } = dialog;
  const isFull = count >= Math.trunc(limit);
  const setting = AppModel.featureText('Max_Opportunities_Displayed');
  const percentage = (count / limit) * 100;
  const { description, share } = textsOf(isFull);
  const { dlg_OpportunitiesWarning_hdrOpportunitiesWarningText: header } =
    LocalizedStrings['Strings_Kelterra.Application.Silverlight'];
  const isDue = dialog.isOpportunityCountOverThreshold();
  return html`
    <h1 tabindex="-1">${header}</h1>
    ${isDue ? html`<p class="error">${format(description, count, setting)}</p>` : nothing}
    <p>${count}/${setting}</p>
    ${
      isDue
        ? html`
          <div class=${isFull ? 'offer-share full' : 'offer-share'} style="--share: ${Math.min(percentage, 100)}%"></div>
          <p>${format(share, formatNumber(Math.round(percentage)))}</p>`
        : nothing
    }
    <div class="buttons">
      <button class="main" @click=${dialog.accept}>${LocalizedStrings.MobileClient_Literals.OK}</button>
    </div>`;
};
