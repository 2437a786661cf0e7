import { expect, test } from '@playwright/test';
import { go, open, PHONE, shownLaps, stop, tap } from './helpers';

test.describe('on a phone', () => {
  test.use(PHONE);

  test('laps of the simple stopwatch become the steps of a session', async ({ page }) => {
    await page.clock.install({ time: '2027-01-04T08:00' });
    await open(page, '/stopwatch');
    await page.getByRole('button', { name: 'Einfach' }).click();
    await page.clock.pauseAt('2027-01-04T09:00');
    await page.getByRole('button', { name: 'Start', exact: true }).click();
    for (const seconds of [10, 20]) {
      await page.clock.fastForward(seconds * 1000);
      await page.getByRole('button', { name: 'Runde' }).click();
    }
    await page.clock.resume();
    // The second half of a double tap meets the button that clears the laps.
    await page.getByRole('button', { name: 'Stop' }).dblclick();
    await expect(page.getByRole('listitem')).toHaveText([/^Runde 100:10.0000:10.00$/, /^Runde 200:20.0000:30.00$/]);

    await page.getByRole('button', { name: 'Als Aufnahme speichern' }).click();
    await page.getByLabel('Prozessname *').fill('Palette wickeln');
    await page.getByRole('textbox', { name: 'Name für Schritt 2' }).fill('Folie schneiden');
    // The clock may go on once more before they are saved.
    await page.getByRole('button', { name: 'Start', exact: true }).click();
    await expect(page.getByLabel('Prozessname *')).toBeHidden();
    await page.getByRole('button', { name: 'Stop' }).click();
    await page.getByRole('button', { name: 'Speichern', exact: true }).click();
    await expect(page).toHaveURL(/\/session\/\d+$/);
    await expect(page.getByText('Palette wickeln').first()).toBeVisible();
    await expect(page.getByLabel('Name für Schritt 2')).toHaveValue('Folie schneiden');
  });

  test('a run is saved under the names that its steps were given before', async ({ page }) => {
    await open(page, '/times');
    await page.getByLabel('Name für Schritt 2').fill('Folie schneiden');
    await go(page);
    await tap(page, 6);
    await stop(page);
    // The cycle that was broken off is saved no more than it is evaluated.
    await expect(page.getByRole('row', { name: 'GESAMT' }).getByText('--')).toHaveCount(2);
    await expect(shownLaps(page)).toHaveCount(5);
    await page.getByRole('tab', { name: 'Z2' }).click();
    await expect(shownLaps(page)).toHaveCount(0);
    await page.getByRole('button', { name: 'Als Aufnahme speichern' }).click();
    await page.getByLabel('Prozessname *').fill('Palette wickeln');
    // It may be timed once more before it is saved.
    await page.getByRole('button', { name: 'Nochmal' }).click();
    await expect(page.getByLabel('Prozessname *')).toBeHidden();
    await go(page);
    await tap(page, 5);
    await stop(page);
    await page.getByRole('button', { name: 'Speichern', exact: true }).click();
    await expect(page.getByRole('heading', { name: 'Palette wickeln' })).toBeVisible();
    await expect(page.getByLabel('Name für Schritt 2')).toHaveValue('Folie schneiden');
  });

  test('a run goes on while other pages are looked at, and is there until it is saved', async ({ page }) => {
    const visit = async (name: string) => {
      await page.getByRole('navigation').getByRole('link', { name }).click();
      await expect(page.locator('main').getByText('Stoppuhr', { exact: true })).toBeHidden();
      await page.getByRole('navigation').getByRole('link', { name: 'Stoppuhr' }).click();
    };
    await open(page, '/times');
    await page.getByLabel('Wochenstd.').fill('38');
    await visit('Analyse');
    await expect(page.getByLabel('Wochenstd.')).toHaveValue('38');
    await go(page);
    await tap(page, 6);
    await visit('Analyse');
    await expect(page.getByText('Schritt 2/5')).toBeVisible();
    await tap(page, 4);
    await stop(page);
    await visit('Coaching');
    await page.getByRole('button', { name: 'Als Aufnahme speichern' }).click();
    await page.getByLabel('Prozessname *').fill('Palette wickeln');
    await page.getByRole('button', { name: 'Speichern', exact: true }).click();
    await expect(page).toHaveURL(/\/session\/\d+$/);
    await visit('Analyse');
    await expect(page.getByRole('button', { name: 'GO', exact: true })).toBeVisible();
  });

  test('the page is free again after a run that ended before its first full cycle', async ({ page }) => {
    await open(page, '/times');
    await go(page);
    await tap(page, 1);
    await expect(page.getByRole('button', { name: 'Schritt 1 löschen' })).toBeHidden();
    await expect(page.getByRole('button', { name: 'Vorlagen' })).toBeHidden();
    await stop(page);
    await page.getByRole('button', { name: 'Vorlagen' }).click();
    await page.getByRole('button', { name: /^Rüstvorgang/ }).click();
    await expect(page.getByRole('button', { name: 'Schritt 6 löschen' })).toBeEnabled();

    // The simple stopwatch beside it ends no run.
    await go(page);
    await tap(page, 1);
    await page.getByRole('button', { name: 'Einfach' }).click();
    await page.getByRole('button', { name: 'Start', exact: true }).click();
    await page.getByRole('button', { name: 'Zyklen Aufnahme läuft' }).click();
    await expect(page.getByText('Schritt 2/6')).toBeVisible();
    await page.getByRole('button', { name: 'Einfach' }).click();
    await expect(page.getByRole('button', { name: 'Runde' })).toBeVisible();
  });
});

test('the widgets keep the order that the user gave them, by dragging or by two presses', async ({ page }) => {
  // High enough that nothing scrolls while a widget is dragged.
  await page.setViewportSize({ width: 1280, height: 2600 });
  await open(page, '/times');
  const headings = () => page.locator('main').getByRole('heading', { level: 2 }).allTextContents();
  const grip = (name: string) => page.getByRole('button', { name: `Reihenfolge anpassen: ${name}` });
  await page.getByRole('button', { name: 'Reihenfolge anpassen' }).click();
  await grip('Auswertung').click();
  await grip('Zyklusergebnisse').click();
  await expect.poll(headings).toEqual(['Auswertung', 'Zyklusergebnisse']);
  await grip('Auswertung').dragTo(grip('Zyklusergebnisse'));
  await expect.poll(headings).toEqual(['Zyklusergebnisse', 'Auswertung']);
  await grip('Auswertung').dragTo(grip('Schritte'));
  await page.reload();
  await expect.poll(headings).toEqual(['Auswertung', 'Zyklusergebnisse']);
});

test("a step's own clock can be stopped after the phone was turned upright", async ({ page }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await open(page, '/times');
  await page.getByRole('button', { name: /Schritt 2.*messen/i }).click();
  await page.setViewportSize({ width: 320, height: 640 });
  // A moment after the press it is no longer taken for its second half.
  await page.waitForTimeout(1000);
  await page.getByRole('button', { name: 'Stop', exact: true }).click();
  await expect(page.getByRole('listitem').filter({ hasText: /\d,\d\ds/ })).toHaveCount(1);
});

test('Space and Enter take laps only after a start by keyboard', async ({ page }) => {
  await open(page, '/times');
  const press = async (key: string) => {
    await page.waitForTimeout(250);
    await page.keyboard.press(key);
  };
  await go(page);
  await tap(page, 1);
  for (const key of ['Space', 'Enter']) await press(key);
  await expect(page.getByText('Schritt 2/5')).toBeVisible();
  await page.getByRole('button', { name: 'Reset' }).click();
  await page.getByRole('button', { name: 'GO', exact: true }).focus();
  for (const key of ['Enter', 'Space', 'Enter']) await press(key);
  await expect(page.getByText('Schritt 3/5')).toBeVisible();
});
