// Functions that run inside the measured page. Each stands for itself: it is sent there as text.

/** Skips the splash screen and the tutorial, and lets `ready` resolve to the time at which all the selectors are seen. */
export function prepare() {
  const later = window.setTimeout;
  const splash = [2200, 2800];
  window.setTimeout = /** @type {any} */ (
    (/** @type {() => void} */ run, /** @type {number} */ ms) => later(run, splash.includes(ms) ? 0 : ms)
  );
  localStorage.setItem('dada_onboarded_v1', '1');
  localStorage.setItem('quorvanta-language', 'de');

  const ready = (/** @type {string[]} */ selectors) =>
    new Promise((resolve) => {
      const look = () => {
        const drawn = selectors.every((selector) =>
          [...document.querySelectorAll(selector)].some((found) => found.checkVisibility()),
        );
        requestAnimationFrame(drawn ? () => later(() => resolve(performance.now())) : look);
      };
      look();
    });
  Object.assign(window, { ready });
}

/**
 * Puts sessions in place of all that are stored. The first holds as many steps, cycles and archived recordings as are
 * asked for, the others are small.
 * @param {{ sessions: number, steps: number, cycles: number, recordings: number }} size
 */
export async function fill({ sessions, steps, cycles, recordings }) {
  /** @type {IDBDatabase} */
  const db = await new Promise((resolve) => {
    const opening = indexedDB.open('dada-db');
    opening.onsuccess = () => resolve(opening.result);
  });
  const filled = ['sessions', 'steps', 'runs'];
  const all = db.transaction(filled, 'readwrite');
  const lap = (/** @type {number} */ place) => {
    const deltaMs = 1000.1 + ((place * 7919) % 9000);
    return { startMs: 0, endMs: deltaMs, deltaMs };
  };
  const recording = (/** @type {number} */ first, count = cycles) => Array.from({ length: count }, (_, i) => lap(first + i));
  for (const store of filled) all.objectStore(store).clear();
  for (let id = 1; id <= sessions; id++) {
    const who = { prozess: `Montage ${id}`, mitarbeiter: 'Kaya', coach: 'Berg', aufnahmedatum: '2026-01-05' };
    all.objectStore('sessions').put({ id, ...who, createdAt: 1.7e12 - id, updatedAt: 1.7e12 });
    for (let nr = 0; nr < (id === 1 ? steps : 3); nr++)
      all.objectStore('steps').put({
        sessionId: id,
        nr,
        name: `Schritt ${nr + 1}`,
        measurements: recording(nr * 31, id === 1 ? cycles : 3),
        previousRecordings: id === 1 ? Array.from({ length: recordings }, (_, i) => recording(nr * 31 + i)) : [],
      });
  }
  await new Promise((resolve, reject) => {
    all.oncomplete = resolve;
    all.onabort = reject;
  });
  db.close();
}

/**
 * How long it takes from a tap on the first until all the others are seen.
 * @param {string[]} selectors
 */
export async function timeTap([tapped = '', ...shown]) {
  const start = performance.now();
  /** @type {HTMLElement | null} */ (document.querySelector(tapped))?.click();
  return (await /** @type {any} */ (window).ready(shown)) - start;
}

/**
 * Collects in `touches` how long it takes from the end of a touch until another text stands in the element.
 * @param {string} selector
 */
export function timeTouches(selector) {
  /** @type {number[]} */
  const touches = [];
  Object.assign(window, { touches });
  const text = () => document.querySelector(selector)?.textContent?.match(/Schritt \d+|^\d+$/)?.[0];
  addEventListener(
    'pointerup',
    ({ timeStamp }) => {
      const before = text();
      const look = () => {
        if (text() === before) return requestAnimationFrame(look);
        const painted = new MessageChannel();
        painted.port1.onmessage = () => touches.push(performance.now() - timeStamp);
        painted.port2.postMessage(null);
      };
      requestAnimationFrame(look);
    },
    true,
  );
}

/** Collects in `stores` how long it takes from a touch until the step that holds its lap is stored. */
export function timeStores() {
  /** @type {number[]} */
  const stores = [];
  Object.assign(window, { stores });
  let takenAt = 0;
  const put = IDBObjectStore.prototype.put;
  IDBObjectStore.prototype.put = function (record, ...key) {
    if (this.name === 'steps' && takenAt > 0) {
      const since = takenAt;
      takenAt = 0;
      this.transaction.addEventListener('complete', () => stores.push(performance.now() - since));
    }
    return put.call(this, record, ...key);
  };
  addEventListener(
    'pointerup',
    () => {
      takenAt = performance.now();
    },
    true,
  );
}

/** Lets each touch read a stored step and write it again, with nothing around it, and collects in `stores` how long that takes. */
export async function timeBareStores() {
  /** @type {IDBDatabase} */
  const db = await new Promise((resolve) => {
    const opening = indexedDB.open('dada-db');
    opening.onsuccess = () => resolve(opening.result);
  });
  /** @type {number[]} */
  const stores = [];
  Object.assign(window, { stores });
  addEventListener(
    'pointerup',
    () => {
      const since = performance.now();
      const transaction = db.transaction('steps', 'readwrite', { durability: 'strict' });
      const steps = transaction.objectStore('steps');
      const reading = steps.getAll(null, 1);
      reading.onsuccess = () => steps.put(reading.result[0]);
      transaction.oncomplete = () => stores.push(performance.now() - since);
    },
    true,
  );
}

/** Lets `files` collect what is offered for download, with the time at which it was. */
export function catchDownloads() {
  /** @type {{ at: number, file: Blob }[]} */
  const files = [];
  Object.assign(window, { files });
  URL.createObjectURL = (file) => {
    files.push({ at: performance.now(), file: /** @type {Blob} */ (file) });
    return '#';
  };
}

/** How long the export of the open session takes from the click on the workbook to its file. */
export async function timeWorkbook() {
  const { files } = /** @type {{ files: { at: number }[] }} */ (/** @type {unknown} */ (window));
  const start = performance.now();
  const count = files.length;
  /** @type {HTMLElement | null} */ (document.querySelector('[role=dialog]:not([inert]) button.btn-primary'))?.click();
  while (files.length === count) await new Promise((resolve) => setTimeout(resolve, 1));
  return (files.at(-1)?.at ?? 0) - start;
}

/** The cells of the last workbook, sheet by sheet. */
export async function readCells() {
  const { files } = /** @type {{ files: { file: Blob }[] }} */ (/** @type {unknown} */ (window));
  const { read } = await import(/** @type {string} */ ('/floor/spreadsheet.js'));
  const book = read(await files.at(-1)?.file.arrayBuffer(), { dense: true });
  return book.SheetNames.map((/** @type {string} */ name) => {
    const { '!data': data, '!ref': ref } = book.Sheets[name];
    // Cells with an empty text are not read back, but were written.
    const cells = (/** @type {({ t: string, v: unknown } | undefined)[]} */ row) =>
      Array.from(row ?? [], (cell) => ({ t: cell?.t ?? 's', v: cell?.v ?? '' }));
    return { name, ref, data: Array.from(data, cells) };
  });
}

/**
 * How long the bare spreadsheet library takes, from fetching it to the finished file.
 * @param {{ name: string, ref: string, data: object[][] }[]} sheets
 */
export async function timeLibrary(sheets) {
  const start = performance.now();
  const { write } = await import(/** @type {string} */ ('/floor/spreadsheet.js'));
  const Sheets = Object.fromEntries(sheets.map(({ name, ref, data }) => [name, { '!ref': ref, '!data': data }]));
  const book = { SheetNames: Object.keys(Sheets), Sheets };
  write(book, { bookType: 'xlsx', type: 'array', bookSST: true, compression: true });
  return performance.now() - start;
}
