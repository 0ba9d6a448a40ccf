import { html, nothing } from 'lit-html';
import { path } from '../../lib/address';
import type { InboxItemModel } from '../../models/inbox';
import { LocalizedStrings } from '../../nls/localized-strings';
import { DateTimeBinding } from '../../services/format';
import { icon } from '../common/icon';
import type { InboxListPage } from './inbox-list';

function row(item: InboxItemModel) {
  const { PK, Subject, From, SentDate, ReadDate, Urgent, HasAttachments } = item.attributes;
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <a class=${ReadDate ? 'row' : 'row unread'} href=${path`#inbox/${PK}`}>
      ${icon(ReadDate ? 'read' : 'mail')}
      <span class="grow">
        <span class="subject">${Subject}</span>
        <small>${From}</small>
        <small>
          ${texts.InboxListView_lblSent} ${DateTimeBinding.toField(SentDate)}
          ${ReadDate ? html`<br>${texts.InboxListView_lblRead} ${DateTimeBinding.toField(ReadDate)}` : nothing}
        </small>
      </span>
      ${HasAttachments ? icon('attach') : nothing}
      ${Urgent ? html`<span class="urgent">${icon('urgent')}</span>` : nothing}
    </a>`;
}

export default ({ collection }: InboxListPage) => html`
  <main class="inbox">
    <nav class="card rows">${collection.models.map(row)}</nav>
  </main>`;
