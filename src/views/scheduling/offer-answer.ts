import { DataRecord } from '../../lib/record';
import type { Opportunity, OpportunityModel } from '../../models/opportunity';
import { isRefused, type SaveReply } from '../../models/save-reply';
import type { AskOptions } from '../../services/ask';
import { sendChange } from '../common/send-change';

interface OfferReply extends SaveReply {
  /** It was answered before. */
  NoLongerAvailable?: boolean;
}

/**
 * Sends what the employee says to an offer, again if its warnings are accepted; nothing comes unless it has arrived.
 * The record stays an open offer: after a failure, or a restart, it would else pass for an answered one.
 */
export async function answerOffer(offer: OpportunityModel, answer: Partial<Opportunity>, options: AskOptions) {
  const { TeamNo, ParentTimeNo } = offer.getAssignment().attributes;
  const record = new DataRecord({ TeamNo, ParentTimeNo, Justifications: offer.get('Justifications') ?? [] });
  let reply: OfferReply | undefined;
  const isDone = await sendChange({
    ...options,
    isAcceptanceKept: true,
    data: `Opportunity: ${offer.id}`,
    record,
    async send(IgnoreWarnings) {
      const Justifications = record.get('Justifications');
      reply = (await offer.clone().save({ ...answer, Justifications, IgnoreWarnings })) as OfferReply;
      if (reply.NoLongerAvailable && isRefused(reply)) return {}; // that is an answer, no failure
      const hasErrors = reply.ValidationMessages?.some(({ IsError }) => IsError);
      const isLeftOpen = answer.Response === 'A' && (!IgnoreWarnings || hasErrors); // findings matter to who accepts
      return reply.SaveSucceeded && !isLeftOpen ? {} : reply;
    },
  });
  return isDone ? reply : undefined;
}
