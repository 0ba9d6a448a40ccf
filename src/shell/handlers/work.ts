import { calendarHandlers } from './calendar';
import { callReportHandlers } from './callreport';
import { callReportPageHandlers } from './callreport-pages';
import { clientHandlers } from './client';
import { deepLinkHandlers } from './deeplink';
import { employeeHandlers } from './employee';
import { messageHandlers } from './messages';
import { restorePhotoHandlers } from './restore-photo';
import { timeItemHandlers } from './time-items';

/** Everything behind the login, with the records that it needs. */
export const workHandlers = {
  ...calendarHandlers,
  ...callReportHandlers,
  ...callReportPageHandlers,
  ...timeItemHandlers,
  ...employeeHandlers,
  ...messageHandlers,
  ...deepLinkHandlers,
  ...restorePhotoHandlers,
  ...clientHandlers,
};
