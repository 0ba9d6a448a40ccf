import { sameKey } from '../../lib/address';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { StoreFilterView } from '../common/filter-store';
import { PageView } from '../common/page';
import { fitToWindow } from './fit-to-window';
import { keyOf } from './scheduler';
import { StoreCalendarView } from './store-calendar';
import template from './store-calendar-page.tpl';

export interface StoreCalendarPageOptions {
  /** None of these: as the calendar was left. */
  storeno?: string;
  date?: string;
  view?: string;
}

const homeStore = () => UserModel.get('Employee')?.get('HomeStore');
const homeStoreName = () => (homeStore()?.DisplayHomeStore ? homeStore()?.LongName : undefined) ?? '';

/** Another store's work begins unfiltered, in the usual order. */
export const keepStore = (storeCalendarStoreNo: number, storeCalendarStoreName: string) =>
  AppModel.set({
    storeCalendarStoreNo,
    storeCalendarStoreName,
    Store_selectedJobNo: null,
    Store_selectedSortID: null,
  });

/** Else the menu would lead to the same refusal again. */
const forgetStore = () => AppModel.set({ storeCalendarStoreNo: null, storeCalendarStoreName: null });

/** The calendar of one store, the user's own at first. */
export class StoreCalendarPage extends PageView {
  override headerConfig = { title: LocalizedStrings.MobileClient_Views.MenuView_StoreCalendar_Text };
  override forbiddenHandlerAction = 'GoBack' as const;
  storeNo: number;
  storeName: string;
  readonly calendarView: StoreCalendarView;

  constructor({ storeno, date, view }: StoreCalendarPageOptions = {}) {
    super();
    this.storeNo = Number(storeno) || AppModel.get('storeCalendarStoreNo') || homeStore()?.PK || 0;
    this.storeName = AppModel.get('storeCalendarStoreName') || homeStoreName();
    this.calendarView = this.own(
      new StoreCalendarView({
        Mobile: true,
        HideStoreInfo: true,
        storeNo: this.storeNo,
        storeName: this.storeName,
        date: date || AppModel.get('storeCalendarDisplayDate'),
        view: view || AppModel.get('storeCalendarView') || 'week',
      }),
    );
    this.listenTo(this.calendarView, 'dataBound', this.dataBound);
    this.listenTo(this.calendarView, 'refused', forgetStore);
    this.listenTo(this.calendarView, 'viewChanged', name => AppModel.set('storeCalendarView', name));
    this.listenTo(EventDispatcher, 'timeUpdated', this.onTimeUpdated);
    fitToWindow(this);
  }

  render() {
    this.refreshStoreSelector();
    this.calendarView.render();
  }

  refreshStoreSelector() {
    this.draw(template(this));
  }

  get shownStore() {
    const isOther = this.storeNo > 0 && !sameKey(this.storeNo, homeStore()?.PK);
    return isOther ? this.storeName : homeStoreName();
  }

  resizeCalendar() {
    if (!application.Authenticator.authenticating) this.calendarView.resize();
  }

  private dataBound() {
    AppModel.set({
      storeCalendarDisplayDate: keyOf(this.calendarView.getScheduler().date),
      storeCalendarStoreNo: this.storeNo,
      storeCalendarStoreName: this.storeName, // a login in between has cleared both
    });
  }

  openStorePicker() {
    const texts = LocalizedStrings.DesktopClient_Views;
    const { AddressControl_lblCity_Content: city } =
      LocalizedStrings['Strings_Mossgrave.Peerlodge.Controls.Silverlight'];
    new StoreFilterView({
      id: 'pupFilterstore',
      namespace: 'store',
      dataPlaceHolder: LocalizedStrings.MobileClient_Views.FilterStore_PlaceHolder_Text,
      multiColumn: [
        { name: 'TDLinxId', description: texts.dlg_StoreJob_StoreCombo_TDLinxIDhdr_Text },
        { name: 'StreetAddress', description: texts.dlg_StoreJob_StoreCombo_StreetAddresshdr_Text },
        { name: 'City', description: city },
      ],
      callback: ({ pk, description }) => this.setStoreNo(pk, description),
    }).show();
  }

  setStoreNo(storeNo: number, storeName: string) {
    Object.assign(this, { storeNo, storeName });
    this.refreshStoreSelector();
    application.VUVeruda.navigate('#storecalendar', { replace: true }); // a way back leads to this store, not to the link's
    keepStore(storeNo, storeName);
    this.calendarView.setStoreNo(storeNo, storeName);
    this.calendarView.sortAndfiltercollection(0, AppModel.get('Store_selectedSortID'));
  }

  onTimeUpdated() {
    void this.calendarView.populate(true);
  }
}
