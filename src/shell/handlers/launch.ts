import { type LaunchedDialog, LaunchPage } from '../../views/shell/launch';
import type { RouteRun } from '../route-run';
import { fetchCode } from './common';

/** Shows nothing but a popup that a link from outside has asked for. */
export const launchPage = (run: RouteRun, dialog?: LaunchedDialog) => run.show(new LaunchPage(dialog));

/** A link without the key that it needs shows an empty page. */
export const handleInvalidDeepLink = (run: RouteRun) => launchPage(run);

export async function showInvalidLocation(run: RouteRun) {
  const { InvalidLocationPage } = await fetchCode(import('../../views/shell/invalid-location'));
  run.show(new InvalidLocationPage());
}
