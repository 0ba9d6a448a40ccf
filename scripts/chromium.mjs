import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The Chromium of the setting CHROMIUM or of this machine; none means that Playwright's own serves. */
export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const names = ['chromium', 'chromium-browser', 'google-chrome'];
  const installed = folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync);
  return process.env.CHROMIUM ?? installed;
}
