import type { CalcInputs } from '../db/types';
import type { KnownKpis } from '../figures/kpis';
import { roundTo } from '../lib/format';
import type { InputField, SharedField } from './edits';

export interface NumberInput {
  field: InputField;
  label: string;
  unit?: string;
  max?: number;
  /** Counts for all shifts of a day together, and so does its example. */
  ofAllShifts?: boolean;
}

/** The inputs that both sides have, group by group. */
export const CAPACITY_INPUTS: readonly NumberInput[] = [
  { field: 'mitarbeiterProSchicht', label: 'calc.fields.maPerShift' },
  { field: 'schichtenProTag', label: 'calc.fields.shiftsPerDay' },
  { field: 'arbeitstageProJahr', label: 'calc.fields.workdaysPerYear' },
];
/** Entered once, on the side of the actual state, for both sides. */
export const SHARED_INPUTS: readonly { field: SharedField; label: string; unit?: string; max?: number }[] = [
  { field: 'personalkostenProJahr', label: 'calc.fields.annualSalary', unit: 'calc.units.eur' },
  { field: 'urlaubstageProJahr', label: 'calc.fields.vacationDays' },
  { field: 'krankenstandPct', label: 'calc.fields.sickRate', unit: 'calc.units.pct', max: 100 },
];
export const DEMAND_INPUTS: readonly NumberInput[] = [
  { field: 'bedarfProTag', label: 'calc.fields.demandPerDay', unit: 'calc.units.pieces' },
  { field: 'bruttoArbeitszeitMin', label: 'calc.fields.grossWorktime', unit: 'calc.units.min', ofAllShifts: true },
  { field: 'pausenMin', label: 'calc.fields.breaksPerDay', unit: 'calc.units.min', ofAllShifts: true },
];
export const LOSS_INPUTS: readonly NumberInput[] = [
  { field: 'stoerungsanteilPct', label: 'calc.fields.disruptionRate', unit: 'calc.units.pct', max: 100 },
  { field: 'ruestanteilPct', label: 'calc.fields.setupRate', unit: 'calc.units.pct', max: 100 },
  { field: 'ausschussquotePct', label: 'calc.fields.scrapRate', unit: 'calc.units.pct', max: 100 },
];

/** A loss as an amount of a whole, which may be entered in place of its rate. */
export interface AmountInput {
  rate: 'stoerungsanteilPct' | 'ruestanteilPct' | 'ausschussquotePct';
  label: string;
  unit: string;
  readOnly?: boolean;
  amount: (inputs: CalcInputs, kpis: KnownKpis) => number;
  whole: (inputs: CalcInputs, kpis: KnownKpis) => number;
}

export const AMOUNT_INPUTS: readonly AmountInput[] = [
  {
    rate: 'stoerungsanteilPct',
    label: 'calc.fields.disruptionTime',
    unit: 'calc.units.min',
    readOnly: true,
    amount: (_, kpis) => roundTo(kpis.stoerzeitMin ?? 0, 1),
    whole: (_, kpis) => kpis.nettoArbeitszeitMin ?? 0,
  },
  {
    rate: 'ruestanteilPct',
    label: 'calc.fields.setupTime',
    unit: 'calc.units.min',
    amount: (_, kpis) => roundTo(kpis.ruestzeitMin ?? 0, 1),
    whole: (_, kpis) => kpis.nettoArbeitszeitMin ?? 0,
  },
  {
    rate: 'ausschussquotePct',
    label: 'calc.fields.scrap',
    unit: 'calc.units.pieces',
    amount: ({ bedarfProTag, ausschussquotePct }) => roundTo((bedarfProTag * ausschussquotePct) / 100, 0),
    whole: ({ bedarfProTag }) => bedarfProTag,
  },
];
