import { bench } from 'vitest';
import { connection } from '../../src/lib/connection';
import { TimeCollection } from '../../src/models/time-collection';
import { loadLocalizedStrings } from '../../src/nls/localized-strings';
import { ContextMenuTimeList } from '../../src/views/calendar/time-list';

const day = '2026-12-24T00:00:00';
const assignment = (PK: number) => ({
  PK,
  Type: 'Assignment',
  Status: 'Scheduled',
  StoreJobNo: PK,
  BeginDate: day,
  BeginTime: '2026-12-24T09:00:00',
  EndTime: '2026-12-24T10:30:00',
  BitmapName: 'IconCallReportOverdue',
  StoreLongName: `Northgate Home #${PK}`,
  Address: { FullAddressSingleLine: '2400 Aurora Ave N, Seattle, WA 98109' },
  DistanceText: '3 mi',
  DisplayPay: '$29.25',
  JobInfo: { PK: 5, ID: 'J-304', Description: 'Build the end-of-aisle display', EvidenceAllowed: true },
  EmployeeInfo: { PK: 42, NameLFM: 'Doe, Jane' },
  StoreJobAttributes: [{ PK, Attribute: 'Aisle', ValueString: '7', DisplayOnTCC: true }],
});

connection.isOnline = () => true;
await loadLocalizedStrings('en');
const list = new ContextMenuTimeList();
list.setCollection(new TimeCollection(Array.from({ length: 300 }, (_, index) => assignment(index + 1)) as never));
document.body.append(list.el);

/** Has to stay below 50 ms; the built application is faster than this one for development. */
bench('300 cards are drawn', () => void list.render(), { iterations: 100, warmupIterations: 20 });
