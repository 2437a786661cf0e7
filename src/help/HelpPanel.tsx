/*
 * Draws the help panel that slides in over a page and lets the reader change between four tabs. A
 * single state object holds the tab and what is open in it. That object carries the place it was
 * made for, so one render after a change of page or an opening notices that it is out of date and
 * replaces it. Presses in the tabs come back through callbacks that store a changed copy. What may
 * act only while the panel is open sits in a child that draws nothing.
 */
import { IconX } from '@tabler/icons-react';
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import { useLocation } from 'react-router';
import { useDomainTranslation } from '../i18n/domain';
import { useEscape, useScrollLock } from '../ui/Dialog';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { trapFocus } from '../ui/useFocusTrap';
import { GuideTab } from './GuideTab';
import { cardSequence, findGuide, getPageGuides } from './guides';
import { FaqList, FlowTimeline, HistoryText } from './HelpLists';
import { getFaqItems, getFlowSteps, getHistorySections } from './lists';
import { useNewView } from './useNewView';
import './help.css';

/**
 * The order here is the order on screen. Each name is also part of translation keys, such as
 * panel.tabs.faq and panel.faqHeader.label, so a new tab needs those texts and its own branch in
 * the tab panel.
 */
const HELP_TABS = ['guide', 'faq', 'flow', 'history'] as const;
type HelpTab = (typeof HELP_TABS)[number];

interface HelpPanelProps {
  open: boolean;
  onClose: () => void;
  onOpenTutorial?: () => void;
}

/** What the panel shows at one place. */
interface View {
  /**
   * The open state and the path in one string, such as "true /times".
   */
  place: string;
  tab: HelpTab;
  /**
   * Index into the result of cardSequence, from 0.
   */
  card: number;
  tipOpen: boolean;
  question: number | null;
}

/**
 * Serves a new place as well as a press on a tab, so changing the tab also returns to the first
 * card and closes the tip and the question.
 */
const firstView = (place: string, tab: HelpTab = 'guide'): View => ({ place, tab, card: 0, tipOpen: false, question: null });

/** The help to the current page. It stays in the document while it is closed, so that it can slide in and out. */
export function HelpPanel({ open, onClose, onOpenTutorial }: HelpPanelProps) {
  const { t } = useDomainTranslation('help');
  const { pathname } = useLocation();
  const sheet = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  // On another page and at every opening the panel begins anew.
  const place = `${open} ${pathname}`;
  const [view, setView] = useState(() => firstView(place));
  // Setting state during the render makes React discard this result and render again before it
  // draws the children, so the old card never appears on the new page. An effect would come too
  // late for that. The new view carries the current place, which ends the repetition.
  if (view.place !== place) setView(firstView(place));
  const { tab, card, tipOpen, question } = view;

  // Hundreds of texts, for which neither the first page nor a change of page should wait.
  const [wasOpened, setWasOpened] = useState(open);
  // Goes from false to true once and never back, so the guide keeps its texts while the panel
  // slides out.
  if (open && !wasOpened) setWasOpened(true);
  // The texts in the result are already translated, so a new t has to build them again.
  const guides = useMemo(() => (wasOpened ? getPageGuides(t) : []), [wasOpened, t]);
  // Undefined for a path without a guide, such as /terms: the headline is then empty, its heading
  // hidden, and cardSequence gives no cards.
  const guide = findGuide(guides, pathname);
  const header =
    tab === 'guide'
      ? { label: t('panel.guideHeader.label'), headline: guide?.headline, tagline: guide?.tagline }
      : {
          label: t(`panel.${tab}Header.label`),
          headline: t(`panel.${tab}Header.headline`),
          tagline: t(`panel.${tab}Header.tagline`),
        };

  return (
    <>
      <div
        aria-hidden
        inert={!open}
        // It lies over the button that opened the panel: a double tap on that would close it again.
        onClick={onFirstTap(onClose)}
        className={`fixed inset-0 z-50 bg-black/60 transition-opacity duration-300 ${open ? '' : 'opacity-0'}`}
      />
      <div
        ref={sheet}
        role="dialog"
        aria-modal="true"
        aria-label={t('panel.ariaLabel')}
        inert={!open}
        className={`help-sheet fixed inset-x-0 bottom-0 z-50 flex max-h-[88dvh] flex-col rounded-t-card border-t border-line bg-card sm:inset-y-0 sm:left-auto sm:h-dvh sm:max-h-none sm:w-[420px] sm:rounded-none sm:border-t-0 sm:border-l sm:pt-[env(safe-area-inset-top)] sm:pr-[env(safe-area-inset-right)] ${open ? '' : 'translate-y-full sm:translate-x-full sm:translate-y-0'}`}
      >
        {open && <WhileOpen sheet={sheet} content={content} shown={`${pathname} ${tab} ${card}`} onClose={onClose} />}
        <header className="relative flex-none px-4 pt-4 pr-16">
          <p className="text-xs font-semibold tracking-wide text-soft uppercase">{header.label}</p>
          <h2 className="text-xl font-bold empty:hidden">{header.headline}</h2>
          <p className="text-sm text-soft">{header.tagline}</p>
          <IconButton icon={IconX} label={t('panel.closeAria')} className="btn-plain absolute top-2 right-2" onClick={onClose} />
        </header>
        <div role="tablist" aria-label={t('panel.tabsAria')} className="fit-columns mt-2 flex-none border-b border-line">
          {HELP_TABS.map((choice) => (
            <button
              key={choice}
              type="button"
              role="tab"
              aria-selected={choice === tab}
              onClick={() => setView(firstView(place, choice))}
              className="min-h-11 border-b-2 border-transparent px-0.5 text-xs font-semibold sm:text-sm text-soft hover:text-ink aria-selected:border-accent aria-selected:text-accent"
            >
              {t(`panel.tabs.${choice}`)}
            </button>
          ))}
        </div>
        <div
          key={tab}
          ref={content}
          role="tabpanel"
          aria-label={t(`panel.tabs.${tab}`)}
          // Without a control inside, only a focused text can be scrolled with the keys.
          tabIndex={tab === 'flow' || tab === 'history' ? 0 : undefined}
          className="min-h-0 flex-1 overflow-y-auto p-4 pb-[max(--spacing(4),env(safe-area-inset-bottom))] -outline-offset-2"
        >
          {tab === 'guide' && (
            <GuideTab
              t={t}
              cards={cardSequence(guide, t)}
              current={card}
              onSelect={(next) => setView({ ...view, card: next, tipOpen: false })}
              tipOpen={tipOpen}
              onToggleTip={() => setView({ ...view, tipOpen: !tipOpen })}
              onClose={onClose}
              onOpenTutorial={onOpenTutorial}
            />
          )}
          {tab === 'faq' && (
            <FaqList items={getFaqItems(t)} open={question} onOpen={(next) => setView({ ...view, question: next })} />
          )}
          {tab === 'flow' && <FlowTimeline steps={getFlowSteps(t)} />}
          {tab === 'history' && <HistoryText sections={getHistorySections(t)} />}
        </div>
      </div>
    </>
  );
}

interface WhileOpenProps {
  sheet: RefObject<HTMLDivElement | null>;
  content: RefObject<HTMLDivElement | null>;
  /**
   * Changes with the path, the tab and the card, for example "/times guide 2". A tip or a question
   * that opens leaves it the same, so the reader is not thrown back to the top.
   */
  shown: string;
  onClose: () => void;
}

/**
 * What makes the open panel modal: the focus stays inside until it goes back, Escape and Back close it, the page behind
 * stands still.
 */
function WhileOpen({ sheet, content, shown, onClose }: WhileOpenProps) {
  // Hooks must not stand behind a condition, so the condition lies on this component: closing the
  // panel unmounts it, which runs the cleanups of its effects.
  useScrollLock();
  useEscape(onClose);
  // React sets refs before it runs effects, so the sheet is there. What trapFocus returns serves
  // as the cleanup.
  useEffect(() => (sheet.current ? trapFocus(sheet.current) : undefined), [sheet]);
  // Effects run in the order of their calls. Once the trap has moved the focus into the sheet,
  // this one no longer finds it on the body and leaves it there.
  useNewView(content, shown);
  return null;
}
