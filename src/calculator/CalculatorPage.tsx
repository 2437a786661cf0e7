import { type KeyboardEvent, useId, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { fullStop } from '../i18n/format';
import { ClockMark } from '../ui/ClockMark';
import { PageView } from '../ui/keptPage';
import { CalculatorHeader } from './CalculatorHeader';
import { InvestTab } from './InvestTab';
import { IstTab } from './IstTab';
import { OverviewTab } from './OverviewTab';
import { useCalculator } from './useCalculator';
import { FIRST_COMPARISON } from './VisualComparison';
import { ZielTab } from './ZielTab';

/** An empty field is hollow and its example pale, so that it is not taken for an entry. */
const EMPTY_FIELDS = '[&_.field:placeholder-shown]:bg-transparent [&_.field]:placeholder:text-soft/80';

const TABS = ['overview', 'ist', 'ziel', 'invest'] as const;
type Tab = (typeof TABS)[number];

/** Sets the actual condition of a process against its target condition. */
export function CalculatorPage() {
  const calc = useCalculator();
  const [tab, setTab] = useState<Tab>('overview');
  const [istSeen, setIstSeen] = useState(false);
  const [comparison, setComparison] = useState(FIRST_COMPARISON);
  const id = useId();

  const showTab = (next: Tab) => {
    setTab(next);
    if (next === 'ist') setIstSeen(true);
  };

  return (
    // The notes beside the page belong to this session.
    <div className={`flex flex-col gap-4 ${EMPTY_FIELDS}`} data-linked-session={calc.linkedSession?.id}>
      {calc.offers}
      <CalculatorHeader calc={calc} />
      <TabBar id={id} tab={tab} onTab={showTab} />
      {/* The first lap of a recording ends the demo: by then nothing above the tap surface may move any more. */}
      {calc.isDemo && !calc.progress.running && <DemoBanner onEmpty={calc.empty} />}
      {istSeen && (
        <div role="tabpanel" aria-labelledby={`${id}-ist`} hidden={tab !== 'ist'}>
          <PageView value="ist">
            <IstTab calc={calc} shown={tab === 'ist'} />
          </PageView>
        </div>
      )}
      {tab !== 'ist' && (
        <div role="tabpanel" aria-labelledby={`${id}-${tab}`}>
          {tab === 'overview' && <OverviewTab calc={calc} comparison={comparison} onComparison={setComparison} />}
          {tab === 'ziel' && <ZielTab calc={calc} />}
          {tab === 'invest' && <InvestTab calc={calc} />}
        </div>
      )}
    </div>
  );
}

interface TabBarProps {
  id: string;
  tab: Tab;
  onTab: (tab: Tab) => void;
}

function TabBar({ id, tab, onTab }: TabBarProps) {
  const { t } = useDomainTranslation('calculator');
  const moveByKey = (event: KeyboardEvent<HTMLElement>) => {
    const step = event.key === 'ArrowRight' ? 1 : event.key === 'ArrowLeft' ? TABS.length - 1 : 0;
    const next = TABS[(TABS.indexOf(tab) + step) % TABS.length];
    if (step === 0 || !next) return;
    event.preventDefault();
    event.currentTarget.querySelector<HTMLElement>(`[data-tab="${next}"]`)?.focus();
    onTab(next);
  };
  return (
    <div role="tablist" aria-label={t('calc.pageTitle')} tabIndex={-1} className="card fit-columns p-1" onKeyDown={moveByKey}>
      {TABS.map((choice) => (
        <button
          key={choice}
          id={`${id}-${choice}`}
          data-tab={choice}
          type="button"
          role="tab"
          aria-selected={choice === tab}
          tabIndex={choice === tab ? 0 : -1}
          className="btn btn-plain px-1 text-xs sm:text-sm"
          onClick={() => onTab(choice)}
        >
          {t(`calc.tabs.${choice}`)}
          <ClockMark view={choice} />
        </button>
      ))}
    </div>
  );
}

function DemoBanner({ onEmpty }: { onEmpty: () => void }) {
  const { t } = useDomainTranslation('calculator');
  return (
    <p className="rounded-card border border-dashed border-warn bg-card px-4 py-3 text-sm">
      {t('calc.demoPreview')}{' '}
      <span className="whitespace-nowrap">
        <button
          type="button"
          className="relative inline-flex min-h-6 items-center text-primary underline after:absolute after:-inset-2.5"
          onClick={onEmpty}
        >
          {t('calc.demoReset')}
        </button>
        {fullStop()}
      </span>
    </p>
  );
}
