import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

interface Offer {
  OpportunityNo: number;
  Response: string;
  Assignment: { PK: number; BeginDate: string };
}

test('accepted work moves from the offers into the calendar, once', async () => {
  const mara = await clientOf('mara');
  const offers = async () => (await mara.get<{ Collection: Offer[] }>('opportunity/')).Collection;
  const before = await offers();
  expect(await mara.get('opportunity/count/?EmployeeNo=')).toEqual({ OpportunitiesCount: before.length });

  const offer = before.find(({ Assignment }) => !Assignment.BeginDate) as Offer;
  const Assignment = { ...offer.Assignment, BeginDate: '2024-07-11', BeginTime: '2024-07-04T09:00:00+02:00' };
  const accept = () => mara.put(`opportunity/${offer.OpportunityNo}`, { ...offer, Assignment, Response: 'A' });
  expect(await accept()).toMatchObject({ ValidationMessages: [], NoLongerAvailable: false });
  expect(await accept()).toMatchObject({ NoLongerAvailable: true });
  expect(await offers()).toHaveLength(before.length - 1);
  const day = await mara.get<{ PK: number }[]>('calendar/?StartDate=2024-07-11&EndDate=2024-07-12');
  expect(day.map(({ PK }) => PK)).toContain(offer.Assignment.PK);
});
