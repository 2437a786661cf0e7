import { expect, test } from 'vitest';
import type { CalcInputs, CalcState } from '../db/types';
import { DEMO_CALC_STATE } from './calcState';
import { kpiCatalog, localizeKpiCatalog } from './kpiCatalog';
import { computeInvestment, computeKpis, type KnownKpis, targetKpis } from './kpis';

const { ist, ziel } = DEMO_CALC_STATE;

test('the demo state by hand', () => {
  const actual = computeKpis(ist);
  expect(actual).toMatchObject({
    mitarbeiterProTag: 3,
    nettoArbeitszeitSec: 27000,
    kundentaktSec: 270,
    montageZeitGesamtSec: 109,
  });
  expect(actual.ruestzeitMin).toBeCloseTo(13.5);
  expect(actual.stoerzeitMin).toBeCloseTo(58.5);
  expect(actual.swip).toBeCloseTo(0.4037, 4);
  expect(actual.kapazitaetAuslastungPct).toBeCloseTo(16.02, 2);
  expect(actual.oee).toBeCloseTo(71.7467, 3);
  const target = computeKpis(ziel);
  expect(target).toMatchObject({ kundentaktSec: 225, montageZeitGesamtSec: 45, swip: 0.2 });
  expect(target.oee).toBeCloseTo(90.816);
  const investment = computeInvestment(DEMO_CALC_STATE);
  expect(investment).toMatchObject({
    gesamtInvestition: 4500,
    personalkostenEinsparungProJahr: 65000,
    gesamtEinsparungProJahr: 70000,
  });
  expect(investment.amortisationMonate).toBeCloseTo(0.7714, 4);
  expect(investment.verbleibendesBudget).toBeCloseTo(65500);
});

test.each<[string, Partial<CalcInputs>, Partial<ReturnType<typeof computeKpis>>]>([
  ['no demand', { bedarfProTag: 0 }, { kundentaktSec: 0, swip: 0, kapazitaetAuslastungPct: 0, produktivitaet: 0 }],
  ['no employees', { schichtenProTag: 0 }, { montageZeitProStueckSec: 109, produktivitaet: 0, kapazitaetAuslastungPct: 0 }],
  ['longer breaks than work', { pausenMin: 500 }, { nettoArbeitszeitMin: 0, kundentaktSec: 0, ruestzeitMin: 0 }],
  ['more disruption than time', { stoerungsanteilPct: 150 }, { stoerungsanteilPct: 100, kapazitaetAuslastungPct: 0, oee: 0 }],
  ['losses above 100 % together', { stoerungsanteilPct: 60, ruestanteilPct: 50 }, { kapazitaetAuslastungPct: 0, oee: 0 }],
  ['a negative step time', { montageSchritte: [-5, 10] }, { montageZeitGesamtSec: 10 }],
  ['a shortest cycle above the time of all steps', { nwzzSec: 412 }, { oee: expect.closeTo(82.32) }],
  ['no step times', { montageSchritte: [] }, { montageZeitGesamtSec: 0, oee: 0 }],
])('key figures with %s', (_, change, expected) => {
  expect(computeKpis({ ...ist, ...change })).toMatchObject(expected);
});

test('payback is infinite only while an investment saves nothing', () => {
  const nothingSaved = { ...DEMO_CALC_STATE, ziel: { ...ziel, mitarbeiterProSchicht: 9 }, weitereEinsparungenProJahr: 0 };
  expect(computeInvestment(nothingSaved)).toMatchObject({
    personalkostenEinsparungProJahr: 0,
    amortisationMonate: Number.POSITIVE_INFINITY,
  });
  expect(computeInvestment({ ...nothingSaved, investments: [] }).amortisationMonate).toBe(0);
});

const nothing = Object.fromEntries(Object.keys(ziel).map((field) => [field, 0])) as unknown as CalcInputs;
const target = (entered: Partial<CalcInputs>) =>
  targetKpis({ ist, ziel: { ...nothing, montageSchritte: [0, 0, 0, 0, 0], ...entered } });
const worktime = { bruttoArbeitszeitMin: 480, pausenMin: 30 };

test.each<[string, Partial<CalcInputs>, KnownKpis]>([
  ['nothing', {}, {}],
  ['shifts without employees', { schichtenProTag: 2 }, {}],
  ['the staff', { schichtenProTag: 2, mitarbeiterProSchicht: 3 }, { mitarbeiterProTag: 6 }],
  ['a demand without working time', { bedarfProTag: 100 }, {}],
  ['the working time', worktime, { nettoArbeitszeitMin: 450, nettoArbeitszeitSec: 27_000 }],
  ['rates without working time', { stoerungsanteilPct: 10, nwzzSec: 40 }, {}],
  [
    'working time and one of two losses',
    { ...worktime, stoerungsanteilPct: 10, nwzzSec: 40 },
    { nettoArbeitszeitMin: 450, nettoArbeitszeitSec: 27_000, stoerzeitMin: 45 },
  ],
  [
    'all but the step times, which have no field',
    { ...worktime, stoerungsanteilPct: 10, ruestanteilPct: 2, nwzzSec: 40 },
    { nettoArbeitszeitMin: 450, nettoArbeitszeitSec: 27_000, stoerzeitMin: 45, ruestzeitMin: 9 },
  ],
  [
    'no disruption and no setup, both entered',
    { ...worktime, enteredZeros: ['stoerungsanteilPct', 'ruestanteilPct'] },
    { nettoArbeitszeitMin: 450, nettoArbeitszeitSec: 27_000, stoerzeitMin: 0, ruestzeitMin: 0 },
  ],
])('a target that holds %s has the figures that follow from it, and no others', (_, entered, expected) => {
  const { stoerungsanteilPct: __, ...figures } = target(entered);
  expect(figures).toEqual(expected);
});

test('a loss that nobody entered leaves effectiveness and utilisation open, an entered 0 does not', () => {
  const figuresOf = ({ oee, kapazitaetAuslastungPct }: KnownKpis) => [oee, kapazitaetAuslastungPct];
  expect(figuresOf(target({ ...ziel, ruestanteilPct: 0 }))).toEqual([undefined, undefined]);
  const without = computeKpis({ ...ziel, ruestanteilPct: 0 });
  expect(figuresOf(target({ ...ziel, ruestanteilPct: 0, enteredZeros: ['ruestanteilPct'] }))).toEqual(figuresOf(without));
});

test('no staff is saved before the target has one', () => {
  const savings = (entered: Partial<CalcInputs>) =>
    computeInvestment({ ...DEMO_CALC_STATE, ziel: { ...ziel, ...entered } }).personalkostenEinsparungProJahr;
  expect([savings({}), savings({ mitarbeiterProSchicht: 0 }), savings({ schichtenProTag: 0 })]).toEqual([65_000, 0, 0]);
});

test('incomplete stored states give figures, not errors', () => {
  const broken = { ist: { bedarfProTag: '7', montageSchritte: 'x' }, investments: [null, { betrag: 5 }] } as unknown as CalcState;
  expect(Object.values(computeKpis(broken.ist)).every(Number.isFinite)).toBe(true);
  expect(computeInvestment(broken)).toMatchObject({ gesamtInvestition: 5, gesamtEinsparungProJahr: 0 });
});

test('the catalogue is translated as a copy', () => {
  expect(localizeKpiCatalog()).toBe(kpiCatalog);
  const translated = localizeKpiCatalog((key, text) => `${key}/${text}`);
  expect(translated[0]).toEqual({ key: 'nwzz', label: 'kpi.nwzz/NWZZ', unit: 'kpi.unitSec/Sek', source: 'measured' });
  expect(translated[6]?.unit).toBe('');
});
