import { IsSVGSignatureSupported } from '../device/platform';
import { path, sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { LocalizedStrings } from '../nls/localized-strings';
import { errorMessage, type ValidationMessage } from './validation-message';

export interface StoreManagerSignature {
  /** The first signed assignment once it is saved offline, 0 before. */
  firstPK: Key;
  AssignmentNos: Key[];
  FirstName: string | null;
  LastName: string | null;
  /** Data of an SVG path. */
  Signature: string | null;
  /** As typed by the signer. */
  Comments: string | null;
  /** Always empty; the web service expects it. */
  Comment: string;
  SendToEmailAddress: string | null;
  ManagerNotAvailable: boolean | null;
  StoreNo: Key;
  StoreJobNo: Key;
  Type: 'Survey' | 'Assembly';
  SubmitDateTimeLocal: string;
  SubmitDateTimeUTC: string;
  IgnoreWarnings: boolean;
}

const toList = (keys: unknown) => (keys == null || keys === '' ? [] : [keys].flat());

/** A store manager's confirmation of one or more assignments. */
export class SignatureModel extends DataRecord<StoreManagerSignature> {
  static override readonly key = 'firstPK';
  static override readonly path = 'storemanagersignature/sja/';
  static override readonly storeName = 'Signature';
  changedAfterFetch = false;

  protected override defaults() {
    return {
      Comment: '',
      FirstName: '',
      LastName: '',
      Signature: '',
      SendToEmailAddress: '',
      StoreNo: 0,
      StoreJobNo: 0,
      firstPK: 0,
      AssignmentNos: [],
    };
  }

  /** A signature decides for itself, also inside the list of stored ones. */
  protected override chooseStore(online = connection.isOnline()) {
    return online ? undefined : SignatureModel.storeName;
  }

  override parse(answer: { AssignmentNos?: unknown }) {
    if (!('AssignmentNos' in answer)) return super.parse(answer);
    return super.parse({ ...answer, AssignmentNos: toList(answer.AssignmentNos) });
  }

  /** One that was only taken along, to be read, has been with the web service before. */
  isWaiting() {
    return this.get('IgnoreWarnings') !== false;
  }

  fetchOffline() {
    return this.fetch({ url: connection.serviceRoot + path`storemanagersignature/sja/${this.id}/offline` });
  }

  beforeUpdate(messages: ValidationMessage[]) {
    const texts = LocalizedStrings.MobileClient_Models;
    const report = (isMissing: boolean, text: string) => {
      if (isMissing) messages.push(errorMessage('Signature', text));
    };
    report(!this.get('AssignmentNos')?.length, texts.Signature_Validation_SelectAnAssignment);
    if (this.get('ManagerNotAvailable') === true) return;
    const address = this.get('SendToEmailAddress');
    report(!this.get('FirstName'), texts.Signature_Validation_FirstNameMissing);
    report(!this.get('LastName'), texts.Signature_Validation_LastNameMissing);
    report(IsSVGSignatureSupported() && !this.get('Signature'), texts.Signature_Validation_SignatureMissing);
    report(!!address && !address.includes('@'), texts.Signature_Validation_SendToEmailAddressIsNotValid);
  }
}

/** All signatures that wait on the device. */
export class SignatureCollection extends RecordList<SignatureModel> {
  static override readonly record = SignatureModel;
  static override readonly storeName = 'Signature';

  protected override chooseStore() {
    return SignatureCollection.storeName;
  }

  fetchSignatureByFirstPK(firstPK: Key) {
    return this.get(firstPK) ?? null;
  }

  /** Takes assignments out of the signatures that cover them; each is kept for the others, under its new first key. */
  async release(assignments: readonly Key[]) {
    const isMeant = (key: Key) => assignments.some(each => sameKey(key, each));
    const signatures = this.models.filter(each => each.isWaiting() && each.get('AssignmentNos').some(isMeant));
    for (const signature of signatures) {
      const AssignmentNos = signature.get('AssignmentNos').filter(key => !isMeant(key));
      const [firstPK] = AssignmentNos;
      const rest = new SignatureModel({ ...signature.toJSON(), AssignmentNos, firstPK, online: false });
      if (firstPK != null) await rest.save(); // first, since a full device would keep neither
      if (sameKey(firstPK, signature.id)) this.remove(signature);
      else await signature.destroy();
      if (firstPK != null) this.add(rest);
    }
    return signatures.length > 0;
  }
}
