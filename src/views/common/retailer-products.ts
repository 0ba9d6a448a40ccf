import type { SKU } from '../../models/assembly-item';
import type { CallReportModel } from '../../models/callreport';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';

/** Keeps with the call report what its store's retailer has assembled. */
export function keepProducts(report: CallReportModel, products: object[]) {
  const retailer = report.get('StoreInfo')?.RetailerNo;
  report.set({ SKUs: (products as SKU[]).filter(product => product.RetailerNo === retailer) });
}

/** False when the user has been told of a failure. */
export async function fetchProducts(report: CallReportModel, objectName: string) {
  const compPlanNo = report.get('JobInfo')?.CompanyCompPlanNo || 0;
  const answer = await load(() => callService('GET', 'sku/', { query: { compPlanNo }, cache: false }), {
    objectName,
    whatHappened: 'An error occurred while fetching Product data.',
    model: report,
  });
  if (answer) keepProducts(report, (answer as { Collection: object[] }).Collection);
  return Boolean(answer);
}
