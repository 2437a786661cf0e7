import type { ChartConfig } from '../db/types';

/** A chart that is drawn without ever being stored; each place says what its own shows. */
export const UNSAVED_CHART: ChartConfig = {
  id: 0,
  name: '',
  chartType: 'line',
  xAxis: 'stepNr',
  yAxis: 'avgSec',
  layoutMode: 'overlay',
  sessionId: 0,
  recordings: 'all',
  sortOrder: 0,
  createdAt: 0,
  updatedAt: 0,
};
