import AxeBuilder from '@axe-core/playwright';
import type { Locator, Page } from '@playwright/test';

interface OpenOptions {
  lang?: string;
  dark?: boolean;
  domain?: 'production' | 'administration';
  /** False lets the tutorial open, as on a first start. */
  onboarded?: boolean;
}

export const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };

/**
 * Opens an address past the splash screen and the tutorial and waits until its page stands. What the test then changes
 * in the key-value store outlasts reloads. Each test starts with the demo data in a database of its own.
 */
export async function open(page: Page, path = '/', options: OpenOptions = {}): Promise<void> {
  await page.addInitScript(
    ({ lang = 'de', dark = true, domain = 'production', onboarded = true }) => {
      // The splash screen's two timers, 2.8 seconds of every load, end at once.
      const later = window.setTimeout;
      window.setTimeout = ((run: () => void, ms?: number, ...args: []) =>
        later(run, ms === 2200 || ms === 2800 ? 0 : ms, ...args)) as typeof window.setTimeout;

      if (sessionStorage.getItem('prepared')) return;
      sessionStorage.setItem('prepared', '1');
      localStorage.setItem('quorvanta-language', lang);
      localStorage.setItem('dada-dark-mode', String(dark));
      localStorage.setItem('quorvanta-domain', domain);
      if (onboarded) localStorage.setItem('dada_onboarded_v1', '1');
    },
    { ...options },
  );
  await page.goto(path);
  await page.locator('#main-content').waitFor();
}

/** Translates the page like a browser: each text gives its place to an element with another text, also those that come later. */
export async function translate(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const translateIn = (root: Node) => {
      const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
      const texts: Text[] = [];
      while (walker.nextNode()) texts.push(walker.currentNode as Text);
      for (const text of texts) {
        if (!/\p{L}|\d/u.test(text.data) || text.parentElement?.closest('font, script, style, svg, option, textarea')) continue;
        const font = document.createElement('font');
        font.append(document.createElement('font'));
        font.firstElementChild?.append(text.data);
        text.replaceWith(font);
      }
    };
    let isWaiting = false;
    const translateSoon = () => {
      if (isWaiting) return;
      isWaiting = true;
      setTimeout(() => {
        isWaiting = false;
        translateIn(document.body);
      }, 20);
    };
    new MutationObserver(translateSoon).observe(document, { childList: true, subtree: true, characterData: true });
  });
}

/** Collects what the console reports as an error and what the page throws, from now on. */
export function collectErrors(page: Page): string[] {
  const errors: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });
  page.on('pageerror', (error) => errors.push(String(error)));
  return errors;
}

/** What would keep somebody from using the page, or the part of it that this selector names: a text for each fault. */
export async function barriers(page: Page, part?: string): Promise<string[]> {
  const audit = new AxeBuilder({ page })
    // Zooming is off on purpose: two quick taps with a glove are two laps.
    .options({ rules: { 'meta-viewport': { enabled: false }, 'label-content-name-mismatch': { enabled: true } } })
    .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa']);
  const { violations } = await (part ? audit.include(part) : audit).analyze();
  // What the recorder's surface shows are running figures, no name.
  const isSurface = (id: string, html: string) => id === 'label-content-name-mismatch' && html.includes('data-times-taps');
  return violations.flatMap(({ id, nodes }) =>
    nodes.filter(({ html }) => !isSurface(id, html)).map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`),
  );
}

/** Comes to a control by keyboard and presses it. What only got the focus would take the press for half of a double one. */
export async function reachAndPress(control: Locator): Promise<void> {
  for (const key of ['Shift', 'Enter']) await control.press(key);
}

export const go = (page: Page) => page.getByRole('button', { name: 'GO', exact: true }).click();
export const stop = (page: Page) => page.getByRole('button', { name: '⏹ Stop' }).click();
/** What is tapped at the end of each step. */
export const surface = (page: Page) => page.getByRole('button', { name: 'Nächster Schritt' });

/** Takes this many laps. One that comes sooner is a bounce of the finger. */
export async function tap(page: Page, times: number): Promise<void> {
  for (let i = 0; i < times; i++) {
    await page.waitForTimeout(220);
    await surface(page).click();
  }
}

/** The step rows that show a time of the selected cycle. */
export const shownLaps = (page: Page) =>
  page.getByRole('listitem').filter({ has: page.getByRole('textbox', { name: /^Name für/ }), hasText: /\d,\d\ds/ });
