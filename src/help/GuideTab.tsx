import { IconChevronRight, IconPlayerPlay } from '@tabler/icons-react';
import type { TFunction } from 'i18next';
import { removeKey, STORAGE_KEYS } from '../lib/storage';
import { onFirstTap } from '../ui/onFirstTap';
import { DotNav } from './DotNav';
import type { GuideCard } from './guides';
import { HelpIcon } from './HelpIcon';

/** More cards than these are counted instead of dotted. */
const MAX_DOTS = 7;

interface GuideTabProps {
  t: TFunction;
  cards: readonly GuideCard[];
  current: number;
  onSelect: (card: number) => void;
  tipOpen: boolean;
  onToggleTip: () => void;
  onClose: () => void;
  onOpenTutorial?: () => void;
}

/** The guide of a page, one card at a time. */
export function GuideTab({ t, cards, current, onSelect, tipOpen, onToggleTip, onClose, onOpenTutorial }: GuideTabProps) {
  const card = cards[current];
  if (!card) return null;
  const isLast = current === cards.length - 1;
  return (
    <div className="flex flex-col gap-4">
      {onOpenTutorial && (
        <button
          type="button"
          className="btn btn-outline w-full"
          onClick={() => {
            removeKey(STORAGE_KEYS.onboarded);
            onOpenTutorial();
          }}
        >
          <IconPlayerPlay size={16} aria-hidden />
          {t('panel.reopenTutorial', { defaultValue: 'Einführung erneut ansehen' })}
        </button>
      )}

      <CardView key={current} t={t} card={card} tipOpen={tipOpen} onToggleTip={onToggleTip} />

      {cards.length <= MAX_DOTS ? (
        <DotNav
          label={t('panel.cardNav')}
          names={cards.map(({ isChallenge }, i) => (isChallenge ? t('panel.challenge') : t('panel.card', { nr: i + 1 })))}
          current={current}
          onSelect={onSelect}
          accentLast
        />
      ) : (
        <p className="text-center text-sm text-soft tabular-nums">
          {current + 1} / {cards.length}
        </p>
      )}
      <div className="flex gap-2">
        {current > 0 && (
          <button type="button" className="btn btn-outline" onClick={() => onSelect(current - 1)}>
            {t('panel.back')}
          </button>
        )}
        {/* Two buttons: a second press meant for the way on must not close the panel. */}
        {isLast ? (
          <button key="finish" type="button" className="btn btn-go flex-1" onClick={onFirstTap(onClose)}>
            {t('panel.letsGo')}
          </button>
        ) : (
          <button key="next" type="button" className="btn btn-primary flex-1" onClick={() => onSelect(current + 1)}>
            {t('panel.next')}
          </button>
        )}
      </div>
    </div>
  );
}

interface CardViewProps {
  t: TFunction;
  card: GuideCard;
  tipOpen: boolean;
  onToggleTip: () => void;
}

function CardView({ t, card: { icon, title, body, steps, tip, isChallenge }, tipOpen, onToggleTip }: CardViewProps) {
  return (
    <article
      className={`flex animate-[helpFadeUp_220ms_ease_both] flex-col items-start gap-3 rounded-card border p-4 ${isChallenge ? 'border-accent bg-accent/10' : 'border-line bg-raised'}`}
    >
      <span className={`empty:hidden ${isChallenge ? 'text-accent' : 'text-primary'}`}>
        <HelpIcon name={icon} size={32} />
      </span>
      <h3 tabIndex={-1} className="text-xl font-bold outline-none">
        {title}
      </h3>
      <p className="leading-relaxed">{body}</p>
      {steps && (
        <ol className="flex flex-col gap-2">
          {steps.map((line, i) => (
            <li key={line} className="flex gap-2">
              <span className="w-5 flex-none font-semibold text-primary tabular-nums">{i + 1}.</span>
              {line}
            </li>
          ))}
        </ol>
      )}
      {tip && (
        <div className="w-full">
          <button
            type="button"
            aria-expanded={tipOpen}
            onClick={onToggleTip}
            className="btn -ml-3 px-3 text-primary hover:bg-card"
          >
            <IconChevronRight
              size={16}
              aria-hidden
              className={`transition-transform duration-150 ${tipOpen ? 'rotate-90' : ''}`}
            />
            {t('panel.tryIt')}
          </button>
          {tipOpen && (
            <p className="mt-1 animate-[helpFadeUp_180ms_ease_both] rounded-control border border-line bg-card p-3 leading-relaxed">
              {tip}
            </p>
          )}
        </div>
      )}
      {isChallenge && (
        <span className="chip bg-card font-semibold text-accent">
          <HelpIcon name="bolt" size={14} />
          {t('panel.tryNow')}
        </span>
      )}
    </article>
  );
}
