import { keepAwake } from '../../device/keep-awake';
import { hasInternetConnection } from '../../device/network';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { SyncEngine } from '../../offline/sync-engine';
import { reportButton } from '../../services/app-action-log';
import { application, type HeaderConfig } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import { PageView } from '../common/page';
import template from './offline.tpl';
import './offline.css';

/** Switches between online and offline work, and shows how far that is. */
export class OfflinePage extends PageView {
  override headerConfig: HeaderConfig = { menuBtn: true, mailBtn: false };
  online: boolean;
  isToggleInProcess = false;
  /** What the switch is doing; may hold markup. */
  status = '';
  /** From 0 to 1. */
  progress = 0;
  /** Says what becomes of work times, to whoever is about to go offline. */
  readonly isNoteShown: boolean;

  constructor({ online }: { online: boolean }) {
    super();
    this.online = online;
    this.isNoteShown = online;
    this.listenTo(AppModel, 'change:OnlineState', this.onlineChanged);
    this.listenTo(SyncEngine, 'statuschange', (status: string) => this.#show({ status }));
    this.listenTo(SyncEngine, 'progresschange', (progress: number) => this.#show({ progress }));
    this.listenTo(SyncEngine, 'synccomplete', this.syncComplete);
    this.listenTo(SyncEngine, 'syncerror', this.syncError);
    this.listenTo(SyncEngine, 'requiresauth', this.#logInAgain);
  }

  render() {
    this.draw(template(this));
  }

  #show(state: Partial<Pick<OfflinePage, 'online' | 'isToggleInProcess' | 'status' | 'progress'>>) {
    Object.assign(this, state);
    this.render();
  }

  chooseDocuments({ target }: Event) {
    AppModel.set('DownloadFiles', (target as HTMLInputElement).checked);
  }

  async toggle() {
    if (this.isToggleInProcess) return;
    this.#show({ isToggleInProcess: true, progress: 0 });
    reportButton('Offline', 'Toggle Changed');
    if (!hasInternetConnection()) {
      this.#show({ isToggleInProcess: false });
      const { MobileClient_Literals, MobileClient_Main } = LocalizedStrings;
      await MessageBox.tell(MobileClient_Literals.Errors, MobileClient_Main.NoInternetConnection);
      return;
    }
    void keepAwake(true);
    application.VUVeruda.currentCallReport = undefined; // the switch moves, or changes, what is stored of it
    void SyncEngine.toggle();
  }

  #end() {
    this.#show({ isToggleInProcess: false, status: '' });
    void keepAwake(false);
  }

  syncError() {
    this.#end();
  }

  /** The mode changes once everyone has heard of the end. */
  syncComplete(isComplete: boolean) {
    this.#end();
    if (isComplete) AppModel.set('OnlineState', !connection.isOnline());
    else application.VUVeruda.navigate('#syncerr', { trigger: true });
  }

  onlineChanged() {
    this.#show({ online: connection.isOnline() });
  }

  #logInAgain() {
    this.#end();
    application.Authenticator.authenticate(() => void this.toggle());
  }

  /** A switch that is left halfway would leave neither mode complete. */
  onNavigate() {
    reportButton('Offline', 'onNavigate');
    if (this.isToggleInProcess) return false;
    void keepAwake(false);
    return true;
  }
}
