import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { storeCard } from './cards';
import type { PasteTDLinxIDsView } from './paste-tdlinxids';
import { storePicker } from './picker.tpl';

export default (picker: PasteTDLinxIDsView) => {
  const { AddAssignmentView_PasteTDLinxIDs: title, PasteTDLinxIDsView_PasteHere } = LocalizedStrings.MobileClient_Views;
  const field = html`
    <textarea
      rows="1"
      placeholder=${PasteTDLinxIDsView_PasteHere}
      aria-label=${title}
      ?hidden=${picker.isValidated}
      @input=${picker.pasted}
    ></textarea>`;
  const rows = picker.storeInfo.map(
    store => html`<li class="row">${storeCard(store, `TDLinxID: ${store.get('TDLinxID')}`)}</li>`,
  );
  return storePicker(picker, title, field, rows);
};
