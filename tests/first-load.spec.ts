import { gzipSync } from 'node:zlib';
import { expect, test } from './journey';

const MOST_SCRIPT_KB = 150;
const MOST_SCRIPT_MS = 300;

test('the first page is there with little script, and soon', async ({ page }) => {
  const scripts: Promise<Buffer>[] = [];
  page.on('response', response => {
    if (response.url().endsWith('.js')) scripts.push(response.body());
  });
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  await page.goto('/');
  await expect(page.locator('.login button.main')).toBeVisible();
  const { metrics } = await session.send('Performance.getMetrics');
  const seconds = metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN;
  expect(seconds * 1000).toBeLessThan(MOST_SCRIPT_MS);

  await page.waitForLoadState('networkidle');
  const bytes = (await Promise.all(scripts)).reduce((sum, script) => sum + gzipSync(script).length, 0);
  expect(bytes / 1000).toBeLessThan(MOST_SCRIPT_KB);
});
