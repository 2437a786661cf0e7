/*
 * Walks through the list of sessions as a user does: creating, searching, renaming, deleting,
 * backing up and restoring. Each test opens the application afresh, and the counts in the tests on
 * the list build on its four sessions at the start. The locators look the page up again at every
 * use, so one constant serves before and after a change. Answers to dialogs and waits for
 * downloads or file choosers are set up before the click that triggers them. The last test takes
 * another road and counts a new user's taps.
 */
import { expect, type Page, test } from '@playwright/test';
import { open, PHONE } from './helpers';

/**
 * Only list items with a rename button count, so other lists on the page leave the number alone.
 */
const cards = (page: Page) => page.getByRole('listitem').filter({ has: page.getByRole('button', { name: /umbenennen$/ }) });

async function createSession(page: Page, process: string) {
  // The second half of a double tap meets the backdrop, and must not close the question again.
  await page.getByRole('button', { name: '+ Neu' }).dblclick();
  await page.getByRole('button', { name: 'Ja, weiter zur Aufnahme' }).click();
  const name = page.getByLabel('Prozess *');
  await name.fill(' ');
  await name.press('Enter');
  await expect(name).toHaveAccessibleDescription('Prozessname ist erforderlich.');
  await name.fill(process);
  await page.getByRole('button', { name: 'Aufnahme starten' }).click();
  // The caller loads another page right after this, so the new session must have its address
  // first.
  await expect(page).toHaveURL(/\/session\/\d+$/);
}

test('a session is created, found, renamed and deleted', async ({ page }) => {
  await open(page);
  await expect(cards(page)).toHaveCount(4);
  await expect(page.getByRole('button', { name: '+ Neu' })).toBeInViewport();
  await createSession(page, 'Etiketten drucken');
  await page.goto('/');
  await expect(cards(page).first()).toContainText('Etiketten drucken');

  const search = page.getByRole('searchbox');
  // Capitals and half a word must still find "Etiketten drucken".
  await search.fill('ETIKETT');
  await expect(cards(page)).toHaveCount(1);

  const rename = page.getByRole('button', { name: 'Aufnahme "Etiketten drucken" umbenennen' });
  const field = page.getByLabel('Aufnahme umbenennen', { exact: true });
  await rename.click();
  await field.fill('Etiketten verworfen');
  await field.press('Escape');
  // The locator holds the old name, so finding it focused also shows that Escape threw the new one
  // away.
  await expect(rename).toBeFocused();
  await rename.click();
  // Enter on the untouched field must save nothing new: a draft left over from the Escape would
  // rename the session, and the locator would find no button.
  await field.press('Enter');
  await expect(rename).toBeFocused();
  await expect(field).toBeHidden();
  await rename.click();
  await field.fill('Etiketten kleben');
  await field.press('Enter');
  await expect(cards(page)).toContainText('Etiketten kleben');

  await search.fill('');
  // This handler answers one dialog and is gone, so it does not compete with the accepting one
  // below, which stays for the later deletion too.
  page.once('dialog', (question) => question.dismiss());
  await page.getByRole('button', { name: 'Aufnahme "Etiketten kleben" löschen' }).click();
  await expect(cards(page)).toHaveCount(5);
  page.on('dialog', (question) => question.accept());
  await page.getByRole('button', { name: 'Aufnahme "Etiketten kleben" löschen' }).click();
  await expect(cards(page)).toHaveCount(4);

  // With three left there is no need to search, but the field must stay while it hides something.
  await search.fill('Montage');
  await page.getByRole('button', { name: /^Aufnahme "Montage.*löschen$/ }).click();
  await expect(page.getByText('Keine Aufnahmen vorhanden')).toBeVisible();
  await search.fill('');
  await expect(cards(page)).toHaveCount(3);
  await expect(search).toBeHidden();
});

test('the advice to coach first is gone at once, while the coaching page still loads', async ({ page }) => {
  // A handler that neither answers nor aborts leaves the request hanging, so the page behind the
  // button never arrives during the test.
  await page.route(/CoachingPage/, () => {});
  await open(page);
  await page.getByRole('button', { name: '+ Neu' }).click();
  await page.getByRole('button', { name: 'Erst Zielzustand definieren' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a backup brings back what was deleted, and a broken file changes nothing', async ({ page }) => {
  await open(page);
  await expect(cards(page)).toHaveCount(4);
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Backup' }).click();
  const backup = await (await download).path();

  page.on('dialog', (question) => question.accept());
  await page.getByRole('button', { name: /^Aufnahme "Montage.*löschen$/ }).click();
  await expect(cards(page)).toHaveCount(3);

  const choose = async (button: string, file: string | { name: string; mimeType: string; buffer: Buffer }) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: button }).click();
    await (await chooser).setFiles(file);
  };
  const broken = { name: 'broken.json', mimeType: 'application/json', buffer: Buffer.from('{') };
  await choose('Wiederherstellen', broken);
  await expect(page.getByText('Restore fehlgeschlagen: Ungültiges JSON-Format')).toBeVisible();
  await choose('Importieren', broken);
  await expect(page.getByText('Import fehlgeschlagen: Ungültiges JSON-Format')).toBeVisible();
  await expect(cards(page)).toHaveCount(3);

  // The download lies on disk under a random name without an ending, so its bytes are handed over
  // under a proper file name.
  const named = {
    name: 'backup.json',
    mimeType: 'application/json',
    buffer: await import('node:fs').then((fs) => fs.readFileSync(backup)),
  };
  await choose('Wiederherstellen', named);
  await expect(cards(page)).toHaveCount(4);
});

test('a long name without a blank widens no page', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await open(page);
  await cards(page).first().getByRole('link').click();
  await page.getByRole('button', { name: 'Aufnahme bearbeiten' }).click();
  await page.getByLabel('Mitarbeiter').fill('W'.repeat(100));
  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await expect(page.getByLabel('Mitarbeiter')).toBeHidden();
  // A path such as /session/1 also yields the id for the coaching page, as its last part.
  const session = new URL(page.url()).pathname;
  for (const path of ['/', session, `/coaching?sessionId=${session.split('/').at(-1)}`]) {
    await page.goto(path);
    // Measured before the name is drawn, the width would prove nothing.
    await expect(page.getByText('WWWW').first()).toBeVisible();
    expect(await page.evaluate(() => document.documentElement.scrollWidth), path).toBe(390);
  }
});

test.describe('on a phone', () => {
  test.use({ ...PHONE, viewport: { width: 360, height: 740 } });

  test('a new user has figures of their own after 25 taps, and never sees invented ones', async ({ page }) => {
    await page.addInitScript(() => {
      const look = () => {
        // The mark stays on the html element, so even a text that was visible for a moment is
        // found at the end. The observer ignores attributes, so setting the mark does not call it
        // again.
        if (document.body?.textContent?.includes('Beispielaufnahme')) document.documentElement.dataset.invented = 'yes';
      };
      new MutationObserver(look).observe(document, { childList: true, subtree: true, characterData: true });
    });
    await open(page, '/', { onboarded: false });
    let taps = 0;
    const tap = async (name: string | RegExp) => {
      await page.getByRole('button', { name, exact: true }).tap();
      taps++;
    };
    const type = async (text: string) => {
      await page.keyboard.type(text);
      await page.keyboard.press('Enter');
      // A typed entry counts as one tap, for its Enter.
      taps++;
    };
    await tap('Tutorial schließen');
    await expect(page.getByRole('button', { name: '+ Neu' })).toBeInViewport({ ratio: 1 });
    await tap('+ Neu');
    await tap('Ja, weiter zur Aufnahme');
    await expect(page.getByLabel('Prozess *')).toBeFocused();
    await type('Pakete packen');
    const newStep = page.getByPlaceholder('Neuer Schritt');
    await newStep.tap();
    taps++;
    for (const name of ['Karton falten', 'Ware einlegen', 'Zukleben']) {
      await type(name);
      await expect(newStep).toHaveValue('');
    }
    await tap('GO');
    for (let lap = 0; lap < 9; lap++) {
      await page.waitForTimeout(230);
      await tap('Nächster Schritt');
    }
    await tap('⏹ Stop');
    await expect(page.getByText(/Bester Zyklus/)).toBeInViewport();
    // It comes to 19: three buttons, the process name, the step field, three steps, GO, nine laps
    // and Stop.
    expect(taps).toBeLessThanOrEqual(25);

    await page.getByRole('link', { name: 'Aufnahmen', exact: true }).tap();
    await expect(page.getByRole('link', { name: 'Pakete packen' }).first()).toBeInViewport();
    await expect(page.locator('html')).not.toHaveAttribute('data-invented');
  });
});
