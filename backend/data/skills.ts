import { type LocalTime, plusDays } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { addPdf } from './files.ts';
import { table } from './world.ts';

/** What employees can be able to do. */
interface Skill {
  SkillNo: number;
  Name: string;
  Category: string;
  Description: string;
  ManagerAssigned: boolean;
  AssignDate: string;
  /** How many days it holds; 0 for ever. */
  Length: number;
  levels: string[];
}

const YES_OR_NO = ['No', 'Yes'];
const GRADES = ['Beginner', 'Experienced', 'Expert'];

const skill = (SkillNo: number, Category: string, Name: string, levels: string[], more?: Partial<Skill>): Skill => ({
  SkillNo,
  Category,
  Name,
  levels,
  Description: `${Name}, as the store work needs it`,
  ManagerAssigned: false,
  AssignDate: '',
  Length: 0,
  ...more,
});

export const skills = [
  skill(801, 'Languages', 'French', GRADES),
  skill(802, 'Languages', 'Spanish', GRADES),
  skill(811, 'Licences', 'Driving licence', YES_OR_NO),
  skill(812, 'Licences', 'Forklift licence', YES_OR_NO, { Length: 365, ManagerAssigned: true }),
  skill(821, 'Store work', 'Shelf building', GRADES),
  skill(822, 'Store work', 'Assembly of grills', GRADES, { ManagerAssigned: true }),
  skill(823, 'Store work', 'Food safety', YES_OR_NO, { Length: 730 }),
];

const POINTS_OF_A_LEVEL = 10;

/** A level covers the scores around its own; a score exactly between two belongs to none. */
export const skillLevels = skills.flatMap(({ SkillNo, levels }) =>
  levels.map((Proficiency, index) => {
    const NominalValue = (index + 1) * POINTS_OF_A_LEVEL;
    const reach = POINTS_OF_A_LEVEL / 2;
    return {
      SkillNo,
      Proficiency,
      NominalValue,
      RangeStart: NominalValue - reach,
      RangeEnd: NominalValue + reach,
    };
  }),
);

export interface SkillProof {
  PK: number;
  EmployeeSkillEvidenceNo: number;
  FileName: string;
  ContentType: string;
}

export interface EmployeeSkill {
  EmployeeSkillNo: number;
  EmployeeNo: number;
  SkillNo: number;
  Score: number;
  AssignDate: LocalTime;
  ExpireDate: LocalTime;
  /** Each has the number of its stored file. */
  EmployeeSkillEvidences: SkillProof[];
}

export const proofOf = ({ No, name, type }: { No: number; name: string; type: string }): SkillProof => ({
  PK: No,
  EmployeeSkillEvidenceNo: No,
  FileName: name,
  ContentType: type,
});

export const employeeSkills = table<EmployeeSkill>(
  'Skill',
  skill => skill.EmployeeSkillNo,
  world => {
    const licence = addPdf(world, 'Forklift-licence.pdf', 'Forklift licence', ['Mara Lindqvist', 'Class B']);
    const own = (EmployeeSkillNo: number, SkillNo: number, Score: number, more?: Partial<EmployeeSkill>) => ({
      EmployeeSkillNo,
      EmployeeNo: FIELD_EMPLOYEE,
      SkillNo,
      Score,
      AssignDate: plusDays(world.madeAt, -300),
      ExpireDate: '',
      EmployeeSkillEvidences: [],
      ...more,
    });
    return [
      own(1, 801, 18),
      own(2, 811, 20),
      own(3, 812, 20, {
        ExpireDate: plusDays(world.madeAt, 65),
        EmployeeSkillEvidences: [proofOf(licence)],
      }),
      own(4, 821, 30),
    ];
  },
);
