import { expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { AppSessionCollection } from './app-session';

test('the logins of two months are read, a day that the earlier month lacks becomes its last', async () => {
  let sent = '';
  connection.serviceRoot = '/';
  connection.request = async (_method, address, _body, data) => {
    sent = address + JSON.stringify(data);
    return { Collection: [] };
  };
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 3, 30, 9, 0, 0));
  await new AppSessionCollection().fetchWithDateRange({ data: { EmployeeNo: 42 } });
  expect(sent).toMatch(
    /^\/appsession\/\?FromDate=2024-02-29T09:00:00(-|%2B)\d\d:\d\d&ToDate=2024-04-30T09:00:00(-|%2B)\d\d:\d\d\{"EmployeeNo":42\}$/,
  );
});
