/*
 * Follows a process on a phone from its first recording to analysis, calculator, export and print.
 * The first test runs on real time with a pause, a frozen page and a reload, and compares figures
 * between pages because it can't know them beforehand. The second installs a clock of its own, so
 * each lap has an exact length and the expected figures can be worked out by hand. Its steps build
 * on each other: both recordings feed the analysis, and the calculator links them before it gets
 * the staffing and cost figures.
 */
import { expect, type Page, test } from '@playwright/test';
import { collectErrors, go, open, PHONE, stop, surface } from './helpers';

test.use(PHONE);

const goTo = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Hauptnavigation' }).getByRole('link', { name }).tap();

/** Takes whole cycles; the third step is the slow one. */
async function tapCycles(page: Page, cycles: number, steps: number) {
  for (let lap = 0; lap < cycles * steps; lap++) {
    // Counting starts at 0, so 2 is the third step: with five steps laps 2, 7 and 12 are slow.
    // This holds only if the run stands at its first step when called.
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
  // Going back before the address has changed would leave the wrong page.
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
  // Here surface is the button declared above, not the helper of that name from the imports.
  const paused = await surface.innerText();
  const phone = await context.newCDPSession(page);
  await phone.send('Page.setWebLifecycleState', { state: 'frozen' });
  // Waits in the test process, as the page itself is frozen.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  await phone.send('Page.setWebLifecycleState', { state: 'active' });
  // One comparison without retries: had the clock run on during the pause, the text would be about
  // 1.5 s further.
  expect(await surface.innerText()).toBe(paused);
  await goOn.tap();
  // The first cycle was complete before the pause, so the count of laps starts at step one again.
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
  // Cells count from 0 and leave out the step's name: two cycles, the open third one, then the
  // average.
  const average = await slowest.getByRole('cell').nth(3).innerText();

  // The phone had dropped the page; the boss wants to see it.
  await page.reload();
  await goTo(page, 'Analyse');
  await expect(page.getByLabel('Aufnahme', { exact: true }).locator('option:checked')).toContainText('Getriebe montieren');
  const bottleneck = page.getByRole('region', { name: 'Engpass' });
  await expect(bottleneck.getByRole('definition').first()).toHaveText('Welle einsetzen');
  // The very text from the table must come back here, so both pages have to calculate and round
  // alike.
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
    // The clock can only jump forward, so each call needs a later time than the one before.
    await page.clock.pauseAt(`2027-01-04T${time}`);
    await go(page);
    for (const lap of seconds) {
      await page.clock.fastForward(lap * 1000);
      await surface(page).tap();
    }
    // This last second belongs to the step that is open at Stop and must not turn up in the table.
    await page.clock.fastForward(1000);
    await stop(page);
    // Time has to flow again for whatever the page does with timers.
    await page.clock.resume();
  };
  const main = page.getByRole('main');
  // A row's name is the text of all its cells, so one lookup checks every figure in it.
  const row = (name: string) => page.getByRole('row', { name, exact: true });
  const section = (name: string) => page.getByRole('region', { name, exact: true });
  const enter = async (figures: Record<string, string>) => {
    for (const [label, figure] of Object.entries(figures)) await page.getByLabel(label, { exact: true }).fill(figure);
  };

  // Stopped in the middle of the third cycle, which counts nowhere. At this salary a second costs a cent.
  await record('09:00', 10, 20, 20, 40, 5);
  await enter({ Jahresbrutto: '55440' });
  await page.keyboard.press('Enter');
  await expect(row('Falten 10,00s 20,00s -- 15,00s 10,00s 20,00s')).toBeVisible();
  await expect(row('Kleben 20,00s 40,00s -- 30,00s 20,00s 40,00s')).toBeVisible();
  await expect(row('GESAMT 30,00s 60,00s -- 30,00s')).toBeVisible();
  // The mean cycle is 45 s, the best 30 s. The 15 s between them are a third of the mean, hence
  // 33,3 % and 18.480 of 55.440 €.
  await expect(main).toMatchAriaSnapshot(`
    - heading "Einsparpotenzial"
    - paragraph: 15,00s
    - paragraph: (33,3 %)
    - paragraph: 0,15 €
    - paragraph: 18.480,00 € / Jahr
    - heading "Prozesskosten"
    - paragraph: 0,45 €
    - paragraph: 55.440,00 € / Jahr
  `);
  await page.getByRole('button', { name: 'Nochmal' }).tap();
  await record('10:00', 12, 28, 14, 46);
  await expect(row('Kleben 28,00s 46,00s -- 37,00s 28,00s 46,00s')).toBeVisible();

  await goTo(page, 'Aufnahmen');
  // Cycles of 12 + 28 = 40 s and 14 + 46 = 60 s give a mean of 50 s; the best is 10 s shorter,
  // which is 20 %.
  await expect(main).toMatchAriaSnapshot(`
    - paragraph: "2"
    - paragraph: Schritte
    - paragraph: "2"
    - paragraph: Zyklen
    - paragraph: 50,0s
    - paragraph: Ø Zykluszeit
    - paragraph: 40,0s
    - paragraph: Beste
    - paragraph:
      - strong: 20,0 %
    - term: NWZZ
    - definition: 30,0 Sek
    - list:
      - listitem: Falten 13,0s
      - listitem: Kleben 37,0s
    - paragraph: 1m 0s
    - figure:
      - 'img "Prozessstabilität: 80 %"'
  `);

  await goTo(page, 'Analyse');
  await expect(section('Engpass')).toContainText('Gesamtzykluszeit50,00s');
  await page.getByRole('button', { name: 'Aktuelle Aufnahme' }).tap();
  // From here on the older recording is shown, so the total falls from 50 to 45 s, which is 5 s
  // over the target of 40.
  await page.getByRole('button', { name: 'Aufnahme 1', exact: true }).tap();
  await enter({ 'Soll-Taktzeit': '40' });
  const mark = async (name: string, nr: number) => {
    await page.getByRole('button', { name: `${name} markieren für Schritt ${nr}` }).tap();
    // The field for its note moves the next step away from under the finger.
    await expect(page.getByRole('button', { name: `${name} entfernen für Schritt ${nr}` })).toBeVisible();
  };
  // Only this step adds value: its 15 s are a third of the 45 s.
  await mark('Wertschöpfend', 1);
  await mark('Notwendig', 2);
  await mark('Warten', 1);
  await mark('Warten', 2);
  await mark('Transport', 2);
  await expect(section('Zeit je Schritt')).toContainText('1. Faltenø 15,00s');
  await expect(section('Aufnahmen dieses Prozesses')).toMatchAriaSnapshot(`
    - region:
      - 'img "Aufnahme 1: 1 15,00s, 2 30,00s; Aktuell: 1 13,00s, 2 37,00s"'
  `);
  await expect(section('Muda')).toContainText('Warten 2xTransport 1x');
  await expect(section('Wertschöpfung')).toContainText('(15,00s)');
  await expect(section('Wertschöpfung')).toContainText('Wertschöpfungsanteil33 %');
  await expect(section('Engpass')).toContainText('Kleben30,00sMin: 20,00sMax: 40,00sSpanne: 20,00s');
  await expect(section('Engpass')).toContainText('Gesamtzykluszeit45,00s');
  await expect(section('Taktzeit')).toContainText('+5,00s');

  // A second less for each of 144 pieces is half a percent of 8 h, 250 € a year. The best times take 20 s less than the means.
  await goTo(page, 'Zustandsrechner');
  const openTab = (name: string) => page.getByRole('tab', { name }).tap();
  await page.getByRole('button', { name: 'zurücksetzen' }).tap();
  await page.getByRole('button', { name: 'Aufnahme verknüpfen' }).tap();
  await page.getByRole('button', { name: /Karton packen/ }).tap();
  // The means of both recordings, 45 and 50 s, average 47,5 s. The best time of 30 s is 17,5 s
  // less, the 36,8 % expected below.
  await openTab('IST-Zustand');
  // Without a salary nobody knows what the time is worth.
  await expect(main).toContainText('17,50s(36,8 %)Prozesskosten');
  await enter({
    'MA / Schicht': '3',
    'Schichten / Tag': '1',
    'Arbeitstage / Jahr': '220',
    'Jahresgehalt / MA (EUR)': '50000',
    'Bedarf / Tag (Stk)': '144',
    'Brutto-AZ / Tag (Min)': '480',
    'Störungsanteil (%)': '0',
  });
  await page.getByRole('button', { name: '€/a' }).tap();
  // At 250 € for a second, 9.250 € are the 37 s of Kleben in the second recording, and 4.250 € the
  // 17 s down to its best of 20 s.
  await expect(main).toContainText('~9.250 €/a↓4.250 €/a');
  // 480 minutes are 28.800 s; shared by 144 pieces they leave 200 s for each, and by 160 further
  // down 180 s.
  await expect(main).toContainText('Kundentakt200,0 SekOEE60,0 %');
  await openTab('ZIEL-Zustand');
  await enter({ 'MA / Schicht': '2', 'Schichten / Tag': '1', 'Bedarf / Tag (Stk)': '160', 'Brutto-AZ / Tag (Min)': '480' });
  await expect(main).toContainText('Kundentakt180,0 Sek');
  await openTab('Investition');
  await page.getByRole('button', { name: '+ Position hinzufügen' }).tap();
  await enter({ 'Betrag (EUR)': '11000', 'Amortisationsziel (Monate)': '12' });
  // One person fewer saves 50.000 €, the 20 s another 5.000 €. So 11.000 € are back after a fifth
  // of a year, 2,4 months, and the 44.000 € left in the first year are four times the investment.
  await expect(main).toMatchAriaSnapshot(`
    - term: Zeitoptimierung
    - definition: 5.000 EUR
    - term: Gesamt-Investition
    - definition: 11.000 EUR
    - term: Amortisation
    - definition: 2,4 Monate
    - term: Nettogewinn nach 1 Jahr
    - definition: 44.000 EUR
    - term: ROI
    - definition: 400 %
  `);
  await openTab('Übersicht');
  // The budget of 55.000 € equals the savings within the 12 months set as target; the investment
  // leaves 44.000 € of it.
  await expect(main).toMatchAriaSnapshot(`
    - term: Gesamt-Investition
    - definition: 11.000 EUR
    - term: Personal-Einsparung/Jahr
    - definition: 50.000 EUR
    - term: Gesamt-Einsparung/Jahr
    - definition: 55.000 EUR
    - term: Amortisation
    - definition: 2,4 Monate
    - term: Gesamtbudget
    - definition: 55.000 EUR
    - term: Verbleibendes Budget
    - definition: 44.000 EUR
  `);
  await page.getByRole('button', { name: 'Szenarien' }).tap();
  await page.getByPlaceholder('Szenario-Name...').fill('Zwei Leute');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('listitem').filter({ hasText: 'Zwei Leute' })).toBeVisible();

  await goTo(page, 'Aufnahmen');
  // Three people share 144 pieces, which makes 48 each; with no disruptions all 480 minutes
  // remain.
  await expect(main).toMatchAriaSnapshot(`
    - term: Störzeit
    - definition: —
    - term: MA / Tag
    - definition: 3,0
    - term: Netto-Arbeitszeit
    - definition: 480 Min
    - term: Durchlaufzeit
    - definition: 0,8 Min
    - term: Produktivität
    - definition: 48,0 Stk/MA
  `);
  await page.getByRole('link', { name: 'Karton packen' }).first().tap();
  await page.getByRole('button', { name: 'Aufnahme exportieren' }).tap();
  await page.getByRole('button', { name: /PDF/ }).tap();
  // Without this the page would be checked as the screen shows it, not the paper.
  await page.emulateMedia({ media: 'print' });
  // The times are those of the second recording, the categories were set while the first was
  // shown: they belong to the steps.
  for (const line of [
    'Soll-Taktzeit (s) 40 s',
    'Nr Schritt Z1 Z2 Avg Min Max Kategorie',
    '1 Falten 12,00s 14,00s 13,00s 12,00s 14,00s Wertschöpfend',
    '2 Kleben 28,00s 46,00s 37,00s 28,00s 46,00s Notwendig',
    'Zykluszeit gesamt 40,00s 60,00s',
  ])
    await expect(row(line)).toBeVisible();
});
