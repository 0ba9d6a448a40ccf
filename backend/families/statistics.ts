import { hasAuthority } from '../data/permissions.ts';
import { Refusal } from '../refusal.ts';
import type { Service } from '../service.ts';

/** How many employees have which score. */
const EMPLOYEES_BY_SCORE = [2, 5, 11, 19, 31, 44, 52, 47, 33, 18, 7];
/** The picture is the same for everybody. */
const SHOWN_SCORE = 7;
const WIDTH = 600;
const HEIGHT = 300;

/** The same employee always has the same score, somewhat above the middle. */
const scoreOf = (employeeNo: number) => 5 + (employeeNo % 5);

function chart(): string {
  const step = WIDTH / EMPLOYEES_BY_SCORE.length;
  const highest = Math.max(...EMPLOYEES_BY_SCORE);
  const bars = EMPLOYEES_BY_SCORE.map((employees, score) => {
    const height = (employees / highest) * (HEIGHT - 60);
    const place = `x="${score * step + 6}" y="${HEIGHT - 30 - height}" width="${step - 12}" height="${height}"`;
    const label = `<text x="${(score + 0.5) * step}" y="${HEIGHT - 10}" text-anchor="middle">${score * 10}</text>`;
    return `<rect ${place} rx="4" fill="${score === SHOWN_SCORE ? '#c9562f' : '#7aa7c7'}"/>${label}`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" font-family="sans-serif">${bars.join('')}</svg>`;
}

export default function statistics(service: Service) {
  service.get('employeeperformancestatistics/:employee', ({ user, number }) => {
    const employeeNo = number('employee');
    if (!hasAuthority(user, employeeNo)) throw new Refusal(403, 'You may not see these statistics.');
    return EMPLOYEES_BY_SCORE.map((Employees, score) => ({
      NormalizedValue: score * 10,
      Employees,
      isActiveEmployeeScore: score === scoreOf(employeeNo),
    }));
  });

  /** Shown by a plain image element, which tells nothing about its user. */
  service.open.get('stats', call => call.file(Buffer.from(chart()), 'image/svg+xml'));
}
