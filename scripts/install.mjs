import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

/** The oldest release of each version that builds the client; any later version does too. */
const OLDEST_NODE = { 20: 19, 22: 12 };
const MANIFEST = 'package-lock.json';
const INSTALLED = 'node_modules/.package-lock.json';

/** Runs a command with its output on the screen; true when it went well. */
export const run = (command, args, options = {}) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32', ...options }).status === 0;

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major > 22 || minor >= OLDEST_NODE[major]) return;
  console.error(`Node.js 20.19, 22.12 or newer is needed; this is ${process.versions.node}.`);
  process.exit(1);
}

/** Installs the packages when some are missing or no longer the right ones. */
export function install() {
  checkNode();
  const isCurrent = existsSync(INSTALLED) && statSync(INSTALLED).mtimeMs >= statSync(MANIFEST).mtimeMs;
  if (isCurrent) return;
  console.log('Installing the packages ...');
  if (run('npm', ['ci'])) return;
  console.error(
    '\nThe packages could not be installed. It needs a connection to the package registry; please try again.',
  );
  process.exit(1);
}
