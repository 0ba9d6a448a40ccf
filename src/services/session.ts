import { connection } from '../lib/connection';
import { application } from './application';

/** Who is logged in now, to be noted before a long transfer. */
export function currentSession() {
  const { AppModel } = application;
  return { id: AppModel.get('SessionID'), user: AppModel.get('RDUserNo') };
}

/**
 * Asks for a new login; false when the page that was interrupted never comes back. Where somebody has logged in since
 * the session given, nobody is asked, and only the same person goes on.
 */
export async function renewSession(refused = currentSession()) {
  const { id, user } = currentSession();
  if (id !== refused.id) return user === refused.user;
  return new Promise<boolean>(answer => {
    application.Authenticator.authenticate(
      () => answer(true),
      () => answer(false),
    );
  });
}

/** For file transfers; only the firm's own service learns the session, as it is now. */
export const sessionHeader = (address: string): Record<string, string> =>
  address.startsWith(connection.baseUrl) ? { PXAuth: application.AppModel.get('SessionID') } : {};
