/** The rows of the key-figure table, in their order, with the key of their unit. */
export const kpiTableRows = [
  { key: 'oee', unitKey: 'unitPct' },
  { key: 'kundentaktSec', unitKey: 'unitSec' },
  { key: 'swip' },
  { key: 'stoerzeitMin', unitKey: 'unitMin' },
  { key: 'mitarbeiterProTag' },
  { key: 'nwzz', unitKey: 'unitSec' },
  { key: 'nettoArbeitszeitMin', unitKey: 'unitMin' },
  { key: 'durchlaufzeitMin', unitKey: 'unitMin' },
  { key: 'produktivitaet', unitKey: 'unitPcsPerEmp' },
] as const;

export type KpiTableKey = (typeof kpiTableRows)[number]['key'];

export const kpiTableKeys: readonly KpiTableKey[] = kpiTableRows.map(({ key }) => key);
