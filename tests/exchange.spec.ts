import { expect, type Page, test } from '@playwright/test';
import { barriers, collectErrors, go, open, surface } from './helpers';

const importInput = (page: Page) => page.locator('input[type=file][accept*=xlsx]');
const openExport = (page: Page) => page.getByRole('button', { name: 'Aufnahme exportieren' }).click();

const expectAccessible = async (page: Page) => expect(await barriers(page, '[role=dialog][aria-label=Export]')).toEqual([]);

async function download(page: Page, button: string | RegExp): Promise<string> {
  const started = page.waitForEvent('download');
  await page.getByRole('button', { name: button }).click();
  const file = await started;
  const path = test.info().outputPath(file.suggestedFilename());
  await file.saveAs(path);
  return path;
}

test('a session leaves as a workbook and as comma-separated text, and comes back from both', async ({ page }) => {
  const errors = collectErrors(page);
  await open(page, '/session/2');
  const nameOf = (step: number) => page.getByLabel(`Name für Schritt ${step}`);
  await nameOf(1).fill('');
  await nameOf(1).press('Enter');
  for (const [kind, copy] of [
    [/\.xlsx/, '/session/5'],
    [/\.csv/, '/session/6'],
  ] as const) {
    await page.goto('/session/2');
    await expect(page.getByRole('button', { name: 'Schritt 1 löschen', exact: true })).toBeVisible();
    await openExport(page);
    const file = await download(page, kind);
    await expect(page.getByRole('dialog', { name: 'Export' })).toBeHidden();

    await page.goto('/');
    await importInput(page).setInputFiles(file);
    await page.waitForURL(copy);
    await expect(page.getByRole('heading', { name: 'Montage Magnetventil Typ B4' })).toBeVisible();
    await expect(nameOf(1)).toHaveValue('Schritt 1');
    await expect(nameOf(6)).toHaveValue('Dichtigkeitsprüfung');
  }
  expect(errors).toEqual([]);
});

test('after an update took the spreadsheet worker away the page loads anew, and then writes and reads workbooks', async ({
  page,
}) => {
  await open(page, '/session/2');
  const loseWorker = (times: number) => page.route(/spreadsheet\.worker/, (route) => route.fulfill({ status: 404 }), { times });
  // What the dialog fetches beforehand, and what the button asks for.
  await loseWorker(2);
  await openExport(page);
  await page.getByRole('button', { name: /Excel \(/ }).click();
  await expect(page.getByText('Export: Erneut versuchen')).toBeVisible();
  await openExport(page);
  const workbook = await download(page, /\.xlsx/);

  await page.goto('/');
  await loseWorker(1);
  await importInput(page).setInputFiles(workbook);
  await expect(page.getByText('Import fehlgeschlagen: Erneut versuchen')).toBeVisible();
  await importInput(page).setInputFiles(workbook);
  await page.waitForURL('/session/5');
});

test('an absurd figure of a file is left out, and named beside the session', async ({ page }) => {
  await open(page);
  const text = 'Titel\n\nSoll;-5;;Gehalt;50000\nNr;Schritt;;;Zeit;;;Zeit\n1;Greifen;0;0;1,5;0;0;9999999999';
  await importInput(page).setInputFiles({ name: 'Linie 3.csv', mimeType: '', buffer: Buffer.from(text) });
  await expect(page.getByText(/Soll-Taktzeit \(s\): -5 < 0.*Runde 9999999999 > 1000000000/)).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Linie 3' })).toBeVisible();
});

test('a damaged file is refused with a message', async ({ page }) => {
  await open(page);
  await importInput(page).setInputFiles({ name: 'a.xlsx', mimeType: '', buffer: Buffer.from('PK\u0003\u0004 damaged') });
  await expect(page.getByText('Import fehlgeschlagen: Datei konnte nicht als Excel gelesen werden')).toBeVisible();
});

test('a backup brings back what was deleted since', async ({ page }) => {
  await open(page);
  const backup = await download(page, 'Backup');
  const rename = (name: string) =>
    page.evaluate(async (prozess) => {
      const opened = indexedDB.open('dada-db');
      await new Promise((resolve) => opened.addEventListener('success', resolve));
      const sessions = opened.result.transaction('sessions', 'readwrite').objectStore('sessions');
      const cleared = sessions.clear();
      await new Promise((resolve) => cleared.addEventListener('success', resolve));
      sessions.add({ prozess, mitarbeiter: '', coach: '', aufnahmedatum: '', createdAt: 1, updatedAt: 1 });
      opened.result.close();
    }, name);
  await rename('Später');
  page.on('dialog', (dialog) => dialog.accept());
  await page.locator('input[type=file][accept=".json"]').setInputFiles(backup);
  await expect(page.getByText('Backup wiederhergestellt: 4 Aufnahmen, 30 Schritte, 0 Szenarien')).toBeVisible();
  await expect(page.getByText('Rüstvorgang CNC-Fräsmaschine F200').first()).toBeVisible();
  await expect(page.getByText('Später')).toBeHidden();
});

test('a page that is open for a recording passes to no other one that a backup brings under its number', async ({
  page,
  context,
}) => {
  await open(page);
  const paths = ['/session/2', '/coaching?sessionId=2', '/calculator?sessionId=2'];
  const others = await Promise.all(
    paths.map(async (path) => {
      const other = await context.newPage();
      await open(other, path);
      await expect(other.getByText('Montage Magnetventil Typ B4').first()).toBeVisible();
      return other;
    }),
  );
  page.on('dialog', (dialog) => dialog.accept());
  const lap = { startMs: 0, endMs: 7000, deltaMs: 7000 };
  const steps = [{ id: 1, sessionId: 2, nr: 1, name: 'Bohren', measurements: [lap] }];
  const text = JSON.stringify({ version: 2, sessions: [{ id: 2, prozess: 'Bohrwerk' }], steps });
  const file = { name: 'a.json', mimeType: 'application/json', buffer: Buffer.from(text) };
  await page.locator('input[type=file][accept=".json"]').setInputFiles(file);
  await expect(page.getByText('Bohrwerk').first()).toBeVisible();
  for (const other of others) {
    await expect(other.getByText('Montage Magnetventil Typ B4')).toHaveCount(0);
    await expect(other.getByText('Bohrwerk')).toHaveCount(0);
  }
});

test('what is half-changed in another window is saved over nothing that a backup brings under its number', async ({
  page,
  context,
}) => {
  await open(page);
  page.on('dialog', (dialog) => dialog.accept());
  const restore = async (name: string, createdAt: number) => {
    const records = {
      sessions: [{ id: 1, createdAt, prozess: name }],
      steps: [],
      reflections: [{ id: 1, createdAt, date: '2027-01-04', targetState: name }],
      workflows: [{ id: 1, createdAt, name }],
    };
    const buffer = Buffer.from(JSON.stringify({ version: 2, ...records }));
    const file = { name: 'a.json', mimeType: 'application/json', buffer };
    await page.locator('input[type=file][accept=".json"]').setInputFiles(file);
    await expect(page.getByText(name).first()).toBeVisible();
  };
  await restore('Alte Presse', 1);
  const halfChange = async (path: string, ...buttons: (string | RegExp)[]) => {
    const other = await context.newPage();
    await open(other, path);
    for (const name of buttons) await other.getByRole('button', { name }).last().click();
    await other.locator('input[value="Alte Presse"], textarea').first().fill('Halb');
    return other;
  };
  const others = [
    await halfChange('/coaching', /Alte Presse/),
    await halfChange('/coaching', 'Tabelle', 'Alte Presse', 'Bearbeiten'),
    await halfChange('/analysis', 'Bearbeiten: Alte Presse'),
  ];
  await restore('Neue Presse', 2);
  for (const other of others) {
    await expect(other.getByText('Alte Presse')).toHaveCount(0);
    const texts = other.locator('input, textarea');
    await expect
      .poll(() => texts.evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value)))
      .not.toContain('Halb');
  }
});

test('what was restored is named while the texts of other pages are still on their way', async ({ page }) => {
  await page.route(/furtherParts/, () => {});
  await open(page);
  page.on('dialog', (dialog) => dialog.accept());
  const text = JSON.stringify({ version: 2, sessions: [{ id: 1, prozess: 'Bohren' }], steps: [] });
  const file = { name: 'a.json', mimeType: 'application/json', buffer: Buffer.from(text) };
  await page.locator('input[type=file][accept=".json"]').setInputFiles(file);
  await expect(page.getByText('Backup: Aufnahmen (1), Schritte (0), Szenarien (0)')).toBeVisible();
});

test('a session is saved to its folder when changes come to rest, and to another one when that is gone', async ({ page }) => {
  await page.addInitScript(() => {
    const pick = async () => (await navigator.storage.getDirectory()).getDirectoryHandle(`${Date.now()}`, { create: true });
    Object.assign(window, { showDirectoryPicker: pick });
  });
  await open(page, '/session/1');
  const readCopy = () =>
    page.evaluate(async () => {
      for await (const folder of (await navigator.storage.getDirectory()).values()) {
        const copy = (folder as FileSystemDirectoryHandle).getFileHandle('Quorvanta_Session_1_autosave.json');
        return (await (await copy.catch(() => null))?.getFile())?.text();
      }
    });
  await page.getByRole('button', { name: 'Autosave' }).click();
  await expect.poll(readCopy).toContain('Rüstvorgang CNC-Fräsmaschine F200');

  await page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    for await (const name of root.keys()) await root.removeEntry(name, { recursive: true });
  });
  await page.reload();
  await page.getByRole('button', { name: /Autosave fehlgeschlagen.*Ordner wählen/ }).click();
  await expect.poll(readCopy).toContain('Rüstvorgang CNC-Fräsmaschine F200');
});

test('a clock runs on where the part that writes workbooks is gone with an update', async ({ page }) => {
  await open(page, '/session/1');
  await go(page);
  await page.route(/spreadsheet/, (route) => route.abort());
  await openExport(page);
  await page.getByRole('button', { name: /Excel \(/ }).click();
  await expect(page.getByText('Fehler: Seite neu laden')).toBeVisible();
  await expect(surface(page)).toBeAttached();
});

test('the report is all that is printed, and Escape closes it with its dialog', async ({ page }) => {
  await open(page, '/session/4');
  await openExport(page);
  await expectAccessible(page);
  await page.getByRole('button', { name: /PDF/ }).click();
  await expectAccessible(page);

  await page.emulateMedia({ media: 'print' });
  await expect(page.locator('#root')).toBeHidden();
  await expect(page.getByRole('dialog', { name: 'Export' })).toBeHidden();
  await expect(page.getByRole('row', { name: 'Zykluszeit gesamt' })).toContainText('2.430,00s');
  await page.emulateMedia({ media: 'screen' });
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog', { name: 'Export' })).toBeHidden();
});

test('every column of a report fits on its sheet however long the times are, and it is saved under its recording’s name', async ({
  page,
}) => {
  await open(page);
  const laps = Array.from({ length: 12 }, (_, cycle) => `0;0;${98_765 + cycle}`).join(';');
  const text = `Titel\n\n\nNr;Schritt${';Zeit;;'.repeat(12)}\n1;Sicherheitsüberprüfungsprotokoll;${laps}`;
  await importInput(page).setInputFiles({ name: 'Linie 3.csv', mimeType: '', buffer: Buffer.from(text) });
  await expect(page).toHaveTitle(/^Linie 3 – /);
  await openExport(page);
  await page.getByRole('button', { name: /PDF/ }).click();
  await expect(page).toHaveTitle(/^Quorvanta_Linie_3_/);

  const sheet = { width: 717, height: 1046 };
  await page.setViewportSize(sheet);
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByRole('columnheader', { name: 'Z12' })).toBeVisible();
  const edges = await page.getByRole('cell').evaluateAll((cells) => cells.map((cell) => cell.getBoundingClientRect().right));
  expect(Math.max(...edges)).toBeLessThanOrEqual(sheet.width);
  await page.emulateMedia({ media: 'screen' });
  await page.keyboard.press('Escape');
  await expect(page).toHaveTitle(/^Linie 3 – /);
});
