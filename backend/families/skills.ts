import { addFile, files } from '../data/files.ts';
import { requireAuthority } from '../data/permissions.ts';
import { type EmployeeSkill, employeeSkills, proofOf, type SkillProof, skillLevels, skills } from '../data/skills.ts';
import type { World } from '../data/world.ts';
import { localTime } from '../local-time.ts';
import { error, refused, saved } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { mediaTypeOf } from '../uploads.ts';
import { levelOf } from '../views/employee.ts';

interface SentSkill extends Omit<EmployeeSkill, 'EmployeeSkillEvidences'> {
  IsDeleted?: boolean;
  /** A new document comes with its content. */
  EmployeeSkillEvidences?: (SkillProof & { Blob?: string })[];
}

function skillRecord(skill: EmployeeSkill) {
  const known = skills.find(({ SkillNo }) => SkillNo === skill.SkillNo);
  return {
    ...skill,
    PK: skill.EmployeeSkillNo,
    Skill: known?.Name,
    Category: known?.Category,
    Description: known?.Description,
    ManagerAssigned: known?.ManagerAssigned,
    Proficiency: levelOf(skill.SkillNo, skill.Score),
    EvidenceCount: skill.EmployeeSkillEvidences.length,
  };
}

function storeProof(world: World, { Blob, ...proof }: SkillProof & { Blob?: string }): SkillProof {
  if (!Blob) return proofOf(files(world).need(Number(proof.EmployeeSkillEvidenceNo)));
  const bytes = Buffer.from(Blob.replace(/^data:[^,]*,/, ''), 'base64');
  return proofOf(addFile(world, { name: proof.FileName, type: mediaTypeOf(bytes) ?? proof.ContentType, bytes }));
}

function saveSkill({ world, user, body, number }: Call<SentSkill>) {
  const EmployeeSkillNo = number('skill') || world.newKey();
  requireAuthority(user, Number(body.EmployeeNo));
  if (body.IsDeleted) {
    employeeSkills(world).delete(EmployeeSkillNo);
    return saved();
  }
  // The clients repeat this save without confirming anything, so a warning would come for ever.
  if (!skills.some(({ SkillNo }) => SkillNo === Number(body.SkillNo)))
    return refused([error('Please choose a skill.')]);
  employeeSkills(world).add({
    EmployeeSkillNo,
    EmployeeNo: Number(body.EmployeeNo),
    SkillNo: Number(body.SkillNo),
    Score: Number(body.Score),
    AssignDate: localTime(body.AssignDate),
    ExpireDate: localTime(body.ExpireDate),
    EmployeeSkillEvidences: (body.EmployeeSkillEvidences ?? []).map(proof => storeProof(world, proof)),
  });
  return saved();
}

export default function skillFamily(service: Service) {
  service.get('employee/skills/:employee', ({ world, user, number }) => {
    const employeeNo = number('employee');
    requireAuthority(user, employeeNo);
    const own = employeeSkills(world).where(({ EmployeeNo }) => EmployeeNo === employeeNo);
    return collection(own.map(skillRecord));
  });

  service.get('categoryskills/:employee', () => ({
    CategorySkills: skills.map(({ levels: _, ...skill }) => skill),
    Categories: [...new Set(skills.map(({ Category }) => Category))],
  }));

  service.get('skilllevels/', () => skillLevels);
  service.post('employee/skill/:skill', saveSkill);

  service.get('employeeskillevidencebytes/:file', call => {
    const { bytes, type } = files(call.world).need(call.number('file'));
    return call.file(bytes, type);
  });
}
