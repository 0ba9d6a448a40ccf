import { render } from 'lit-html';
import { beforeAll, expect, test } from 'vitest';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { type CardOptions, summaryCard } from './tcc';

beforeAll(() => loadLocalizedStrings('en-US'));

const dates = { DisplayDate: '12/24/2026', DisplayTime: '', DisplayDuration: '1:30', DisplayPay: '$20' };
const assignment = {
  ...dates,
  Type: 'Assignment',
  BitmapName: 'IconCallReportOverdueSkipDeniedHourglass',
  StoreLongName: 'Northgate Home',
  Address: { FullAddressSingleLine: '2400 Aurora Ave' },
  DistanceText: '3 mi',
  JobInfo: { ID: '40211', Description: 'Grill assembly', JobStatusReason: 'On hold' },
  EmployeeInfo: { NameLFM: 'Chef, Ruth', PK: 0 },
  DisplayTime: '10:30 AM',
  DisplayPayrollDate: '12/31/2026',
  DisplayTCCAttributes: 'Aisle: <b>7</b><script>x</script>',
  IsHourglass: true,
  EvidenceAllowedText: 'Evidence required',
};
const travel = {
  ...dates,
  Type: 'Travel',
  DisplayActivity: 'Travel',
  FromAddress: { OwnerContactName: 'Home' },
  ToAddress: { OwnerContactName: 'Store' },
};

function linesOf(data: object, options?: CardOptions) {
  const card = document.createElement('div');
  render(summaryCard({ getTemplateData: () => data }, options), card);
  return [...card.querySelectorAll('.line')].map(({ textContent }) => textContent?.replace(/\s+/g, ' ').trim());
}

const work = [
  '40211 Grill assembly',
  '12/24/2026 | 10:30 AM | 1:30 | $20 | 12/31/2026',
  'Aisle: 7',
  'On hold',
  'Evidence required',
];

test.each<[string, object, CardOptions, string[]]>([
  ['an assignment', assignment, {}, ['Northgate Home', '2400 Aurora Ave 3 mi', ...work]],
  ['one without store or employee', assignment, { HideStoreInfo: true }, work],
  [
    'one of an employee',
    { ...assignment, EmployeeInfo: { NameLFM: 'Chef, Ruth', PK: 17 } },
    { HideStoreInfo: true },
    ['Chef, Ruth', ...work],
  ],
  [
    'a travel whose miles are open',
    travel,
    {},
    ['Travel', '12/24/2026 | 1:30 | $20', 'Calculations Pending', 'Starting Location: Home', 'Ending Location: Store'],
  ],
  [
    'a time off, its description as plain text',
    { ...dates, Type: 'TimeOff', Activity: 'Time Off', Description: '<b>Rest</b>' },
    {},
    ['Time Off', '<b>Rest</b>', '12/24/2026 | 1:30'],
  ],
  ['nothing of another kind', { Type: 'Lunch' }, {}, []],
])('the card shows %s', (_case, data, options, lines) => expect(linesOf(data, options)).toEqual(lines));

test("a card's picture is a button with a name in the user's language", async () => {
  await loadLocalizedStrings('fr');
  const card = document.createElement('div');
  render(summaryCard({ getTemplateData: () => assignment }, { onIcon: () => undefined }), card);
  await loadLocalizedStrings('en-US');
  expect(card.querySelector('button')?.ariaLabel).toBe("Rapport d'intervention");
});
