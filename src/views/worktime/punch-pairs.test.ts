import { expect, test } from 'vitest';
import { type Punch, PunchModel } from '../../models/punch';
import { isShortBreak, pairPunches } from './punch-pairs';

/** Written as "Stop 12:00". */
function punch(text: string) {
  const [Type, time] = text.split(' ');
  return new PunchModel({ Type: Type as Punch['Type'], Location: { ClientDateTime: `2024-07-04T${time}-05:00` } });
}

test.each([
  [
    'a stop and the next start belong together',
    ['Start 08:00:00', 'Stop 12:00:00', 'Start 12:20:00', 'Stop 16:00:00'],
    ['Start', 'Stop+Start short', 'Stop'],
  ],
  ['a break of the full length', ['Stop 12:00:00', 'Start 12:30:00'], ['Stop+Start']],
  ['a break a second too short', ['Stop 12:00:00', 'Start 12:29:59'], ['Stop+Start short']],
  ['a periodic punch parts them', ['Stop 12:00:00', 'Periodic 12:05:00', 'Start 12:10:00'], ['Stop+Periodic', 'Start']],
  ['two stops stand alone', ['Stop 12:00:00', 'Stop 12:10:00'], ['Stop', 'Stop']],
])('%s', (_case, punches, expected) => {
  const pairs = pairPunches(punches.map(punch));
  expect(pairs.map(pair => Object.keys(pair).join('+') + (isShortBreak(pair, 30) ? ' short' : ''))).toEqual(expected);
});
