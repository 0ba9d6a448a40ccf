import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run } from './install.mjs';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The name alone says little: on some systems it stands for a package that is not there. */
const runs = path => existsSync(path) && spawnSync(path, ['--version'], { stdio: 'ignore' }).status === 0;

/** The Chromium of the setting CHROMIUM or of this machine; none means that Playwright's own serves. */
export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const found = process.env.CHROMIUM || folders.flatMap(folder => NAMES.map(name => join(folder, name))).find(runs);
  if (found) process.env.CHROMIUM = found; // the processes to come need not search again
  return found;
}

/** The tests run in a real browser: this machine's, its packages', or the one that Playwright brings. */
export function installChromium() {
  if (findChromium()) return true;
  console.log('Installing a Chromium for the tests ...');
  const mayInstallPackages = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (mayInstallPackages) {
    const options = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    run('apt-get', ['update', '-q'], options);
    run('apt-get', ['install', '-qy', 'chromium'], options);
    if (findChromium()) return true;
  }
  return run('npx', ['playwright', 'install', ...(mayInstallPackages ? ['--with-deps'] : []), 'chromium']);
}
