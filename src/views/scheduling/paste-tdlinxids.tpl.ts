import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { storeCard } from './cards';
import type { PasteTDLinxIDsView } from './paste-tdlinxids';
import { storePicker } from './picker.tpl';

export default (picker: PasteTDLinxIDsView) => {
  const title = LocalizedStrings.MobileClient_Views.AddAssignmentView_PasteTDLinxIDs;
  const field = html`
    <textarea
      rows="1"
      placeholder="Paste IDs Here"
      aria-label=${title}
      ?hidden=${picker.isValidated}
      @input=${picker.pasted}
    ></textarea>`;
  const rows = picker.storeInfo.map(
    store => html`<li class="row">${storeCard(store, `TDLinxID: ${store.get('TDLinxID')}`)}</li>`,
  );
  return storePicker(picker, title, field, rows);
};
