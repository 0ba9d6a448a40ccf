const ACTION_FLAGS = [
  'AllowEdit',
  'AllowAcceptDecline',
  'AllowPrint',
  'AllowReschedule',
  'AllowSkipCancel',
  'AllowSkipRequest',
  'AllowSkipApprove',
  'AllowSkipDeny',
  'AllowReset',
  'AllowReassign',
  'AllowAudit',
  'AllowDelete',
  'AllowMoreInfo',
  'AllowTravelWithAssignment',
] as const;

/** What a list allows or forbids, whatever its records say. */
export type ActionConfig = Partial<Record<(typeof ACTION_FLAGS)[number], boolean>>;

export const NO_ACTIONS: ActionConfig = Object.fromEntries(ACTION_FLAGS.map(flag => [flag, false]));
