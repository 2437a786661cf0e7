import { IconTrendingDown, IconTrendingUp } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import { useDomainTranslation } from '../i18n/domain';
import { isBuiltIn } from '../i18n/languages';
import { sideName } from '../i18n/ownWord';
import { type Comparison, type ComparisonRow, compareTexts, comparisonBarStyle } from './comparison';
import { UNKNOWN } from './format';

/** The key figures of both sides, each with a bar for what the target improves. On phones the bar lies below its row. */
export function ComparisonTable({ rows, isDemo }: { rows: readonly ComparisonRow[]; isDemo: boolean }) {
  const { t } = useDomainTranslation('calculator');
  return (
    <section className="@container card p-4">
      <table className="w-full text-right text-sm tabular-nums sm:text-base">
        <thead className="text-soft hyphens-auto @max-[18.25rem]:text-xs @max-[18.25rem]:wrap-anywhere sm:text-sm">
          <tr>
            <th scope="col" className="pb-2 text-left font-medium">
              {t('calc.results.kpi')}
            </th>
            <th scope="col" className="pb-2 font-medium">
              {sideName('ist')}
            </th>
            <td className="hidden w-1/3 sm:table-cell" />
            <th scope="col" className="pb-2 pl-2 font-medium">
              {sideName('ziel')}
            </th>
          </tr>
        </thead>
        {rows.map((row) => (
          <IstZielBarRow
            key={row.label}
            {...row}
            label={row.label.startsWith('calc.') ? t(row.label) : row.label}
            unit={row.unit && t(row.unit)}
            isDemo={isDemo}
          />
        ))}
      </table>
    </section>
  );
}

const TRENDS = {
  improved: { Icon: IconTrendingUp, tone: 'text-good font-bold' },
  worsened: { Icon: IconTrendingDown, tone: 'text-bad font-bold' },
};

function IstZielBarRow({ label, ist, ziel, unit, better, isDemo }: ComparisonRow & { isDemo: boolean }) {
  const comparison = compareTexts(ist, ziel, better);
  const trend = comparison.trend && TRENDS[comparison.trend];
  // The word is English. To others the two figures say as much.
  const spoken = isBuiltIn(useTranslation().i18n.language)
    ? { role: 'img', 'aria-label': comparison.trend }
    : { 'aria-hidden': true };
  const unitOf = (figure: string) =>
    unit &&
    figure !== UNKNOWN && <span className="text-xs font-normal text-soft @max-[18.25rem]:wrap-anywhere sm:text-sm"> {unit}</span>;
  return (
    <tbody className="border-t border-line">
      <tr>
        <th
          scope="row"
          className="py-2 pr-1 text-left font-normal break-words hyphens-auto @max-[18.25rem]:min-w-[104px] @max-[18.25rem]:text-xs @max-[18.25rem]:wrap-anywhere"
        >
          {label}
        </th>
        <td className={`py-2 sm:whitespace-nowrap ${isDemo ? 'text-warn italic' : ''}`}>
          {ist}
          {unitOf(ist)}
        </td>
        <td className="hidden px-4 sm:table-cell">
          <Bar {...comparison} directed={better !== undefined} />
        </td>
        <td className={`py-2 pl-2 sm:whitespace-nowrap ${isDemo ? 'italic' : ''} ${trend?.tone ?? ''}`}>
          {trend && <trend.Icon size={16} {...spoken} className="mr-1 inline align-[-2px]" />}
          {ziel}
          {unitOf(ziel)}
        </td>
      </tr>
      <tr aria-hidden className="sm:hidden">
        <td colSpan={3} className="pb-2">
          <Bar {...comparison} directed={better !== undefined} />
        </td>
      </tr>
    </tbody>
  );
}

function Bar({ width, trend, directed }: Comparison & { directed: boolean }) {
  return (
    <div className="h-1.5 overflow-hidden rounded-full bg-raised sm:h-2">
      <div
        className="h-full rounded-full transition-[width] duration-500"
        style={directed ? comparisonBarStyle(width, trend === 'improved') : { width: `${width}%`, background: '#94a3b8' }}
      />
    </div>
  );
}
