import type { KpiResult } from '../figures/kpis';
import { useDomainTranslation } from '../i18n/domain';
import { type Better, comparisonBarStyle, remainingShare } from './comparison';
import { formatDuration, formatFigure } from './format';

interface ProgressRow {
  label: string;
  figure: (side: KpiResult) => number;
  format: (value: number) => string;
  better: Better;
}

const ROWS: readonly ProgressRow[] = [
  {
    label: 'calc.comparison.taktTime',
    figure: ({ kundentaktSec }) => kundentaktSec,
    format: (value) => `${formatFigure(value)}s`,
    better: 'lower',
  },
  { label: 'calc.results.oee', figure: ({ oee }) => oee, format: (value) => `${formatFigure(value)}%`, better: 'higher' },
  {
    label: 'calc.results.throughputTime',
    figure: ({ durchlaufzeitMin }) => durchlaufzeitMin * 60,
    format: formatDuration,
    better: 'lower',
  },
];

/** How far three key figures still have to go: the shorter a bar, the more the target improves on the actual value. */
export function IstZielProgress({ ist, ziel }: { ist: KpiResult; ziel: KpiResult }) {
  const { t } = useDomainTranslation('calculator');
  return (
    <section className="card flex flex-col gap-3 p-4">
      <h2 className="text-xl font-bold">{t('calc.comparison.istToZiel')}</h2>
      {ROWS.map(({ label, figure, format, better }) => (
        <div key={label}>
          <p className="flex flex-wrap justify-between gap-x-4 tabular-nums">
            <span className="text-soft">{t(label)}</span>
            <span className="ml-auto">
              {format(figure(ist))} → <strong className="text-primary">{format(figure(ziel))}</strong>
            </span>
          </p>
          <div className="mt-1 h-2 overflow-hidden rounded-full bg-raised">
            <div
              className="h-full rounded-full transition-[width] duration-500"
              style={comparisonBarStyle(remainingShare(figure(ist), figure(ziel), better), true)}
            />
          </div>
        </div>
      ))}
    </section>
  );
}
