import { createRequire } from 'node:module';
import type { AxeResults } from 'axe-core';
import { expect, logIn, test } from './journey';

const AXE = createRequire(import.meta.url).resolve('axe-core/axe.min.js');

/** Each user's pages, and after ">" what is tapped there; all that opens is looked at. */
const WAYS = {
  mara: [
    '?device=phone#offline',
    '#calendar > Menu',
    '#calendar > Sort and Filter',
    '#calendar > Northgate Grocers > Skip Request',
    '#calendar > Schedule > Month',
    '#callreport/5001/8001 > OK > Opt In',
    '#callreport/5001/8001/surveyrequiredquestions > Close > / 13',
    '#callreport/5001/8001/survey > Date',
    '#callreport/5001/8001/survey > Middle shelf',
    '#callreport/5001/8001/survey > Shelf before',
    '#callreport/5001/8001/survey > / 13 > Documents',
    '#callreport/5001/8001/0/docs',
    '#callreport/5002/8002 > Start Work > Begin Meal Break',
    '#callreport/5002/8002/signature/2002',
    '#callreport/5004/8004/cardmanagement > T-6610',
    '#callreport/5004/8004/cardmanagement/cardentry > Confirm',
    '#callreport/5006/8006/evidencelist > Add',
    '#callreport/5007/8007 > Work Times > Begin Time',
    '#callreport/5008/8008 > Yes > Details',
    '#callreport/5025/8025 > Assembly Store Requests',
    '#callreport/5025/8025/assemblywork > S/N > Camera',
    '#callreport/5025/8025/assemblywork/add > Add',
    '#callreport/5027/8027/keyrecpo > Camera',
    '#callreport/5027/8027/storemanagersignature > S/N',
    '#opportunity/4001 > Decline > OK',
    '#opportunity/4001/moreinfo',
    '#moreinfo/8001 > Edit Jacket size',
    '#admintime/8001 > Date > OK > Begin Time',
    '#stats',
    '#inbox',
    '#inbox/3001',
    '#timesheetsummary',
    '#logininfo > Demo phone',
    '#travel > Select an Address',
    '#addresssearch/from/0 > Filter',
    '#timeoff/0/',
    '#settings > Change Password',
    '#settings > In-App Alerts',
    '#gettheapp',
    '#emailschedule',
    '#outdated',
    '#unauthorized',
    '#syncerr',
    '#acknowledge/1',
    '#callreport/5001/8001 > OK > Start Work > Stop Work',
  ],
  ruth: [
    '#calendar > Ashdown, Ruth',
    '#calendar > Add',
    '#calendar?employeeno=42 > Overdue > Northgate > Reassign',
    '#calendar?employeeno=42 > Employee Profile > Employee Availability > Edit',
    '#employeeprofile?employeeno=42 > Manage Notes > Add',
    '#employeeprofile?employeeno=42 > Manage Skills > Add > Documentation > Add',
    '#storecalendar > Quayside',
    '#reschedule?assignmentid=8014 > Date: > Thursday',
    '#deeplink?task=reassign&assignmentid=8014',
    '#addassignment/ > Select Job',
    '#addassignment/ > Select Stores',
    '#addassignment/ > Paste TDLinxIDs',
    '#auditassignmentselection/8022',
  ],
};

for (const [user, ways] of Object.entries(WAYS)) {
  test(`${user} can use every page and popup by touch and with a screen reader`, async ({ page }) => {
    test.setTimeout(300_000);
    const seen = new Set<string>();
    const findings: string[] = [];
    const look = async (place: string) => {
      await expect(page.locator('.loading-prompt')).toHaveCount(0);
      if (seen.has(place)) return;
      seen.add(place);
      await page.addStyleTag({ content: 'dialog, dialog * { background-image: none !important }' }); // no contrast is told over shades
      const { violations } = (await page.evaluate(
        'axe.run({ resultTypes: ["violations"], rules: { "target-size": { enabled: true } } })',
      )) as AxeResults;
      const tell = ({ id, nodes }: AxeResults['violations'][number]) =>
        `${place}: ${id} ${nodes.map(({ html }) => html)}`;
      findings.push(...violations.map(tell));
    };

    await page.emulateMedia({ reducedMotion: 'reduce' }); // what fades in has too little contrast
    await page.addInitScript({ path: AXE });
    await page.goto('/');
    await page.locator('.login').waitFor();
    await look('login');
    await logIn(page, user);
    await expect(page).toHaveURL(/#calendar$/);
    for (const way of ways) {
      const [address, ...taps] = way.split(' > ');
      await page.goto('about:blank');
      await page.goto(`/${address}`);
      await page.locator('.page:visible main').first().waitFor();
      await look(address);
      for (const [index, name] of taps.entries()) {
        const shown = page.locator('dialog[open], .page:visible').last();
        const roles = (['button', 'link', 'tab'] as const).map(role => shown.getByRole(role, { name }));
        await roles[0].or(roles[1]).or(roles[2]).first().click();
        await look([address, ...taps.slice(0, index + 1)].join(' > '));
      }
    }
    expect(findings).toEqual([]);
  });
}
