import type { SJACollection } from '../../models/assignment';
import { LocalizedStrings } from '../../nls/localized-strings';
import { discardUpdates } from '../../offline/discard-updates';
import { reportButton } from '../../services/app-action-log';
import type { HeaderConfig } from '../../services/application';
import { ask } from '../../services/ask';
import { MessageBox } from '../../services/message-box';
import { PageView } from '../common/page';
import template from './sync-error.tpl';
import { ValidationTimeList } from './validation-list';

/** Lists the work that could not be sent as it is; each entry leads to the call report that tells why. */
export class SyncErrPage extends PageView {
  override headerConfig: HeaderConfig = { menuBtn: true, mailBtn: false };
  readonly collection: SJACollection;
  readonly list: ValidationTimeList;
  isDiscarding = false;

  constructor({ collection }: { collection: SJACollection }) {
    super();
    this.collection = collection;
    this.list = this.own(new ValidationTimeList(collection));
  }

  /** Whoever had no luck with the connection alone need not discard anything. */
  get isTriedAgain() {
    return this.collection.models.some(each => each.get('ValidationMessages')?.some(finding => finding.IsTriedAgain));
  }

  render() {
    this.list.render();
    this.#update();
  }

  #update() {
    this.draw(template(this));
  }

  async discard() {
    reportButton('syncerr', 'Confirm Discard Changes');
    this.isDiscarding = true;
    this.#update();
    const texts = LocalizedStrings.MobileClient_Views;
    const isSure = await MessageBox.confirm(texts.SyncErrView_ConfirmTitle, texts.SyncErrView_ConfirmText);
    reportButton('syncerr', isSure ? 'Discard Changes' : 'Cancel Discard Changes');
    const failure = { objectName: 'Discard', whatHappened: 'An error occurred while discarding offline updates.' };
    const discard = () => discardUpdates(this.collection.models);
    if (isSure && !(await ask(discard, failure))) return; // the stores cannot be read or written
    if (isSure) this.collection.reset();
    this.isDiscarding = false;
    this.#update();
  }
}
