import { type LaunchedDialog, LaunchPage } from '../../views/shell/launch';
import type { AppRouter } from '../app-router';

/** Shows nothing but a popup that a link from outside has asked for. */
export const launchPage = (shell: AppRouter, dialog?: LaunchedDialog) => shell.changePage(new LaunchPage(dialog));

/** A link without the key that it needs shows an empty page. */
export const handleInvalidDeepLink = (shell: AppRouter) => launchPage(shell);

export async function showInvalidLocation(shell: AppRouter) {
  const { InvalidLocationPage } = await import('../../views/shell/invalid-location');
  shell.changePage(new InvalidLocationPage());
}
