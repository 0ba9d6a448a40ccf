import type { FailedResponse } from '../../lib/http';
import type { Popup } from '../../lib/popups';
import { displayServerError, hasOwnPage, type ServerErrorOptions } from '../../services/server-errors';

/** For popups that offer something without their data too: they open all the same, and then tell the failure. */
export const openWithout = (popup: Popup, request: () => Promise<boolean>, failure: ServerErrorOptions) => async () => {
  try {
    return await request();
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401 || hasOwnPage(errorResponse)) throw error;
    const told = { ...failure, errorResponse, parentPopup: popup };
    popup.once('activate', () => void displayServerError(told));
    return true;
  }
};
