import { languageTag } from '../device/lifecycle';
import { startUp } from './start-up';

/** A desktop or mobile browser: no recovery, no push messages, no offline work. */
export async function startInBrowser() {
  await startUp({ languageTag: await languageTag(), restoresWork: false });
}
