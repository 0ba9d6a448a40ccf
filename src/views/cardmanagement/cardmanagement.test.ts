import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { actAsPhone } from '../../device/testing';
import { EventDispatcher } from '../../services/event-dispatcher';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { answer, prepare, reset } from '../callreport/testing';
import { open, receiptOf } from './testing';

vi.mock('../../services/web-service', { spy: true });

const CARD = { ProductCardDigits: '5600174123456789', ProductCardDisplayDigits: 'XXXX XXXX XXXX 6789' };
const TODAY = { CardTransactions: [] };

beforeAll(prepare);
beforeEach(() => {
  reset();
  vi.mocked(callService).mockResolvedValue({ CardTransactions: [] });
});
afterEach(() => actAsPhone(false));

const press = (page: ReturnType<typeof open>, name: string) =>
  page.el.querySelector<HTMLElement>(`#${name}, [aria-label="${name}"]`)?.click();

test('a card ends for its other purpose only with the consent of the user', async () => {
  const SupplyCard = { SupplyCardDigits: CARD.ProductCardDigits, SupplyCardStatus: 'Success' };
  const page = open({ ...TODAY, CardActivation: { ...CARD, ...SupplyCard } });
  await vi.waitFor(() => expect(callService).toHaveBeenCalledOnce());
  press(page, 'btnActivateCard');
  await answer('Activating your Product Card will deactivate your Supply Card', 'Cancel');
  await vi.waitFor(() => expect(popups.open).toBeUndefined());
  expect(page.cardModel.get('SupplyCardStatus')).toBe('Success');

  vi.mocked(callService).mockResolvedValue({ Status: 'Failed', StatusReason: 'Unknown <card>', CardTransactions: [] });
  press(page, 'btnActivateCard');
  await answer('Activate Card?', 'OK');
  await answer("Your Product Card failed to activate: 'Unknown <card>'.", 'OK');
  expect(page.cardModel.get('SupplyCardStatus')).toBe('Deactivated');
  await vi.waitFor(() => expect(popups.open).toBeUndefined());
  await page.cardModel.refreshCurrentCard(); // still failed, which is no news
  expect(popups.open).toBeUndefined();
  expect(page.el.textContent).not.toContain('4123456789');
});

test('a purchase of an earlier day closes the card, and completed work keeps its stored receipts', () => {
  const page = open({ Status: 'Completed', CardActivation: CARD });
  expect(page.el.querySelector('.purchase-card, #btnChangeCardID')).toBeNull();
  expect(page.el.querySelector('main')?.textContent?.replace(/\s+/g, ' ')).toContain('Transaction Summary (1 of 3)');
  const cameras = [...page.el.querySelectorAll('[aria-label^=Camera]')].map(each => each.getAttribute('aria-label'));
  expect(cameras).toEqual(['Camera, T-1', 'Camera, T-2']);
  expect(page.el.querySelector('[aria-label^=Delete]')).toBeNull();
});

test('the way back only closes an open photo, which keeps no refused request from its page', async () => {
  vi.mocked(callService).mockResolvedValue({ CardTransactions: [{ PK: 3 }] });
  const page = open();
  for (const [fragment, mayLeave] of [['callreport/12/7', false] as const, ['unauthorized', true] as const]) {
    page.el.querySelector<HTMLElement>('.thumbnail')?.click();
    await vi.waitFor(() => expect(popups.open).toBeDefined());
    expect([page.onNavigate(fragment), popups.open]).toEqual([mayLeave, undefined]);
    await vi.waitFor(() => expect(page.dialog).toBeUndefined());
  }
  expect(page.onNavigate('callreport/12/7')).toBe(true);
});

test('a new photo replaces a stored one until it is deleted again, and is no edit of the work', async () => {
  vi.mocked(callService).mockResolvedValue({ CardTransactions: [{ PK: 3 }] });
  actAsPhone();
  const page = open();
  await vi.waitFor(() => expect(page.cardTransactions.length).toBe(1));
  EventDispatcher.trigger('photo_captured', 'file:///a.jpg', 'btn99', {});
  EventDispatcher.trigger('photo_captured', 'file:///b.jpg', 'btn3', {});
  expect(receiptOf(page, 3)).toEqual([null, 30, 'file:///b.jpg']);
  expect(page.sja.get('IsDirty')).toBeFalsy();
  vi.mocked(callService).mockClear();
  press(page, 'Delete, T-3');
  await answer('Transaction T-3 for $5.00', 'OK');
  await vi.waitFor(() => expect(receiptOf(page, 3)).toEqual([null, 30, null]));
  expect(callService).not.toHaveBeenCalled();
});
