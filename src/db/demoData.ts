/*
 * Builds the example content of an empty installation as plain data for the import, in German from
 * fixed texts or in another language from its catalogs. Both ways end in `seedOf`, which numbers
 * sessions and steps and has `lap` turn each duration into a start and an end. The translated way
 * takes everything but the process name from the German session at the same index. So the two
 * process tables have to keep the same order, and the translated one must not be the longer.
 */
import type { Measurement, Session, Step } from './types';

const TEN_MINUTES = 600_000;
const DAY = 86_400_000;

/**
 * A null is a cycle without a time. The position tells the cycle, so a gap has to be written as
 * null and not left out.
 */
type DemoStep = [name: string, ...seconds: (number | null)[]];

/** A process with the seconds that its steps took in the cycles 1 to 5. */
interface DemoProcess {
  /**
   * The id is left out because `seedOf` gives it by position. `createdAt` also is the moment from
   * which the lap times of the process are counted.
   */
  session: Omit<Session, 'id'>;
  steps: DemoStep[];
}

/** The example processes of a first start in German. */
const PROCESSES: DemoProcess[] = [
  {
    session: {
      prozess: 'Rüstvorgang CNC-Fräsmaschine F200',
      mitarbeiter: 'Jonas Harting',
      coach: 'Katrin Lohberg',
      aufnahmedatum: '2026-02-18',
      createdAt: 1739876400000,
      updatedAt: 1740139882000,
    },
    steps: [
      ['Maschine stoppen und sichern', 47, 43, 46, 44, 42],
      ['Spannsystem lösen', 118, 108, 115, 112, 109],
      ['Altwerkzeug ausbauen und einlagern', 210, 190, 198, 185, 192],
      ['Neues Werkzeug holen und einspannen', 248, 230, 238, 225, null],
      ['Werkzeug vermessen (Messraum)', 198, 182, 178, 188, null],
      ['Nullpunkt setzen und programmieren', 312, 278, 290, 281, 275],
      ['Testlauf durchführen', 135, 122, 128, 119, null],
      ['Freigabemessung und Dokumentation', 95, 86, 89, 82, null],
    ],
  },
  {
    session: {
      prozess: 'Montage Magnetventil Typ B4',
      mitarbeiter: 'Selin Aydemir',
      coach: 'Martin Rehwald',
      aufnahmedatum: '2026-02-25',
      createdAt: 1740481200000,
      updatedAt: 1740744616000,
    },
    steps: [
      ['Teile bereitstellen', 108, 92, 97, 89, 93],
      ['Grundkörper reinigen', 72, 65, 70, 66, null],
      ['O-Ringe einlegen', 52, 44, 46, 43, 41],
      ['Spule aufstecken und sichern', 42, 36, 39, 35, 37],
      ['Schrauben anziehen (4× M4)', 60, 52, 57, 53, null],
      ['Dichtigkeitsprüfung', 85, 78, 81, 76, 79],
      ['Kennzeichnen / Etikettieren', 25, 21, 23, 20, null],
      ['Ablegen Fertigware', 20, 17, 19, 16, null],
    ],
  },
  {
    session: {
      prozess: 'Kommissionierung Kleinteile Lager A',
      mitarbeiter: 'Pawel Nowinski',
      coach: 'Katrin Lohberg',
      aufnahmedatum: '2026-03-04',
      createdAt: 1741086000000,
      updatedAt: 1741435832000,
    },
    steps: [
      ['Auftrag lesen und scannen', 36, 30, 33, 28, 31],
      ['Gang A1 anfahren', 88, 74, 80, 72, null],
      ['Positionen 1–3 entnehmen', 58, 49, 53, 47, 50],
      ['Gang C3 anfahren', 108, 91, 97, 88, null],
      ['Positionen 4–7 entnehmen', 72, 62, 67, 60, null],
      ['Kontrollscan alle Positionen', 48, 40, 44, 38, 41],
      ['Ablage im Kommissionierkorb', 32, 26, 29, 24, null],
      ['Quittierung im System', 40, 33, 36, 30, 32],
    ],
  },
  {
    session: {
      prozess: 'Erstmusterprüfung Schweißbaugruppe SK-7',
      mitarbeiter: 'Miriam Daubner',
      coach: 'Martin Rehwald',
      aufnahmedatum: '2026-03-10',
      createdAt: 1741690800000,
      updatedAt: 1741953042000,
    },
    steps: [
      ['Bauteil anfordern und bereitstellen', 1380, 1245, 1180, null, null],
      ['Sichtprüfung Schweißnaht', 158, 140, 148, 135, null],
      ['Maßprüfung (5 kritische Maße)', 345, 308, 325, 312, null],
      ['Schweißnahtbewertung nach DIN EN ISO 5817', 202, 178, 190, 175, null],
      ['Prüfprotokoll ausfüllen', 290, 255, 270, 260, null],
      ['Freigabeentscheidung und Unterschrift', 55, 45, 50, 42, null],
    ],
  },
];

/** One cycle a day at the same time of day, its steps ten minutes apart. */
function lap(createdAt: number, step: number, cycle: number, seconds: number): Measurement {
  // Step and cycle count from 0 here, while the stored `nr` starts at 1. The third step of the
  // first process in its second cycle gets 2 × 600,000 + 1 × 86,400,000 = 87,600,000 ms after
  // `createdAt`, thus 1739964000000. Its 190 seconds make it end at 1739964190000 with a `deltaMs`
  // of 190,000.
  const startMs = createdAt + step * TEN_MINUTES + cycle * DAY;
  return { startMs, endMs: startMs + seconds * 1000, deltaMs: seconds * 1000 };
}

const DEMO_SEED_VERSION = 1;

/** The content of an empty installation, in the form of a JSON file that the import reads. */
function seedOf(processes: readonly DemoProcess[]) {
  // Session ids and the `sessionId` of the steps both come from the index of the process plus one,
  // and have to be changed together. Steps are flattened before they get their ids, so these run
  // on across sessions: the first German process has 8 steps with the ids 1 to 8, and the second
  // one starts at id 9 with `sessionId` 2 and `nr` 1.
  return {
    version: DEMO_SEED_VERSION,
    // These ids only tie the steps to their session; the import gives new ones.
    sessions: processes.map(({ session }, i): Session => ({ id: i + 1, ...session })),
    steps: processes
      .flatMap(({ session, steps }, i) =>
        steps.map(([name, ...seconds], step) => ({
          sessionId: i + 1,
          nr: step + 1,
          name,
          measurements: seconds.map((value, cycle) => (value === null ? null : lap(session.createdAt, step, cycle, value))),
        })),
      )
      .map((step, i): Step => ({ id: i + 1, ...step })),
    calcSnapshots: [],
  };
}

/**
 * Built once when the module loads, and one object shared by all who import it: a change made to
 * it would be seen by the others.
 */
export const DEMO_SEED = seedOf(PROCESSES);

interface TranslatedProcess {
  /**
   * A key to look up in the catalogs, not the name itself; the same goes for the entries of
   * `steps`.
   */
  name: string;
  /** Texts with a step on each line. */
  steps: string[];
  /**
   * A row for each step in the order of the catalog's lines, and in it a place for each cycle. The
   * number of rows decides how many steps the process gets.
   */
  seconds: (number | null)[][];
}

/** What stands for each example process in all other languages: processes that their catalogs tell anyway. */
const TRANSLATED_PROCESSES: TranslatedProcess[] = [
  {
    name: 'recording:templatePicker.builtInRuestvorgang',
    steps: ['recording:templatePicker.builtInRuestvorgangSteps'],
    seconds: [
      [118, 108, 115, 112, 109],
      [47, 43, 46, 44, 42],
      [210, 190, 198, 185, 192],
      [248, 230, 238, 225, null],
      [312, 278, 290, 281, null],
      [95, 86, 89, 82, null],
    ],
  },
  {
    name: 'session:dashboard.exampleProcess',
    steps: [1, 2, 3, 4, 5].map((nr) => `session:dashboard.exampleStep${nr}`),
    seconds: [
      [108, 92, 97, 89, 93],
      [72, 65, 70, 66, 68],
      [160, 132, 145, 128, null],
      [85, 78, 81, 76, null],
      [45, 38, 42, 36, null],
    ],
  },
  {
    name: 'recording:templatePicker.builtInKommissionierung',
    steps: ['recording:templatePicker.builtInKommissionierungSteps'],
    seconds: [
      [36, 30, 33, 28, 31],
      [108, 91, 97, 88, 94],
      [72, 62, 67, 60, null],
      [48, 40, 44, 38, null],
      [52, 45, 49, 43, null],
    ],
  },
  {
    name: 'recording:templatePicker.prodBearbeitungszeit',
    steps: ['recording:templatePicker.prodBearbeitungszeitSteps'],
    seconds: [
      [95, 82, 88, 80, null],
      [140, 126, 133, null, null],
      [1380, 1245, 1180, null, null],
      [45, 39, 42, null, null],
      [158, 140, 148, null, null],
      [55, 45, 50, null, null],
      [345, 308, 325, null, null],
      [202, 178, 190, null, null],
      [64, 52, 58, null, null],
    ],
  },
];

/** The same content in another language. `text` looks up in its catalogs. */
export function translatedDemoSeed(text: (key: string) => string): typeof DEMO_SEED {
  // Calls `text` anew each time, so the result is in the language that `text` answers in at that
  // moment.
  return seedOf(
    TRANSLATED_PROCESSES.map(({ name, steps, seconds }, i) => {
      // One key may bring all names, a line for each, or every key a single one: five keys with
      // one line each give the same kind of list as one key with five lines.
      const names = steps.flatMap((key) => text(key).split('\n'));
      // The rows of seconds lead, not the names. With six rows and five lines the sixth step gets
      // an empty name; with seven lines the last is ignored.
      return {
        session: { ...(PROCESSES[i] as DemoProcess).session, prozess: text(name) },
        steps: seconds.map((times, step) => [names[step] ?? '', ...times]),
      };
    }),
  );
}
