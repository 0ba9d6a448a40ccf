import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { DateTimeBinding } from '../../services/format';
import { icon } from '../common/icon';
import { fileRow } from './file-row.tpl';
import type { MessageView } from './message';

export default (page: MessageView) => {
  const { Subject, From, Urgent, BodyRtf, InboxItem, MessageAttachments } = page.model.attributes;
  const texts = LocalizedStrings.MobileClient_Views;
  const { SentDate, ReadDate } = page.inboxitem.attributes;
  return html`
    <main>
      ${
        Urgent
          ? html`<p class="important">${icon('urgent')} ${LocalizedStrings['Strings_Kelterra.Controls.Messaging.Silverlight'].dlg_ViewMessage_lblHighImportanceMessageContent}</p>`
          : nothing
      }
      <section class="card padded">
        <h1>${Subject}</h1>
        <p>${From}</p>
        <small class="soft">
          ${texts.InboxListView_lblSent} ${DateTimeBinding.toField(SentDate)}<br>
          ${texts.InboxListView_lblRead} ${DateTimeBinding.toField(ReadDate)}
        </small>
      </section>
      ${
        InboxItem?.HasAttachments
          ? html`
            <h2>${texts.AttachmentListView_Header}</h2>
            <div class="card rows">
              ${MessageAttachments?.models.map(file => fileRow(file, file.get('FileSize'), () => page.openAttachment(file)))}
            </div>`
          : nothing
      }
      <section class="card padded message-text"><div>${markup(BodyRtf)}</div></section>
    </main>
    <footer class="actions">
      <button class="back">${LocalizedStrings.MobileClient_Literals.Back}</button>
      <button aria-pressed=${page.isLeftUnread} @click=${page.toggleUnread}>${texts.MessageView_MarkUnread}</button>
    </footer>`;
};
