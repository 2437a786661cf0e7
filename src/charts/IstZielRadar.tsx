/*
 * Compares two states of several metrics as two polygons over one radar grid. The metrics go
 * through in one order to the labels, the values, the spokes and the corners of both polygons, so
 * a position stands for the same metric everywhere. Corners and dots are computed by the geometry
 * helpers with the same arguments, and the dots are painted after both polygons so that neither
 * fill covers them.
 */
import { formatNumber, labelled } from '../i18n/format';
import { sideName } from '../i18n/ownWord';
import { ChartLegend } from './ChartLegend';
import { type IstZielMetric, istZielPoints, istZielPolygon } from './geometry';
import { RadarGrid, RoundDrawing } from './RoundDrawing';

/**
 * The side picks the field of a metric, the name in the legend and the React key. The order
 * matters too: the later polygon is painted over the earlier one.
 */
const SIDES = [
  { side: 'ist', color: '#94a3b8' },
  { side: 'ziel', color: '#3b82f6' },
] as const;

/**
 * Used both below the labels and in the description for assistive technology, so the two agree.
 * The unit is written once, after the second number.
 */
function valuesText({ ist, ziel, unit }: IstZielMetric): string {
  return `${formatNumber(ist, 1)} → ${formatNumber(ziel, 1)} ${unit}`;
}

/** The actual against the target state, one spoke for each metric. */
export function IstZielRadar({ metrics, inverted = false }: { metrics: readonly IstZielMetric[]; inverted?: boolean }) {
  // Fewer than three corners enclose no area, so there would be no polygon to see.
  if (metrics.length < 3) return null;
  return (
    <div>
      <RoundDrawing
        label={labelled(
          `${sideName('ist')} → ${sideName('ziel')}`,
          metrics.map((metric) => `${metric.label} ${valuesText(metric)}`).join(', '),
        )}
        texts={metrics.map(({ label }) => label)}
        values={metrics.map(valuesText)}
      >
        <RadarGrid count={metrics.length} />
        {SIDES.map(({ side, color }) => (
          <polygon
            key={side}
            points={istZielPolygon(metrics, side, inverted)}
            fill={color}
            fillOpacity={0.12}
            stroke={color}
            strokeWidth={1.5}
          />
        ))}
        {SIDES.flatMap(({ side, color }) =>
          istZielPoints(metrics, side, inverted).map(({ x, y }) => (
            <circle key={`${side} ${x} ${y}`} cx={x} cy={y} r={3} fill={color} />
          )),
        )}
      </RoundDrawing>
      <ChartLegend entries={SIDES.map(({ side, color }) => ({ label: sideName(side), color }))} />
    </div>
  );
}
