import { expect, type Page, test } from '@playwright/test';
import { barriers, open, PHONE, reachAndPress } from './helpers';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const expectStep = (page: Page, nr: number) =>
  expect(page.locator('[data-coaching-step]')).toHaveAttribute('data-coaching-step', String(nr));

const expectAccessible = async (page: Page) => expect(await barriers(page)).toEqual([]);

/** From now on the database refuses to change records, as it does on a full device. */
async function refuseWrites(page: Page, refuse: boolean) {
  await page.evaluate((refuse) => {
    const store = IDBObjectStore.prototype as unknown as { put: unknown; realPut?: unknown; add: unknown; realAdd?: unknown };
    store.realPut ??= store.put;
    store.realAdd ??= store.add;
    const fail = () => {
      throw new DOMException('The device is full', 'QuotaExceededError');
    };
    store.put = refuse ? fail : store.realPut;
    store.add = refuse ? fail : store.realAdd;
  }, refuse);
}

/** Lets every write of a coaching wait until it is released. */
async function holdReflections(page: Page) {
  await page.evaluate(async () => {
    const database = await new Promise<IDBDatabase>((resolve) => {
      const opening = indexedDB.open('dada-db');
      opening.onsuccess = () => resolve(opening.result);
    });
    const store = database.transaction('reflections', 'readwrite').objectStore('reflections');
    const stay = () => {
      if (!('released' in window)) store.count().onsuccess = stay;
      else database.close();
    };
    stay();
  });
  return () => page.evaluate(() => void Object.assign(window, { released: true }));
}

/** Saves a coaching that answers the first question alone. */
async function saveCoaching(page: Page, targetState: string) {
  await button(page, 'Los geht’s').click();
  await page.getByRole('textbox').fill(targetState);
  await button(page, 'Zu Frage 5').click();
  await button(page, 'Abschließen').click();
  await expect(button(page, '+ Neues Coaching')).toBeVisible();
}

test.describe('on a phone', () => {
  test.use(PHONE);

  test('live mode leads through the five questions without a search for the next button', async ({ page }) => {
    await open(page, '/coaching?sessionId=1');
    await button(page, 'Live Coaching').tap();
    await expectStep(page, 0);
    await button(page, 'Los geht’s').tap();

    for (const nr of [1, 2, 3, 4, 5]) {
      await expectStep(page, nr);
      await expect(page.getByText(`Live Coaching — Frage ${nr} von 5`)).toBeInViewport();
      await expect(page.getByRole('heading', { level: 2 }).first()).toBeInViewport();
      await page
        .getByRole('button', { name: /als beantwortet markieren/ })
        .first()
        .tap();
      await page.getByRole('button', { expanded: false }).and(page.locator('li button')).first().tap();
      await expect(page.locator('li p', { hasText: '„' }).first()).toBeVisible();
      if (nr === 2 || nr === 5) await expectAccessible(page);
      const onward = button(page, nr < 5 ? 'Weiter →' : 'Neustart');
      await expect(onward).toBeInViewport({ ratio: 1 });
      await onward.tap();
    }
    await expectStep(page, 1);
    await expect(page.getByRole('button', { pressed: true, name: /als beantwortet markieren/ })).toHaveCount(0);
  });

  test('who comes back finds the topics of the welcome closed, and ticks a guiding question anywhere on its line', async ({
    page,
  }) => {
    await open(page, '/coaching');
    const topic = page.getByText('Die 5 Fragen führen dich');
    await expect(topic).toBeVisible();
    await saveCoaching(page, 'Takt 60 s');
    await page.reload();
    const heading = button(page, 'Wie läuft das Coaching ab?');
    await expect(heading).toBeVisible();
    await expect(topic).toBeHidden();
    await heading.tap();
    await expect(topic).toBeVisible();
    await expectAccessible(page);

    await button(page, 'Los geht’s').tap();
    const line = page
      .getByRole('listitem')
      .filter({ has: button(page, /als beantwortet markieren/) })
      .first();
    const box = await line.boundingBox();
    for (const y of [20, (box?.height ?? 0) - 12]) {
      await line.tap({ position: { x: 150, y } });
      await expect(line.getByRole('button', { pressed: true })).toHaveCount(y === 20 ? 1 : 0);
    }
    await line.getByText('n/a').tap();
    await expect(line.getByRole('button', { pressed: true })).toHaveText('n/a');
  });

  test('a double tap neither skips the first question nor opens a stored coaching', async ({ page }) => {
    await open(page, '/coaching');
    await saveCoaching(page, 'Takt 60 s');
    await page.getByRole('button', { name: /Takt 60 s/ }).dispatchEvent('click', { detail: 2 });
    await button(page, '+ Neues Coaching').tap();
    await button(page, 'Los geht’s').dblclick();
    await expectStep(page, 1);
  });
});

test('a coaching is saved for its session, shown there, and edited in place in the table', async ({ page }) => {
  await open(page, '/coaching?sessionId=1');
  await saveCoaching(page, 'Rüsten in 8 Minuten');

  await button(page, 'Tabelle').click();
  await button(page, 'Spalten').click();
  await page.getByLabel('OEE').check();
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('columnheader', { name: 'OEE' })).toBeVisible();
  await button(page, 'Rüsten in 8 Minuten').click();
  const dialog = page.getByRole('dialog', { name: 'Zielzustand' });
  await dialog.getByRole('button', { name: 'Bearbeiten' }).click();
  await dialog.getByRole('textbox').fill('Rüsten in 7 Minuten');
  await dialog.getByRole('button', { name: 'Schließen' }).click();
  await button(page, 'Wiederherstellen').click();
  await expectAccessible(page);

  await refuseWrites(page, true);
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByRole('status').getByText('Fehler')).toBeVisible();
  await expect(dialog.getByRole('textbox')).toHaveValue('Rüsten in 7 Minuten');

  await refuseWrites(page, false);
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();
  await expect(button(page, 'Rüsten in 7 Minuten')).toBeVisible();

  await page.getByRole('link', { name: 'Zur Aufnahme' }).click();
  await expect(page.getByText('Rüsten in 7 Minuten')).toBeVisible();
});

test('every answer stands under its own question wherever it is read again', async ({ page }) => {
  await open(page, '/coaching');
  await button(page, 'Los geht’s').click();
  const answers = ['Takt 60 s', 'Takt 75 s', 'Werkzeug fehlt', 'Schattenbrett', 'Wege kosten 9 s'];
  for (const [i, answer] of answers.entries()) {
    await page.getByRole('textbox').first().fill(answer);
    if (i < 4) await button(page, 'Weiter →').click();
  }
  await page.getByLabel('OEE').fill('85');
  await page.getByRole('button', { name: /Takt 75 s$/ }).click();
  await expectStep(page, 2);
  await button(page, 'Zu Frage 5').click();
  await button(page, 'Abschließen').click();
  await expect(
    page.getByRole('button', { name: /Zielzustand: Takt 60 s Experiment: Schattenbrett Hindernis: Werkzeug fehlt$/ }),
  ).toBeVisible();

  await button(page, 'Tabelle').click();
  await button(page, 'Spalten').click();
  await page.getByLabel('OEE').check();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('row', { name: 'Datum Ziel Ist Hind. Exp. Lernen Mess. OEE' })).toBeVisible();
  await expect(page.getByRole('row', { name: `${answers.join(' ')} -- 85%` })).toBeVisible();
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await expect(page.getByText('Hindernisse: Werkzeug fehlt')).toBeVisible();
});

test('the second coaching of a day, whose first one it replaces, offers to bring that back', async ({ page }) => {
  await open(page, '/coaching');
  await saveCoaching(page, 'Rüsten in 8 Minuten');
  await button(page, 'Tabelle').click();
  await button(page, '+ Neues Coaching').click();
  await saveCoaching(page, 'Kein Stau im Wareneingang');
  await button(page, 'Wiederherstellen').click();
  for (const answer of ['Rüsten in 8 Minuten', 'Kein Stau im Wareneingang'])
    await expect(page.getByRole('listitem').filter({ hasText: answer })).toBeVisible();
});

test('figures taken in live mode after a saved coaching are there to be saved in single mode', async ({ page }) => {
  await open(page, '/coaching');
  await saveCoaching(page, 'Takt 60 s');
  await button(page, 'Live Coaching').click();
  await button(page, 'Los geht’s').click();
  await button(page, 'Zu Frage 5').click();
  await page.getByLabel('OEE').fill('85');
  await button(page, '+ Eigene Kennzahl hinzufügen').click();
  await page.getByLabel('Name', { exact: true }).fill('Stückz');
  await button(page, 'Single').click();
  await expect(page.getByLabel('OEE')).toHaveValue('85');
  await expect(page.getByLabel('Name', { exact: true })).toHaveValue('Stückz');
  await expect(button(page, 'Abschließen')).toBeVisible();
});

test('a half-written coaching outlasts the way to its recording and a reload, and ends when it is discarded or saved', async ({
  page,
}) => {
  await open(page, '/coaching?sessionId=1');
  await button(page, 'Los geht’s').click();
  await button(page, 'Zu Frage 3').click();
  const answer = page.getByRole('textbox');
  await answer.fill('Werkzeug fehlt');
  await page.getByRole('link', { name: 'Zur Aufnahme' }).click();
  await page.waitForURL('**/session/1');
  await page.goBack();
  await expect(answer).toHaveValue('Werkzeug fehlt');
  await page.reload();
  await expect(answer).toHaveValue('Werkzeug fehlt');
  // The navigation leads to the page without a recording, and that goes on with it.
  await page.getByRole('banner').getByRole('link', { name: 'Coaching' }).click();
  await page.waitForURL('**/coaching');
  await expect(answer).toHaveValue('Werkzeug fehlt');
  await expectStep(page, 3);
  await expect(page.getByRole('link', { name: 'Zur Aufnahme' })).toBeVisible();

  await button(page, 'Abbrechen').click();
  await expect(answer).toBeHidden();
  // What is offered back leaves the button free that begins another one.
  await button(page, '+ Neues Coaching').click();
  const [begin, offer] = [await button(page, 'Los geht’s').boundingBox(), await button(page, 'Wiederherstellen').boundingBox()];
  expect((offer?.y ?? 0) + (offer?.height ?? 0)).toBeLessThan(begin?.y ?? 0);
  await button(page, 'Wiederherstellen').click();
  await expect(answer).toHaveValue('Werkzeug fehlt');
  await button(page, 'Abbrechen').click();
  await page.reload();
  await saveCoaching(page, 'Takt 60 s');
  await page.reload();
  await expect(button(page, 'Los geht’s')).toBeVisible();
  // The one that was discarded was the recording's, the one after it nobody's.
  await open(page, '/coaching?sessionId=1');
  await expect(page.getByText('Takt 60 s')).toBeHidden();
});

test('two windows keep a draft each, and what a closed one left opens in the next', async ({ page, context }) => {
  await open(page, '/coaching');
  const other = await context.newPage();
  await open(other, '/coaching');
  const windows = [page, other] as const;
  for (const [i, window] of windows.entries()) {
    await button(window, 'Los geht’s').click();
    await window.getByRole('textbox').fill(`Takt ${i} s`);
  }
  for (const window of windows) await window.reload();
  for (const [i, window] of windows.entries()) await expect(window.getByRole('textbox')).toHaveValue(`Takt ${i} s`);

  await other.close();
  const next = await context.newPage();
  await open(next, '/coaching');
  await expect(next.getByRole('textbox')).toHaveValue('Takt 1 s');
});

test('the keyboard comes to each new question, and to nothing behind the buttons that lead on', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 600 });
  await open(page, '/coaching');
  for (const onward of ['Los geht’s', 'Weiter →']) {
    await reachAndPress(button(page, onward));
    await expect(page.getByRole('heading', { level: 2 }).first()).toBeFocused();
  }
  await expectStep(page, 2);
  for (let stop = 0; stop < 16; stop++) {
    await page.keyboard.press('Tab');
    const focused = page.locator(':focus');
    const isFree = await focused.evaluate((control) => {
      const { left, width, bottom } = control.getBoundingClientRect();
      return control.contains(document.elementFromPoint(left + width / 2, bottom - 4));
    });
    expect(isFree, await focused.innerText()).toBe(true);
  }
});

test('a failed save keeps what was written', async ({ page }) => {
  await open(page, '/coaching');
  await button(page, 'Los geht’s').click();
  const answer = page.getByRole('textbox', { name: 'Was ist dein Zielzustand?' });
  await answer.fill('Takt 60 s');
  await button(page, 'Zu Frage 5').click();
  await refuseWrites(page, true);
  await button(page, 'Abschließen').click();
  await expect(page.getByRole('status').getByText('Fehler')).toBeVisible();
  await button(page, 'Zu Frage 1').click();
  await expect(answer).toHaveValue('Takt 60 s');
});

test('what is typed while a slow device saves is saved, too', async ({ page }) => {
  await open(page, '/coaching?sessionId=1');
  await button(page, 'Los geht’s').click();
  await button(page, 'Zu Frage 5').click();
  const answer = page.getByRole('textbox').first();
  await answer.fill('Früher');
  const release = await holdReflections(page);
  await button(page, 'Abschließen').click();
  await expect(button(page, 'Speichert...')).toBeVisible();
  await answer.press('End');
  await answer.pressSequentially(' melden');
  await release();
  await expect(button(page, '+ Neues Coaching')).toBeVisible();
  await button(page, 'Tabelle').click();
  await expect(button(page, 'Früher melden')).toHaveCount(1);
});

test('the table shows the beginning of a long answer, and paper all of it', async ({ page }) => {
  await open(page, '/coaching');
  const answer = `${'Die Rüstzeit liegt unter 35 Minuten, an fünf Tagen hintereinander. '.repeat(3)}Ende.`;
  await saveCoaching(page, answer);
  await button(page, 'Tabelle').click();
  await expect(page.getByText(/^Die Rüstzeit.*\.\.\.$/)).toBeVisible();
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await expect(page.getByText(answer)).toBeVisible();
  await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  await expect(page.getByText(answer)).toHaveCount(0);
});

test('a double tap that reaches the last question does not end the coaching there', async ({ page }) => {
  await open(page, '/coaching');
  await button(page, 'Los geht’s').click();
  await page.getByRole('textbox').fill('Takt 60 s');
  await button(page, 'Zu Frage 4').click();
  await button(page, 'Weiter →').dblclick({ position: { x: 20, y: 20 } });
  await expect(button(page, 'Abschließen')).toBeEnabled();
  await expectStep(page, 5);
  await button(page, 'Abschließen').click();
  await expect(button(page, '+ Neues Coaching')).toBeVisible();
});

test('the caret stays where markup was cut out of an answer', async ({ page }) => {
  await open(page, '/coaching');
  await button(page, 'Los geht’s').click();
  const answer = page.getByRole('textbox');
  await answer.fill('Takt <x ok');
  for (let i = 0; i < 3; i++) await answer.press('ArrowLeft');
  await answer.pressSequentially('>60');
  await expect(answer).toHaveValue('Takt 60 ok');
});
