import { connection } from '../../lib/connection';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { HeaderConfig } from '../../services/application';
import { checkUnreadUrgent } from '../../services/inbox-check';
import template from './header.tpl';
import { openMenu } from './menu';

export type HeaderData = Pick<HeaderView, 'config' | 'title' | 'unread' | 'isOnline' | 'openMenu'>;

const DEFAULT_CONFIG: HeaderConfig = { show: true, menuBtn: true, mailBtn: true };

/** The bar at the top of a page: way back or menu, title, and the mail that waits. */
export class HeaderView extends View {
  config: HeaderConfig = DEFAULT_CONFIG;
  unread = { unreadCount: 0, hasUrgentMessages: false };
  readonly openMenu = openMenu;

  constructor() {
    super(document.createElement('header'));
    this.listenTo(AppModel, 'change:OnlineState', this.onlineChanged);
  }

  get isOnline() {
    return connection.isOnline();
  }

  /** The page's or the product's name, with the mode and what the firm adds to it. */
  get title() {
    const { VarnholtTitle, Offline } = LocalizedStrings.MobileClient_Literals;
    const supplement = AppModel.featureText('MainFormHeaderSupplement');
    const hasSupplement = supplement !== '' && supplement.toLowerCase() !== 'none';
    return [
      this.config.title ?? VarnholtTitle,
      !this.isOnline && `(${Offline})`,
      hasSupplement && `(${supplement.replaceAll(' ', '\u00a0')})`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  render(config: HeaderConfig = this.config) {
    this.config = { ...DEFAULT_CONFIG, ...config };
    this.#draw();
    if (this.config.show && this.config.mailBtn) void this.updateInboxIcon();
  }

  async updateInboxIcon() {
    if (!this.isOnline) return;
    const unread = await checkUnreadUrgent(true);
    if (unread.unreadCount === 0) return;
    this.unread = unread;
    this.#draw();
  }

  private onlineChanged() {
    this.#draw();
    void this.updateInboxIcon();
  }

  #draw() {
    this.el.className = this.config.show ? 'bar' : '';
    this.el.hidden = !this.config.show;
    this.draw(template(this));
  }
}
