import type { KpiKey } from '../db/types';

/** Whether a figure comes from a session's recorded times or from the calculator's inputs. */
export type KpiSource = 'measured' | 'calculated';

export interface KpiCatalogEntry {
  key: KpiKey;
  label: string;
  /** Empty for plain numbers. */
  unit: string;
  source: KpiSource;
}

/** Every key figure in the order in which lists show them. */
export const kpiCatalog: readonly KpiCatalogEntry[] = [
  { key: 'nwzz', label: 'NWZZ', unit: 'Sek', source: 'measured' },
  { key: 'avgCycleTime', label: 'Ø Zykluszeit', unit: 'Sek', source: 'measured' },
  { key: 'minCycleTime', label: 'Min Zykluszeit', unit: 'Sek', source: 'measured' },
  { key: 'maxCycleTime', label: 'Max Zykluszeit', unit: 'Sek', source: 'measured' },
  { key: 'totalAssemblyTime', label: 'Montagezeit gesamt', unit: 'Sek', source: 'measured' },
  { key: 'avgStepTime', label: 'Ø Schrittzeit', unit: 'Sek', source: 'measured' },
  { key: 'cycleCount', label: 'Anzahl Zyklen', unit: '', source: 'measured' },
  { key: 'stepCount', label: 'Anzahl Schritte', unit: '', source: 'measured' },
  { key: 'kundentaktSec', label: 'Kundentakt', unit: 'Sek', source: 'calculated' },
  { key: 'montageZeitGesamtSec', label: 'Montagezeit ges. (ber.)', unit: 'Sek', source: 'calculated' },
  { key: 'montageZeitProStueckSec', label: 'Montagezeit/Stück', unit: 'Sek', source: 'calculated' },
  { key: 'produktivitaet', label: 'Produktivität', unit: 'Stk/MA', source: 'calculated' },
  { key: 'swip', label: 'SWIP', unit: '', source: 'calculated' },
  { key: 'kapazitaetAuslastungPct', label: 'Kapaz.-Auslastung', unit: '%', source: 'calculated' },
  { key: 'durchlaufzeitMin', label: 'Durchlaufzeit', unit: 'Min', source: 'calculated' },
  { key: 'nettoArbeitszeitMin', label: 'Netto-Arbeitszeit', unit: 'Min', source: 'calculated' },
  { key: 'mitarbeiterProTag', label: 'MA / Tag', unit: '', source: 'calculated' },
  { key: 'ruestzeitMin', label: 'Rüstzeit', unit: 'Min', source: 'calculated' },
  { key: 'stoerzeitMin', label: 'Störzeit', unit: 'Min', source: 'calculated' },
  { key: 'geplZykluszeitSec', label: 'Gepl. Zykluszeit', unit: 'Sek', source: 'calculated' },
  { key: 'oee', label: 'OEE', unit: '%', source: 'calculated' },
];

export const kpiUnitKeys: Readonly<Record<string, string>> = {
  Sek: 'kpi.unitSec',
  Min: 'kpi.unitMin',
  '%': 'kpi.unitPct',
  'Stk/MA': 'kpi.unitPcsPerEmp',
};

/** The catalogue in the language of `t`, which must look up in the namespace "common". */
export function localizeKpiCatalog(t?: (key: string, defaultText: string) => string): readonly KpiCatalogEntry[] {
  if (!t) return kpiCatalog;
  return kpiCatalog.map((entry) => {
    const unitKey = kpiUnitKeys[entry.unit];
    return { ...entry, label: t(`kpi.${entry.key}`, entry.label), unit: unitKey ? t(unitKey, entry.unit) : entry.unit };
  });
}
