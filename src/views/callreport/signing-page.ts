import { isApp } from '../../device/platform';
import type { Key } from '../../lib/record-store';
import { AppStateModel } from '../../models/appstate';
import type { CallReportModel } from '../../models/callreport';
import type { SignatureModel, StoreManagerSignature } from '../../models/signature';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { confirmDiscard } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { SignaturePad } from './signature-pad';
import './signature.css';

const INPUTS = ['FirstName', 'LastName', 'Comments', 'Signature', 'SendToEmailAddress', 'ManagerNotAvailable'] as const;

type Failure = Record<'objectName' | 'whatHappened', string>;

/** How the logs tell what is signed for. */
export interface SigningKind {
  Type: StoreManagerSignature['Type'];
  place: string;
  sending: Failure;
  storing: Failure;
  reading: Failure;
  marking: Failure;
}

/** A page on which a store manager signs. The call report holds the signature while it is open. */
export abstract class SigningPage extends PageView {
  abstract readonly kind: SigningKind;
  readonly signature: SignatureModel;
  readonly pad = this.own(new SignaturePad(LocalizedStrings.MobileClient_Views.SignatureView_lblSignature));

  constructor(
    readonly model: CallReportModel,
    /** The assignment from whose call report the user comes. */
    readonly sjaid: string,
  ) {
    super();
    const { pad } = this;
    const signature = model.get('Signature');
    this.signature = signature;
    pad.setSignature(signature.get('Signature') ?? '');
    // What a restart has brought back is as unsaved as it was before.
    signature.changedAfterFetch = INPUTS.some(name => signature.get(name));
    this.listenTo(signature, 'change', () => {
      signature.changedAfterFetch = true;
    });
    this.listenTo(pad, 'drawn', () => signature.set('Signature', pad.getSignature()));
  }

  /** The assignments that are signed for. */
  abstract get assignmentNos(): Key[];

  /** What the call report is marked with once the signature is stored. */
  readonly reportMarks: Partial<CallReportModel['attributes']> = {};

  abstract update(): void;

  /** While the page is shown, the call report holds its signature. */
  render() {
    this.model.set({ Signature: this.signature }, { silent: true });
    this.update();
    this.trigger('ListenToModel');
  }

  eraseSignature() {
    reportButton(this.kind.place, 'Remove - Erase Signature');
    this.pad.clearSignature();
  }

  onNavigate(_fragment?: string) {
    if (this.signature.changedAfterFetch) {
      void this.ShowDiscardMessage();
      return false;
    }
    this.release();
    return true;
  }

  async ShowDiscardMessage() {
    if (!(await confirmDiscard())) return;
    this.signature.changedAfterFetch = false;
    application.VUVeruda.goOn();
  }

  /** Leaves the call report as it was: a signature is no edit of it. */
  protected release() {
    const { model } = this;
    this.trigger('StopListeningToModel');
    model.unset('Signature', { silent: true });
    if (!isApp() || AppStateModel.get('OriginalModelDirty') !== false) return;
    model.changedAfterFetch = false;
    AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel: model.toJSON() });
  }
}
