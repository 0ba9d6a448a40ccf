import { Capacitor } from '@capacitor/core';

/**
 * Has whatever works offline at hand before the connection goes. The installed application carries it along; a browser
 * that plays the phone would look for it in vain.
 */
export async function loadOfflinePages() {
  if (Capacitor.isNativePlatform()) return;
  await Promise.allSettled([
    import('../device/image-utils'),
    import('../device/receipt'),
    import('../offline/offline-offer'),
    import('../offline/punch-poll'),
    import('../shell/handlers/work'),
    import('../views/assembly/addassemblywork'),
    import('../views/assembly/assemblywork'),
    import('../views/assembly/keyrecpo'),
    import('../views/assembly/serialnumber'),
    import('../views/assembly/storemanagersignature'),
    import('../views/calendar/calendar-page'),
    import('../views/calendar/more-info'),
    import('../views/callreport/admin'),
    import('../views/callreport/callreport'),
    import('../views/callreport/evidence-list'),
    import('../views/callreport/signature'),
    import('../views/cardmanagement/cardentry'),
    import('../views/cardmanagement/cardmanagement'),
    import('../views/employee/employeeprofile'),
    import('../views/offline/offline'),
    import('../views/offline/sync-error'),
    import('../views/shell/documents'),
    import('../views/shell/inaccessible'),
    import('../views/shell/settings'),
    import('../views/survey/survey'),
  ]);
}
