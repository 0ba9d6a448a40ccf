import dayjs from 'dayjs';
import type { SJAModel } from './assignment';

/** A Ramp card is of no use for expenses up to this amount. */
const LEAST_INCIDENTAL_EXPENSE = 0.01;

const transactionsOf = (sja: SJAModel) => sja.get('CardTransactions')?.models ?? [];

const allowsPurchaseCards = (sja: SJAModel) =>
  Boolean(sja.get('JobAllowsCardManagement') && sja.get('BeginDate') && !sja.get('EmployeeHasActiveRampAccount'));

/** Whether the assignment shows its purchase cards; past purchases need their receipts whatever the job allows now. */
export const cardManagementAllowed = (sja: SJAModel) => transactionsOf(sja).length > 0 || allowsPurchaseCards(sja);

/** Whether cards may still be entered and activated. */
export const cardActivationAllowed = (sja: SJAModel, now: Date) =>
  allowsPurchaseCards(sja) &&
  sja.get('Status') !== 'Completed' &&
  !transactionsOf(sja).some(transaction => dayjs(transaction.get('PurchaseDateTime') ?? null).isBefore(now, 'day'));

export const rampCardActivationAllowed = (sja: SJAModel) =>
  Boolean(sja.get('JobAllowsCardManagement') && sja.get('EmployeeHasActiveRampAccount')) &&
  (sja.get('JobInfo')?.get('IncidentalExpensePerStoreJob') ?? 0) > LEAST_INCIDENTAL_EXPENSE &&
  transactionsOf(sja).length === 0;
