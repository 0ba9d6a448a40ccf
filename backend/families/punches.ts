import { assignments } from '../data/assignments.ts';
import { requireAuthority } from '../data/permissions.ts';
import { type Punch, samePunch } from '../data/punches.ts';
import { error, refused, saved } from '../saving.ts';
import type { Call, Service } from '../service.ts';

function savePunch({ world, user, body }: Call<Punch>) {
  const assignment = assignments(world).get(Number(body.TimeNo));
  if (!assignment) return refused([error('The assignment of this punch no longer exists.')]);
  requireAuthority(user, assignment.EmployeeNo);

  const known = assignment.Punches.find(punch => samePunch(punch, body));
  const punch: Punch = {
    PK: known?.PK ?? world.newKey(),
    TimeNo: assignment.PK,
    Type: body.Type,
    Cause: body.Cause,
    Location: { ...body.Location, PK: known?.Location.PK ?? world.newKey() },
  };
  assignment.Punches = [...assignment.Punches.filter(other => other !== known), punch];
  return saved({ PK: punch.PK, Location: punch.Location });
}

export default function punches(service: Service) {
  service.post('punch/', savePunch);
  service.put('punch/:punch', savePunch);
}
