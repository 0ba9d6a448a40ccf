import { assignments } from '../data/assignments.ts';
import { employees, nameFirst } from '../data/employees.ts';
import { type Evidence, evidence, evidenceOf } from '../data/evidence.ts';
import { files } from '../data/files.ts';
import { Refusal } from '../refusal.ts';
import { collection, type Service } from '../service.ts';
import { storePhoto } from './photos.ts';

const shown = ({ fileNo: _, ...proof }: Evidence) => proof;

export default function evidenceFamily(service: Service) {
  service.get('evidence/count/:storeJob/:assignment', call => ({
    EvidenceCount: evidenceOf(call.world, call.number('assignment')).length,
  }));

  service.get('callreports/:storeJob/:assignment/evidence', call =>
    collection(evidenceOf(call.world, call.number('assignment')).map(shown)),
  );

  service.upload('evidence/:storeJob/:assignment', 'document', (call, file) => {
    const { world, user, now } = call;
    const { PK, StoreJobNo } = assignments(world).need(call.number('assignment'));
    const employee = employees(world).get(user.EmployeeNo);
    const fileNo = storePhoto(call, file);
    const { EvidencePK } = evidence(world).add({
      EvidencePK: world.newKey(),
      StoreJobNo,
      StoreJobAssignmentNo: PK,
      PageNumber: 1,
      FileName: files(world).need(fileNo).name,
      ContentType: file.type,
      EvidenceStatus: 'Received',
      EnteredBy: employee ? nameFirst(employee) : user.name,
      StoreSigned: false,
      StoreStamped: false,
      Locked: false,
      HasSignature: false,
      DateSigned: null,
      DateEntered: now,
      fileNo,
    });
    return { Id: 0, No: EvidencePK };
  });

  /** Deletes: the clients send the record with a mark. A second time it is gone already. */
  service.post<{ mobileevidence: { EvidencePK: number; DeleteMe?: boolean } }>('evidence/', ({ world, body }) => {
    const { EvidencePK, DeleteMe } = body.mobileevidence;
    if (!DeleteMe) return;
    if (evidence(world).get(Number(EvidencePK))?.Locked) throw new Refusal(403, 'This evidence is locked.');
    evidence(world).delete(Number(EvidencePK));
  });

  service.get('evidencebytes/:evidence', call => {
    const { fileNo } = evidence(call.world).need(call.number('evidence'));
    const { bytes, type } = files(call.world).need(fileNo);
    return call.file(bytes, type);
  });
}
