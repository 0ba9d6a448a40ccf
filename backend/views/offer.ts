import { assignments } from '../data/assignments.ts';
import { type Offer, offers } from '../data/offers.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { assignmentRecord, type Viewer } from './assignment.ts';
import { documentsOf } from './call-report.ts';

export function offerRecord(viewer: Viewer, offer: Offer) {
  const { proposedTime: _time, assignmentNo, ...own } = offer;
  const assignment = assignments(viewer.world).need(assignmentNo);
  const Assignment = { ...assignmentRecord(viewer, assignment), AllowAcceptDecline: true };
  return {
    ...own,
    Type: 'Opportunity',
    Assignment,
    DisplayPay: Assignment.DisplayPay,
    DocumentCount: documentsOf(viewer.world, storeJobs(viewer.world).need(assignment.StoreJobNo)).length,
    Distance: Assignment.Distance,
  };
}

/** Work that is planned for the employee already, until they agree, is shown in the calendar instead. */
export const openOffers = ({ world }: Viewer, employeeNo: number) =>
  offers(world).where(
    ({ EmployeeNo, Response, assignmentNo }) =>
      EmployeeNo === employeeNo && Response === '' && !assignments(world).get(assignmentNo)?.isOffered,
  );
