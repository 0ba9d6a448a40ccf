import type { CardManagementPage } from './cardmanagement';

/** Has a changed receipt kept for a restart. It is no edit of the work itself, whose times may still be open. */
export function updateModel({ model, sja, cardTransactions }: CardManagementPage) {
  sja.set({ cardTransactions }, { received: true, silent: true });
  sja.triggerBaseChange();
  model.trigger('statechange');
}
