import { path, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Key } from '../../lib/record-store';
import { EvidenceCollection } from '../../models/evidence';

/** An assignment's evidence; offline, all of the call report's that waits on the device. */
export async function fetchEvidence(crid: Key, sjaid: Key) {
  const online = connection.isOnline();
  const evidence = new EvidenceCollection([], { online });
  await evidence.fetch({ url: connection.serviceRoot + path`callreports/${crid}/${sjaid}/evidence` });
  if (online) return evidence;
  const own = evidence.models.filter(each => sameKey(each.get('StoreJobNo'), crid));
  return new EvidenceCollection(own, { online });
}
