import type { KpiKey } from '../db/types';
import { entriesOf } from '../lib/records';

/** Whether a figure comes from a session's recorded times or from the calculator's inputs. */
type KpiSource = 'measured' | 'calculated';

export interface KpiCatalogEntry {
  key: KpiKey;
  label: string;
  /** Empty for plain numbers. */
  unit: string;
  source: KpiSource;
}

/** Every key figure in the order in which lists show them. */
const ENTRIES: Record<KpiKey, Omit<KpiCatalogEntry, 'key'>> = {
  nwzz: { label: 'NWZZ', unit: 'Sek', source: 'measured' },
  avgCycleTime: { label: 'Ø Zykluszeit', unit: 'Sek', source: 'measured' },
  minCycleTime: { label: 'Min Zykluszeit', unit: 'Sek', source: 'measured' },
  maxCycleTime: { label: 'Max Zykluszeit', unit: 'Sek', source: 'measured' },
  totalAssemblyTime: { label: 'Montagezeit gesamt', unit: 'Sek', source: 'measured' },
  avgStepTime: { label: 'Ø Schrittzeit', unit: 'Sek', source: 'measured' },
  cycleCount: { label: 'Anzahl Zyklen', unit: '', source: 'measured' },
  stepCount: { label: 'Anzahl Schritte', unit: '', source: 'measured' },
  kundentaktSec: { label: 'Kundentakt', unit: 'Sek', source: 'calculated' },
  montageZeitGesamtSec: { label: 'Montagezeit ges. (ber.)', unit: 'Sek', source: 'calculated' },
  montageZeitProStueckSec: { label: 'Montagezeit/Stück', unit: 'Sek', source: 'calculated' },
  produktivitaet: { label: 'Produktivität', unit: 'Stk/MA', source: 'calculated' },
  swip: { label: 'SWIP', unit: '', source: 'calculated' },
  kapazitaetAuslastungPct: { label: 'Kapaz.-Auslastung', unit: '%', source: 'calculated' },
  durchlaufzeitMin: { label: 'Durchlaufzeit', unit: 'Min', source: 'calculated' },
  nettoArbeitszeitMin: { label: 'Netto-Arbeitszeit', unit: 'Min', source: 'calculated' },
  mitarbeiterProTag: { label: 'MA / Tag', unit: '', source: 'calculated' },
  ruestzeitMin: { label: 'Rüstzeit', unit: 'Min', source: 'calculated' },
  stoerzeitMin: { label: 'Störzeit', unit: 'Min', source: 'calculated' },
  geplZykluszeitSec: { label: 'Gepl. Zykluszeit', unit: 'Sek', source: 'calculated' },
  oee: { label: 'OEE', unit: '%', source: 'calculated' },
};

export const kpiCatalog: readonly KpiCatalogEntry[] = entriesOf(ENTRIES).map(([key, entry]) => ({ key, ...entry }));

const kpiUnitKeys: Readonly<Record<string, string>> = {
  Sek: 'kpi.unitSec',
  Min: 'kpi.unitMin',
  '%': 'kpi.unitPct',
  'Stk/MA': 'calculator:calc.units.piecesPerEmployee',
};

/** The catalogue in the language of `t`, which must look up in the namespace "common". */
export function localizeKpiCatalog(t?: (key: string, defaultText: string) => string): readonly KpiCatalogEntry[] {
  if (!t) return kpiCatalog;
  return kpiCatalog.map((entry) => {
    const unitKey = kpiUnitKeys[entry.unit];
    return { ...entry, label: t(`kpi.${entry.key}`, entry.label), unit: unitKey ? t(unitKey, entry.unit) : entry.unit };
  });
}
