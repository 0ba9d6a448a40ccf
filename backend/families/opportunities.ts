import { assignments, schedule } from '../data/assignments.ts';
import { type Offer, offers } from '../data/offers.ts';
import { chosenEmployee, requireAuthority, requirePermission } from '../data/permissions.ts';
import { at, localTime, type Span, spanOf } from '../local-time.ts';
import { Refusal } from '../refusal.ts';
import { type SaveRequest, saved } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { overdueOf, unscheduledOf } from '../views/calendar.ts';
import { offerRecord, openOffers } from '../views/offer.ts';

interface Answer extends SaveRequest {
  Response: 'A' | 'D';
  Assignment?: Span;
}

const employeeOf = ({ user, query }: Call) => chosenEmployee(user, query('employeeno'));

const isGone = (call: Call, { Response, assignmentNo }: Offer) =>
  Response !== '' || !assignments(call.world).has(assignmentNo);

function accept({ world, body }: Call<Answer>, offer: Offer) {
  const assignment = assignments(world).need(offer.assignmentNo);
  if (body.Assignment?.BeginDate) schedule(assignment, spanOf(body.Assignment));
  assignment.EmployeeNo = offer.EmployeeNo;
  assignment.Status = assignment.BeginDate ? 'Scheduled' : 'Projected';
  assignment.isOffered = false;
}

/** Work that was planned for the employee has nobody again. */
function decline({ world }: Call<Answer>, offer: Offer) {
  const assignment = assignments(world).need(offer.assignmentNo);
  if (!assignment.isOffered) return;
  assignment.isOffered = false;
  assignment.EmployeeNo = null;
  assignment.Status = 'Projected';
}

function answerOffer(call: Call<Answer>) {
  const offer = offers(call.world).need(call.number('offer'));
  requireAuthority(call.user, offer.EmployeeNo);
  if (isGone(call, offer)) return saved({ NoLongerAvailable: true });
  if (call.body.Response === 'A') accept(call, offer);
  else decline(call, offer);
  offer.Response = call.body.Response;
  return saved({ NoLongerAvailable: false });
}

export default function opportunities(service: Service) {
  service.get('opportunity/', call => {
    requirePermission(call.user, 'SL_View_Opportunities');
    return collection(openOffers(call, employeeOf(call)).map(offer => offerRecord(call, offer)));
  });

  service.get('opportunity/count/', call => ({ OpportunitiesCount: openOffers(call, employeeOf(call)).length }));

  service.get('opportunity/:offer', call => offerRecord(call, offers(call.world).need(call.number('offer'))));
  service.put('opportunity/:offer', answerOffer);

  /** The offer behind an assignment that is planned already. */
  service.get('opportunity/:assignment/:employee', call => {
    const [offer] = offers(call.world).where(
      ({ assignmentNo, EmployeeNo }) =>
        assignmentNo === call.number('assignment') && EmployeeNo === call.number('employee'),
    );
    if (!offer) throw new Refusal(404, 'This work is not offered.');
    return { NoLongerAvailable: isGone(call, offer), Opportunity: offerRecord(call, offer) };
  });

  service.post<{ begindatetime: string; opportunityno: string }>('opportunitydata/', call => {
    const offer = offers(call.world).need(Number(call.body.opportunityno));
    const day = localTime(call.body.begindatetime) || call.now;
    return {
      Opportunity: offerRecord(call, offer),
      BeginDateTime: offer.proposedTime && at(day, offer.proposedTime),
    };
  });

  service.get('timecollectionscount/', call => {
    const employeeNo = employeeOf(call);
    return {
      OverdueCount: overdueOf(call, employeeNo).length,
      OpportunitiesCount: openOffers(call, employeeNo).length,
      UnscheduledCount: unscheduledOf(call, employeeNo).length,
    };
  });
}
