import { sameKey } from '../../lib/address';

/** How well an employee can do something. */
export interface SkillLevel {
  SkillNo: number;
  Proficiency: string;
  /** The score that stands for the level. */
  NominalValue: number;
  /** The level covers what lies between these. */
  RangeStart: number;
  RangeEnd: number;
}

export const levelsOf = (levels: readonly SkillLevel[], skillNo: unknown) =>
  levels.filter(({ SkillNo }) => sameKey(SkillNo, skillNo));

/** An employee has such a skill or not, so there is nothing to choose. */
export function isYesOrNo(levels: readonly SkillLevel[]) {
  const names = levels.map(({ Proficiency }) => Proficiency.toLowerCase());
  return names.length === 2 && names.includes('yes') && names.includes('no');
}

/** The value of the level that covers a score between the levels' own; none for any other score. */
export function nominalValueFor(score: number | null | undefined, levels: readonly SkillLevel[]) {
  if (score == null || levels.some(({ NominalValue }) => sameKey(NominalValue, score))) return undefined;
  return levels.findLast(({ RangeStart, RangeEnd }) => RangeStart < score && score < RangeEnd)?.NominalValue;
}
