/*
 * Reads literal rows of five kinds of sheet and compares what comes out with literal records, so a
 * moved column, a lost label or another unit makes a test fail. The rows also serve to find the
 * language: their German labels decide which catalog is asked first. Only the measurements are
 * written again as well, to compare their total row.
 */
import i18next from 'i18next';
import { expect, test } from 'vitest';
import { SHEET_TEXTS } from '../../i18n/sheetTexts';
import type { Row } from '../cells';
import { meaningIn } from '../words';
import { readCalculatorRows } from './calculator';
import { readCoachingRows } from './coaching';
import { buildMeasurementSheet, readSession, readStepRows } from './measurement';
import { readMudaRows } from './muda';
import { readValueStreamRows } from './valueStream';

/**
 * These rows stand in people's files, which nobody can change any more. A column that is added later goes behind them, and
 * they are read as before.
 */
const meaningOf = (rows: Row[]) => meaningIn(new Map([['', rows]]), SHEET_TEXTS);

// The rows hold the title, three lines of labels with values, the header, two steps, an empty row
// and the totals. The empty row and "GESAMT" must not become steps.
test('measurements written in 2026', () => {
  const rows: Row[] = [
    ['Prozessschrittaufnahme', '', '', '', '', '', '', '', '', '', '', '', ''],
    ['Aufnahmedatum:', '2026-02-18', '', 'Mitarbeiter:', 'Ada', '', 'Coach:', 'Ben', '', 'Prozess:', 'Montage B4'],
    ['Soll-Taktzeit (s):', 61.5, '', 'Jahresgehalt:', 52_000, '', 'Zyklen/Tag:', 400, '', 'Multiplikator:', 2],
    ['Nr', 'Prozessschritt', 'Z1 Start', 'Z1 Ende', 'Z1 Delta', 'Z2 Start', 'Z2 Ende', 'Z2 Delta', 'Durchschnitt', 'Kategorie'],
    [0, 'Greifen', 0, 1.5, 1.5, 4, 6.5, 2.5, 2, 'Wertschöpfend'],
    [1, 'Fügen', 1.5, 4, 2.5, '', '', '', 2.5, ''],
    [],
    ['', 'GESAMT', '', '', 4, '', '', 2.5, 2.167, ''],
  ];
  const session = readSession(rows, '', '', meaningOf(rows));
  expect(session).toEqual({
    aufnahmedatum: '2026-02-18',
    mitarbeiter: 'Ada',
    coach: 'Ben',
    prozess: 'Montage B4',
    targetTaktTimeSec: 61.5,
    annualSalary: 52_000,
    cyclesPerDay: 400,
    multiplier: 2,
  });
  // The sheet counts in seconds and the records in milliseconds: 4 and 6.5 become 4000 and 6500,
  // with a delta of 2500.
  const lap = (startMs: number, endMs: number) => ({ startMs, endMs, deltaMs: endMs - startMs });
  const steps = readStepRows(rows, meaningOf(rows));
  // The number 0 is a real number and must not pass for an empty cell. The second step has no
  // second cycle, and null keeps that place, so that later cycles would not move forward. Its
  // empty category yields no valueCategory.
  expect(steps).toEqual([
    { nr: 0, name: 'Greifen', measurements: [lap(0, 1500), lap(4000, 6500)], valueCategory: 'value' },
    { nr: 1, name: 'Fügen', measurements: [lap(1500, 4000), null] },
  ]);
  // The readers return no ids or times, which stored records have, so they are filled in before
  // the sheet is built.
  const ids = { id: 1, sessionId: 1, createdAt: 1, updatedAt: 1 };
  const written = buildMeasurementSheet(
    { ...session, ...ids },
    steps.map((step) => ({ ...step, ...ids })),
  );
  // The totals are computed anew from the steps: 1.5 + 2.5 = 4 for the first cycle, 2.5 for the
  // second, and 6.5 / 3 = 2.167 as the average of the three laps, not of the two step averages.
  expect(written.rows.at(-1)).toEqual(rows.at(-1));
});

test('days that spreadsheets have written in their own way, but for those that may begin with the month', () => {
  // The order matters, since the checks below split the list after the fifth entry. The first five
  // can be read as 8 December; the last three have 24 in the month's place, a year of two digits
  // and a year of five.
  const days = ['8.12.2026', '08/12/2026', '8-12-2026', '8. 12. 2026.', '2026. 12. 08.', '12/24/2026', '8.12.26', '20261-03-12'];
  const readIn = (lng: string) => {
    // The language is global and is not set back, so the tests further down run with the last one
    // set here.
    i18next.language = lng;
    // The day stands in the second cell of the second row with no label beside it, so its place
    // alone must be enough.
    return days.map((day) => readSession([[], ['', day]], '', '', meaningOf([])).aufnahmedatum);
  };
  // What cannot be read as a day comes back as it was written.
  expect(readIn('fr')).toEqual([...Array(5).fill('2026-12-08'), ...days.slice(5)]);
  // In English the same text may mean 12 August, so it is left alone.
  expect(readIn('en')[1]).toBe('08/12/2026');
});

test('waste marks written in 2026', () => {
  const rows: Row[] = [
    ['Nr', 'Prozessschritt', 'Muda-Typ', 'Beschreibung'],
    [1, 'Fügen', 'Warten', 'auf Teile'],
  ];
  // The id comes from the given step, as the row knows only its number and name.
  expect(readMudaRows(rows, [{ id: 7, nr: 1, name: 'Fügen' }], meaningOf(rows))).toEqual([
    { stepId: 7, type: 'waiting', note: 'auf Teile' },
  ]);
});

test('coachings written in 2026', () => {
  const texts = ['Datum', 'Zielzustand', 'Ist-Zustand', 'Hindernisse', 'Nächstes Experiment', 'Learnings'];
  const choices = ['Messbarkeit', 'Datenquelle', 'Häufigkeit', 'Werttyp'];
  const figures = ['Zykluszeit (s)', 'Kundentakt (s)', 'DLZ (min)', 'OEE', 'Produktivität', 'Ausschuss (%)'];
  // The choices stand as bare names such as "yes" and not as German words, and must be understood
  // too. "Energie" follows the sixteen fixed columns: its header becomes the name of a figure of
  // one's own, and "1.012,5 kWh" is split into 1012.5 and its unit.
  const rows: Row[] = [
    [...texts, ...choices, ...figures, 'Energie'],
    ['2026-02-19', 'Z', 'I', 'H', 'E', 'L', 'yes', 'measured', 'daily', 'process', 12.5, 60, 90, 85, 7, 2, '1.012,5 kWh'],
  ];
  expect(readCoachingRows(rows, 1, meaningOf(rows))).toEqual([
    {
      date: '2026-02-19',
      targetState: 'Z',
      currentState: 'I',
      obstacles: 'H',
      nextExperiment: 'E',
      learnings: 'L',
      measurability: { isNumerical: 'yes', dataSource: 'measured', frequency: 'daily', valueType: 'process' },
      kpis: { zykluszeitSec: 12.5, kundentaktSec: 60, durchlaufzeitMin: 90, oee: 85, produktivitaet: 7, ausschussquotePct: 2 },
      customKpis: [{ name: 'Energie', value: 1012.5, unit: 'kWh' }],
      createdAt: 1,
      updatedAt: 1,
    },
  ]);
});

test('a calculation written in 2026', () => {
  const rows: Row[] = [
    ['Kennzahl', 'IST', 'ZIEL'],
    ['Mitarbeiter/Schicht', 3, 2],
    ['Schichten/Tag', 1, 2],
    ['Arbeitstage/Jahr', 220, 221],
    ['Bedarf/Tag', 100, 120],
    ['Brutto-Arbeitszeit (min)', 480, 450],
    ['Pausen (min)', 30, 35],
    ['Störungsanteil (%)', 13, 3],
    ['Rüstanteil (%)', 4, 1],
    ['Ausschussquote (%)', 2, 1.5],
    ['NWZZ (s)', 95, 43],
    ['Montageschritte (s)', '18, 29.5', '5, 0'],
    [],
    ['Zieldatum', '2026-05-01', ''],
    ['Zielbeschreibung', 'Fluss', ''],
    [],
    ['Zielkennzahlen', '', ''],
    ['  oee', 85, 'locked'],
    [],
    ['Investitionen', '', ''],
    ['Maßnahme', 'Betrag (€)', ''],
    ['Presse', 2500, ''],
    [],
    ['Personalkosten/Jahr (€)', 65_000, ''],
    ['Urlaubstage/Jahr', 30, ''],
    ['Krankenstand (%)', 5, ''],
    ['Weitere Einsparungen/Jahr (€)', 5000, ''],
    ['Amortisation (Monate)', 12, ''],
  ];
  // Each pair holds the IST value first and the ZIEL value second. The steps are lists from one
  // cell: "5, 0" becomes [5, 0], and the zero is kept.
  const sides = {
    mitarbeiterProSchicht: [3, 2],
    schichtenProTag: [1, 2],
    arbeitstageProJahr: [220, 221],
    bedarfProTag: [100, 120],
    bruttoArbeitszeitMin: [480, 450],
    pausenMin: [30, 35],
    stoerungsanteilPct: [13, 3],
    ruestanteilPct: [4, 1],
    ausschussquotePct: [2, 1.5],
    nwzzSec: [95, 43],
    montageSchritte: [
      [18, 29.5],
      [5, 0],
    ],
  };
  const side = (place: 0 | 1) => Object.fromEntries(Object.entries(sides).map(([field, values]) => [field, values[place]]));
  // The indented "  oee" loses its spaces and "locked" turns into true. The header "Maßnahme" must
  // not show up as an investment.
  expect(readCalculatorRows(rows, meaningOf(rows))).toEqual({
    ist: side(0),
    ziel: side(1),
    zielDatum: '2026-05-01',
    zielBeschreibung: 'Fluss',
    zielKennzahlen: [{ key: 'oee', value: 85, locked: true }],
    investments: [{ name: 'Presse', betrag: 2500 }],
    personalkostenProJahr: 65_000,
    urlaubstageProJahr: 30,
    krankenstandPct: 5,
    weitereEinsparungenProJahr: 5000,
    erwarteteAmortisationMonate: 12,
  });
});

test('a value stream written in 2026', () => {
  const figures = ['Zykluszeit (s)', 'Rüstzeit (s)', 'Verfügbarkeit (%)', 'Losgröße', 'Mitarbeiter'];
  // The row ends with the waste column. The planned time, the costs and the own type name come
  // behind it, and a row without them must still be read.
  const rows: Row[] = [
    ['Nr', 'Typ', 'Name', 'Notizen', ...figures, 'Verschwendung'],
    [1, 'Montage', 'Linie 3', 'laut', 30, 600, 95, 50, 2, 'Warten, Bestand'],
  ];
  // The first row below the header gets sortOrder 0 although its number is 1, because only its
  // place counts.
  expect(readValueStreamRows(rows, 1, meaningOf(rows))).toEqual([
    {
      type: 'assembly',
      name: 'Linie 3',
      notes: 'laut',
      cycleTimeSec: 30,
      changeoverTimeSec: 600,
      availabilityPct: 95,
      batchSize: 50,
      operators: 2,
      mudaTypes: ['waiting', 'inventory'],
      sortOrder: 0,
      createdAt: 1,
      updatedAt: 1,
    },
  ]);
});
