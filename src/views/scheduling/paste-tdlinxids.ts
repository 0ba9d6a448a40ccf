import { onceATurn } from '../../lib/once-a-turn';
import { type StoreInfo, StoreInfoModel } from '../../models/information';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import template from './paste-tdlinxids.tpl';
import { StorePickerView } from './store-picker';

const SEPARATORS = /[\s.:;=~,`"&|()<>{}[\]/\\]+/;

/** Each identifier once, in the order in which they were pasted. */
const cutIdentifiers = (text: string) => [...new Set(text.split(SEPARATORS).filter(Boolean))];

type Row = Pick<StoreInfo, 'PK' | 'BitmapName' | 'LongName' | 'TDLinxID' | 'LastVisit'>;

/** Stands for an identifier that no eligible store has. */
const notFound = (TDLinxID: string): Row => ({
  PK: -1,
  BitmapName: 'IconStoreDeleted',
  LongName: LocalizedStrings.MobileClient_Views.PasteTDLinxIDsView_NotEligibleStoretccContent,
  TDLinxID,
  LastVisit: '',
});

function countFound(found: number, listed: number) {
  const texts = LocalizedStrings.MobileClient_Views;
  const text = format(texts.PasteTDLinxIDsView_RowCountFoundMessage, found);
  if (found === listed) return text;
  return `${text} ${format(texts.PasteTDLinxIDsView_RowCountInvalidMessage, listed - found)}`;
}

/** Finds all stores whose TDLinx identifiers are pasted in one go. */
export class PasteTDLinxIDsView extends StorePickerView {
  readonly id = 'pupPasteTDLinxIDs';
  pastedContents = '';
  /** The stores of the last paste are listed, and nothing more can be pasted. */
  isValidated = false;

  /** Some keyboards put in a long text piece by piece. */
  readonly pasted = onceATurn(() => void this.pastedTDLinxIDS());

  protected drawContent() {
    this.draw(template(this));
  }

  search() {
    return this.pastedTDLinxIDS();
  }

  async pastedTDLinxIDS() {
    const field = this.el.querySelector('textarea') as HTMLTextAreaElement;
    this.pastedContents = field.value || this.pastedContents;
    field.value = '';
    const identifiers = cutIdentifiers(this.pastedContents);
    if (identifiers.length) await this.validatePastedTDLinxIDs(identifiers);
  }

  async validatePastedTDLinxIDs(pastedIDs: string[]) {
    this.storeInfo = [];
    this.countText = '';
    const body = { pastedIDs, jobNo: this.selectJobNo ?? null, employeeNo: this.employeeNo ?? null };
    const reply = await this.fetch<{ MobileStoreRows?: Row[] }>('getpastedtdlinxids/', body, {
      objectName: 'PasteTDLinxIDs (validatePastedTDLinxIDs)',
      whatHappened: 'An error occurred while validating the pasted TDLinxIDs',
    });
    if (reply?.MobileStoreRows) this.#list(reply.MobileStoreRows, pastedIDs);
    this.render();
  }

  #list(found: Row[], pastedIDs: string[]) {
    const missing = pastedIDs.filter(pasted => !found.some(({ TDLinxID }) => TDLinxID === pasted));
    this.storeInfo = [...found, ...missing.map(notFound)]
      .filter(row => this.isNew(row))
      .map(row => new StoreInfoModel({ ...row, IsSelected: row.PK > 0 }));
    this.countText = countFound(this.storesToAdd.length, this.storeInfo.length);
    this.isValidated = true;
  }

  protected override startAnew() {
    super.startAnew();
    this.isValidated = false;
  }
}
