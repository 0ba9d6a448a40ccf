import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

const OLDEST_NODE = [20, 19];
const MANIFEST = 'package-lock.json';
const INSTALLED = 'node_modules/.package-lock.json';

/** Runs a command with its output on the screen; true when it went well. */
export const run = (command, args, options = {}) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32', ...options }).status === 0;

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major > OLDEST_NODE[0] || (major === OLDEST_NODE[0] && minor >= OLDEST_NODE[1])) return;
  console.error(`Node.js ${OLDEST_NODE.join('.')} or newer is needed; this is ${process.versions.node}.`);
  process.exit(1);
}

/** Installs the packages when some are missing or no longer the right ones. */
export function install() {
  checkNode();
  const isCurrent = existsSync(INSTALLED) && statSync(INSTALLED).mtimeMs >= statSync(MANIFEST).mtimeMs;
  if (isCurrent) return;
  console.log('Installing the packages ...');
  if (!run('npm', ['ci'])) process.exit(1);
}
