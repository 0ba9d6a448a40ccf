import type { CallReportCollection } from '../models/callreport';
import type { SignatureModel } from '../models/signature';
import { addFindings, type UploadFailure, write } from './findings';
import { put, retryOrTell } from './send-record';

const SIGNATURE_FAILED: UploadFailure = {
  objectName: 'Signature',
  whatHappened: 'An error occurred while uploading Signatures from Offline.',
  piece: 'signature',
};

/** A signature waits on the device until the web service has taken it, and its call report has no findings. */
export async function putNextSignature(localCRs: CallReportCollection, signature: SignatureModel) {
  if (localCRs.get(signature.get('StoreJobNo'))?.hasFindings()) return undefined;
  const holders = signature.get('AssignmentNos').map(key => localCRs.fetchCallReportAndAssignment(key));
  const first = holders.find(holder => holder);
  try {
    const { findings } = await put(signature.url(), signature.toJSON());
    for (const holder of holders) holder?.[1].dropFindings(({ Piece }) => Piece === 'signature'); // of an earlier attempt
    const isOrder = signature.get('Type') === 'Assembly';
    if (isOrder) first?.[0].set('HasManagerSignature', !findings.length, { received: true });
    for (const finding of findings) {
      const holder = localCRs.fetchCallReportAndAssignment(finding.SourcePK ?? '') ?? first;
      holder?.[1].markSigned(false);
      await addFindings(holder, [finding], SIGNATURE_FAILED.piece);
    }
    if (findings.length) return undefined;
    for (const holder of holders) {
      if (!holder || holder[1].get('HasSignature') === true) continue;
      holder[1].markSigned(true);
      await write(holder[0]);
    }
    return signature.destroy();
  } catch (error) {
    return retryOrTell(error, SIGNATURE_FAILED, { item: signature, holder: first });
  }
}
