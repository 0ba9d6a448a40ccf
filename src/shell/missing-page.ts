import { hasInternetConnection } from '../device/network';
import { application, type Shell } from '../services/application';
import { pages } from '../services/screen';
import { displayServerError } from '../services/server-errors';

/**
 * How the browsers tell of a module that they could not fetch, and the build of its styles. Many a server answers with
 * its first page for one that a newer version has replaced, which Safari tells in words of its own.
 */
const MISSING = /dynamically imported module|importing a module script|JavaScript MIME type|preload CSS/i;

export const isMissingPage = (error: unknown) => error instanceof Error && MISSING.test(error.message);

const tell = () => displayServerError({ errorResponse: { status: 0, statusText: 'error' } });

/**
 * Tells that a page could not be fetched. The browser does not ask for it again, so the client starts anew where that
 * is possible and costs no edits; else the user stays on the page before.
 */
export async function tellMissingPage(shell: Shell) {
  const fragment = location.hash;
  if (!(await tell()) || location.hash !== fragment) return;
  if (hasInternetConnection() && !shell.openWork?.isUnsaved()) location.reload();
  else shell.back();
}

/** The same for a popup, or whatever else a page fetches at a tap; a page that guards its edits stays as it is. */
export function listenForMissingParts() {
  addEventListener('unhandledrejection', async event => {
    if (!isMissingPage(event.reason)) return;
    event.preventDefault();
    if (!(await tell())) return;
    const mayHoldEdits = pages.authenticateView ?? application.VUVeruda.openWork ?? pages.currentPageView?.onNavigate;
    if (hasInternetConnection() && !mayHoldEdits) location.reload();
  });
}
