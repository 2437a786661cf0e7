import { expect, type Page, test } from '@playwright/test';
import { barriers, collectErrors, open } from './helpers';

const SESSION = 'Rüstvorgang CNC-Fräsmaschine F200';

/** Each address with a text that is there once the page stands: where it is drawn in parts, one of the last. */
const PAGES = [
  ['/', SESSION],
  ['/session/1', 'Vorlagen'],
  ['/times', 'Stoppuhr'],
  ['/calculator', 'Zustandsrechner'],
  ['/coaching?sessionId=1', SESSION],
  ['/analysis', 'Soll-Taktzeit'],
  ['/privacy', 'Datenschutzerklärung'],
  ['/terms', 'Allgemeine Geschäftsbedingungen'],
  ['/icon-preview', 'Drag Handle'],
] as const;

test.use({ contextOptions: { reducedMotion: 'reduce' } });

/** Buttons that can't be told apart by ear. */
async function sharedNames(page: Page) {
  const names: string[] = (await page.getByRole('main').ariaSnapshot()).match(/- button ".*"/g) ?? [];
  return names.filter((name, place) => names.indexOf(name) !== place);
}

for (const [path, text] of PAGES) {
  test(`${path} stands without errors, for everyone, in both themes and on a phone`, async ({ page }) => {
    const errors = collectErrors(page);
    await open(page, path);
    await expect(page.getByRole('main').getByText(text).first()).toBeVisible();

    // Rows out of sight are not drawn. They stand there in an assumed height, and measured in it their buttons lie over each other.
    await page.addStyleTag({ content: '.unseen-skipped { content-visibility: visible !important }' });
    expect.soft(await barriers(page), 'dark').toEqual([]);
    expect.soft(await sharedNames(page)).toEqual([]);
    await page.getByRole('button', { name: 'Hellen Modus aktivieren' }).click();
    await page.setViewportSize({ width: 320, height: 640 });
    expect.soft(await barriers(page), 'light, on a phone').toEqual([]);
    for (const wording of ['production', 'administration']) {
      expect.soft(await page.evaluate(() => document.documentElement.scrollWidth), `no sideways scrolling, ${wording}`).toBe(320);
      await page.getByRole('button', { name: /^Zu .*modus wechseln/ }).click();
    }
    expect(errors).toEqual([]);
  });
}
