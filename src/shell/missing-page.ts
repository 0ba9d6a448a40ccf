import { hasInternetConnection } from '../device/network';
import type { Shell } from '../services/application';
import { displayServerError } from '../services/server-errors';

/** How the browsers tell of a module that they could not fetch, and the build of its styles. */
const MISSING = /dynamically imported module|importing a module script|preload CSS/i;

export const isMissingPage = (error: unknown) => error instanceof Error && MISSING.test(error.message);

/**
 * Tells that a page could not be fetched. The browser does not ask for it again, so the client starts anew where that
 * is possible and costs no edits; else the user stays on the page before.
 */
export async function tellMissingPage(shell: Shell) {
  if (!(await displayServerError({ errorResponse: { status: 0, statusText: 'error' } }))) return;
  const hasEdits = [shell.currentCallReport, shell.currentTravel].some(record => record?.changedAfterFetch);
  if (hasInternetConnection() && !hasEdits) location.reload();
  else shell.back();
}
