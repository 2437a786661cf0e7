/*
 * Drives the recorder itself: taking laps, naming and ordering steps, undoing slips, and keeping
 * what was timed. Most tests create a session, start a run and tap through it, then compare the
 * step names or the laps shown. A run in a session without named steps has five of them, so the
 * number of taps divided by five gives the cycles until a step is added. Names are read from the
 * text fields in one go without waiting, which is why most checks on them poll. Where no ordinary
 * click will do, coordinates or raw touch events are used.
 */
import { expect, type Page, test } from '@playwright/test';
import { barriers, go, open, PHONE, shownLaps, stop, surface, tap } from './helpers';

async function createSession(page: Page, process: string) {
  await expect(page.getByRole('button', { name: /umbenennen$/ })).toHaveCount(4);
  await page.getByRole('button', { name: '+ Neu' }).click();
  await page.getByRole('button', { name: 'Ja, weiter zur Aufnahme' }).click();
  await page.getByLabel('Prozess *').fill(process);
  await page.getByRole('button', { name: 'Aufnahme starten' }).click();
  await expect(page.getByRole('heading', { name: process })).toBeVisible();
}

/**
 * evaluateAll takes the fields as they are at this moment and gives an empty list if there are
 * none yet.
 */
const stepNames = (page: Page) =>
  page
    .getByRole('textbox', { name: /^Name für Schritt/ })
    .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value));

test.describe('on a phone', () => {
  test.use(PHONE);

  test('two recordings are taken, named and summed up', async ({ page }) => {
    await open(page);
    await createSession(page, 'Filter wechseln');
    await go(page);
    // 15 laps over five steps fill three cycles, so the fourth is open; the three become the tabs
    // counted below.
    await tap(page, 15);
    await expect(page.getByText('Zyklus 4/5')).toBeVisible();
    await stop(page);
    await expect(page.getByText('Fertig!')).toBeVisible();

    await page.getByPlaceholder('Neuer Schritt').fill('Dichtung prüfen');
    await page.getByPlaceholder('Neuer Schritt').press('Enter');
    await expect.poll(() => stepNames(page)).toEqual([...[1, 2, 3, 4, 5].map((nr) => `Schritt ${nr}`), 'Dichtung prüfen']);

    await page.getByRole('button', { name: 'Nochmal' }).click();
    await go(page);
    await tap(page, 12);
    await stop(page);

    await page.getByRole('button', { name: '2 Aufnahmen' }).click();
    const entry = (name: string) => page.getByRole('button', { name, exact: true });
    await expect(entry('Aufnahme 1')).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
    await expect(entry('Aktuelle Aufnahme')).not.toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
    page.once('dialog', (question) => question.accept('Frühschicht'));
    await page.getByRole('button', { name: 'Aufnahme 1 umbenennen' }).click();
    await page.getByRole('button', { name: 'Frühschicht', exact: true }).click();
    await expect(page.getByRole('tab')).toHaveCount(3);
    await page.getByRole('button', { name: 'Nochmal' }).click();
    await expect(page.getByRole('button', { name: 'GO', exact: true })).toBeDisabled();
    await expect(page.getByText('65.000,00 € / Jahr')).toBeVisible();
    await page.getByLabel('Multiplikator').fill('2');
    await page.keyboard.press('Enter');
    await expect(page.getByText('130.000,00 € / Jahr')).toBeVisible();

    // The table shows that it goes on to the right, until its end is in sight.
    const table = page.getByRole('region', { name: 'Tabelle' });
    await expect(table).not.toHaveCSS('background-image', 'none');
    // The browser cuts this down to the furthest position there is, so the table ends at its right
    // edge.
    await table.evaluate((scroller) => scroller.scrollTo({ left: scroller.scrollWidth }));
    await expect(table).toHaveCSS('background-image', 'none');

    // Typed faster than a disk writes, every entry is stored.
    const costs = ['Wochenstd.', 'Multiplikator', 'Zyklen/Tag', 'Jahresbrutto'].map((label) => page.getByLabel(label));
    // Each field gets a number of its own, 0,2 to 0,5, so a lost or swapped entry shows.
    for (const [index, field] of costs.entries()) await field.fill(`0,${index + 2}`);
    // The last field still has the focus; moving it away ends its input as well.
    await costs[0]?.focus();
    for (const [index, field] of costs.entries()) await expect(field).toHaveValue(`0,${index + 2}`);
  });

  test('a slip of the thumb takes no step and no recording', async ({ page }) => {
    await open(page, '/session/1');
    // The poll only waits and returns nothing, so the names are read once more after it.
    const before = await expect
      .poll(() => stepNames(page))
      .toHaveLength(8)
      .then(() => stepNames(page));
    const restore = page.getByRole('button', { name: 'Wiederherstellen' });
    for (const slip of [
      page.getByRole('button', { name: 'Schritt 3 löschen' }),
      page.getByRole('button', { name: /^Gewindewalzen/ }),
    ]) {
      await slip.tap();
      await expect(restore).toBeVisible();
      // Without seeing the change first, the comparison after restoring would pass even if nothing
      // had happened.
      await expect.poll(() => stepNames(page)).not.toEqual(before);
      await restore.tap();
      await expect.poll(() => stepNames(page)).toEqual(before);
      await expect(shownLaps(page)).toHaveCount(8);
      // Otherwise the button of this slip could be mistaken for that of the next.
      await expect(restore).toBeHidden();
    }
  });

  test('every lap is there after the plug was pulled in the middle of a run', async ({ page, context }) => {
    await open(page);
    await createSession(page, 'Presse rüsten');
    const address = page.url();
    await go(page);
    await tap(page, 7);
    // Closing this way runs no unload handlers, so each lap must have been stored before, not on
    // leaving.
    await page.close({ runBeforeUnload: false });

    // A new page in the same context shares the storage of the closed one.
    const again = await context.newPage();
    await open(again, address);
    // Of seven laps five fill the first cycle and two lie in the second.
    await expect(shownLaps(again)).toHaveCount(5);
    await again.getByRole('tab', { name: 'Z2' }).click();
    await expect(shownLaps(again)).toHaveCount(2);
    again.once('dialog', (question) => question.accept());
    await again.getByRole('button', { name: 'Alles zurücksetzen' }).click();
    await expect(shownLaps(again)).toHaveCount(0);
  });

  test('a tap on the second line of a name sets the caret there', async ({ page }) => {
    await open(page, '/session/4');
    const name = page.getByLabel('Name für Schritt 6');
    // 34 pixels down the tap meets the second line; a caret at the end would put the word
    // elsewhere.
    await name.tap({ position: { x: 10, y: 34 } });
    await page.keyboard.type('jetzt ');
    // Which word begins that line depends on the font.
    await expect(name).toHaveValue(/^Freigabeentscheidung (und )?jetzt /);
  });

  test('cycles taken without a session become one', async ({ page }) => {
    await open(page, '/times');
    await go(page);
    await tap(page, 5);
    await stop(page);
    // Five laps were one cycle; without the first step its total must shrink and the later steps
    // move up, so four remain, numbered from 1.
    await page.getByRole('button', { name: 'Schritt 1 löschen' }).click();
    // Total and best cycle may be redrawn at different moments. The short limit lets a stale total
    // fail quickly, and the block then reads it again.
    await expect(async () => {
      const total = await page.getByRole('row', { name: /^1 / }).getByRole('cell').last().textContent();
      await expect(page.getByText(`Bester Zyklus: ${total}`)).toBeVisible({ timeout: 100 });
    }).toPass();

    await page.getByRole('button', { name: 'Als Aufnahme speichern' }).click();
    await page.getByLabel('Prozessname *').fill('Karton falten');
    // The default names make way, and Enter leads from one to the next.
    await page.getByRole('group', { name: 'Schrittnamen' }).getByLabel('Name für Schritt 3').click();
    await page.keyboard.type('Falten');
    await page.keyboard.press('Enter');
    await page.keyboard.type('Kleben');
    // Enter in the last field saves the session.
    await page.keyboard.press('Enter');
    await expect(page.getByRole('heading', { name: 'Karton falten' })).toBeVisible();
    await expect(shownLaps(page)).toHaveCount(4);
    expect(await stepNames(page)).toEqual(['Schritt 1', 'Schritt 2', 'Falten', 'Kleben']);
  });

  test('the panel and the name of the current step stay in sight, also on a phone on its side', async ({ page }) => {
    await open(page);
    await createSession(page, 'Motor prüfen');
    await go(page);
    await tap(page, 3);
    const held = [
      surface(page),
      page.getByRole('button', { name: '⏹ Stop' }),
      page.getByLabel('Name für Schritt 4'),
      page.getByRole('button', { name: 'Notizen' }),
    ];
    for (const [width, height] of [
      [390, 844],
      [844, 390],
    ] as const) {
      await page.setViewportSize({ width, height });
      const inPlace = async () => {
        const boxes = await Promise.all(held.map((element) => element.boundingBox()));
        // A panel, row or notes button that is not drawn gets a top of -1, which fails the
        // comparison below.
        const [panel, stopButton, row, notes] = boxes.map((box) => ({
          top: box?.y ?? -1,
          end: (box?.y ?? 0) + (box?.height ?? 0),
        }));
        if (!panel || !stopButton || !row || !notes) return false;
        // Stop can end above or below the panel's lower edge, so the row is measured from the
        // deeper of the two: if they end at 200 and 180, it must start from 200 up to below 220.
        const buttonsEnd = Math.max(panel.end, stopButton.end);
        return panel.top >= 0 && panel.top < 10 && row.top >= buttonsEnd && row.top < buttonsEnd + 20 && notes.top > panel.end;
      };
      await expect.poll(inPlace).toBe(true);
    }
  });

  test('a second tap where Stop was begins no run, however late it comes', async ({ page }) => {
    await open(page);
    await createSession(page, 'Kiste heben');
    await go(page);
    await tap(page, 1);
    // Stop will be gone after the first tap, so its place is noted now and tapped by coordinates.
    const box = await page.getByRole('button', { name: '⏹ Stop' }).boundingBox();
    if (!box) throw new Error('no button');
    for (let taps = 0; taps < 2; taps++) {
      await page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2);
      await page.waitForTimeout(600);
    }
    await expect(surface(page)).toBeHidden();
    await page.getByRole('tab', { name: 'Z1' }).click();
    await expect(shownLaps(page)).toHaveCount(1);
  });

  test('a long press and a slip of the thumb are laps, scrolling is none', async ({ page, context }) => {
    await open(page);
    await createSession(page, 'Palette packen');
    await go(page);
    const finger = await context.newCDPSession(page);
    const touch = async (holdMs: number, moveX: number, moveY: number) => {
      await page.waitForTimeout(250);
      // Looked up anew for each touch, as scrolling may have moved it.
      const box = await surface(page).boundingBox();
      if (!box) throw new Error('no surface');
      const from = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
      await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] });
      // The finger travels in three moves: for -120 it passes -36 and -72 first, as a real swipe
      // would come in parts.
      for (const part of [0.3, 0.6, 1]) {
        const point = { x: from.x + moveX * part, y: from.y + moveY * part };
        if (moveX || moveY) await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] });
      }
      await page.waitForTimeout(holdMs);
      await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    };
    await touch(30, 0, 0);
    await expect(page.getByText('Schritt 2/5')).toBeVisible();
    await touch(900, 0, 0);
    await expect(page.getByText('Schritt 3/5')).toBeVisible();
    await touch(30, 40, 5);
    await expect(page.getByText('Schritt 4/5')).toBeVisible();
    // A drift of 30 pixels up or 45 down still counts as a lap; the 120 further below are a
    // scroll.
    await touch(30, 0, -30);
    await expect(page.getByText('Schritt 5/5')).toBeVisible();
    await touch(30, 0, 45);
    await expect(page.getByText('Zyklus 2/5')).toBeVisible();
    await touch(30, 0, -120);
    // Step 1 is shown already, so without a wait the check would pass before a wrong lap could
    // appear.
    await page.waitForTimeout(300);
    await expect(page.getByText('Schritt 1/5')).toBeVisible();
  });
});

test('steps are named in two words, ordered and locked while the recorder runs', async ({ page }) => {
  await open(page);
  await createSession(page, 'Welle drehen');
  for (const name of ['A', 'B', 'C']) {
    await page.getByPlaceholder('Neuer Schritt').fill(name);
    await page.getByRole('button', { name: 'Schritt hinzufügen' }).click();
  }
  await expect.poll(() => stepNames(page)).toEqual(['A', 'B', 'C']);
  const field = page.getByLabel('Name für Schritt 2');
  // Typed key by key over the selected name, since the blank in the middle is what this tries.
  await field.selectText();
  await field.pressSequentially('Teil spannen');
  await field.blur();
  await expect.poll(() => stepNames(page)).toEqual(['A', 'Teil spannen', 'C']);

  const rows = page.getByRole('listitem').filter({ has: page.getByRole('textbox', { name: /^Name für/ }) });
  await rows.nth(0).dragTo(rows.nth(2), { sourcePosition: { x: 15, y: 20 } });
  await expect.poll(() => stepNames(page)).toEqual(['Teil spannen', 'C', 'A']);
  // The handle is found by the step's name, so the same locator follows C to its new place.
  const handle = page.getByRole('button', { name: 'Reihenfolge anpassen: C' });
  await handle.focus();
  await page.keyboard.press('ArrowDown');
  await expect.poll(() => stepNames(page)).toEqual(['Teil spannen', 'A', 'C']);
  // The message need only be in the page, not in sight, for a screen reader to announce it.
  await expect(page.getByRole('status').filter({ hasText: 'C: 3 / 3' })).toBeAttached();
  await expect(handle).toBeFocused();
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => stepNames(page)).toEqual(['Teil spannen', 'C', 'A']);

  // Typed and not yet added, it is a step of the run all the same.
  await page.getByPlaceholder('Neuer Schritt').fill('E');
  await go(page);
  await tap(page, 1);
  await expect.poll(() => stepNames(page)).toEqual(['Teil spannen', 'C', 'A', 'E']);
  await expect(page.getByRole('status').filter({ hasText: /^Schritt 2, Zyklus 1$/ })).toBeAttached();
  await expect(page.locator('[aria-current="step"]').getByRole('textbox')).toHaveValue('C');
  await expect(page.getByRole('button', { name: 'Schritt 1 löschen' })).toBeHidden();
  await expect(page.getByRole('button', { name: 'Vorlagen', exact: true })).toBeDisabled();
  // A step added during the run lengthens the open cycle: one lap before and four after now make
  // five.
  await page.getByPlaceholder('Neuer Schritt').fill('D');
  await page.getByPlaceholder('Neuer Schritt').press('Enter');
  await expect(page.getByText('Schritt 2/5')).toBeVisible();
  await tap(page, 4);
  await expect(page.getByText('Zyklus 2/5')).toBeVisible();

  // The run is still going, so the check covers the page in that state.
  expect(await barriers(page)).toEqual([]);
});
