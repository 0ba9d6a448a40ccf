import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { OpportunityModel } from '../../models/opportunity';
import { popups } from '../../services/screen';
import { MoreInfoView } from './more-info';
import { press, setUp } from './testing';

vi.mock('../../services/web-service', { spy: true });

const attribute = (DataAttributeNo: number, ValueString: string, others = {}) => ({
  PK: -DataAttributeNo,
  Entity: 'StoreJob',
  DataAttributeNo,
  SequenceNo: DataAttributeNo,
  Attribute: `Value ${DataAttributeNo}`,
  ValueString,
  ...{ AllowView: true, AllowEdit: false },
  ...others,
});

const work = (others = {}) =>
  new SJAModel({
    PK: 8,
    Type: 'Assignment',
    StoreLongName: 'Corner Shop',
    StoreInfo: { StoreContactInfoCollection: { StoreContactInfo: [{ PersonNameLFMNT: 'Okafor, Ines' }] } },
    DistrictInfo: { Team: 'North', TeamManager: 'Ruth' },
    StoreJobAttributes: [
      attribute(1, '<b>See</b> <a href="https://example.com/" onclick="steal()">plan</a>'),
      attribute(2, ' '),
      attribute(3, '', { AllowEdit: true }),
      attribute(4, 'hidden', { AllowView: false }),
    ],
    ...others,
  });

function open(model: SJAModel | OpportunityModel) {
  const page = new MoreInfoView({ model });
  page.render();
  document.body.replaceChildren(page.el);
  return page;
}

const facts = (page: MoreInfoView) =>
  Object.fromEntries(
    [...page.el.querySelectorAll('dt')].map(name => [name.textContent, name.nextElementSibling?.textContent?.trim()]),
  );

beforeAll(setUp);
beforeEach(() => AppModel.set('OnlineState', true));

test('values are shown as typed, but for their links; empty ones only where they can be filled in', () => {
  const page = open(work());
  const { 'Value 1:': first, ...others } = facts(page);
  expect(first).toBe('<b>See</b> plan');
  expect(page.el.querySelector('dd a[href="https://example.com/"]')?.getAttribute('onclick')).toBeNull();
  expect(Object.keys(others).filter(name => name.startsWith('Value'))).toEqual(['Value 3:']);
  expect(others).toMatchObject({ 'Team:': 'North; Ruth', 'Region:': '', 'Store Contact:': 'Okafor, Ines' });
  expect(page.el.querySelectorAll('dd button')).toHaveLength(1);
  AppModel.set('OnlineState', false);
  page.render();
  expect(page.el.querySelectorAll('dd button')).toHaveLength(0);
});

test('an edited value shows at once, and can be edited again under its new key', async () => {
  const save = vi.spyOn(connection, 'request').mockResolvedValue({ ValidationMessages: [], PK: 77 });
  const page = open(work());
  for (const value of ['left', 'right']) {
    page.el.querySelector<HTMLElement>('dd button')?.click();
    const field = await vi.waitUntil(() => popups.open?.el.querySelector('input, textarea') as HTMLInputElement);
    field.value = value;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    field.dispatchEvent(new Event('change', { bubbles: true }));
    await press('OK');
    await vi.waitFor(() => expect(facts(page)['Value 3:']).toBe(value));
  }
  expect(save.mock.calls.map(([, address]) => address)).toEqual(['storejobattribute/-3', 'storejobattribute/77']);
});

test.each([
  [null, undefined],
  ['', ''],
  [0.5, '0.5'],
])('a reimbursement of %j shows as %j, also for offered work', (ReimbursementRate, shown) => {
  const Assignment = work({ ReimbursementRate }).toJSON();
  const page = open(new OpportunityModel({ OpportunityNo: 4, Type: 'Opportunity', Assignment, DisplayPay: '$9' }));
  expect(facts(page)).toMatchObject({ 'Assignment ID:': '8', 'Store Job:': '$9' });
  expect(facts(page)['Expense Reimbursement:']).toBe(shown);
});
