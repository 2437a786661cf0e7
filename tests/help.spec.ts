import { expect, type Page, test } from '@playwright/test';
import { barriers, collectErrors, open, PHONE } from './helpers';

const tutorial = (page: Page) => page.getByRole('dialog', { name: 'Quorvanta Tutorial' });
const panel = (page: Page) => page.getByRole('dialog', { name: 'Hilfe & Anleitung' });
const openPanel = (page: Page) => page.getByRole('banner').getByRole('button', { name: 'Hilfe öffnen' }).click();
const focusIsIn = (dialog: ReturnType<typeof panel>) => dialog.evaluate((element) => element.contains(document.activeElement));

async function expectAccessible(page: Page) {
  await page.evaluate(() => Promise.all(document.getAnimations().map((animation) => animation.finished.catch(() => {}))));
  expect(await barriers(page, '[role=dialog]')).toEqual([]);
}

test('the tutorial greets until it is finished with its box ticked', async ({ page }) => {
  await open(page, '/', { onboarded: false });
  const next = tutorial(page).getByRole('button', { name: 'Weiter →' });
  await expect(tutorial(page)).toContainText('1 / ');
  await expect(next).toHaveCount(0);
  await page.keyboard.press('ArrowRight');
  await expect(tutorial(page)).toContainText('1 / ');

  await tutorial(page).getByRole('button', { name: 'Verwaltung & Administration' }).click();
  await expect(tutorial(page)).toContainText('bewährten Methode der Prozessoptimierung');
  expect(await focusIsIn(tutorial(page))).toBe(true);
  await page.keyboard.press('ArrowLeft');
  await tutorial(page).getByRole('button', { name: 'Produktion & Fertigung' }).click();
  await expect(tutorial(page)).toContainText('Verschwendung in deinen Prozessen');

  while (await next.isVisible()) await next.click();
  await tutorial(page).getByLabel('Nicht mehr anzeigen').check();
  await page.keyboard.press('Escape');
  await expect(tutorial(page)).toHaveCount(0);
  await page.reload();
  await tutorial(page).getByRole('tab').last().click();
  await expect(tutorial(page).getByLabel('Nicht mehr anzeigen')).not.toBeChecked();
  await tutorial(page).getByLabel('Nicht mehr anzeigen').check();
  await tutorial(page).getByRole('button', { name: 'Los geht’s ✓' }).click();
  await page.reload();
  await page.locator('#main-content').waitFor();
  await expect(tutorial(page)).toHaveCount(0);

  await openPanel(page);
  await panel(page).getByRole('button', { name: 'Einführung erneut ansehen' }).click();
  await expect(tutorial(page)).toBeVisible();
  await expect(panel(page)).toBeHidden();
  await page.reload();
  await expect(tutorial(page)).toBeVisible();
});

test('the guide follows the page, from its first card at every opening', async ({ page }) => {
  await open(page, '/times');
  await page.getByRole('link', { name: 'Zustandsrechner' }).click();
  await openPanel(page);
  const next = panel(page).getByRole('button', { name: 'Weiter →' });
  await expect(panel(page)).toContainText('1 / ');
  while (await next.isVisible()) await next.click();
  await expect(panel(page)).toContainText('Deine Challenge');
  await page.goBack();
  await expect(panel(page)).toBeHidden();
  await page.goBack();
  await expect(page).toHaveURL('/times');
  await openPanel(page);
  await expect(panel(page).getByRole('heading', { name: 'Stoppuhr', exact: true })).toBeVisible();
  const firstCard = panel(page).getByRole('tab', { name: 'Karte 1' });
  await expect(firstCard).toHaveAttribute('aria-selected', 'true');

  await next.click();
  await panel(page).getByRole('button', { name: 'Hilfe schließen' }).click();
  await openPanel(page);
  await expect(firstCard).toHaveAttribute('aria-selected', 'true');
});

test('the keyboard stays in the open panel and never reaches the closed one', async ({ page }) => {
  await open(page, '/privacy');
  for (let press = 0; press < 40; press++) {
    await page.keyboard.press('Tab');
    expect(await page.evaluate(() => document.activeElement?.closest('[inert]'))).toBeNull();
  }
  await openPanel(page);
  await expect(panel(page).getByRole('button', { name: 'Hilfe schließen' })).toBeFocused();
  await page.keyboard.press('Shift+Tab');
  await expect(panel(page).getByRole('button', { name: 'Weiter →' })).toBeFocused();
  await page.keyboard.press('Enter');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  // The way back has gone with the second card.
  expect(await focusIsIn(panel(page))).toBe(true);
  await page.keyboard.press('Escape');
  await expect(panel(page)).toBeHidden();

  const opener = page.getByRole('banner').getByRole('button', { name: 'Hilfe öffnen' });
  await expect(opener).toBeFocused();
  await openPanel(page);
  await panel(page).getByRole('button', { name: 'Einführung erneut ansehen' }).click();
  expect(await focusIsIn(tutorial(page))).toBe(true);
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
});

test('help and tutorial can be read by everyone', async ({ page }) => {
  test.slow();
  await open(page, '/privacy', { dark: false });
  await openPanel(page);
  for (const tab of ['Anleitung', 'FAQ', 'Im Fluss', 'Geschichte']) {
    await panel(page).getByRole('tab', { name: tab, exact: true }).click();
    await expectAccessible(page);
  }
  await panel(page).getByRole('tab', { name: 'Anleitung' }).click();
  await panel(page).getByRole('button', { name: 'Einführung erneut ansehen' }).click();
  for (const slide of await tutorial(page).getByRole('tab').all()) {
    await slide.click();
    await expectAccessible(page);
  }
});

test.describe('on a phone', () => {
  test.use(PHONE);

  test('a double tap beside the help closes it and presses nothing behind it', async ({ page }) => {
    await open(page, '/analysis');
    const domain = page.getByRole('button', { name: 'Zu Verwaltungsmodus wechseln' });
    const behind = await domain.boundingBox();
    await openPanel(page);
    await page.mouse.dblclick((behind?.x ?? 0) + 20, (behind?.y ?? 0) + 20);
    await expect(panel(page)).toBeHidden();
    await expect(domain).toBeVisible();
  });

  test('all data is deleted, and the application begins anew', async ({ page }) => {
    const errors = collectErrors(page);
    await open(page, '/', { dark: false, domain: 'administration' });
    await page
      .getByRole('button', { name: /löschen/ })
      .first()
      .waitFor();
    page.once('dialog', (dialog) => dialog.accept());
    await page
      .getByRole('button', { name: /löschen/ })
      .first()
      .click();
    await expect(page.getByRole('button', { name: /löschen/ })).toHaveCount(3);

    await page.getByRole('link', { name: 'Datenschutzerklärung' }).click();
    const button = page.getByRole('button', { name: 'Alle Daten löschen' });
    page.once('dialog', (dialog) => dialog.dismiss());
    await button.click();
    await expect(button).toBeEnabled();

    const loaded: string[] = [];
    page.on('request', (request) => {
      if (request.isNavigationRequest()) loaded.push(new URL(request.url()).pathname);
    });
    page.once('dialog', (dialog) => dialog.accept());
    await button.click();
    await expect(tutorial(page)).toBeVisible();
    expect(loaded).toEqual(['/']);
    await expect(page.locator('html')).toHaveClass(/dark/);
    await page.keyboard.press('Escape');
    await expect(page.getByRole('button', { name: /löschen/ })).toHaveCount(4);
    expect(await page.evaluate(() => localStorage.getItem('quorvanta-domain'))).toBeNull();
    expect(errors).toEqual([]);
  });
});
