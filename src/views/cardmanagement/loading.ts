import { fetchCallReport } from '../common/fetch-call-report';

export interface CardPageOptions {
  crid: string;
  sjaid: string;
}

/** The call report of an assignment's cards; nothing when the user has been told of a failure. */
export const fetchReportOfCards = (options: CardPageOptions, page: string) =>
  fetchCallReport(options, {
    objectName: `${page} (getLoadData)`,
    data: `SJA: ${options.sjaid}, StoreJobNo: ${options.crid}`,
    whatHappened: 'An error occurred while fetching the Call Report.',
  });
