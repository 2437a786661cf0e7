// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { CHART_TYPES, type Step } from '../db/types';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { grownSession, slots, step } from '../figures/testSteps';
import { ChartView } from './ChartView';
import { allowedYMetrics } from './metrics';
import { UNSAVED_CHART } from './unsavedChart';

vi.mock('react-i18next', () => ({ useTranslation: () => ({ t: (key: string) => key }) }));
afterEach(cleanup);

const config = UNSAVED_CHART;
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

const withToolbar = { getRecordingName: recordingName, onAxisChange: () => {} };

test('a choice that empties the chart leaves the control that undoes it', () => {
  render(<ChartView config={{ ...config, yAxis: 'oeePct' }} steps={grownSession} hasCurrentData {...withToolbar} />);
  expect(screen.getByText('misc.noData')).toBeTruthy();
  expect(screen.getByRole('button', { name: /Y/ })).toBeTruthy();
});

test('a session without recordings has no toolbar', () => {
  render(<ChartView config={config} steps={[step(1, slots(null))]} hasCurrentData={false} {...withToolbar} />);
  expect(screen.queryAllByRole('button')).toEqual([]);
});

test('times on the cycle axis read as times, whatever is chosen', () => {
  const steps = [step(1, slots(90))];
  const onCycles = { ...config, xAxis: 'cycleIndex' as const };
  render(<ChartView config={{ ...onCycles, yAxis: 'count' }} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  expect(screen.getByRole('img', { name: 'session:dashboard.cycle: Z1 90.00s' })).toBeTruthy();
});

test('a radar of two steps is drawn as bars', () => {
  const steps = [step(1, slots(5)), step(2, slots(7))];
  const radar = { ...config, chartType: 'radar' } as const;
  const { container } = render(<ChartView config={radar} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  expect(container.querySelectorAll('rect')).toHaveLength(2);
});

test.each([
  ['stepNr', ['R0', 'R1', 'R2']],
  ['timeSec', ['R0', 'R1', 'R2']],
  ['recordingIndex', []],
  ['cycleIndex', []],
] as const)('the legend of bars on the axis %s names recordings or is none', (xAxis, names) => {
  const bars = { ...config, chartType: 'bar', xAxis } as const;
  render(<ChartView config={bars} steps={grownSession} hasCurrentData getRecordingName={recordingName} />);
  expect(screen.queryAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(names);
});

test('values below 0 stay inside small charts', () => {
  const { container } = render(
    <ChartView
      config={{ ...config, yAxis: 'taktDeltaSec', layoutMode: 'side-by-side' }}
      steps={[step(1, slots(5)), step(2, slots(70))]}
      hasCurrentData
      getRecordingName={recordingName}
      session={{ id: 1, targetTaktTimeSec: 60 } as never}
    />,
  );
  const heights = [...container.querySelectorAll('circle')].map((dot) => Number(dot.getAttribute('cy')));
  const lines = [...container.querySelectorAll('line')].map((line) => Number(line.getAttribute('y1')));
  expect(heights).toHaveLength(2);
  expect(Math.max(...heights)).toBeLessThanOrEqual(Math.max(...lines));
});

test.each(['line', 'bar', 'stacked-bar', 'waterfall'] as const)(
  'a %s above the last tick stays below the toolbar',
  (chartType) => {
    const steps = [step(1, slots(17.4)), step(2, slots(0))];
    const { container } = render(
      <ChartView config={{ ...config, chartType }} steps={steps} hasCurrentData getRecordingName={recordingName} />,
    );
    const tops = [...container.querySelectorAll('rect, circle')].map((mark) =>
      Number(mark.getAttribute('y') ?? mark.getAttribute('cy')),
    );
    expect(Math.min(...tops)).toBeCloseTo(20, 1);
  },
);

test('a waterfall writes each value as the other charts do', () => {
  const steps = [step(1, slots(6)), step(2, slots(15))];
  const waterfall = { ...config, chartType: 'waterfall', yAxis: 'avgMin' } as const;
  render(<ChartView config={waterfall} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  expect(screen.getByRole('img', { name: 'R0: 1 0.1 min, 2 0.3 min' }).textContent).toContain('0.1 min0.3 min0.4 min');
});

test('every bar of a waterfall has its name and its value', () => {
  const steps = Array.from({ length: 60 }, (_, i) => step(i + 1, slots(i + 100)));
  const waterfall = { ...config, chartType: 'waterfall', xAxis: 'stepName' } as const;
  render(<ChartView config={waterfall} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  for (const i of steps.keys()) {
    expect(screen.getByText(`Step ${i + 1}`)).toBeTruthy();
    expect(screen.getByText(`${i + 100}.00s`)).toBeTruthy();
  }
});

test('a waterfall shows the newest recording and names it, with a gap where a step was not timed', () => {
  const [first, second, third] = grownSession as [Step, Step, Step];
  const steps = [first, { ...second, measurements: [] }, third];
  const waterfall = { ...config, chartType: 'waterfall' } as const;
  const { container } = render(<ChartView config={waterfall} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  expect(screen.getByRole('img', { name: 'R2: 1 12.00s, 3 4.00s' })).toBeTruthy();
  expect(screen.getByText('R2')).toBeTruthy();
  expect(container.querySelectorAll('rect')).toHaveLength(3);
});

test('two equal recordings have equal shares, however many cycles each of them has', () => {
  const onPieces = { ...config, chartType: 'donut', xAxis: 'pieces' } as const;
  const steps = [step(1, slots(10, 10, 10, 10), slots(10)), step(2, slots(5, 5, 5, 5), slots(5))];
  render(<ChartView config={onPieces} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  expect(screen.getByRole('img', { name: 'R0: 15.0; R1: 15.0' }).textContent).toBe('50.0%50.0%');
});

test.each([
  ['waterfall', 2 + 1],
  ['heatmap', 2 + 20],
] as const)('the timed cycles stand side by side in a %s, the others are gaps', (chartType, marks) => {
  const steps = [step(1, slots(3, null, 4))];
  const onCycles = { ...config, chartType, xAxis: 'cycleIndex' } as const;
  render(<ChartView config={onCycles} steps={steps} hasCurrentData getRecordingName={recordingName} />);
  const drawing = screen.getByRole('img', { name: /^session:dashboard.cycle: Z1 3.0.*, Z3 4.0/ });
  expect(drawing.querySelectorAll('rect')).toHaveLength(marks);
});

test('waste tags of the session are counted per step', async () => {
  await db.mudaTags.bulkAdd([1, 2, 2].map((stepId) => ({ sessionId: 1, stepId, type: 'waiting' as const, note: '' })));
  render(
    <ChartView config={{ ...config, yAxis: 'mudaCount' }} steps={grownSession} hasCurrentData getRecordingName={recordingName} />,
  );
  expect(await screen.findByRole('img', { name: 'R2: 1 1, 2 2, 3 0' })).toBeTruthy();
});
