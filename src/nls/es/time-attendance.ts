import type { Translation } from '../localized-strings';

export const timeAttendance: Translation = {
  'Strings_Kelterra.Controls.TimeAttendance.Silverlight': {
    AdminTimesControl_hdrDateText: 'Date :',
  },
};
