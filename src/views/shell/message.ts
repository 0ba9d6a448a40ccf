import type { FailedResponse } from '../../lib/http';
import type { AttachmentModel, InboxItemModel, MessageModel } from '../../models/inbox';
import { application } from '../../services/application';
import { carryOut } from '../../services/ask';
import { FormatOffsetDateTime } from '../../services/format';
import { decorateExternalHyperlinks } from '../../services/links';
import { isRefusalPage } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { openAttachment } from './files';
import template from './message.tpl';
import './messages.css';

/** One message; whoever leaves it has read it, unless the user says otherwise. */
export class MessageView extends PageView {
  override headerConfig = { backBtn: true, mailBtn: false };
  readonly model: MessageModel;
  /** The message's row in the inbox. */
  readonly inboxitem: InboxItemModel;
  isLeftUnread = false;
  #mayLeave = false;
  #hasFailed = false;

  constructor({ model, inboxitem }: { model: MessageModel; inboxitem: InboxItemModel }) {
    super();
    this.model = model;
    this.inboxitem = inboxitem;
    decorateExternalHyperlinks(this.el);
  }

  render() {
    this.draw(template(this));
  }

  toggleUnread() {
    this.isLeftUnread = !this.isLeftUnread;
    this.render();
  }

  openAttachment(file: AttachmentModel) {
    void openAttachment(file);
  }

  onNavigate(fragment: string) {
    if (this.#mayLeave || isRefusalPage(fragment)) return true;
    if (this.isSaving) return false; // a login may cover it: one step back stays one step
    const wasRead = this.model.get('InboxItem')?.ReadDate;
    if (this.isLeftUnread ? wasRead == null : wasRead) return true;
    void this.#save(this.isLeftUnread ? null : FormatOffsetDateTime(), fragment);
    return false;
  }

  async #save(ReadDate: string | null, fragment: string) {
    this.isSaving = true;
    const request = () =>
      this.inboxitem.save({ ReadDate }).catch((error: FailedResponse) => {
        // Nobody is kept on the page for as long as the connection is lost, or logs in just to log out.
        const isLetGo = error.status === 401 ? fragment.startsWith('logout') : this.#hasFailed;
        if (!isLetGo) throw error;
      });
    this.#mayLeave = await carryOut(request, {
      objectName: 'Inbox Item (onNavigate)',
      whatHappened: 'An error occurred while saving Inbox Item.',
    });
    this.#hasFailed = !this.#mayLeave;
    this.isSaving = false;
    if (this.#mayLeave) application.VUVeruda.goOn();
  }
}
