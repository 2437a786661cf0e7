// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { CHART_TYPES, type ChartConfig, type Step } from '../db/types';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { grownSession, slots, step } from '../figures/testSteps';
import { ChartView } from './ChartView';
import { allowedYMetrics } from './metrics';

vi.mock('react-i18next', () => ({ useTranslation: () => ({ t: (key: string) => key }) }));
afterEach(cleanup);

const config: ChartConfig = {
  id: 1,
  name: '',
  chartType: 'line',
  xAxis: 'stepNr',
  yAxis: 'avgSec',
  layoutMode: 'overlay',
  sessionId: 1,
  recordings: 'all',
  sortOrder: 0,
  createdAt: 0,
  updatedAt: 0,
};
const recordingName = (index: number) => `R${index}`;

test.each<[string, Step[]]>([
  ['gaps, archives and a late step', grownSession],
  ['one step', [step(1, slots(5))]],
  ['nothing but zeros', [step(1, slots(0)), step(2, slots(0)), step(3, slots(0))]],
  ['150 steps', Array.from({ length: 150 }, (_, i) => step(i, slots(i, 3)))],
])('every chart type draws every metric without a complaint, with %s', (_, steps) => {
  const complain = vi.spyOn(console, 'error');
  const session = { id: 1, targetTaktTimeSec: 20 } as never;
  for (const chartType of CHART_TYPES) {
    for (const yAxis of allowedYMetrics(chartType)) {
      const { container, unmount } = render(
        <ChartView
          config={{ ...config, chartType, yAxis }}
          steps={steps}
          hasCurrentData
          getRecordingName={recordingName}
          session={session}
          calcState={DEMO_CALC_STATE}
        />,
      );
      expect(container.innerHTML, `${chartType} ${yAxis}`).not.toMatch(/NaN|Infinity|undefined/);
      unmount();
    }
  }
  expect(complain).not.toHaveBeenCalled();
});

/** Keeps what its chart's toolbar changes, as the pages do. */
function StoringHost() {
  const [current, setCurrent] = useState(config);
  return (
    <ChartView
      config={current}
      steps={grownSession}
      hasCurrentData
      getRecordingName={recordingName}
      onAxisChange={(axis, value) => setCurrent({ ...current, [axis]: value })}
    />
  );
}

test('a choice that empties the chart can be undone', () => {
  render(<StoringHost />);
  fireEvent.click(screen.getByRole('button', { name: /^Y/ }));
  fireEvent.click(screen.getByRole('option', { name: /yOeePct/ }));
  expect(screen.getByText('misc.noData')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: /^Y/ }));
  fireEvent.click(screen.getByRole('option', { name: /yMaxSec/ }));
  expect(screen.queryByText('misc.noData')).toBeNull();
});

test('a chart without points shows no toolbar', () => {
  render(
    <ChartView config={config} steps={[]} hasCurrentData={false} getRecordingName={recordingName} onAxisChange={() => {}} />,
  );
  expect(screen.queryAllByRole('button')).toEqual([]);
});

test('waste tags of the session are counted per step', async () => {
  await db.mudaTags.bulkAdd([1, 2, 2].map((stepId) => ({ sessionId: 1, stepId, type: 'waiting' as const, note: '' })));
  render(
    <ChartView config={{ ...config, yAxis: 'mudaCount' }} steps={grownSession} hasCurrentData getRecordingName={recordingName} />,
  );
  expect(await screen.findByRole('img', { name: 'R2: 1 1, 2 2, 3 0' })).toBeTruthy();
});
