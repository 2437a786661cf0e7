import { formatNumber } from '../i18n/format';
import { sideName } from '../i18n/ownWord';
import { ChartLegend } from './ChartLegend';
import { Drawing } from './Drawing';
import { type IstZielMetric, istZielPoints, istZielPolygon } from './geometry';
import { RADAR_BOX, RADAR_LABEL_RADIUS, RadarGrid, RoundLabels } from './RadarFrame';

export type { IstZielMetric } from './geometry';

const SIDES = [
  { side: 'ist', color: '#94a3b8' },
  { side: 'ziel', color: '#3b82f6' },
] as const;

function valuesText({ ist, ziel, unit }: IstZielMetric): string {
  return `${formatNumber(ist, 1)} → ${formatNumber(ziel, 1)} ${unit}`;
}

/** The actual against the target state, one spoke for each metric. */
export function IstZielRadar({ metrics, inverted = false }: { metrics: readonly IstZielMetric[]; inverted?: boolean }) {
  if (metrics.length < 3) return null;
  return (
    <div className="flex flex-col items-center">
      <Drawing
        label={`${sideName('ist')} → ${sideName('ziel')}: ${metrics.map((metric) => `${metric.label} ${valuesText(metric)}`).join(', ')}`}
        box={RADAR_BOX}
        maxWidth={520}
      >
        {(size) => (
          <>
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
            <RoundLabels
              texts={metrics.map(({ label }) => label)}
              values={metrics.map(valuesText)}
              size={size}
              radius={RADAR_LABEL_RADIUS}
            />
          </>
        )}
      </Drawing>
      <ChartLegend entries={SIDES.map(({ side, color }) => ({ label: sideName(side), color }))} />
    </div>
  );
}
