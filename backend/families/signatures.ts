import { type Assignment, assignments } from '../data/assignments.ts';
import { evidence, evidenceOf, signedPage } from '../data/evidence.ts';
import { jobs } from '../data/jobs.ts';
import { emptySignature, type Signature, signatureOf, signatures } from '../data/signatures.ts';
import { storeJobs } from '../data/store-jobs.ts';
import type { World } from '../data/world.ts';
import { localTime, plusDays } from '../local-time.ts';
import { error, type SaveRequest, save } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { assignmentRecord } from '../views/assignment.ts';

const isSigned = (world: World, { PK }: Assignment) => evidenceOf(world, PK).some(proof => proof.HasSignature);

function maySign(world: World, assignment: Assignment): boolean {
  const { EvidenceAllowed, EvidenceRequired } = jobs(world).need(storeJobs(world).need(assignment.StoreJobNo).JobNo);
  return (EvidenceAllowed || EvidenceRequired) && !assignment.Locked && !isSigned(world, assignment);
}

/** The path carries the time with "_" in place of ":" and "__" in place of "+". */
const timeOf = (text: string) => localTime(text.replaceAll('_', ':'));

function readyToSign(call: Call) {
  const { world } = call;
  const storeNo = call.number('store');
  const oldest = plusDays(timeOf(call.text('time')), -1);
  return assignments(world).where(
    assignment =>
      assignment.Status === 'Completed' &&
      assignment.EmployeeNo === call.user.EmployeeNo &&
      assignment.EndTime >= oldest &&
      storeJobs(world).need(assignment.StoreJobNo).StoreNo === storeNo &&
      maySign(world, assignment),
  );
}

function sign({ world, now }: Call, signature: Signature) {
  const signer = signature.ManagerNotAvailable
    ? 'the employee, no manager was there'
    : `${signature.FirstName} ${signature.LastName}`;
  for (const PK of signature.AssignmentNos) {
    const assignment = assignments(world).need(PK);
    // The answer to an earlier attempt may have been lost.
    if (isSigned(world, assignment)) continue;
    evidence(world).add(signedPage(world, assignment.StoreJobNo, PK, now, signer));
    if (signature.Type === 'Assembly') storeJobs(world).need(assignment.StoreJobNo).HasManagerSignature = true;
  }
  signatures(world).add({ ...signature, firstPK: signature.AssignmentNos[0] });
  return {};
}

function saveSignature(call: Call<Signature & SaveRequest>) {
  const { world, body } = call;
  const AssignmentNos = [body.AssignmentNos].flat().map(Number);
  const messages = AssignmentNos.filter(PK => !assignments(world).has(PK)).map(PK =>
    error(`Assignment ${PK} no longer exists.`, { SourcePK: PK }),
  );
  return save(body, messages, () => sign(call, { ...body, AssignmentNos }));
}

export default function signatureFamily(service: Service) {
  service.get('time/signature/:store/:time', call =>
    collection(readyToSign(call).map(assignment => assignmentRecord(call, assignment))),
  );

  for (const path of ['storemanagersignature/sja/:assignment', 'storemanagersignature/sja/:assignment/offline'])
    service.get(path, call => {
      const key = call.number('assignment');
      return signatureOf(key, signatures(call.world).values()) ?? emptySignature(key);
    });

  service.put('storemanagersignature/sja/:assignment', saveSignature);
}
