import { readdirSync, readFileSync } from 'node:fs';
import { minifySync } from 'vite';

const LOCALES = new URL('../src/locales/', import.meta.url);

/**
 * Runs in the page itself, where it is sent as text: the application's first file can fail, too. Some browsers never ask again
 * for a file that failed, as long as the document stands. So that is loaded anew.
 * @param {string} base
 * @param {Record<string, string[]>} texts What is said where that doesn't help, by language. By then nothing can be fetched.
 */
function watchStart(base, texts) {
  const MOST_FAILURES = 4;
  /** Others, like a virus scanner, put scripts of their own into the page. */
  const OWN_SCRIPT = 'script[type=module]';
  let hasArrived = false;
  let isLeft = false;

  const after = (/** @type {number} */ ms) => new Promise((resolve) => setTimeout(resolve, ms));
  const noteFailures = (/** @type {number} */ count) => history.replaceState({ ...history.state, failures: count }, '');
  const leave = () => {
    isLeft = true;
  };

  /**
   * Resolves to whether all of them came.
   * @param {RequestCache} [cache]
   */
  function fetchFiles(cache) {
    const first = [...document.querySelectorAll(`${OWN_SCRIPT}, link[rel$=preload]`)];
    // The texts are among these: the application itself has asked for them.
    const answered = performance.getEntriesByType('resource').map(({ name }) => name);
    const own = answered.filter((name) => name.startsWith(location.origin));
    const files = new Set([...first.map((/** @type {any} */ { src, href }) => src || href), ...own]);
    return Promise.all([...files].map((file) => fetch(file, { cache }).then((answer) => answer.blob()))).then(
      () => true,
      () => false,
    );
  }

  /** @param {RequestCache} [cache] */
  async function again(cache) {
    const failures = (history.state?.failures ?? 0) + 1;
    noteFailures(failures % MOST_FAILURES);
    if (failures === MOST_FAILURES) return offerReload();
    await after(failures * 1000);
    // An error page in the place of this one would never try again.
    const page = await fetch(base, { cache: 'no-store' }).catch(() => null);
    if (!page?.ok) return again();
    // Safari has the failure ready for the next document, too, until something else asks for the file. A wrong answer may be kept.
    await fetchFiles(failures > 1 ? 'reload' : cache);
    // Firefox drops the files that are on their way as soon as somebody leaves for another page.
    if (!isLeft) location.reload();
  }

  function offerReload() {
    const picture = document.getElementById('pre-splash');
    if (!picture || picture.querySelector('button')) return;
    let language = '';
    try {
      language = localStorage.getItem('quorvanta-language') ?? '';
    } catch {}
    const codes = [language, ...navigator.languages];
    const code = [...codes, ...codes.map((name) => name.split('-')[0] ?? '')].find((name) => name in texts) ?? 'en';
    const [title = '', reload = ''] = texts[code] ?? [];
    const message = document.createElement('p');
    message.lang = code;
    message.setAttribute('role', 'alert');
    const button = document.createElement('button');
    button.textContent = reload;
    button.onclick = () => location.reload();
    message.append(title, button);
    picture.append(message);
  }

  addEventListener('beforeunload', leave);
  addEventListener('error', ({ target }) => void (target instanceof Element && target.matches(OWN_SCRIPT) && again()), true);
  // Some requests are never answered: a later one is sooner. On a slow line it waits for the same answer.
  setTimeout(async () => {
    if (hasArrived || !(await fetchFiles())) return;
    await after(3000);
    if (!hasArrived) again('reload');
  }, 20_000);
  const patience = setTimeout(offerReload, 60_000);

  return {
    again,
    /** From now on there is nothing to wait for but what has a time of its own. */
    arrive() {
      hasArrived = true;
    },
    /** The application can be shown. */
    end() {
      removeEventListener('beforeunload', leave);
      clearTimeout(patience);
      noteFailures(0);
    },
  };
}

/** @typedef {ReturnType<typeof watchStart>} StartWatch */

/**
 * Puts it into the page, as `startWatch`.
 * @returns {import('vite').Plugin}
 */
export function watchesStart() {
  let base = '/';
  const texts = readdirSync(LOCALES).map((code) => {
    const { errorBoundary } = JSON.parse(readFileSync(new URL(`${code}/common.json`, LOCALES), 'utf8'));
    return [code, [errorBoundary.title, errorBoundary.reloadPage]];
  });
  return {
    name: 'watch-start',
    configResolved(config) {
      base = config.base;
    },
    transformIndexHtml: {
      // Ahead of the files that it watches.
      order: 'pre',
      handler() {
        const call = `const startWatch = (${watchStart})(${JSON.stringify(base)}, ${JSON.stringify(Object.fromEntries(texts))});`;
        return [{ tag: 'script', children: minifySync('start.js', call).code, injectTo: 'head' }];
      },
    },
  };
}
