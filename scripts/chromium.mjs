import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run } from './install.mjs';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome'];

/** The Chromium of the setting CHROMIUM or of this machine; none means that Playwright's own serves. */
export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const installed = folders.flatMap(folder => NAMES.map(name => join(folder, name))).find(existsSync);
  return process.env.CHROMIUM ?? installed;
}

const isRootOnDebian = () => process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');

/** The tests run in a real browser: this machine's, its packages', or the one that Playwright brings. */
export function installChromium() {
  if (findChromium()) return true;
  console.log('Installing a Chromium for the tests ...');
  if (isRootOnDebian() && run('apt-get', ['update', '-q']) && run('apt-get', ['install', '-qy', 'chromium']))
    return true;
  return run('npx', ['playwright', 'install', 'chromium']);
}
