import { html, nothing, type TemplateResult } from 'lit-html';
import { AppModel } from '../../models/app';
import type { Travel } from '../../models/travel';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { format } from '../../services/format';

type Figures = Partial<Travel>;
type Row = [label: string, value?: string];

export const facts = (rows: Row[]) =>
  html`<dl class="facts">${rows.map(([label, value]) => html`<div><dt>${label}</dt><dd>${value}</dd></div>`)}</dl>`;

const column = (title: string, rows: Row[], note: TemplateResult | typeof nothing = nothing) =>
  html`<section><h2>${title}</h2>${facts(rows)}${note}</section>`;

/** How far the entered time is from what the system expects, once that matters. */
function estimate({ EstimateOverUnderPercent: percent = 0 }: Figures) {
  if (!(Math.abs(percent) > AppModel.featureNumber('OverUnderThreshold'))) return nothing;
  const texts = timeTexts();
  const text = percent < 0 ? texts.dlg_Travel_lblOverEstimateContent : texts.dlg_Travel_lblUnderEstimateContent;
  return html`<p class="error">${format(text, Math.abs(percent))}</p>`;
}

/** Work that is paid by the store covers its travel. */
function lessTime(figures: Figures): Row {
  const texts = timeTexts();
  const { DisplayLessCommuteTimeValue: value } = figures;
  const basis = figures.ParentEmpCompRateBasis ?? figures.JobEmpCompBasis;
  if (basis === 'Amount per Store Job') return [texts.dlg_Travel_lblLessProjectPayTimeContent, value];
  return [value ? texts.dlg_Travel_lblLessCommuteTimeContent : '', value];
}

function reimbursement(figures: Figures, isPaid: boolean) {
  const texts = timeTexts();
  const taxed = figures.Taxable ? texts.dlg_Travel_lblTaxableContent : texts.dlg_Travel_lblNonTaxableContent;
  const rows: Row[] = [
    [texts.dlg_Travel_lblNetMilesReimbContent, figures.DisplayNetMilesReimbValue],
    [texts.dlg_Travel_lblRateContent, figures.DisplayRateValue],
    [texts.dlg_Travel_lblMileageContent, figures.DisplayMileageValue],
  ];
  return column(texts.dlg_Travel_lblReimbursementContent, rows, isPaid ? html`<p class="soft">${taxed}</p>` : nothing);
}

/** What the web service has computed for a travel. `payMileage` is unknown for some employees. */
export function calculations(figures: Figures, payMileage?: boolean) {
  if (!figures.DisplayDistanceComputed) {
    const { Template_Travel_txtBlock_CalculationsPendingText: text } =
      LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
    return html`<strong class="error">${text}</strong>`;
  }
  const texts = timeTexts();
  const lessMiles = figures.DisplayLessCommuteMilesValue;
  const compared: Row[] = [
    [texts.dlg_Travel_lblMapPointEstContent, figures.DisplayMapPointEstValue],
    [texts.dlg_Travel_lblTravelTimeContent, figures.DisplayTravelTimeValue],
    [texts.dlg_Travel_lblDifferenceContent, figures.DisplayDifferenceValue],
  ];
  const time: Row[] = [
    [texts.dlg_Travel_lblTravelTimeContent, figures.DisplayTravelTimeValue],
    lessTime(figures),
    [texts.dlg_Travel_lblNetTimeContent, figures.DisplayNetTimeValue],
  ];
  const miles: Row[] = [
    [texts.dlg_Travel_lblTotalMilesContent, figures.DisplayTotalMilesValue],
    [lessMiles ? texts.dlg_Travel_lblLessCommuteMilesContent : '', lessMiles],
    [texts.dlg_Travel_lblNetMilesContent, figures.DisplayNetMilesValue],
  ];
  return html`
    <div class="card padded figures">
      ${column(texts.dlg_Travel_lblCompareTimeContent, compared, estimate(figures))}
      ${column(texts.dlg_Travel_lblTimeContent, time)}
      ${column(texts.dlg_Travel_lblMilesContent, miles)}
      ${payMileage === false ? nothing : reimbursement(figures, payMileage === true)}
    </div>`;
}
