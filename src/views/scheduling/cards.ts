import { html } from 'lit-html';
import type { JobInfoModel, StoreInfoModel } from '../../models/information';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { bitmap } from '../common/bitmap';
import '../common/tcc.css';
import './add-assignment.css';

const lines = (texts: (string | undefined)[]) => html`
  <div class="tccContent">${texts.filter(Boolean).map(text => html`<div class="line">${text}</div>`)}</div>`;

/** A job with the days and hours in which it can be done. */
export function jobCard(job: JobInfoModel) {
  const data = job.getTemplateData();
  const { ID, Description, EarliestBeginDate, LatestEndDate, EarliestBeginTime, LatestEndTime } = data;
  const begin = EarliestBeginTime ? ` | ${EarliestBeginTime}` : '';
  const end = LatestEndTime ? ` - ${LatestEndTime}` : '';
  return html`<div class="tcc whole grow">${lines([`${ID} ${Description}`, `${EarliestBeginDate} - ${LatestEndDate}${begin}${end}`])}</div>`;
}

/** A store with its address and its last visit; `note` stands between them. */
export function storeCard(store: StoreInfoModel, note?: string) {
  const { BitmapName, LongName, Address, LastVisit } = store.attributes;
  const address = Address
    ? [Address.Address1, Address.Address2, Address.Address3, `${Address.City}, ${Address.State}. ${Address.PostalCode}`]
    : [];
  return html`
    <div class="tcc whole grow">
      ${bitmap(BitmapName)}
      ${lines([LongName, ...address, note, LastVisit && format(LocalizedStrings.MobileClient_Views.StoreCard_LastVisit, LastVisit)])}
    </div>`;
}
