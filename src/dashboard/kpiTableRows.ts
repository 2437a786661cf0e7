/** The rows of the key-figure table, in their order, with the key of their unit. */
export const KPI_TABLE_ROWS = [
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

export type KpiTableKey = (typeof KPI_TABLE_ROWS)[number]['key'];

export const KPI_TABLE_KEYS: readonly KpiTableKey[] = KPI_TABLE_ROWS.map(({ key }) => key);
