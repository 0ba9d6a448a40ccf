import { addFile, files } from '../data/files.ts';
import type { Call, Service } from '../service.ts';
import type { Upload } from '../uploads.ts';

const PARTS_OF_A_CELL = 4;

const photoOf = (call: Call) => files(call.world).need(call.number('photo'));

export const storePhoto = ({ world }: Call, { name, type, bytes }: Upload) =>
  addFile(world, { name: name.split(/[\\/]/).at(-1) || 'photo.jpg', type, bytes }).No;

/** A grid cell is told by question, row, column and survey; its client looks for the column alone. */
function replyIdOf({ identifier }: Upload): string {
  const parts = identifier.split('_');
  return parts.length === PARTS_OF_A_CELL ? parts[2] : identifier;
}

export default function photos(service: Service) {
  service.upload('photoanswer/:survey', 'photo', (call, file) => ({
    Id: replyIdOf(file),
    No: storePhoto(call, file),
  }));

  service.upload('assemblyphoto/:storeJob', 'photo', (call, file) => ({
    Id: file.identifier,
    No: storePhoto(call, file),
  }));

  for (const path of ['photo', 'assemblyphoto'])
    service.get(`${path}/:photo`, call => {
      const { bytes, type } = photoOf(call);
      return call.file(bytes, type);
    });

  /** Kept by the device: going offline relies on thumbnails that were seen before. */
  service.get('thumbnails/:photo', call => {
    const { bytes, type } = photoOf(call);
    call.reply.header('cache-control', 'private, max-age=86400');
    return call.file(bytes, type);
  });

  service.get('assemblyphotofile/:photo', call => {
    const { bytes, type, name } = photoOf(call);
    return call.file(bytes, type, call.query('filename') || name);
  });
}
