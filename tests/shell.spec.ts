import { expect, type Page, test } from '@playwright/test';
import { collectErrors, go, open, PHONE, reachAndPress, stop, tap, translate } from './helpers';

const notes = (page: Page) => page.getByRole('dialog', { name: 'Notizen' });

test('the product word stands from the first picture on and hands over after 2.8 seconds', async ({ page }) => {
  await page.addInitScript(() => localStorage.setItem('dada_onboarded_v1', '1'));
  await page.goto('/', { waitUntil: 'commit' });
  const started = Date.now();
  await expect(page.getByText('Quorvanta', { exact: true })).toBeVisible();
  await page.locator('#main-content').waitFor();
  expect(Date.now() - started).toBeGreaterThan(2500);
  await expect(page.locator('#pre-splash')).toHaveCount(0);
  expect(await page.evaluate(() => document.documentElement.className)).toBe('dark');
});

test('a start whose files fail is tried again by itself, until the reader is asked to in their language', async ({ page }) => {
  let documents = 0;
  page.on('request', (request) => {
    if (request.isNavigationRequest()) documents++;
  });
  await page.addInitScript(() => localStorage.setItem('quorvanta-language', 'hu'));
  const failures = [/index-/, /start-.*js/, /start-.*css/, /index-/, /start-.*js/, /workflow-.*json/];
  await page.route(/assets/, (route) => {
    const fails = failures[documents - 1]?.test(route.request().url());
    if (documents === failures.length && fails) failures.pop();
    return fails ? route.abort() : route.continue();
  });
  await page.goto('/', { waitUntil: 'commit' });
  await page.getByRole('alert').getByRole('button', { name: 'Oldal újratöltése' }).click();
  await expect(page.locator('#main-content')).toContainText('Szerelési folyamat');
  expect(documents).toBe(6);
});

test('a start whose texts fail or never come is tried again, and never shows their names in their place', async ({ page }) => {
  await page.clock.install();
  let documents = 0;
  page.on('request', (request) => {
    if (request.isNavigationRequest()) documents++;
  });
  // Like Firefox, which fetches a module that failed only for another document.
  await page.route(/common-.*js/, async (route) => {
    if (documents === 1) await route.abort();
    else if (documents === 2) await page.clock.fastForward(20_000);
    else await route.continue();
  });
  await page.goto('/');
  await page.locator('#main-content').waitFor();
  expect(await page.getByRole('navigation').last().innerText()).toContain('Analyse');
  expect(documents).toBe(3);
});

test('a page whose file is never answered comes with another request', async ({ page }) => {
  await page.clock.install();
  const parts = /furtherParts-.*js/;
  await page.route(parts, () => {}, { times: 1 });
  const asked = page.waitForRequest(parts);
  await open(page);
  await asked;
  await page.getByRole('link', { name: 'Zustandsrechner' }).last().click();
  await page.clock.fastForward(60_000);
  await expect(page.getByRole('heading', { name: 'Zustandsrechner' })).toBeVisible();
});

test('theme and language are chosen in the header and outlast a reload', async ({ page }) => {
  await open(page);
  await page.getByRole('button', { name: 'Hellen Modus aktivieren' }).click();
  await page.getByRole('button', { name: 'Language' }).click();
  await page.getByRole('button', { name: /Français/ }).click();
  await expect(page.getByRole('navigation').getByRole('link', { name: 'Analyse' })).toBeVisible();
  await expect(page.locator('html')).toHaveAttribute('lang', 'fr');
  await page.reload();
  await expect(page.getByRole('button', { name: 'Language' })).toContainText('fr');
  await expect(page.locator('html')).not.toHaveClass(/dark/);
});

test('old and unknown addresses lead on or to an empty page, and back', async ({ page }) => {
  await open(page, '/analysis');
  await expect(page.getByRole('link', { name: 'Analyse' })).toHaveAttribute('aria-current', 'page');
  await page.goto('/philosophy');
  await expect(page).toHaveURL('/coaching');
  await page.goto('/nowhere');
  await expect(page.locator('#root')).toBeEmpty();
  await page.goBack();
  await expect(page).toHaveURL('/coaching');
});

test('notes of a session are taken on every page that is open for it', async ({ page }) => {
  await open(page, '/session/1');
  await page.getByRole('button', { name: 'Notizen' }).click();
  const text = notes(page).getByLabel('Notiz', { exact: true });
  await text.fill('x'.repeat(1200));
  await expect(notes(page)).toContainText('1000/1000');
  await text.fill('  Spänerinne voll ');
  await page.getByRole('link', { name: 'Aufnahmen', exact: true }).click();
  await expect(notes(page)).toBeHidden();
  await page.goBack();
  await page.getByRole('button', { name: 'Notizen' }).click();
  await notes(page).getByRole('button', { name: 'Speichern' }).dblclick();
  await expect(notes(page)).toContainText('Gespeichert!');
  await expect(notes(page).getByRole('listitem')).toHaveCount(1);
  await text.fill('Öl nachgefüllt');
  await notes(page).getByRole('button', { name: 'Speichern' }).click();
  await expect(notes(page).getByRole('listitem')).toContainText(['Öl nachgefüllt', 'Spänerinne voll']);
  await notes(page).getByRole('button', { name: 'Notiz löschen' }).first().click();

  await open(page, '/coaching?sessionId=1');
  await page.getByRole('button', { name: 'Notizen' }).click();
  await expect(notes(page)).toContainText('Coaching — Karte ?');
  await expect(notes(page).getByRole('listitem')).toContainText('Spänerinne voll');
  await notes(page).getByRole('button', { name: 'Notiz löschen' }).click();
  await expect(notes(page).getByRole('listitem')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Notizen' })).toBeFocused();
});

test('a page that an update took away reloads the document once, then says so, and can be asked for again', async ({ page }) => {
  await open(page);
  let loads = 0;
  page.on('load', () => loads++);
  const gone = /CalculatorPage/;
  await page.route(gone, (route) => route.fulfill({ status: 404 }));
  await page.getByRole('link', { name: 'Zustandsrechner' }).click();
  await expect(page.getByRole('alert')).toContainText('Etwas ist schiefgelaufen');
  expect(loads).toBe(1);
  await page.unroute(gone);
  await page.getByRole('button', { name: 'Erneut versuchen' }).click();
  await expect(page.locator('#main-content')).toBeVisible();
  await expect(page).toHaveURL('/calculator');
});

test('no update ends a run: what it took away asks for a new load, which waits until the run is saved', async ({ page }) => {
  await open(page, '/analysis');
  await page.getByRole('button', { name: 'Zum Dashboard hinzufügen' }).first().click();
  await page.getByRole('link', { name: 'Stoppuhr' }).click();
  await go(page);
  let loads = 0;
  page.on('load', () => loads++);
  await page.route(/assets\/(CoachingPage|DynamicWidget|backup|editMode)/, (route) => route.fulfill({ status: 404 }));
  const wayBack = page.getByRole('link', { name: 'Zurück zur laufenden Aufnahme' });

  await page.getByRole('link', { name: 'Coaching' }).click();
  page.once('dialog', (question) => question.dismiss());
  await page.getByRole('alert').getByRole('button', { name: 'Seite neu laden' }).click();
  await page.getByRole('link', { name: 'Aufnahmen' }).click();
  // The rest of the page stands without a widget that is gone.
  await expect(page.getByRole('alert').getByRole('button', { name: 'Seite neu laden' })).toBeVisible();
  for (const name of ['Backup', 'Dashboard anpassen']) {
    await page.getByRole('button', { name }).click();
    await expect(page.getByText('Fehler: Seite neu laden')).toBeVisible();
    await page.getByText('Fehler: Seite neu laden').click();
  }
  const file = { version: 1, sessions: [{ id: 1, prozess: 'Palette wickeln' }], steps: [] };
  const chosen = { name: 'a.json', mimeType: 'application/json', buffer: Buffer.from(JSON.stringify(file)) };
  await page.locator('input[type=file][accept*=xlsx]').setInputFiles(chosen);
  await expect(page.getByText('1 Aufnahme importiert')).toBeVisible();

  await wayBack.click();
  await expect(wayBack).toBeHidden();
  await tap(page, 5);
  await stop(page);
  await page.getByRole('button', { name: 'Als Aufnahme speichern' }).click();
  await page.getByLabel('Prozessname *').fill('Folie schneiden');
  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Folie schneiden' })).toBeVisible();
  expect(loads).toBe(0);
  await page.getByRole('link', { name: 'Coaching' }).first().click();
  await expect.poll(() => loads).toBe(1);
});

test('without a network a page that was never fetched leaves the application standing', async ({ page, context }) => {
  await open(page);
  await context.setOffline(true);
  await page.getByRole('link', { name: 'Zustandsrechner' }).click();
  await expect(page.getByRole('alert')).toContainText('Etwas ist schiefgelaufen');
});

test('help that could not be fetched opens once the network is back', async ({ page }) => {
  const parts = /furtherParts/;
  await page.route(parts, (route) => route.abort());
  await open(page);
  await page.getByRole('banner').getByRole('button', { name: 'Hilfe öffnen' }).click();
  await expect(page.getByText('Laden...')).toBeVisible();
  await page.unroute(parts);
  await expect(page.getByRole('dialog', { name: 'Hilfe & Anleitung' })).toBeVisible();
});

test('help that the browser never fetches again comes with the document, which is loaded anew once by itself and then when asked', async ({
  page,
}) => {
  let documents = 0;
  page.on('request', (request) => {
    if (request.isNavigationRequest()) documents++;
  });
  await page.route(/furtherParts/, (route) => (documents > 2 ? route.continue() : route.abort()));
  await open(page);
  await expect.poll(() => documents).toBe(2);
  await page.getByRole('banner').getByRole('button', { name: 'Hilfe öffnen' }).click();
  await expect(page.getByRole('dialog', { name: 'Hilfe & Anleitung' })).toBeVisible();
});

test('the focus stays in an open dialog, also after a press on its text', async ({ page }) => {
  await open(page, '/session/1');
  await page.getByRole('button', { name: 'Aufnahme exportieren' }).click();
  const dialog = page.getByRole('dialog', { name: 'Export' });
  await dialog.getByText(/Schritte aus/).click();
  for (let press = 0; press < 12; press++) {
    await page.keyboard.press('Tab');
    expect(await dialog.evaluate((element) => element.contains(document.activeElement))).toBe(true);
  }
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Aufnahme exportieren' })).toBeFocused();
});

test('who works by keyboard goes on where the last key was pressed, and the window says where', async ({ page }) => {
  await open(page, '/session/1');
  await expect(page).toHaveTitle('Rüstvorgang CNC-Fräsmaschine F200 – Aufnahme – Quorvanta');
  const main = page.getByRole('main');
  const button = (name: string) => main.getByRole('button', { name, exact: true });
  const expectAfter = async (pressed: string, focused: string) => {
    await reachAndPress(button(pressed));
    await expect(button(focused), pressed).toBeFocused();
  };
  await expectAfter('GO', 'Nächster Schritt');
  for (let tap = 0; tap < 8; tap++) {
    await page.waitForTimeout(220);
    await page.keyboard.press('Space');
  }
  await reachAndPress(button('⏹ Stop'));
  // The second half of a double press was not meant for what has the focus now.
  await page.keyboard.press('Enter');
  await expect(button('Nochmal')).toBeFocused();
  await expectAfter('Nochmal', 'GO');
  await reachAndPress(button('Aufnahme bearbeiten'));
  await expect(main.getByLabel('Prozess *')).toBeFocused();
  await expectAfter('Abbrechen', 'Aufnahme bearbeiten');

  // Fewer controls are left behind the message than before.
  await reachAndPress(button('Vorlagen'));
  await reachAndPress(main.getByRole('button', { name: /^Montage \(allgemein\)/ }));
  await expect(page.getByRole('button', { name: 'Wiederherstellen' })).toBeFocused();
  for (let press = 0; press < 2; press++) await page.keyboard.press('Tab');
  await expect(button('Vorlagen')).toBeFocused();

  await reachAndPress(main.getByRole('link', { name: 'Datenschutzerklärung' }));
  await expect(page).toHaveTitle('Datenschutzerklärung – Quorvanta');
  await expect(main).toBeFocused();
});

test('every page is one press away at every width', async ({ page }) => {
  await open(page);
  for (const width of [320, 640, 900, 960, 1280]) {
    await page.setViewportSize({ width, height: 700 });
    const links = page.getByRole('navigation').getByRole('link');
    await expect(links).toHaveCount(5);
    for (const link of await links.all()) await expect(link, String(width)).toBeInViewport({ ratio: 0.95 });
  }
});

test('the round button lies on nothing, at every size of the window', async ({ page }) => {
  for (const [width, height] of [
    [320, 640],
    [740, 360],
    [768, 1024],
    [1000, 700],
  ] as const) {
    await page.setViewportSize({ width, height });
    await open(page, '/session/1');
    await expect(page.getByText('Tabelle', { exact: true })).toBeAttached();
    const beneath = await page.getByRole('button', { name: 'Notizen' }).evaluate((button) => {
      const { left, right, top, bottom } = button.getBoundingClientRect();
      const corners = [left + 1, right - 1].flatMap((x) => [top + 1, bottom - 1].map((y) => document.elementsFromPoint(x, y)));
      const next = corners.map((elements) => elements.find((element) => !button.contains(element)));
      return next.filter((element) => element?.closest('main > *, nav a')).length;
    });
    expect(beneath, `${width} × ${height}`).toBe(0);
  }
});

test('on paper figures stand dark on white, without the controls around them', async ({ page }) => {
  for (const path of ['/calculator', '/analysis']) {
    await open(page, path);
    await expect(page.getByRole('main').getByRole('heading').first()).toBeVisible();
    await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
    await page.emulateMedia({ media: 'print' });
    await expect(page.getByText('Demo-Vorschau')).toHaveCount(0);
    await expect(page.getByRole('main')).toHaveCSS('color', 'rgb(15, 23, 42)');
    await expect(page.locator('body')).toHaveCSS('background-color', 'rgb(255, 255, 255)');
    for (const role of ['banner', 'navigation'] as const) await expect(page.getByRole(role)).toHaveCount(0);
    await expect(page.locator('.btn:visible')).toHaveCount(0);
    await page.emulateMedia({ media: 'screen' });
  }
  await page.getByRole('button', { name: 'Warten markieren für Schritt 1' }).click();
  await page.emulateMedia({ media: 'print' });
  await expect(page.locator('.btn:visible'), 'marks that were set').toHaveText('Warten');
});

test('recordings that can’t be read are no empty list', async ({ page }) => {
  await page.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      throw new DOMException('The storage of this browser is blocked.', 'UnknownError');
    };
  });
  // The page that this waits for never comes.
  void open(page).catch(() => {});
  await expect(page.getByRole('alert')).toContainText('Der Browser kann deine Aufnahmen nicht öffnen.');
  await expect(page.getByRole('alert')).toContainText('The storage of this browser is blocked.');
  await expect(page.getByRole('alert')).not.toContainText('UnknownError');
});

test('a browser that refuses to keep settings shows every page', async ({ page }) => {
  await page.addInitScript(() => {
    for (const store of ['localStorage', 'sessionStorage']) {
      Object.defineProperty(window, store, {
        get() {
          throw new DOMException('Access is denied for this document.', 'SecurityError');
        },
      });
    }
  });
  for (const path of ['/', '/session/1', '/times', '/calculator', '/coaching?sessionId=1', '/analysis', '/privacy']) {
    await page.goto(path);
    await page.getByRole('dialog').getByRole('button', { name: 'Schließen' }).click();
    await expect(page.getByRole('main').getByRole('heading').first(), path).toBeVisible();
  }
});

test('a page that the browser translates goes on recording and showing what changes', async ({ page }) => {
  const errors = collectErrors(page);
  await translate(page);
  await open(page, '/session/1');
  const main = page.getByRole('main');
  for (const recordings of ['2 Aufnahmen', '3 Aufnahmen']) {
    await go(page);
    for (const step of [2, 3, 4, 5, 6, 7, 8, 1]) {
      await tap(page, 1);
      await expect(main.getByText(`Schritt ${step}/8`)).toBeVisible();
    }
    await stop(page);
    await main.getByRole('button', { name: 'Nochmal' }).click();
    await expect(main.getByRole('button', { name: recordings })).toBeVisible();
  }
  for (const name of ['Coaching', 'Aufnahmen', 'Zustandsrechner', 'Stoppuhr', 'Analyse']) {
    await page.getByRole('navigation').getByRole('link', { name }).click();
    await page.getByRole('button', { name: /^Zu .*modus wechseln/ }).click();
    await expect(main.getByRole('heading').first()).toBeVisible();
  }
  expect(errors).toEqual([]);
});

test.describe('on a phone', () => {
  test.use(PHONE);

  test('Back closes what lies over the page, and only then leaves the page', async ({ page }) => {
    await open(page);
    await page
      .getByRole('link', { name: /Rüstvorgang CNC-Fräsmaschine F200/ })
      .last()
      .click();
    const openers = ['Hilfe öffnen', 'Language: de', 'Aufnahme exportieren', 'Notizen', '1 Aufnahme'];
    for (const name of openers) {
      const opener = page.getByRole('button', { name, exact: true });
      await opener.click();
      const layer = name === '1 Aufnahme' ? page.getByText('Aktuelle Aufnahme') : page.getByRole('dialog');
      await expect(layer, name).toBeVisible();
      await page.goBack();
      await expect(layer, name).toBeHidden();
      await expect(page).toHaveURL('/session/1');
    }
    await page.getByRole('button', { name: 'Language' }).click();
    await page.getByRole('button', { name: 'Close' }).click();
    await page.goBack();
    await expect(page).toHaveURL('/');
  });

  test('going back from a recording leads to its place in the list, as it was searched', async ({ page }) => {
    await open(page);
    await page.getByRole('searchbox').fill('CNC');
    const recording = page.getByRole('link', { name: /Rüstvorgang CNC-Fräsmaschine F200/ }).last();
    await recording.click();
    await expect(page).toHaveURL('/session/1');
    await expect.poll(() => page.evaluate(() => window.scrollY)).toBe(0);
    await page.goBack();
    await expect(recording).toBeInViewport();
    await recording.click();
    await page.getByRole('link', { name: 'Zurück zur Übersicht' }).click();
    await expect(recording).toBeInViewport();
    await expect(page.getByRole('searchbox')).toHaveValue('CNC');
  });

  test('a name that was changed leaves the page where it was', async ({ page }) => {
    await open(page, '/');
    const rename = page.getByRole('button', { name: /umbenennen$/ }).last();
    await rename.scrollIntoViewIfNeeded();
    await rename.evaluate((button) => scrollBy(0, button.getBoundingClientRect().bottom - innerHeight + 140));
    const place = () => page.evaluate(() => scrollY);
    const before = await place();
    await rename.tap();
    await page.keyboard.press('Enter');
    await expect(rename).toBeFocused();
    expect(await place()).toBe(before);
  });

  test('held sideways it shows what one came for', async ({ page }) => {
    await page.setViewportSize({ width: 740, height: 360 });
    await open(page, '/times');
    await page.getByRole('button', { name: 'Einfach' }).tap();
    await expect(page.getByRole('button', { name: 'Start' })).toBeInViewport({ ratio: 1 });
    await page.getByRole('link', { name: 'Coaching' }).tap();
    await page.getByRole('button', { name: 'Live Coaching' }).tap();
    await page.getByRole('button', { name: 'Los geht’s' }).tap();
    const question = page.getByRole('heading', { name: 'Was ist dein Zielzustand?' });
    await expect(question).toBeInViewport({ ratio: 1 });
    await page.reload();
    await expect(question).toBeInViewport({ ratio: 1 });
  });

  test('text half as large again fits', async ({ page }) => {
    await page.setViewportSize({ width: 360, height: 740 });
    await open(page, '/times');
    const enlarge = () => page.addStyleTag({ content: 'html { font-size: 24px }' });
    const widthOf = () => page.evaluate(() => document.documentElement.scrollWidth);
    await enlarge();
    await page.getByRole('button', { name: 'Einfach' }).tap();
    expect(await page.getByRole('timer').evaluate((clock) => clock.scrollWidth <= clock.clientWidth)).toBe(true);
    expect(await widthOf()).toBe(360);
    const isCut = (labels: Element[]) => labels.some((label) => label.scrollWidth > label.clientWidth);
    expect(await page.getByRole('navigation').locator('span').evaluateAll(isCut), 'words on the tabs').toBe(false);
    await open(page, '/session/1');
    await enlarge();
    await expect(page.getByText('18.2.2026 · Jonas')).toBeInViewport({ ratio: 1 });
    const template = page.getByRole('button', { name: 'Durchlaufzeit Schraube' });
    expect(await template.evaluate((card) => card.scrollWidth <= card.clientWidth), 'words on a template').toBe(true);
    await page.getByRole('button', { name: 'Aufnahme bearbeiten' }).tap();
    expect(await widthOf()).toBe(360);
    await page.getByRole('button', { name: 'GO', exact: true }).tap();
    const row = page.getByLabel('Name für Schritt 1', { exact: true });
    const tabs = page.getByRole('navigation');
    await expect
      .poll(async () => ((await row.boundingBox())?.y ?? 0) + ((await row.boundingBox())?.height ?? 0))
      .toBeLessThanOrEqual((await tabs.boundingBox())?.y ?? 0);
    await page.setViewportSize({ width: 320, height: 640 });
    await open(page, '/calculator');
    await enlarge();
    await page.getByRole('tab', { name: 'IST-Zustand' }).tap();
    const title = page.getByRole('button', { name: 'Zyklusergebnisse' });
    expect(await title.evaluate((button) => button.scrollWidth <= button.clientWidth), 'words of a heading').toBe(true);
    expect(await widthOf()).toBe(320);
  });

  test('the tabs lead to every page and never cover its end', async ({ page }) => {
    const errors = collectErrors(page);
    await open(page, '/privacy');
    const tabs = page.getByRole('navigation', { name: 'Hauptnavigation' });
    for (const [name, path] of [
      ['Coaching', '/coaching'],
      ['Zustandsrechner', '/calculator'],
      ['Stoppuhr', '/times'],
      ['Analyse', '/analysis'],
      ['Aufnahmen', '/'],
    ] as const) {
      await tabs.getByRole('link', { name }).click();
      await expect(page).toHaveURL(path);
      const isWhole = (label: Element) => label.scrollWidth <= label.clientWidth;
      expect(await tabs.getByText(name, { exact: true }).evaluate(isWhole), `${name} stands whole`).toBe(true);
      const last = page.getByRole('link', { name: 'Datenschutzerklärung' });
      await last.scrollIntoViewIfNeeded();
      await last.click({ trial: true });
    }
    expect(errors).toEqual([]);
  });
});
