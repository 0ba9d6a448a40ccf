import type { Query } from '../../lib/address';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';

/** Tells the log of user actions which route runs, and for what. */
export function reportHandler(name: string, details: Query = {}) {
  const pairs = Object.entries(details).map(([detail, value]) => ` ${detail}=${value ?? ''}`);
  reportAppActionLog(ActionLevel.function, ['Function', 'main', name], pairs.length ? `${pairs.join('')}.` : '');
}
