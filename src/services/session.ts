import { connection } from '../lib/connection';
import { application } from './application';

/** Asks for a new login; false when the page that was interrupted never comes back. */
export const renewSession = () =>
  new Promise<boolean>(answer => {
    application.Authenticator.authenticate(
      () => answer(true),
      () => answer(false),
    );
  });

/** For file transfers; only the firm's own service learns the session, as it is now. */
export const sessionHeader = (address: string): Record<string, string> =>
  address.startsWith(connection.baseUrl) ? { PXAuth: application.AppModel.get('SessionID') } : {};
