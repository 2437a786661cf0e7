import type { TFunction } from 'i18next';
import type { KnownKpis } from '../figures/kpis';
import { useDomain, useDomainTranslation } from '../i18n/domain';
import { formatPercent } from '../i18n/format';
import { type Better, comparisonBarStyle, remainingShare } from './comparison';
import { formatDuration, formatFigure, UNKNOWN } from './format';

interface ProgressRow {
  label: string;
  /** In administration, where the own label would be that of another row. */
  adminLabel?: string;
  figure: (side: KnownKpis) => number | undefined;
  format: (value: number, t: TFunction) => string;
  better: Better;
}

const ROWS: readonly ProgressRow[] = [
  {
    label: 'calc.comparison.taktTime',
    adminLabel: 'calc.results.customerTakt',
    figure: ({ kundentaktSec }) => kundentaktSec,
    format: (value) => `${formatFigure(value)}s`,
    better: 'lower',
  },
  { label: 'calc.results.oee', figure: ({ oee }) => oee, format: (value) => formatPercent(value, 1), better: 'higher' },
  {
    label: 'calc.results.throughputTime',
    figure: ({ montageZeitGesamtSec }) => montageZeitGesamtSec,
    format: formatDuration,
    better: 'lower',
  },
];

/** How far three key figures still have to go: the shorter a bar, the more the target improves on the actual value. */
export function IstZielProgress({ ist, ziel }: { ist: KnownKpis; ziel: KnownKpis }) {
  const { t } = useDomainTranslation('calculator');
  const { isAdmin } = useDomain();
  const textOf = (value: number | undefined, format: ProgressRow['format']) => (value === undefined ? UNKNOWN : format(value, t));
  return (
    <section className="card flex flex-col gap-3 p-4">
      <h2 className="text-xl font-bold">{t('calc.comparison.istToZiel')}</h2>
      {ROWS.map(({ label, adminLabel, figure, format, better }) => (
        <div key={label}>
          <p className="flex flex-wrap justify-between gap-x-4 tabular-nums">
            <span className="text-soft">{t((isAdmin && adminLabel) || label)}</span>
            <span className="ml-auto">
              {textOf(figure(ist), format)} → <strong className="text-primary">{textOf(figure(ziel), format)}</strong>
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
