/**
 * Sends a new record. An attempt may have been stored though its answer was lost: the next one then changes that record,
 * which `find` knows by what was sent.
 */
export function sendingNew<Sent, Stored>(find: (sent: Sent) => Promise<Stored | undefined>) {
  let unanswered: Sent | undefined;
  let stored: Stored | undefined;
  return async (sent: Sent, send: (stored?: Stored) => Promise<unknown>) => {
    if (unanswered) stored ??= await find(unanswered);
    unanswered = sent;
    const reply = await send(stored);
    unanswered = undefined;
    return reply;
  };
}
