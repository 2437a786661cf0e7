import { expect, type Page, test } from '@playwright/test';
import { collectErrors, open, PHONE } from './helpers';

test.use(PHONE);

const goTo = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Hauptnavigation' }).getByRole('link', { name }).tap();

/** Takes whole cycles; the third step is the slow one. */
async function tapCycles(page: Page, cycles: number, steps: number) {
  for (let lap = 0; lap < cycles * steps; lap++) {
    await page.waitForTimeout(lap % steps === 2 ? 700 : 230);
    await page.getByRole('button', { name: 'Nächster Schritt' }).tap();
  }
}

test('from the first start to the step that holds up the line', async ({ page, context }) => {
  const errors = collectErrors(page);
  await open(page, '/', { dark: false, onboarded: false });
  await page.getByRole('button', { name: 'Produktion & Fertigung' }).tap();
  await page.getByRole('tab', { name: 'Folie' }).last().tap();
  await page.getByLabel('Nicht mehr anzeigen').check();
  await page.getByRole('button', { name: 'Los geht’s' }).tap();

  await page.getByRole('button', { name: '+ Neu' }).tap();
  await page.getByRole('button', { name: 'Ja, weiter zur Aufnahme' }).tap();
  await page.getByLabel('Prozess *').fill('Getriebe montieren');
  await page.getByRole('button', { name: 'Aufnahme starten' }).tap();
  const newStep = page.getByPlaceholder('Neuer Schritt');
  // A glance at another page costs no half-typed name.
  await newStep.fill('Gehä');
  await page.getByRole('link', { name: 'Analyse' }).tap();
  await page.waitForURL('**/analysis');
  await page.goBack();
  await expect(newStep).toHaveValue('Gehä');
  for (const name of ['Gehäuse einlegen', 'Lager pressen', 'Welle einsetzen', 'Deckel schrauben', 'Dichtheit prüfen']) {
    await newStep.fill(name);
    await newStep.press('Enter');
    await expect(newStep).toHaveValue('');
  }

  // A colleague asks something, then the phone rings.
  const surface = page.getByRole('button', { name: 'Nächster Schritt' });
  await page.getByRole('button', { name: 'GO', exact: true }).tap();
  await expect(page.getByRole('button', { name: '⏹ Stop' })).toBeInViewport({ ratio: 1 });
  await tapCycles(page, 1, 5);
  await page.getByRole('button', { name: '⏸ Pause' }).tap();
  const goOn = page.getByRole('button', { name: '▶ Weiter' });
  await expect(goOn).toBeVisible();
  const paused = await surface.innerText();
  const phone = await context.newCDPSession(page);
  await phone.send('Page.setWebLifecycleState', { state: 'frozen' });
  await new Promise((resolve) => setTimeout(resolve, 1500));
  await phone.send('Page.setWebLifecycleState', { state: 'active' });
  expect(await surface.innerText()).toBe(paused);
  await goOn.tap();
  await tapCycles(page, 3, 5);
  await page.getByRole('button', { name: '⏹ Stop' }).tap();
  await expect(page.getByText('Fertig!')).toBeVisible();

  // One step was forgotten. What was timed without it stays.
  await newStep.fill('Etikett kleben');
  await newStep.press('Enter');
  await expect(page.getByText('6 / 150 Schritte')).toBeVisible();
  await page.getByRole('button', { name: 'Nochmal' }).tap();
  await page.getByRole('button', { name: 'GO', exact: true }).tap();
  await tapCycles(page, 2, 6);
  await page.getByRole('button', { name: '⏹ Stop' }).tap();
  await expect(page.getByRole('button', { name: '2 Aufnahmen' })).toBeVisible();
  const slowest = page.getByRole('region', { name: 'Tabelle' }).getByRole('row', { name: /^Welle einsetzen/ });
  // The average is that of both cycles once the second one stands beside it.
  await expect(slowest.getByRole('cell').nth(1)).toHaveText(/\d/);
  const average = await slowest.getByRole('cell').nth(3).innerText();

  // The phone had dropped the page; the boss wants to see it.
  await page.reload();
  await goTo(page, 'Analyse');
  await expect(page.getByLabel('Aufnahme', { exact: true }).locator('option:checked')).toContainText('Getriebe montieren');
  const bottleneck = page.getByRole('region', { name: 'Engpass' });
  await expect(bottleneck.getByRole('definition').first()).toHaveText('Welle einsetzen');
  await expect(bottleneck.getByRole('listitem').filter({ hasText: 'Welle einsetzen' }).first()).toContainText(average);
  await expect(page.getByRole('region', { name: 'Aufnahmen dieses Prozesses' }).getByRole('listitem')).toHaveText([
    'Aufnahme 1',
    'Aktuell',
  ]);

  await goTo(page, 'Aufnahmen');
  await page.getByRole('link', { name: 'Getriebe montieren' }).first().tap();
  await page.getByRole('button', { name: 'Aufnahme exportieren' }).tap();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: /^Excel/ }).tap();
  expect((await download).suggestedFilename()).toMatch(/^Quorvanta_Getriebe_montieren_.*\.xlsx$/);
  expect(errors).toEqual([]);
});
