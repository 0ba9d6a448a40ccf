import type { Page } from '@playwright/test';
import { box, expect, start, test, visit } from './journey';

const press = (page: Page, name: string) => box(page).getByRole('button', { name, exact: true }).click();

const PAGES = {
  'callreport/5005/8005': [
    ...['survey', 'evidencelist', '0/docs', 'cardmanagement', 'cardmanagement/cardentry'],
    'signature/3',
  ],
  'callreport/5025/8025': ['assemblywork', 'assemblywork/add', 'storemanagersignature', 'keyrecpo'],
};

for (const [visited, below] of Object.entries(PAGES)) {
  test(`running work is left on purpose only, also from the pages below ${visited}`, async ({ page }) => {
    await start(page, visited);
    await page.getByRole('button', { name: 'Start Work', exact: true }).click();
    const work = page.getByRole('button', { name: 'Stop Work', exact: true });
    const leave = async (answer: string) => {
      await visit(page, 'inbox'); // as a notification does
      await expect(box(page)).toContainText('Your current work period');
      await press(page, answer);
      await expect(box(page)).toHaveCount(0);
    };
    for (const each of below) {
      await visit(page, `${visited}/${each}`);
      await expect(work).toHaveCount(0);
      await leave('Cancel');
      await expect(page).toHaveURL(new RegExp(`${each}$`));
      await page.goBack();
      await expect(work).toBeVisible();
    }
    await visit(page, `${visited}/${below[0]}`);
    await expect(work).toHaveCount(0);
    await leave('Discard Changes');
    await expect(page).toHaveURL(/#inbox$/);
    await visit(page, visited);
    await expect(page.getByRole('button', { name: 'Start Work', exact: true })).toBeVisible();
  });
}
