/*
 * Runs the import of workbooks and comma-separated files against a real database schema and
 * compares what is stored with what was exported. Most tests store a full session, build its
 * sheets with the export code, pack them into a File in memory and import that, so a change to
 * either side that the other doesn't follow shows up here. Others feed in sheets filled in by
 * hand, files to be refused, or a database that fails midway. The database and the stubbed
 * localStorage are shared by all tests and emptied before each.
 */
import i18next, { type ResourceLanguage } from 'i18next';
import { beforeEach, expect, test, vi } from 'vitest';
import { RANGES } from '../db/ranges';
import { db } from '../db/schema';
import { COACHING_KPI_KEYS, FLOW_BLOCK_TYPES, MUDA_TYPES, type Session, type Step } from '../db/types';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE } from '../figures/calcState';
import { languageChain, SUPPORTED_LANGUAGES } from '../i18n/languages';
import { localDateKey, utcDay } from '../lib/dates';
import { recordOf } from '../lib/records';
import { readStoredSession } from './bundle';
import type { Cell, Sheet } from './cells';
import { toCsv } from './csv';
import type { Excess } from './excess';
import { buildSheets } from './exportWorkbook';
import { importExcelWorkbook } from './importWorkbook';
import type { Translate } from './labels';
import { measurementRows } from './sheets/measurement';
import { readSheets, writeSheets } from './spreadsheet';

// Workers don't exist here; the module that runs in one does the same without.
vi.mock('./workbookFile', () => ({
  // vi.mock is hoisted above the imports, so readSheets may be touched only when this function is
  // called. The mock has no writeWorkbook, hence the tests build files with writeSheets and don't
  // call exportSessionWorkbook.
  readWorkbook: (file: Uint8Array<ArrayBuffer>, names: string[]) => readSheets(file, names),
}));

const store = new Map<string, string>();
vi.stubGlobal('localStorage', {
  getItem: (key: string) => store.get(key) ?? null,
  setItem: (key: string, value: string) => store.set(key, value),
});

// Clearing a table doesn't reset its key generator, so ids keep growing from test to test.
// Expectations therefore compare ids with stored ones instead of fixed numbers.
beforeEach(async () => {
  store.clear();
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
  });
});

const catalogs = import.meta.glob<ResourceLanguage>('../locales/*/common.json', { eager: true, import: 'default' });

/**
 * A separate i18next instance for each call keeps the languages apart. A language without a
 * catalog gets an empty one, so its keys fall through to the next in the chain. Escaping is off
 * because it would put HTML entities into the cells.
 */
async function translateTo(lng: string): Promise<Translate> {
  const i18n = i18next.createInstance();
  const resources = Object.fromEntries(
    languageChain(lng).map((code) => [code, { common: catalogs[`../locales/${code}/common.json`] ?? {} }]),
  );
  await i18n.init({
    lng,
    resources,
    fallbackLng: languageChain(lng),
    defaultNS: 'common',
    interpolation: { escapeValue: false },
  });
  return (key, options) => i18n.t(key, options ?? {});
}

const fileOf = (sheets: Sheet[], name = 'Datei.xlsx') => new File([writeSheets(sheets)], name);
const lap = (startMs: number, deltaMs: number) => ({ startMs, endMs: startMs + deltaMs, deltaMs });
const stamps = { createdAt: 1, updatedAt: 1 };

/**
 * Stores one session with all kinds of attachments, filled with values that are easily lost: texts
 * that look like formulas or numbers, line breaks, empty names, zeros and long texts. What it
 * returns is read back from the database, so the steps carry their ids.
 */
async function storeFullSession(): Promise<{ session: Session; steps: Step[] }> {
  const id = await db.sessions.add({
    prozess: '=1+1 Montage; "B4"',
    mitarbeiter: '-',
    coach: '007',
    aufnahmedatum: '2026-02-18',
    targetTaktTimeSec: 61.5,
    multiplier: 2,
    ...stamps,
  });
  // Two steps share the number 1, so a number alone doesn't identify a step. The laps differ in
  // count, up to five, and one lasts only 0.5 ms, less than the three decimals of a second that
  // sheets keep.
  const steps: Omit<Step, 'id'>[] = [
    { sessionId: id, nr: 0, name: 'Greifen', measurements: [lap(0, 1005), null, lap(10, 0.5)], valueCategory: 'value' },
    { sessionId: id, nr: 1, name: '', measurements: [lap(1005, 2000), null], valueCategory: 'waste' },
    { sessionId: id, nr: 1, name: 'Fügen', measurements: [null, null, null, null, lap(0, 7)], valueCategory: 'necessary' },
  ];
  const [first, , third] = await db.steps.bulkAdd(steps, { allKeys: true });
  await db.mudaTags.bulkAdd([
    { sessionId: id, stepId: third as number, type: 'overproduction', note: '' },
    { sessionId: id, stepId: first as number, type: 'waiting', note: 'Warten\nauf Teile' },
  ]);
  // The long text exceeds the default cut of importText at 100 characters. The _xHHHH_ form is an
  // escape in workbook XML, so learnings survives only if the writer escapes it. The oee of 0 must
  // not pass for absent.
  await db.reflections.add({
    sessionId: id,
    date: '2026-02-19',
    targetState: '+10 %',
    currentState: 'x'.repeat(2000),
    obstacles: '',
    nextExperiment: '',
    learnings: '_x0041_',
    measurability: { isNumerical: 'yes', dataSource: '', frequency: 'daily', valueType: '' },
    kpis: { zykluszeitSec: 12.5, oee: 0 },
    customKpis: [{ name: 'Abweichung', value: -12.5, unit: 'kg' }],
    ...stamps,
  });
  const state = {
    ...DEMO_CALC_STATE,
    zielDatum: '2026-05-01',
    zielBeschreibung: 'y'.repeat(1000),
    zielKennzahlen: [{ key: 'oee' as const, value: 85, locked: true }],
    investments: [
      { name: 'Investition Presse', betrag: 0 },
      { name: '', betrag: 800 },
    ],
    linkedSessionId: id,
  };
  // The scenario record has no sessionId of its own; linkedSessionId within the state ties it to
  // the session.
  await db.calcSnapshots.add({ name: 'Szenario', state, ...stamps });
  const workflowId = await db.workflows.add({ name: 'Linie', description: '', ...stamps });
  const block = { workflowId, notes: '', ...stamps };
  // Only the inspection block is linked to the session, yet the whole stream has to travel with
  // it. The blocks are stored out of order, and those with sortOrder 2 are ties that must keep the
  // order of their ids.
  await db.flowBlocks.bulkAdd([
    { ...block, type: 'custom', customTypeName: 'Lack', name: 'Schluss', mudaTypes: [...MUDA_TYPES], sortOrder: 4 },
    { ...block, type: 'inspection', name: 'Prüfen', cycleTimeSec: 30, mudaTypes: [], sortOrder: 1, linkedSessionId: id },
    ...FLOW_BLOCK_TYPES.map((type) => ({ ...block, type, name: 'Mitte', mudaTypes: [], sortOrder: 2 })),
  ]);
  const stored = await readStoredSession(id);
  if (!stored) throw new Error('Not stored');
  return stored;
}

test.each(SUPPORTED_LANGUAGES)('a workbook written in $nameEn comes back with everything it carries', async ({ code }) => {
  const { session, steps } = await storeFullSession();
  // The import gets no translate function, so it has to recognise the labels of every language by
  // itself.
  const id = await importExcelWorkbook(fileOf(await buildSheets(session, steps, await translateTo(code))));

  const original = await readStoredSession(session.id);
  const copy = await readStoredSession(id);
  const { prozess, mitarbeiter, coach, aufnahmedatum, targetTaktTimeSec, multiplier } = session;
  expect(copy?.session).toMatchObject({ prozess, mitarbeiter, coach, aufnahmedatum, targetTaktTimeSec, multiplier });
  // The session has no salary, and its blank cell must not come back as a field.
  expect(copy?.session).not.toHaveProperty('annualSalary');

  expect(copy?.steps.map(({ nr, name, valueCategory }) => [nr, name, valueCategory])).toEqual([
    [0, 'Greifen', 'value'],
    [1, expect.any(String), 'waste'],
    [1, 'Fügen', 'necessary'],
  ]);
  // The sheet has as many cycles as the longest step, so shorter ones come back filled up with
  // null to five. The lap of 0.5 ms is written as 0.001 s and returns as 1 ms.
  expect(copy?.steps.map(({ measurements }) => measurements)).toEqual([
    [lap(0, 1005), null, { startMs: 10, endMs: 11, deltaMs: 1 }, null, null],
    [lap(1005, 2000), null, null, null, null],
    [null, null, null, null, lap(0, 7)],
  ]);
  // The first tag belongs to the second of the two steps numbered 1. It lands there only if the
  // import doesn't settle for the first step with that number.
  expect(copy?.attachments.mudaTags.map(({ stepId, type, note }) => [stepId, type, note])).toEqual([
    [copy?.steps[2]?.id, 'overproduction', ''],
    [copy?.steps[0]?.id, 'waiting', 'Warten\nauf Teile'],
  ]);
  // Ids and time stamps differ between original and copy, so both sides get the same ones before
  // the comparison.
  const own = { id: 0, sessionId: 0, createdAt: 0, updatedAt: 0 };
  expect(copy?.attachments.reflections.map((one) => ({ ...one, ...own }))).toEqual(
    original?.attachments.reflections.map((one) => ({ ...one, ...own })),
  );
  // An investment without a name is given one on the way, in the language of the sheet.
  const investments = [
    { name: 'Investition Presse', betrag: 0 },
    { name: expect.any(String), betrag: 800 },
  ];
  expect(copy?.attachments.calcSnapshots.map(({ name, state }) => [name, state])).toEqual([
    [`Import ${utcDay()}`, { ...original?.attachments.calcSnapshots[0]?.state, investments, linkedSessionId: id }],
  ]);
  // Ids grow, so the last workflow is the imported one.
  const stream = await db.workflows.orderBy('id').last();
  const blocks = await db.flowBlocks.where({ workflowId: stream?.id }).toArray();
  expect(blocks).toMatchObject([
    { type: 'inspection', name: 'Prüfen', cycleTimeSec: 30, mudaTypes: [], sortOrder: 0 },
    ...FLOW_BLOCK_TYPES.map((type, i) => ({ type, name: 'Mitte', mudaTypes: [], sortOrder: i + 1 })),
    { type: 'custom', customTypeName: 'Lack', name: 'Schluss', mudaTypes: MUDA_TYPES },
  ]);
  const edges = await db.flowEdges.toArray();
  // The stored stream has no edges, so the whole table comes from the import: a chain from each
  // block to the next. After slice(1), index i points at the block before.
  expect(edges).toMatchObject(blocks.slice(1).map(({ id }, i) => ({ sourceBlockId: blocks[i]?.id, targetBlockId: id })));
  expect((await db.auditLog.toArray()).map(({ after }) => after)).toEqual([
    { operation: 'excel-import', fileName: 'Datei.xlsx', stepsImported: 3 },
  ]);
});

test('the largest figures that fields take come back from a workbook, and larger ones are named', async () => {
  const { session, steps } = await storeFullSession();
  const largest = (keys: readonly (keyof typeof RANGES)[]) => recordOf(keys, (key) => RANGES[key].max);
  const figures = largest(['targetTaktTimeSec', 'annualSalary', 'cyclesPerDay', 'multiplier', 'weeklyHours']);
  const kpis = largest(COACHING_KPI_KEYS);
  const blockFigures = largest([
    'cycleTimeSec',
    'changeoverTimeSec',
    'availabilityPct',
    'batchSize',
    'operators',
    'estimatedTimeSec',
    'costEur',
  ]);
  // buildSheets takes the session and steps as arguments but reads reflections and blocks from the
  // database, so their figures have to be changed there before the export.
  await db.reflections.toCollection().modify({ kpis });
  await db.flowBlocks.toCollection().modify(blockFigures);
  const longLap = lap(Date.UTC(2026, 1, 18), RANGES.lapSec.max * 1000);
  // All 180 steps keep the id of the first one, which is enough for building sheets but not for
  // storing them.
  const manySteps = Array.from({ length: 180 }, (_, nr): Step => ({ ...(steps[0] as Step), nr, measurements: [longLap] }));
  const excess: Excess[] = [];
  const exportAndImport = async (changes: Partial<Session>) => {
    const file = fileOf(await buildSheets({ ...session, ...changes }, manySteps));
    return readStoredSession(await importExcelWorkbook(file, undefined, (one) => excess.push(one)));
  };

  const copy = await exportAndImport(figures);
  expect(copy?.session).toMatchObject(figures);
  expect(copy?.steps.map(({ measurements }) => measurements)).toEqual(manySteps.map(() => [longLap]));
  expect(copy?.attachments.reflections).toMatchObject([{ kpis }]);
  const stream = await db.workflows.orderBy('id').last();
  const blocks = await db.flowBlocks.where({ workflowId: stream?.id }).toArray();
  expect(blocks).toMatchObject(blocks.map(() => blockFigures));
  // The expectation above is built from blocks itself and would also hold for an empty list.
  expect(blocks).not.toHaveLength(0);
  expect(excess).toEqual([]);

  // Figures beyond their range don't stop the import: each is left out and reported with the bound
  // it crossed, the lower one for -1 and 0, the upper one for 1e15. The excess list is shared with
  // the first import, which is why it had to be empty until here.
  const { session: rest } = (await exportAndImport({ annualSalary: -1, multiplier: 1e15, weeklyHours: 0 })) ?? {};
  expect([rest?.annualSalary, rest?.multiplier, rest?.weeklyHours]).toEqual([undefined, undefined, undefined]);
  expect(excess).toMatchObject([
    { process: session.prozess, labelKey: 'common:exportData.annualSalary', count: -1, limit: 0 },
    { labelKey: 'common:exportData.multiplier', count: 1e15, limit: RANGES.multiplier.max },
    { labelKey: 'recording:summaryTable.weeklyHours', count: 0, limit: RANGES.weeklyHours.min },
  ]);
});

test('the comma-separated file comes back with its texts as they were', async () => {
  const { session, steps } = await storeFullSession();
  const text = toCsv(measurementRows(session, steps.slice(0, 1), await translateTo('en')));
  const id = await importExcelWorkbook(new File([text], 'Datei.csv'));
  const copy = await readStoredSession(id);
  expect(copy?.session).toMatchObject({ prozess: '=1+1 Montage; "B4"', mitarbeiter: '-', coach: '007', targetTaktTimeSec: 61.5 });
  // 1005 ms stand in the file as 1.005 seconds. That also fits the pattern of grouped thousands,
  // but a single sign is read as a decimal one, so the lap doesn't become 1005 seconds.
  expect(copy?.steps).toMatchObject([{ nr: 0, name: 'Greifen', measurements: [lap(0, 1005), null, { deltaMs: 1 }] }]);
});

// The uppercase file ending must be recognised too, and 8.12.2026 is the 8th of December.
test('a comma-separated file that a spreadsheet saved with decimal commas, times and its own days keeps them all', async () => {
  // '1,5' becomes 1500 ms and '0:00:12' becomes 12,000 ms, while '1,5 mm' stays a name. The
  // category stands under an empty header, and the blank second cycle of step 2 has to become
  // null.
  const laps = ['1;Greifen;0;1,5;1,5;0;0:00:12;0:00:12;;Notwendig', '2;1,5 mm;1,5;3,75;2,25;;;;;'];
  const text = [
    'Titel',
    'Aufnahmedatum:;8.12.2026',
    'Soll;61,5',
    'Nr;Schritt;Z1 Start;Z1 Ende;Z1 Delta;Z2 Start;Z2 Ende;Z2 Delta;;',
    ...laps,
  ].join('\r\n');
  const id = await importExcelWorkbook(new File([text], 'Datei.CSV'));
  const copy = await readStoredSession(id);
  expect(copy?.session).toMatchObject({ aufnahmedatum: '2026-12-08', targetTaktTimeSec: 61.5 });
  expect(copy?.steps).toMatchObject([
    { name: 'Greifen', measurements: [lap(0, 1500), lap(0, 12_000)], valueCategory: 'necessary' },
    { name: '1,5 mm', measurements: [{ startMs: 1500, endMs: 3750, deltaMs: 2250 }, null] },
  ]);
});

const newInvestment = { name: 'Schulung', betrag: 300 };

// Each case gives its name, the investments expected in addition, and the change to the rows.
// ['x', 1] has the same shape as an investment, a text and a number, but must not become one below
// the costs. The second case replaces the sixth row from the end instead of inserting one, so the
// rows after it keep their places.
test.each([
  [
    'below the costs',
    [],
    (rows: Cell[][]) => [...rows, [], ['Geprüft von', 'Ada'], ['Amortisation (alt)', 3], [], ['x', 1], ['y', 2]],
  ],
  [
    'right below the investments',
    [newInvestment],
    (rows: Cell[][]) => rows.map((row, i) => (i === rows.length - 6 ? Object.values(newInvestment) : row)),
  ],
  ['above the figures', [], (rows: Cell[][]) => [['Linie 3'], ...rows]],
])('rows added to the calculator %s change no figure', async (_, added, change) => {
  const { session, steps } = await storeFullSession();
  const sheets = await buildSheets(session, steps);
  // Without a translate function the sheets carry their German names, so the calculator is found
  // as Rechner.
  await importExcelWorkbook(
    fileOf(sheets.map((sheet) => (sheet.name === 'Rechner' ? { ...sheet, rows: change(sheet.rows) } : sheet))),
  );
  const [original, copy] = await db.calcSnapshots.toArray();
  const investments = [{ name: 'Investition Presse', betrag: 0 }, { name: 'Position 2', betrag: 800 }, ...added];
  expect(copy?.state).toEqual({ ...original?.state, investments, linkedSessionId: expect.any(Number) });
});

/**
 * Four rows stand before the first step: a title, two empty ones and the header. Without steps the
 * sheet is therefore one row short of the minimum of five.
 */
const rowsWith = (header: (string | number)[], ...steps: (string | number)[][]): Sheet[] => [
  { name: 'Blatt', rows: [['Titel'], [], [], ['Nr', 'Schritt', ...header], ...steps], widths: [] },
];

// Behind number and name, each cycle takes three cells, the third being its duration. [1, 'A', '',
// '', 2, '', '', 3] thus holds two cycles, of 2 and 3 seconds, even without a header. An unusable
// duration such as 1e12 still counts as a cycle, so the later ones don't move up.
test.each([
  ['no header at all', [], [1, 'A', '', '', 2, '', '', 3], 2, undefined],
  [
    'a note behind the category',
    ['C1', 'C1', 'C1', 'Average', 'Category', 'Note'],
    [1, 'A', '', '', 2, 2, 'Waste', 'x'],
    1,
    'waste',
  ],
  ['an unusable duration', ['Z1 Start', '', '', 'cycle 2'], [1, 'A', '', '', 1e12, '', '', 0], 2, undefined],
])('a sheet filled in by hand with %s', async (_, header, step, cycles, category) => {
  // The TOTAL row must not become a step. With no process or day in the sheet, the file name
  // without its last ending and the current local day take their place.
  const id = await importExcelWorkbook(fileOf(rowsWith(header, step, ['', 'TOTAL', '', '', 9]), 'Werk 1.2.xlsx'));
  expect(await db.sessions.get(id)).toMatchObject({ prozess: 'Werk 1.2', aufnahmedatum: localDateKey() });
  const steps = await db.steps.toArray();
  expect(steps.map(({ measurements, valueCategory }) => [measurements.length, valueCategory])).toEqual([[cycles, category]]);
});

// The first import has to store the working state before putting its own scenario in its place.
// The second finds a state that is already stored, so no other backup may appear, and the working
// state ends up linked to the latest session.
test('unsaved work in the calculator is kept as a scenario, once', async () => {
  const working = { ...EMPTY_CALC_STATE, personalkostenProJahr: 50000 };
  store.set('dada-calc-state', JSON.stringify(working));
  const { session, steps } = await storeFullSession();
  const sheets = await buildSheets(session, steps);
  await importExcelWorkbook(fileOf(sheets));
  const id = await importExcelWorkbook(fileOf(sheets));
  const scenarios = await db.calcSnapshots.toArray();
  expect(scenarios.map(({ name }) => name.split(' ')[0])).toEqual(['Szenario', 'Backup', 'Import', 'Import']);
  expect(scenarios[1]?.state).toEqual(working);
  expect(JSON.parse(store.get('dada-calc-state') ?? '')).toMatchObject({ personalkostenProJahr: 65000, linkedSessionId: id });
});

test('a failing import leaves nothing behind', async () => {
  const { session, steps } = await storeFullSession();
  const file = fileOf(await buildSheets(session, steps));
  const refuse = () => {
    throw new Error('full');
  };
  // An edge needs the ids of two blocks, so this failure strikes after blocks have been written
  // and shows whether they are rolled back.
  db.flowEdges.hook('creating', refuse);
  await expect(importExcelWorkbook(file)).rejects.toThrow();
  // Left in place, the hook would make every later import that creates edges fail.
  db.flowEdges.hook('creating').unsubscribe(refuse);
  expect(await Promise.all([db.sessions.count(), db.steps.count(), db.workflows.count()])).toEqual([1, 3, 1]);
  // localStorage takes no part in the transaction and can't be rolled back, so it must not have
  // been written when the import fails.
  expect(store.has('dada-calc-state')).toBe(false);
});

const farApart: number[] = [];
farApart[0] = 1;
// Only the first and the last of 2001 places are set; the others are holes. 600 such rows span
// 1,200,600 cells, of which 1,200 are filled.
farApart[2000] = 1;

// The 99 zero bytes are valid UTF-8, so decoding alone doesn't refuse them. The table of its own
// has five rows and so passes the minimum; it is refused for its content. The empty text parses to
// no rows at all and gets the message about too few.
test.each([
  ['more than 5 MiB', new File([new Uint8Array(6 * 2 ** 20)], 'a.xlsx'), 'Datei zu groß (max 5 MB)'],
  ['no workbook', new File(['%PDF-1.4\n\n\n\n\n\n'], 'a.xlsx'), 'Datei konnte nicht als Excel gelesen werden'],
  ['millions of empty cells', fileOf(rowsWith([], ...Array(600).fill(farApart))), 'Datei konnte nicht als Excel gelesen werden'],
  ['half an archive', fileOf(rowsWith([])).slice(0, 3000), 'Datei konnte nicht als Excel gelesen werden'],
  ['a picture named as text', new File([new Uint8Array(99)], 'a.csv'), 'Datei konnte nicht als Excel gelesen werden'],
  ['a table of its own', new File(['Schritt;Zeit\nA;1\nB;2\nC;3\nD;4'], 'a.csv'), 'Datei konnte nicht als Excel gelesen werden'],
  ['four rows', fileOf(rowsWith([])), 'Excel-Datei hat zu wenige Zeilen (min. 5 erwartet)'],
  ['an empty text', new File([''], 'a.csv'), 'Excel-Datei hat zu wenige Zeilen (min. 5 erwartet)'],
])('a file with %s is refused', async (_, file, message) => {
  // Slicing a File gives a Blob without a name, so the half archive has to be wrapped again.
  const named = file instanceof File ? file : new File([file], 'a.xlsx');
  await expect(importExcelWorkbook(named, await translateTo('de'))).rejects.toThrow(message);
  expect(await db.sessions.count()).toBe(0);
});
