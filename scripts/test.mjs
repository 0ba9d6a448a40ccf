import { installChromium } from './chromium.mjs';
import { install, run } from './install.mjs';

const STEPS = [
  ['types', 'npx', ['tsc']],
  ['lint and format', 'npx', ['biome', 'check', '--error-on-warnings']],
  ['records, pages and the demo service', 'npx', ['vitest', 'run']],
  ['build', 'npx', ['vite', 'build', '--logLevel', 'warn']],
  ["the phone's projects", 'node', ['scripts/check-phone.mjs']],
  ['journeys', 'npx', ['playwright', 'test']],
];

install();
if (!installChromium()) {
  console.error('No Chromium could be installed. Name one in the setting CHROMIUM.');
  process.exit(1);
}
for (const [name, command, args] of STEPS) {
  const begin = Date.now();
  console.log(`\n== ${name}`);
  if (!run(command, args)) {
    console.error(`\nFailed: ${name}`);
    process.exit(1);
  }
  console.log(`${name}: ${Math.round((Date.now() - begin) / 1000)} s`);
}
