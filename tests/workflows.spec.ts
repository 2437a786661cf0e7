import { expect, type Page, test } from '@playwright/test';
import { barriers, open, PHONE, reachAndPress } from './helpers';

const block = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const lineTo = async (page: Page, name: string) => {
  const box = await block(page, name).boundingBox();
  if (!box) throw new Error(`${name} is not on the canvas`);
  return { x: box.x + 40, y: box.y + box.height - 12 };
};

const places = (page: Page) =>
  page.locator('[data-block-id]').evaluateAll((cards) => cards.map((card) => card.parentElement?.getAttribute('style')));

test('the demo stream: drag, insert, edit and delete a block', async ({ page }) => {
  page.on('dialog', (dialog) => dialog.accept());
  await open(page, '/analysis');
  await expect(page.getByRole('heading', { name: 'Demo: Produktionslinie' })).toBeVisible();
  await expect(page.getByRole('region', { name: 'Zeitleiste' })).toContainText(
    'Bearbeitungszeit3min 15sLiegezeit / Wartezeit6h 25minDurchlaufzeit6h 28minWertschöpfungsanteil0,8 %',
  );
  await expect(block(page, 'Rohstofflager').getByRole('img', { name: 'Bestände' })).toBeVisible();

  // Near the window's edge the page would scroll along.
  await block(page, 'Montage').evaluate((card) => card.scrollIntoView({ block: 'center' }));
  const from = await lineTo(page, 'Montage');
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(from.x - 60, from.y + 20, { steps: 5 });
  await page.mouse.up();
  const dropped = await lineTo(page, 'Montage');
  expect(dropped.x).toBeCloseTo(from.x - 60, 0);
  expect(dropped.y).toBeCloseTo(from.y + 20, 0);
  await page.reload();
  await expect.poll(async () => (await lineTo(page, 'Montage')).x).toBeCloseTo(dropped.x, 0);

  // Held by its pencil, a block moves and no form opens.
  await block(page, 'Versand').hover();
  await block(page, 'Versand').getByRole('button', { name: 'Bearbeiten' }).hover();
  const held = await lineTo(page, 'Versand');
  await page.mouse.down();
  await page.mouse.move(held.x + 100, held.y - 30, { steps: 5 });
  await page.mouse.up();
  expect((await lineTo(page, 'Versand')).y).not.toBeCloseTo(held.y, 0);
  await expect(page.getByRole('form')).toHaveCount(0);

  // The arrow keys move it as well. Quick presses all count.
  const before = await lineTo(page, 'Rüsten');
  await block(page, 'Rüsten').focus();
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowDown']) await page.keyboard.press(key);
  await expect(page.getByText('Rüsten: x')).toBeAttached();
  await expect(block(page, 'Rüsten')).toBeFocused();
  const pushed = await lineTo(page, 'Rüsten');
  expect(pushed.x).toBeCloseTo(before.x + 40, 0);

  const form = page.getByRole('form', { name: 'Baustein hinzufügen' });
  for (const name of ['Baustein hinzufügen', 'Block einfügen: Montage → Endprüfung']) {
    await reachAndPress(page.getByRole('button', { name }));
    await reachAndPress(form.getByRole('button', { name: 'Abbrechen' }));
    await expect(page.getByRole('button', { name })).toBeFocused();
  }
  await page.getByRole('button', { name: 'Block einfügen: Montage → Endprüfung' }).click();
  await form.getByRole('button', { name: 'Prüfung' }).click();
  await form.getByLabel('Name').fill('Dichtheitsprüfung');
  await form.getByLabel('Zykluszeit').fill('60');
  await form.getByRole('button', { name: 'Baustein hinzufügen' }).dblclick();
  await expect(block(page, 'Dichtheitsprüfung')).toHaveCount(1);
  await expect(block(page, 'Dichtheitsprüfung')).toBeInViewport({ ratio: 1 });
  const rows = page
    .getByRole('region', { name: 'Zeitleiste' })
    .getByRole('listitem')
    .filter({ hasText: /Montage|prüfung/ });
  await expect(rows).toHaveText([/Wareneingangsprüfung/, /Montage/, /Dichtheitsprüfung/, /Endprüfung/]);

  const shown = await places(page);
  await page.reload();
  await expect.poll(() => places(page)).toEqual(shown);

  // The pencil of another block must not carry the first one's figures over.
  await block(page, 'Rüsten').getByRole('button', { name: 'Bearbeiten' }).click();
  const edit = page.getByRole('form', { name: 'Baustein bearbeiten' });
  await expect(edit.getByLabel('Name')).toHaveValue('Rüsten');
  await block(page, 'Dichtheitsprüfung').getByRole('button', { name: 'Bearbeiten' }).click();
  await expect(edit.getByLabel('Name')).toHaveValue('Dichtheitsprüfung');
  await edit.getByLabel('Zykluszeit').fill('90');
  // What was typed waits while another page is looked at.
  await page.getByRole('link', { name: 'Coaching' }).click();
  await expect(edit).toBeHidden();
  await page.getByRole('link', { name: 'Analyse' }).click();
  await edit.getByLabel('Zykluszeit').hover();
  await page.mouse.wheel(0, 100);
  await edit.getByRole('button', { name: 'Speichern' }).click();
  await expect(block(page, 'Dichtheitsprüfung')).toContainText('C/T: 2min');
  await expect(block(page, 'Rüsten')).toContainText('C/O: 10min');

  await block(page, 'Dichtheitsprüfung').getByRole('button', { name: 'Löschen' }).click();
  await expect(block(page, 'Dichtheitsprüfung')).toHaveCount(0);
  await expect(block(page, 'Montage')).toBeVisible();
});

test('a stream from a template opens complete, and deleting it leads back to the list', async ({ page }) => {
  page.on('dialog', (dialog) => dialog.accept());
  await open(page, '/analysis', { lang: 'en' });
  const card = page.getByRole('button', { name: /Demo: Production Assembly Line/ });
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(card).toContainText(/8 Blocks.*4 With waste/);
  await page.getByRole('button', { name: 'Example Value Streams' }).click();
  await page.getByRole('button', { name: /Office/ }).click();

  await expect(page.getByRole('heading', { name: 'Office / Admin Process' })).toBeVisible();
  await expect(block(page, 'Order Intake')).toBeVisible();
  await expect(page.getByText('9.8%')).toBeVisible();

  await page
    .getByRole('heading', { name: 'Office / Admin Process' })
    .locator('../..')
    .getByRole('button', { name: 'Delete' })
    .click();
  await expect(card).toBeVisible();
  await expect(page.getByText('Office / Admin Process')).toHaveCount(0);
});

test.describe('on a phone', () => {
  test.use(PHONE);

  test('a swipe over the cards scrolls, a finger that rests on one moves it, and its buttons are there', async ({ page }) => {
    await open(page, '/analysis');
    await expect(block(page, 'Versand')).toBeVisible();
    expect(await barriers(page, 'section[aria-label="Wertstromanalyse"]')).toEqual([]);

    const touch = await page.context().newCDPSession(page);
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      touch.send('Input.dispatchTouchEvent', { type, touchPoints });
    const drag = async (from: { x: number; y: number }, to: { x: number; y: number }, holdMs: number) => {
      await send('touchStart', from);
      await page.waitForTimeout(holdMs);
      for (const share of [0.25, 0.5, 0.75, 1])
        await send('touchMove', { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share });
      // Set down, not thrown: the browser takes a tap right after a throw for a finger that stops it.
      await page.waitForTimeout(150);
      await send('touchMove', to);
      await send('touchEnd');
    };

    await block(page, 'Wareneingang').scrollIntoViewIfNeeded();
    const before = await places(page);
    const swiped = await lineTo(page, 'Wareneingang');
    await drag(swiped, { x: swiped.x, y: swiped.y - 200 }, 0);
    expect(await page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
    expect(await places(page)).toEqual(before);

    const from = await lineTo(page, 'Wareneingang');
    await drag(from, { x: from.x + 20, y: from.y + 60 }, 400);
    await expect.poll(async () => (await lineTo(page, 'Wareneingang')).y).toBeCloseTo(from.y + 60, 0);

    await block(page, 'Wareneingang').getByRole('button', { name: 'Bearbeiten' }).tap();
    await expect(page.getByRole('form', { name: 'Baustein bearbeiten' }).getByLabel('Name')).toHaveValue('Wareneingang');

    // Under another card there is no button of this one.
    await block(page, 'Rüsten').scrollIntoViewIfNeeded();
    const pencil = await block(page, 'Wareneingang').getByRole('button', { name: 'Bearbeiten' }).boundingBox();
    const cover = await lineTo(page, 'Rüsten');
    if (!pencil) throw new Error('The pencil is gone');
    await drag(cover, { x: pencil.x, y: pencil.y + 60 }, 400);
    const isOnTop = (name: string) =>
      block(page, name).evaluate((card, { x, y }) => card.contains(document.elementFromPoint(x, y)), {
        x: pencil.x + 22,
        y: pencil.y + 22,
      });
    expect(await isOnTop('Rüsten')).toBe(true);
  });
});
