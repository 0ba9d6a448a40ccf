import { bench, vi } from 'vitest';
import { clock } from '../../src/lib/clock';
import { connection } from '../../src/lib/connection';
import { openRecordStore } from '../../src/lib/record-store';
import { loadLocalizedStrings } from '../../src/nls/localized-strings';
import { application } from '../../src/services/application';
import { callService } from '../../src/services/web-service';
import { CalendarView } from '../../src/views/calendar/calendar';

vi.mock('../../src/services/web-service', { spy: true });

const TYPES = ['Assignment', 'Assignment', 'Travel', 'Time', 'TimeOff'];

/** Spread over six weeks; one in ten is unscheduled work. */
function record(no: number) {
  const isUnscheduled = no % 10 === 0;
  const day = new Date(Date.UTC(2026, 10, 29 + (no % 42))).toISOString().slice(0, 10);
  const at = (time: string) => (isUnscheduled ? '' : `${day}T${time}:00`);
  return {
    PK: no,
    Type: isUnscheduled ? 'Assignment' : TYPES[no % TYPES.length],
    Status: isUnscheduled ? 'Projected' : 'Scheduled',
    BeginDate: at('00:00'),
    EndDate: at('00:00'),
    BeginTime: at('09:00'),
    EndTime: at('11:30'),
    BitmapName: 'IconCallReportScheduled',
    BitmapPriorityLevel: no % 5,
    StoreLongName: `Store ${no}, Main Street, Springfield`,
    JobInfo: { PK: 5, ID: 'J1', Description: 'Shelf work' },
    StoreInfo: { PK: 3, StoreName: 'Store 3' },
    EmployeeInfo: { PK: 42, EmployeeName: 'Doe, Jane' },
  };
}

await loadLocalizedStrings('en');
openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
Object.assign(connection, { isOnline: () => true, serviceRoot: '/', baseUrl: '/' });
Object.assign(application, { Authenticator: {}, VUVeruda: {} });
vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 11, 24, 9));

const view = new CalendarView({ Mobile: true, date: '2026-12-24', view: 'month' });
document.body.append(view.el);

/** From the answer to the drawn month; four times the records may take four times as long, not more. */
for (const count of [1000, 4000]) {
  const times = Array.from({ length: count }, (_, index) => record(index + 1));
  bench(
    `a month of ${count} time records is drawn`,
    async () => {
      vi.mocked(callService).mockResolvedValueOnce(times).mockResolvedValueOnce({ OpportunitiesCount: 3 });
      await view.populate(true);
    },
    { iterations: 50, warmupIterations: 10 },
  );
}
