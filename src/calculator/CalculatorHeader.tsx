import { IconChevronDown, IconLink } from '@tabler/icons-react';
import { type RefObject, useRef, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { formatDay } from '../i18n/format';
import { askConfirm } from '../ui/ask';
import { Reopenable } from '../ui/Reopenable';
import { Spinner } from '../ui/Spinner';
import { useBusyAction } from '../ui/useBusyAction';
import { Scenarios } from './Scenarios';
import { SessionPicker } from './SessionPicker';
import type { Calculator } from './useCalculator';

type OpenPanel = 'link' | 'sessions' | 'scenarios' | null;

/** The title, the linked recording and the scenarios, each with the panel that it opens. */
export function CalculatorHeader({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const [open, setOpen] = useState<OpenPanel>(null);
  // One operation on scenarios at a time, whichever button or key asks for it.
  const { run, busy } = useBusyAction(
    (operation: () => Promise<void>, _label: string) => operation(),
    (_, label) => label,
  );
  const { linkedSession } = calc;
  const toggle = (panel: OpenPanel) => setOpen(open === panel ? null : panel);
  const opener = linkedSession ? 'link' : 'sessions';
  const linkButton = useRef<HTMLButtonElement>(null);
  const scenariosButton = useRef<HTMLButtonElement>(null);
  const closeOnto = (button: RefObject<HTMLButtonElement | null>) => {
    setOpen(null);
    button.current?.focus();
  };

  return (
    <header className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-2 [reading-flow:flex-visual]">
        <h1 className="order-first grow basis-1/2 sm:mr-2 sm:grow-0 sm:basis-auto">{t('calc.pageTitle')}</h1>
        <button
          ref={linkButton}
          type="button"
          className="btn btn-outline min-w-0 basis-40 wrap-anywhere grow px-3 sm:max-w-sm sm:grow-0 sm:basis-auto"
          aria-expanded={open === opener}
          onClick={() => toggle(opener)}
        >
          <IconLink size={18} aria-hidden className="flex-none text-primary" />
          {linkedSession ? (
            <span className="truncate">{linkedSession.prozess || t('session:card.noName')}</span>
          ) : (
            t('calc.linkSession')
          )}
          {linkedSession && <IconChevronDown size={16} aria-hidden className="flex-none" />}
        </button>
        <button
          ref={scenariosButton}
          type="button"
          className="btn btn-outline px-3 sm:ml-auto"
          aria-expanded={open === 'scenarios'}
          disabled={busy}
          onClick={() => toggle('scenarios')}
        >
          {busy && <Spinner size="sm" />}
          {t('calc.scenarios')}
        </button>
        <button
          type="button"
          className="btn btn-plain order-first px-3 sm:order-none"
          onClick={() => {
            if (askConfirm(t('calc.confirmReset'))) calc.reset();
          }}
        >
          {t('calc.reset')}
        </button>
      </div>

      {open === 'link' && linkedSession && (
        <div className="card flex flex-wrap items-center justify-between gap-2 p-3">
          <p className="min-w-0 break-words">
            {linkedSession.prozess || t('session:card.noName')} ·{' '}
            <span className="whitespace-nowrap">{formatDay(linkedSession.aufnahmedatum)}</span>
          </p>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-outline" onClick={() => setOpen('sessions')}>
              {t('calc.switchSession')}
            </button>
            <button
              type="button"
              className="btn btn-remove"
              onClick={() => {
                calc.unlink();
                closeOnto(linkButton);
              }}
            >
              {t('calc.unlinkSession')}
            </button>
          </div>
        </div>
      )}
      {open === 'sessions' && (
        <SessionPicker
          sessions={calc.sessions}
          linkedId={calc.state.linkedSessionId}
          disabled={calc.keepsSteps}
          onPick={(sessionId) => {
            calc.link(sessionId);
            closeOnto(linkButton);
          }}
        />
      )}
      <Reopenable open={open === 'scenarios'}>
        <Scenarios
          state={calc.state}
          busy={busy}
          run={run}
          loadDisabled={calc.keepsSteps}
          onLoaded={async (state) => {
            await calc.loadState(state);
            closeOnto(scenariosButton);
          }}
        />
      </Reopenable>
    </header>
  );
}
