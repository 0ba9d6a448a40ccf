import { Network } from '@capacitor/network';
import { isApp } from './platform';

let connectionType = 'none';

/** Keeps the state of the connection at hand; start-up waits for it, since pages ask at once. */
export async function followNetwork() {
  if (!isApp()) return;
  try {
    await Network.addListener('networkStatusChange', status => {
      connectionType = status.connectionType;
    });
    connectionType = (await Network.getStatus()).connectionType;
  } catch {
    connectionType = 'none';
  }
}

/** The network itself, not the mode in which the user works. */
export const hasInternetConnection = () => (isApp() ? connectionType !== 'none' : (navigator.onLine ?? true));
