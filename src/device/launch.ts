import { registerPlugin } from '@capacitor/core';

interface RouteNotice {
  route: string;
}

/** The native part of this application; a phone's project receives it from scripts/phone.mjs. */
export const Launch = registerPlugin<{
  /** Android: the route of the intent that started the application, once. */
  getRoute(): Promise<RouteNotice>;
  addListener(name: 'route', hear: (notice: RouteNotice) => void): Promise<unknown>;
  /** Android: asking for a push token ends the application when it was built without a push service. */
  hasPushService(): Promise<{ value: boolean }>;
  /** iOS */
  suspendApp(): Promise<void>;
}>('Launch');
