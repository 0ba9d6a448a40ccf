import type { InboxItemCollection } from '../../models/inbox';
import { LocalizedStrings } from '../../nls/localized-strings';
import { PageView } from '../common/page';
import template from './inbox-list.tpl';
import './messages.css';

/** The messages to the user, the latest first as the web service sends them. */
export class InboxListPage extends PageView {
  override headerConfig = {
    title: LocalizedStrings['Strings_Kelterra.Controls.Messaging.Silverlight'].InboxPage_lblDividerContent,
    mailBtn: false,
  };
  readonly collection: InboxItemCollection;

  constructor({ collection }: { collection: InboxItemCollection }) {
    super();
    this.collection = collection;
    this.listenTo(collection, 'change', this.render);
  }

  render() {
    this.draw(template(this));
  }
}
