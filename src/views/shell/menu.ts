import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import { hearDismissal } from '../../lib/dialog';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import type { FramedPage } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { checkUnreadUrgent } from '../../services/inbox-check';
import { decorateExternalHyperlinks } from '../../services/links';
import { pages, popups } from '../../services/screen';
import type { IconName } from '../common/icon';
import template from './menu.tpl';

export interface MenuEntry {
  label: string;
  icon: IconName;
  /** A route, or an address outside the application. */
  href: string;
  isShown: boolean;
}

function menuEntries(): MenuEntry[] {
  const isOnline = connection.isOnline();
  const words = LocalizedStrings.MobileClient_Literals;
  const views = LocalizedStrings.MobileClient_Views;
  const main = LocalizedStrings['Strings_Kelterra.Application.Silverlight'];
  const inbox = LocalizedStrings['Strings_Kelterra.Controls.Messaging.Silverlight'].InboxPage_lblDividerContent;
  const profile = timeTexts();
  const may = (right: string) => UserModel.HasPermission(right);
  const entry = (label: string, icon: IconName, href: string, isShown = true) => ({ label, icon, href, isShown });
  const outside = (label: string, icon: IconName, setting: string) => {
    const address = AppModel.featureText(setting);
    return entry(label, icon, address, address !== '');
  };
  return [
    entry(main.MainPage_MainMenu_MyCalendar_Title, 'calendar', '#calendar', may('SL_View_MyCalendar')),
    entry(views.MenuView_StoreCalendar_Text, 'store', '#storecalendar', may('SL_View_StoreCalendar') && isOnline),
    entry(views.MenuView_StatsOption, 'stats', '#stats', UserModel.get('Employee')?.get('HasKPIImage') && isOnline),
    entry(inbox, 'mail', '#inbox', isOnline),
    entry(views.EmailSchedule_Menu, 'send', '#emailschedule', isOnline),
    entry(
      isOnline ? words.GoOffline : words.GoOnline,
      isOnline ? 'offline' : 'cloud',
      '#offline',
      isApp() && may('EditCallReport'),
    ),
    entry(LocalizedStrings.MobileClient_Main.GetTheApp, 'app', '#gettheapp', isOnline),
    entry(profile.dlg_PersonalProfile_hdrEmployeeProfileText, 'person', '#employeeprofile'),
    outside(views.MainPage_MainMenu_PrivacyPolicy, 'privacy', 'Privacy_URL_Mobile'),
    entry(main.MainPage_MainMenu_Tools_Admin_Settings, 'settings', '#settings'),
    outside(main.MainPage_MainMenu_Help, 'help', 'Help_URL_Mobile'),
    entry(main.MainPage_MainMenu_LogOut, 'logout', '#logout', isOnline),
  ];
}

/** The main menu, which slides in from the left over any page that allows it. */
export class MenuView extends View {
  declare readonly el: HTMLDialogElement;
  unread = { unreadCount: 0, hasUrgentMessages: false };

  constructor() {
    super(document.createElement('dialog'));
    this.el.id = 'left-panel';
    decorateExternalHyperlinks(this.el);
    hearDismissal(this.el, () => this.collapseMenu());
    this.listenTo(AppModel, 'change:OnlineState', this.render);
    this.listenTo(EventDispatcher, 'swiperight', this.open);
    this.listenTo(pages, 'shown', this.collapseMenu);
  }

  get entries() {
    return menuEntries().filter(entry => entry.isShown);
  }

  render() {
    this.draw(template(this));
  }

  open() {
    const page: FramedPage | undefined = pages.currentPageView;
    if (this.el.open || popups.open || !page || page.panelDisabled) return;
    this.render();
    document.body.append(this.el);
    this.el.showModal();
    void this.#countUnread();
  }

  collapseMenu() {
    this.el.close();
  }

  choose(event: Event) {
    const label = (event.currentTarget as HTMLElement).textContent.trim();
    reportAppActionLog(ActionLevel.button, ['Menu', 'LeftPanel-Menu', label]);
    this.collapseMenu();
  }

  async #countUnread() {
    if (!connection.isOnline()) return;
    this.unread = await checkUnreadUrgent(true);
    this.render();
  }
}

let menu: MenuView | undefined;

/** Start-up makes the menu, so that a swipe can open it. */
export function createMenu() {
  menu = new MenuView();
}

export const openMenu = () => menu?.open();
