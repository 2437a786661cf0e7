/** The rows of the key-figure table, in their order. */
export const kpiTableKeys = [
  'oee',
  'kundentaktSec',
  'swip',
  'stoerzeitMin',
  'mitarbeiterProTag',
  'nwzz',
  'nettoArbeitszeitMin',
  'durchlaufzeitMin',
  'produktivitaet',
] as const;

export type KpiTableKey = (typeof kpiTableKeys)[number];
