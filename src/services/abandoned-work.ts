import { connection } from '../lib/connection';
import { displayServerError, type ErrorResponse, type ServerErrorOptions } from './server-errors';
import { callAddress, callService } from './web-service';

/** Nobody waits for the answer, and the page's own requests ask for a login. */
async function inBackground(request: () => Promise<unknown>, failure: ServerErrorOptions) {
  if (!connection.isOnline()) return;
  try {
    await request();
  } catch (error) {
    const errorResponse = error as ErrorResponse;
    if (errorResponse.status !== 401) await displayServerError({ errorResponse, ...failure });
  }
}

/** Asks the server to give up the edit locks that it holds for the user. */
export const releaseLocks = () =>
  inBackground(
    () => callAddress('POST', `${connection.baseUrl}svc/wendlecore.svc/locks/release/`, { answer: 'text' }),
    {
      objectName: 'Release Locks (releaseLocks)',
      whatHappened: 'An error occurred while doing Release Locks.',
    },
  );

/** Ends what the server keeps for a new assignment that the user was planning. */
export const disposeAddAssignmentData = () =>
  inBackground(() => callService('POST', 'disposeAddAssignmentData/', { answer: 'text' }), {
    objectName: 'Assignment Data (disposeAddAssignmentData)',
    whatHappened: 'An error occurred while doing Dispose Assignment Data.',
  });
