import { box, expect, start, test } from './journey';

const PHONE = '/?device=phone';
const REPORT = 'callreport/5001/8001';

for (const { answer, lands } of [
  { answer: 'OK', lands: new RegExp(`#${REPORT}$`) },
  { answer: 'Cancel', lands: /#calendar$/ },
]) {
  test(`work that a killed application left behind is offered at the next start: ${answer}`, async ({
    page,
    context,
    service,
  }) => {
    await start(page, REPORT, PHONE);
    await box(page).getByRole('button', { name: 'OK' }).click();
    await page.getByRole('button', { name: 'Start Work' }).click();
    await expect(page.getByRole('button', { name: 'Stop Work' })).toBeVisible();
    const loads = (await service.sent('callreports/')).length;
    await page.close();

    const restarted = await context.newPage();
    await restarted.goto(PHONE);
    await expect(box(restarted)).toContainText('Recover Unsaved Changes?');
    await box(restarted).getByRole('button', { name: answer }).click();
    await expect(restarted).toHaveURL(lands);
    await expect(restarted.getByRole('button', { name: 'Stop Work' })).toHaveCount(answer === 'OK' ? 1 : 0);
    expect(await service.sent('callreports/')).toHaveLength(loads);
  });
}
