/*
 * Drives the analysis page in a browser the way a user would, finding cards by their headings and
 * controls by their accessible names. Each test is one long path whose later steps build on the
 * earlier ones. A reload near the end shows which changes were stored and not merely displayed.
 * The last test goes on to the dashboard, where a method added on the analysis page appears as a
 * widget.
 */
import { expect, type Page, test } from '@playwright/test';
import { collectErrors, open, reachAndPress } from './helpers';

/** The card with this heading. */
const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true });

test('judges the steps of a recording: waste, value, takt', async ({ page }) => {
  // Collecting starts before the page opens, so that errors during loading count as well.
  const errors = collectErrors(page);
  await open(page, '/analysis', { lang: 'en' });

  const waste = card(page, 'Muda');
  await waste.getByRole('button', { name: 'Mark Waiting for step 2' }).click();
  const note = waste.getByPlaceholder('Note about Waiting...');
  await note.pressSequentially('for the crane');
  // One marked step out of nine is 11.1 %, shown as 11 %.
  await expect(waste.getByText('1 / 9 (11%)')).toBeVisible();

  const value = card(page, 'Value Added');
  // Faster than the database answers.
  await value.getByRole('button', { name: /^Mark Value-adding/ }).evaluateAll((buttons: HTMLElement[]) => {
    // All the clicks happen in one go inside the page, with no waiting between them. The count of
    // 9 below fails if one mark overwrites another.
    for (const button of buttons) button.click();
  });
  await expect(value.getByRole('button', { name: /^Remove Value-adding/ })).toHaveCount(9);
  // Step 1 already counts as value-adding, so this replaces a mark; after the reload it has to be
  // waste.
  await value.getByRole('button', { name: 'Mark Waste for step 1' }).click();
  await expect(value.getByRole('heading', { name: 'Summary' })).toBeVisible();

  const takt = card(page, 'Takt Time');
  await takt.getByLabel('Target takt time').fill('120');
  await takt.getByLabel('Target takt time').press('Enter');
  // The first value was confirmed with Enter, this one by leaving the field with Tab. Finding 300
  // after the reload shows that Tab stores it too.
  await takt.getByLabel('Target takt time').fill('300');
  await takt.getByLabel('Target takt time').press('Tab');
  await expect(takt.getByText('2 / 9')).toBeVisible();

  await page.reload();
  await expect(card(page, 'Muda').getByPlaceholder('Note about Waiting...')).toHaveValue('for the crane');
  await expect(card(page, 'Value Added').getByRole('button', { name: 'Remove Waste for step 1' })).toBeVisible();
  await expect(card(page, 'Takt Time').getByLabel('Target takt time')).toHaveValue('300');
  expect(errors).toEqual([]);
});

test('saves a chart and keeps the arrangement of the cards', async ({ page }) => {
  await open(page, '/analysis', { lang: 'en' });
  await page.getByRole('button', { name: 'New chart' }).first().click();
  // A locator searches anew at each use, so this one also serves for the edit dialog further down.
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').fill('Spread of the steps');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(card(page, 'Spread of the steps')).toBeVisible();

  const valueStream = card(page, 'Value Stream Map');
  await valueStream.getByRole('button', { name: 'Add block' }).click();
  // The name is typed but not saved. It has to be there still after the card has been hidden and
  // brought back.
  await valueStream.getByRole('textbox', { name: 'Name' }).fill('Pai');
  await page.getByRole('button', { name: 'Customize' }).click();
  await valueStream.getByRole('button', { name: 'Hide' }).click();
  await expect(valueStream).toBeHidden();
  await page.getByRole('button', { name: 'Value Stream Map', exact: true }).click();
  await expect(valueStream.getByRole('textbox', { name: 'Name' })).toHaveValue('Pai');
  await card(page, 'Muda').getByRole('button', { name: 'Hide' }).click();
  await card(page, 'Takt Time').getByRole('button', { name: 'Move widget ↑' }).click();
  // Holds the card, and lets it go, 20 pixels from the top left corner instead of at the centre,
  // which is Playwright's default.
  const grip = { sourcePosition: { x: 20, y: 20 }, targetPosition: { x: 20, y: 20 } };
  await card(page, 'Spread of the steps').dragTo(card(page, 'Recordings of This Process'), grip);
  // A function, so that `expect.poll` can read the headings again until the order has settled.
  const headings = () => page.getByRole('heading', { level: 2 }).allTextContents();
  // "Muda" is missing because its card was hidden above.
  const arranged = [
    'Value Stream Map',
    'Time per Step',
    'Spread of the steps',
    'Recordings of This Process',
    'Methods',
    'Value Added',
    'Takt Time',
    'Bottleneck',
  ];
  await expect.poll(headings).toEqual(arranged);
  await page.reload();
  await expect.poll(headings).toEqual(arranged);

  // The button that opened the dialog goes with the chart: the focus comes to the next card.
  await reachAndPress(card(page, 'Spread of the steps').getByRole('button', { name: 'Edit chart' }));
  await reachAndPress(dialog.getByRole('button', { name: 'Delete' }));
  await expect(card(page, 'Spread of the steps')).toBeHidden();
  await expect(page.locator('main :focus')).toBeVisible();
});

test('puts a method on the dashboard, where its lines are ticked and widgets moved by keyboard', async ({ page }) => {
  await open(page, '/analysis', { lang: 'en' });
  const methods = card(page, 'Methods');
  await methods.getByRole('listitem').filter({ hasText: 'PDCA' }).getByRole('button', { name: 'Add to dashboard' }).click();
  // Exactly one, so adding PDCA has not marked the other methods as well.
  await expect(methods.getByRole('button', { name: 'Already on dashboard' })).toHaveCount(1);

  await page.getByRole('link', { name: 'Recordings' }).first().click();
  const line = page.getByRole('button', { name: /^Check: / });
  await line.click();
  await expect(page.getByText('1/4 (25%)')).toBeVisible();

  await page.getByRole('button', { name: 'Customize dashboard' }).click();
  // Reads the stored layout afresh at each call; where nothing is stored it gives an empty list.
  const order = () => page.evaluate(() => JSON.parse(localStorage.getItem('dada-dashboard-layout') ?? '[]'));
  // The method was added last, so its widget has the last handle, at place 8 of 8.
  await page.getByRole('button', { name: 'Move widget' }).last().focus();
  await page.keyboard.press('Space');
  await expect(page.getByText(/^PDCA.*: 8 \/ 8$/)).toBeAttached();
  // One press for each place, also where the widgets that stand there are narrower.
  for (const place of [7, 6, 5, 4]) {
    // Each press waits for its announcement before the next one, so a press that skips a place or
    // does nothing fails at once.
    await page.keyboard.press('ArrowUp');
    await expect(page.getByText(new RegExp(`^PDCA.*: ${place} / 8$`))).toBeAttached();
  }
  await page.keyboard.press('Space');
  // Places count from 1 and the list from 0: place 4 is index 3. The bar chart has moved back and
  // follows directly.
  await expect.poll(async () => (await order()).slice(3, 5)).toEqual(['dyn_method_pdca', 'barChart']);

  await page.reload();
  await expect(page.getByText('1/4 (25%)')).toBeVisible();
});
