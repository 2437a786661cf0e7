import { expect, type Page, test } from '@playwright/test';
import { barriers, collectErrors, open, PHONE } from './helpers';

// Each test walks through the whole page.
test.slow();

const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const row = (page: Page, name: string) => page.getByRole('row', { name });

async function fill(page: Page, figures: Record<string, string>) {
  for (const [label, figure] of Object.entries(figures)) await page.getByLabel(label, { exact: true }).fill(figure);
}

async function saveScenario(page: Page, name: string) {
  await page.getByPlaceholder('Szenario-Name...').fill(name);
  await page.keyboard.press('Enter');
  await page.waitForTimeout(100);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('listitem').filter({ hasText: name })).toHaveCount(1);
}

test('from the demo to the payback of a line of one’s own', async ({ page }) => {
  const errors = collectErrors(page);
  await open(page, '/calculator');
  await expect(page.getByText('Demo-Vorschau')).toBeVisible();
  await expect(page.getByText('70.000 €')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: /^Schritt \d/ })).toContainText(['18s5s', '29s0s', '18s15s']);

  // The first key replaces the demo, even where it repeats its figure, and stays in its field.
  await tab(page, 'IST-Zustand').click();
  await page.getByLabel('Schichten / Tag').click();
  await page.keyboard.type('1');
  await expect(page.getByText('Demo-Vorschau')).toBeHidden();
  await expect(page.getByLabel('Schichten / Tag')).toBeFocused();
  await page.getByLabel('Rüstanteil (%)').click();
  await page.keyboard.type('2,5');
  await expect(page.getByLabel('Rüstanteil (%)')).toHaveValue('2,5');
  await expect(page.getByLabel('Schichten / Tag')).toHaveValue('1');
  await fill(page, {
    'MA / Schicht': '4',
    'Schichten / Tag': '2',
    'Arbeitstage / Jahr': '220',
    'Jahresgehalt / MA (EUR)': '50.000',
    'Urlaubstage / Jahr': '30',
    'Krankenstand (%)': '5',
    'Bedarf / Tag (Stk)': '400',
    'Brutto-AZ / Tag (Min)': '960',
    'Pausen / Tag (Min)': '60',
    'Ausschuss (Stk)': '4',
  });
  await expect(page.getByLabel('Ausschuss (%)')).toHaveValue('1');

  await page.getByRole('button', { name: 'Aufnahme verknüpfen' }).click();
  await page.getByRole('button', { name: /Montage Magnetventil/ }).click();
  await expect(page.getByLabel('Niedrigst wiederholbare Zykluszeit (Sek)')).toHaveValue('398');
  await expect(page.getByLabel('Schritt 8 (Sek)')).toHaveValue('18');
  // The second half of a double click must not end the timing that the first one began.
  await page.getByRole('button', { name: 'Messen' }).last().dblclick();
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  await expect(page.getByLabel('Schritt 8 (Sek)')).toHaveValue('18');

  await tab(page, 'ZIEL-Zustand').click();
  await fill(page, { 'MA / Schicht': '3', 'Schichten / Tag': '2', 'Deadline (Datum)': '2027-03-01', 'Störungsanteil (%)': '0' });
  await expect(page.getByLabel('Brutto-AZ / Tag (Min)')).toHaveAttribute('placeholder', '960');
  // What a browser makes of a year with a digit too many is not taken.
  await fill(page, { 'Deadline (Datum)': '0271-03-01' });
  await page.getByLabel(/^Beschreibung des Zielzustands/).fill('Takt unter 120 Sek ');
  await tab(page, 'Investition').click();
  await page.getByRole('button', { name: '+ Position hinzufügen' }).click();
  await fill(page, { Bezeichnung: 'Hebehilfe', 'Betrag (EUR)': '60000' });
  const payback = page.getByText('5,9 Monate');
  await expect(payback).not.toHaveClass(/text-(good|bad)/);
  await fill(page, { 'Amortisationsziel (Monate)': '12' });
  await expect(payback).toHaveClass(/text-good/);

  // 900 min for 400 pieces; 2 of 8 people less, and 28.6 s per piece at 50000 € for 179 days of 7.5 hours.
  await tab(page, 'Übersicht').click();
  await expect(page.getByText('Deadline: 1.3.2027')).toBeVisible();
  await expect(row(page, 'Kundentakt')).toContainText('135,0 Sek');
  await expect(row(page, 'OEE')).toContainText('85,0 %');
  await expect(page.getByText('121.185 €')).toBeVisible();
  await expect(payback).toBeVisible();

  await page.getByRole('button', { name: 'Szenarien' }).click();
  await saveScenario(page, 'Sechs Leute');
  await tab(page, 'ZIEL-Zustand').click();
  await expect(page.getByLabel('Störungsanteil (%)')).toHaveValue('0');
  await fill(page, { 'MA / Schicht': '4' });
  await saveScenario(page, 'Acht Leute');
  await expect(page.getByRole('button', { name: 'Laden' })).toHaveCount(2);
  await tab(page, 'Übersicht').click();
  await expect(row(page, 'Mitarbeiter / Tag')).toHaveText(/8\s*8$/);
  await page.getByRole('listitem').filter({ hasText: 'Sechs Leute' }).getByRole('button', { name: 'Laden' }).click();
  await expect(row(page, 'Mitarbeiter / Tag')).toHaveText(/8\s*6$/);

  await page.reload();
  await expect(page.getByText('121.185 €')).toBeVisible();
  page.once('dialog', (dialog) => dialog.accept());
  await page.getByRole('button', { name: 'Reset' }).click();
  await expect(page.getByText('70.000 €')).toBeVisible();

  // A double click on Stop doesn't begin the next timing, which would replace the time just taken.
  await tab(page, 'IST-Zustand').click();
  await page.getByRole('button', { name: 'Messen' }).first().click();
  await page.waitForTimeout(600);
  await page.getByRole('button', { name: 'Stop', exact: true }).dblclick();
  await expect(page.getByLabel('Schritt 1 (Sek)')).toHaveValue(/^[1-9]/);
  expect(errors).toEqual([]);
});

test('a recording linked to the demo claims no savings of its own, and leaves what is typed over it', async ({ page }) => {
  await open(page, '/calculator');
  await page.getByRole('button', { name: 'Aufnahme verknüpfen' }).click();
  await page.getByRole('button', { name: /Montage Magnetventil/ }).click();
  await expect(row(page, 'Montagezeit ges.')).toHaveText(/\d Sek\s*—$/);
  await expect(page.getByRole('button', { name: 'Notizen' })).toBeVisible();

  await tab(page, 'IST-Zustand').click();
  const nwzz = page.getByLabel('Niedrigst wiederholbare Zykluszeit (Sek)');
  await expect(nwzz).toHaveValue('398');
  await nwzz.fill('390');
  await page.reload();
  await tab(page, 'IST-Zustand').click();
  await expect(page.getByLabel('Schritt 8 (Sek)')).toHaveValue('18');
  await expect(nwzz).toHaveValue('390');
});

test('what was typed comes back after one press has put something else in its place', async ({ page }) => {
  await open(page, '/calculator');
  const restore = page.getByRole('button', { name: 'Wiederherstellen' });
  await page.getByRole('button', { name: 'zurücksetzen' }).click();
  await expect(row(page, 'Mitarbeiter / Tag')).toHaveText(/—\s*—$/);
  await page.getByRole('button', { name: 'Szenarien' }).click();
  await saveScenario(page, 'Leer');

  await tab(page, 'IST-Zustand').click();
  await fill(page, { 'MA / Schicht': '3', Multiplikator: '2', 'Zyklen/Tag': '50', 'Schritt 1 (Sek)': '25' });
  await expect(page.getByLabel('Multiplikator')).toHaveValue('2');
  await fill(page, { 'Bedarf / Tag (Stk)': '200' });
  await page.getByRole('button', { name: 'Aufnahme verknüpfen' }).click();
  await page.getByRole('button', { name: /Montage Magnetventil/ }).click();
  await expect(page.getByLabel('Schritt 8 (Sek)')).toHaveValue('18');
  // The demand counts the pieces of all three.
  await expect(page.getByLabel('Zyklen/Tag')).toHaveValue('200');
  await expect(page.getByLabel('Multiplikator')).toHaveValue('1');
  await restore.click();
  await expect(page.getByLabel('Schritt 1 (Sek)')).toHaveValue('25');
  await expect(page.getByRole('button', { name: 'Aufnahme verknüpfen' })).toBeVisible();

  await tab(page, 'Investition').click();
  await page.getByRole('button', { name: '+ Position hinzufügen' }).click();
  await fill(page, { Bezeichnung: 'Hebehilfe', 'Betrag (EUR)': '600' });
  await page.getByRole('button', { name: 'Position 1 entfernen' }).click();
  await expect(page.getByLabel('Bezeichnung')).toBeHidden();
  await restore.click();
  await expect(page.getByLabel('Betrag (EUR)')).toHaveValue('600');

  // What is offered of them goes with the figures around it, the whole of them comes back even into the demo.
  const reset = async () => {
    page.once('dialog', (dialog) => dialog.accept());
    await page.getByRole('button', { name: 'Reset' }).click();
  };
  await page.getByRole('button', { name: '+ Position hinzufügen' }).click();
  await fill(page, { 'Position 2: Betrag (EUR)': '70' });
  await page.getByRole('button', { name: 'Position 2 entfernen' }).click();
  await page.getByRole('button', { name: 'Szenarien' }).click();
  await page.getByRole('button', { name: 'Laden' }).click();
  await expect(page.getByLabel('Bezeichnung')).toBeHidden();
  await reset();
  await restore.click();
  await expect(page.getByLabel('Bezeichnung')).toHaveValue('Hebehilfe');
  await page.getByRole('button', { name: 'Position 1 entfernen' }).click();
  await expect(restore).toBeVisible();
  await reset();
  await expect(restore).toBeHidden();
});

test('a second window goes on from what the first one entered', async ({ page, context }) => {
  await open(page, '/calculator');
  const second = await context.newPage();
  await open(second, '/calculator');
  await tab(page, 'IST-Zustand').click();
  await fill(page, { 'MA / Schicht': '7', 'Bedarf / Tag (Stk)': '333' });

  await tab(second, 'IST-Zustand').click();
  await expect(second.getByLabel('Bedarf / Tag (Stk)')).toHaveValue('333');
  await fill(second, { 'Schichten / Tag': '2' });
  await tab(page, 'Übersicht').click();
  await expect(row(page, 'Mitarbeiter / Tag')).toContainText('14');
});

test.describe('on a phone', () => {
  test.use(PHONE);

  test('a running recording outlives folding and other tabs, and keeps its steps', async ({ page }) => {
    await open(page, '/calculator', { lang: 'en' });
    await tab(page, 'Current Condition').click();
    const stopwatch = page.getByRole('button', { name: 'Stopwatch', exact: true });
    await stopwatch.click();
    await page.getByRole('button', { name: 'GO' }).click();
    const surface = page.getByRole('button', { name: /next step/i });
    const lap = async () => {
      await page.waitForTimeout(700);
      await surface.click();
    };
    await lap();
    await expect(page.getByRole('button', { name: 'Delete step 2' })).toBeDisabled();
    await stopwatch.click();
    await tab(page, 'Overview').click();
    await tab(page, 'Current Condition').click();
    await stopwatch.click();
    for (let step = 1; step < 5; step++) await lap();
    await expect(page.getByText(/Cycle 2\//)).toBeVisible();
    // Left by a tap on the wrong tab, it is found under the same finger.
    await page.getByRole('link', { name: 'Coaching' }).click();
    await page.getByRole('link', { name: 'Back to active recording' }).click();
    await expect(surface).toBeInViewport({ ratio: 1 });
    await page.getByRole('button', { name: /Stop$/ }).click();

    // Other steps would take the place of what isn't saved yet.
    const link = page.getByRole('button', { name: 'Link recording' });
    await link.click();
    await expect(page.getByRole('button', { name: /Miriam Daubner/ }).first()).toBeDisabled();
    await link.click();
    await expect(page.getByLabel('Step 5 (sec)')).toHaveValue(/^[1-9]/);
    const laps = page.getByRole('row', { name: /^1 / }).getByRole('cell');
    const [first = '', , third = ''] = await laps.allTextContents();
    await page.getByRole('button', { name: 'Delete step 2' }).dblclick();
    await expect(page.getByText('4 Steps')).toBeVisible();
    expect((await laps.allTextContents()).slice(0, 2)).toEqual([first, third]);

    // Saved as a session, the laps are still those of the steps that are left.
    await page.getByRole('button', { name: 'Save as recording' }).click();
    await page.getByLabel('Process name *').fill('Four of five');
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await expect(page).toHaveURL(/\/session\//);
    await expect(row(page, 'Step 2').getByRole('cell').first()).toHaveText(third);
  });
});

for (const [name, lang, dark, domain, tabs] of [
  ['German, dark, production', 'de', true, 'production', ['Übersicht', 'IST-Zustand', 'ZIEL-Zustand', 'Investition']],
  [
    'English, light, administration',
    'en',
    false,
    'administration',
    ['Overview', 'Current Condition', 'Target Condition', 'Investment'],
  ],
] as const) {
  test(`everybody can use every tab: ${name}`, async ({ page }) => {
    await open(page, '/calculator', { lang, dark, domain });
    for (const choice of tabs) {
      await tab(page, choice).click();
      expect(await barriers(page, 'main')).toEqual([]);
    }
  });
}

test('charts write no letter too small to read, also on a small phone', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 640 });
  await open(page, '/calculator', { lang: 'en' });
  const smallest = async () => {
    const texts = page.locator('svg[role=img] text');
    await expect(texts.first()).toBeAttached();
    const sizes = await texts.evaluateAll((found: SVGTextElement[]) =>
      found.map((text) => Number.parseFloat(getComputedStyle(text).fontSize) * (text.ownerSVGElement?.getScreenCTM()?.a ?? 0)),
    );
    return Math.min(...sizes);
  };
  expect(await smallest()).toBeGreaterThanOrEqual(10);
  await page.getByRole('button', { name: 'Radar', exact: true }).click();
  await page.getByRole('option', { name: 'Heatmap', exact: true }).click();
  await expect(page.locator('svg[role=img] text.chart-value').first()).toBeAttached();
  expect(await smallest()).toBeGreaterThanOrEqual(10);
});
