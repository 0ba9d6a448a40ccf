import { application } from '../../services/application';

/** The open call report as offline work should find it: without what only the page below it holds. */
export function reportForOffline() {
  const report = application.VUVeruda.currentCallReport?.clone();
  report?.unset('EvidenceItems');
  report?.unset('Signature');
  return report;
}
