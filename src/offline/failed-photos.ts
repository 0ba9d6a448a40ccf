import { groupBy } from '../lib/group';
import type { CallReportModel } from '../models/callreport';
import { format } from '../services/format';
import type { DevicePhoto } from './device-photos';
import { addFindings, uploadWarning } from './findings';
import { savedAssignment } from './waiting';

/** Photos that failed on this way online, until they are told. */
const failures = new WeakMap<CallReportModel, DevicePhoto[]>();

export function noteFailure(report: CallReportModel, photo: DevicePhoto) {
  photo.fail?.();
  failures.set(report, [...(failures.get(report) ?? []), photo]);
}

/** One sentence for all: the names of the others, and the last one. */
function textOf([photo, ...others]: DevicePhoto[]) {
  if (!photo.jointWarning || !others.length) return format(...photo.warning);
  const names = [photo, ...others].map(({ warning: [, name] }) => name);
  return format(photo.jointWarning, names.slice(0, -1).join(', '), names.at(-1));
}

/** Tells each photo that could not be uploaded once. */
export async function tellFailedPhotos(report: CallReportModel, kinds?: readonly DevicePhoto['kind'][]) {
  const failed = failures.get(report) ?? [];
  const isMeant = ({ kind }: DevicePhoto) => !kinds || kinds.includes(kind);
  failures.set(
    report,
    failed.filter(photo => !isMeant(photo)),
  );
  for (const photos of groupBy(failed.filter(isMeant), photo => photo.jointWarning ?? photo).values()) {
    const holder = photos[0].assignment ?? savedAssignment(report);
    const files = photos.map(({ file }) => file as string);
    await addFindings(holder && [report, holder], [uploadWarning(textOf(photos), files)], 'photo');
  }
}
