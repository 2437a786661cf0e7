/*
 * Shows the share of disruptions as a bar and beneath it the key figures that the user has chosen.
 * A row is made for each key from the catalog's unit and one of two sources of values, and the
 * choice then filters the rows. In edit mode the frame receives the unfiltered rows as chips, so
 * that a hidden figure can be brought back.
 */
import { useTranslation } from 'react-i18next';
import type { MeasuredKpis } from '../figures/cycles';
import { localizeKpiCatalog } from '../figures/kpiCatalog';
import type { KnownKpis } from '../figures/kpis';
import { useDomainTranslation } from '../i18n/domain';
import { formatPercent } from '../i18n/format';
import { disruptionColor, formatKpiValue } from './kpiFormat';
import { type KpiTableKey, kpiTableKeys } from './kpiTableRows';
import type { DisruptionSource } from './sessionFigures';
import { WidgetFrame } from './WidgetFrame';

interface KpiTableProps {
  stoerungsanteilPct: number;
  stoerSource: DisruptionSource;
  istResult?: KnownKpis;
  measuredKpis?: Pick<MeasuredKpis, 'nwzz'> | null;
  selectedKpis: readonly KpiTableKey[] | null;
  onToggleKpi: (key: KpiTableKey) => void;
  editMode: boolean;
}

/**
 * There is no entry for the source 'none', so it must be ruled out before the lookup.
 */
const SOURCE_KEYS = { measured: 'stoerMeasured', demo: 'stoerDemo', calculator: 'stoerCalculator' } as const;

/**
 * The class names are written out in full because Tailwind finds them by scanning the source text.
 * A name put together from the tone would get no style.
 */
const TEXT = { good: 'text-good', warn: 'text-warn', bad: 'text-bad' };
const FILL = { good: 'bg-good', warn: 'bg-warn', bad: 'bg-bad' };

export function KpiTable(props: KpiTableProps) {
  const { stoerungsanteilPct: share, stoerSource, istResult, measuredKpis, selectedKpis, onToggleKpi, editMode } = props;
  const { t } = useDomainTranslation('session');
  const { t: tCommon } = useTranslation('common');
  // Null means that no choice was made and shows every row, whereas an empty list shows none.
  const isOn = (key: KpiTableKey) => selectedKpis === null || selectedKpis.includes(key);
  const catalog = localizeKpiCatalog(tCommon);
  // Only nwzz is taken from the measurements, all other keys from istResult. If the source is
  // missing, the value is undefined and the row stays with a dash.
  const rows = kpiTableKeys.map((key) => ({
    key,
    label: tCommon(`kpi.${key}`),
    unit: catalog.find((entry) => entry.key === key)?.unit ?? '',
    value: key === 'nwzz' ? measuredKpis?.nwzz : istResult?.[key],
  }));
  const shown = rows.filter(({ key }) => isOn(key));

  return (
    <WidgetFrame
      lead={<DisruptionBox share={share} source={stoerSource} />}
      title={`${t('kpiTable.kpisHeading')} (${shown.length})`}
      choice={editMode ? { chips: rows, isOn, onToggle: onToggleKpi } : undefined}
    >
      <dl className="pairs gap-x-4 sm:grid sm:grid-cols-2 sm:gap-x-6 lg:grid-cols-3">
        {shown.map(({ key, label, unit, value }) => (
          <div
            key={key}
            className="flex min-h-9 flex-col justify-between border-b border-line py-1 text-sm sm:flex-row sm:items-center sm:gap-2 sm:py-0"
          >
            <dt className="text-soft max-sm:text-xs">{label}</dt>
            <dd className="font-semibold tabular-nums">{withUnit(value, unit)}</dd>
          </div>
        ))}
      </dl>
    </WidgetFrame>
  );
}

/** No unit stands behind the dash of a figure that is 0 or not known. */
function withUnit(value: number | undefined, unit: string): string {
  // A text "12" with the unit "Stk" becomes "12 Stk". With "%" the formatted text is returned
  // unchanged.
  const text = value === undefined ? '—' : formatKpiValue(value, unit);
  return text === '—' || !unit || unit === '%' ? text : `${text} ${unit}`;
}

function DisruptionBox({ share, source }: { share: number; source: DisruptionSource }) {
  const { t } = useDomainTranslation('session');
  // Without a source the share is replaced by a dash and gets no colour, since a number would pass
  // for a known one.
  const isKnown = source !== 'none';
  const tone = disruptionColor(share);
  // The bar ends at full width while the text keeps the real value: a share of 130 fills the bar
  // and is still written as 130 percent.
  return (
    <div className="mb-4 rounded-control bg-raised p-3">
      <p className="flex flex-wrap items-baseline gap-x-2 text-sm">
        <span className="min-w-min flex-1 hyphens-auto">
          {t('kpiTable.stoerungsanteil')}
          {isKnown && <span className="text-soft"> ({t(`kpiTable.${SOURCE_KEYS[source]}`)})</span>}
        </span>
        <strong className={`text-xl tabular-nums ${isKnown ? TEXT[tone] : ''}`}>{isKnown ? formatPercent(share, 1) : '—'}</strong>
      </p>
      <div className="mt-2 h-2 overflow-hidden rounded-full bg-line">
        <div className={`h-full rounded-full ${FILL[tone]}`} style={{ width: `${Math.min(100, share)}%` }} />
      </div>
    </div>
  );
}
