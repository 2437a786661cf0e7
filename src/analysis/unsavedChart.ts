import type { ChartConfig } from '../db/types';

/** The chart with which a section starts; it is never stored. */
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
