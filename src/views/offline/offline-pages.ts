/**
 * Has the pages of a store visit at hand before the connection goes. The installed application carries them along; a
 * browser that plays the phone would look for them in vain.
 */
export const loadOfflinePages = () =>
  Promise.allSettled([
    import('../assembly/addassemblywork'),
    import('../assembly/assemblywork'),
    import('../assembly/keyrecpo'),
    import('../assembly/serialnumber'),
    import('../calendar/calendar-page'),
    import('../callreport/admin'),
    import('../callreport/callreport'),
    import('../callreport/evidence-list'),
    import('../callreport/signature'),
    import('../cardmanagement/cardentry'),
    import('../cardmanagement/cardmanagement'),
    import('../shell/documents'),
    import('../shell/settings'),
    import('../survey/survey'),
    import('./sync-error'),
  ]);
