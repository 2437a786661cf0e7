import { expect, type Page, test } from '@playwright/test';
import { collectErrors, go, open, PHONE, stop, surface } from './helpers';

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

test('what was timed is what every page and the paper say', async ({ page }) => {
  await page.clock.install({ time: '2027-01-04T08:00' });
  await open(page);
  await page.getByRole('button', { name: '+ Neu' }).tap();
  await page.getByRole('button', { name: 'Ja, weiter zur Aufnahme' }).tap();
  await page.getByLabel('Prozess *').fill('Karton packen');
  await page.getByRole('button', { name: 'Aufnahme starten' }).tap();
  const newStep = page.getByPlaceholder('Neuer Schritt');
  for (const name of ['Falten', 'Kleben']) {
    await newStep.fill(name);
    await newStep.press('Enter');
    await expect(newStep).toHaveValue('');
  }

  /** Takes laps of these lengths. Nothing but them passes on the clock, however long the browser needs. */
  const record = async (time: string, ...seconds: number[]) => {
    await page.clock.pauseAt(`2027-01-04T${time}`);
    await go(page);
    for (const lap of seconds) {
      await page.clock.fastForward(lap * 1000);
      await surface(page).tap();
    }
    await page.clock.fastForward(1000);
    await stop(page);
    await page.clock.resume();
  };
  const row = (name: string) => page.getByRole('row', { name, exact: true });

  // Stopped in the middle of the third cycle, which counts nowhere.
  await record('09:00', 10, 20, 20, 40, 5);
  await expect(row('Falten 10,00s 20,00s -- 15,00s 10,00s 20,00s')).toBeVisible();
  await expect(row('Kleben 20,00s 40,00s -- 30,00s 20,00s 40,00s')).toBeVisible();
  await page.getByRole('button', { name: 'Nochmal' }).tap();
  await record('10:00', 12, 28, 14, 46);
  await expect(row('Kleben 28,00s 46,00s -- 37,00s 28,00s 46,00s')).toBeVisible();

  await page.getByRole('button', { name: 'Aufnahme exportieren' }).tap();
  await page.getByRole('button', { name: /PDF/ }).tap();
  await page.emulateMedia({ media: 'print' });
  await expect(row('Nr Schritt Z1 Z2 Avg Min Max Kategorie')).toBeVisible();
  await expect(row('1 Falten 12,00s 14,00s 13,00s 12,00s 14,00s —')).toBeVisible();
  await expect(row('2 Kleben 28,00s 46,00s 37,00s 28,00s 46,00s —')).toBeVisible();
  await page.emulateMedia({ media: 'screen' });
  await page.keyboard.press('Escape');

  await goTo(page, 'Aufnahmen');
  await expect(page.getByRole('main')).toMatchAriaSnapshot(`
    - paragraph: "2"
    - paragraph: Schritte
    - paragraph: "2"
    - paragraph: Zyklen
    - paragraph: 50,0s
    - paragraph: Ø Zykluszeit
    - paragraph: 40,0s
    - paragraph: Beste
  `);

  await goTo(page, 'Analyse');
  const bottleneck = page.getByRole('region', { name: 'Engpass' });
  await expect(bottleneck).toContainText('Gesamtzykluszeit50,00s');
  await page.getByRole('button', { name: 'Aktuelle Aufnahme' }).tap();
  await page.getByRole('button', { name: 'Aufnahme 1', exact: true }).tap();
  await expect(bottleneck).toContainText('Gesamtzykluszeit45,00s');

  // The best times of both recordings take 20 s less than the last one's means: a tenth of a day of 8 h for 144 pieces.
  await goTo(page, 'Zustandsrechner');
  await page.getByRole('button', { name: 'zurücksetzen' }).tap();
  await page.getByRole('button', { name: 'Aufnahme verknüpfen' }).tap();
  await page.getByRole('button', { name: /Karton packen/ }).tap();
  const enter = async (tab: string, figures: Record<string, string>) => {
    await page.getByRole('tab', { name: tab }).tap();
    for (const [label, figure] of Object.entries(figures)) await page.getByLabel(label, { exact: true }).fill(figure);
  };
  await enter('IST-Zustand', {
    'MA / Schicht': '3',
    'Schichten / Tag': '1',
    'Arbeitstage / Jahr': '220',
    'Jahresgehalt / MA (EUR)': '50000',
    'Bedarf / Tag (Stk)': '144',
    'Brutto-AZ / Tag (Min)': '480',
  });
  await enter('ZIEL-Zustand', { 'MA / Schicht': '2', 'Schichten / Tag': '1' });
  await page.getByRole('tab', { name: 'Investition' }).tap();
  await page.getByRole('button', { name: '+ Position hinzufügen' }).tap();
  await enter('Investition', { 'Betrag (EUR)': '11000' });
  await expect(page.getByRole('tabpanel')).toMatchAriaSnapshot(`
    - term: Personalkosten-Einsparung / Jahr
    - definition: 50.000 EUR
    - term: Zeitoptimierung
    - definition: 5.000 EUR
    - term: Gesamt-Einsparung/Jahr
    - definition: 55.000 EUR
    - term: Gesamt-Investition
    - definition: 11.000 EUR
    - term: Amortisation
    - definition: 2,4 Monate
    - term: Nettogewinn nach 1 Jahr
    - definition: 44.000 EUR
    - term: ROI
    - definition: 400 %
  `);
});
