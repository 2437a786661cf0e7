/*
 * Shows the introduction to a coaching, with a button that starts the questions. The topics are
 * the same for everyone, but newcomers see them written out, while those who have coached before
 * get titles that open on a click.
 */
import { IconChevronRight } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActionBar, ONWARD_BUTTON } from './ActionBar';
import { COACHING_INTRO_ITEMS } from './questions';

interface IntroProps {
  /** Who has coached before knows the topics: they are closed. */
  known: boolean;
  /**
   * Starting is left to the parent, which moves the entry to its first question and so replaces
   * this card.
   */
  onStart: () => void;
}

export function Intro({ known, onStart }: IntroProps) {
  const { t } = useTranslation('coaching');
  // Both variants put dt and dd pairs into the same list. Each topic needs two translations, one
  // under its own key and one under that key with Body appended.
  return (
    <section className="card print:hidden flex flex-col gap-5 p-4 sm:p-6">
      <div>
        <h2 className="text-xl font-bold">{t('intro.title')}</h2>
        <p className="text-soft">{t('intro.subtitle')}</p>
      </div>
      <dl className={`grid gap-x-8 sm:grid-cols-2 ${known ? '-my-2 items-start' : 'gap-y-4'}`}>
        {COACHING_INTRO_ITEMS.map((item) =>
          known ? (
            <ClosedTopic key={item} title={t(`intro.${item}`)} body={t(`intro.${item}Body`)} />
          ) : (
            <div key={item}>
              <dt className="mb-1 font-semibold">{t(`intro.${item}`)}</dt>
              <dd className="text-sm leading-relaxed text-soft">{t(`intro.${item}Body`)}</dd>
            </div>
          ),
        )}
      </dl>
      <ActionBar>
        <button type="button" onClick={onStart} className={`btn-primary ${ONWARD_BUTTON}`}>
          {t('intro.start')}
        </button>
      </ActionBar>
    </section>
  );
}

function ClosedTopic({ title, body }: { title: string; body: string }) {
  // Each topic has its own state, so several can be open at once, and all are closed again after a
  // new mount.
  const [open, setOpen] = useState(false);
  // The body stays in the document and is merely hidden, while aria-expanded tells assistive
  // technology which state the button is in.
  return (
    <div>
      <dt>
        <button
          type="button"
          aria-expanded={open}
          onClick={() => setOpen(!open)}
          className="-mx-1 flex min-h-11 w-[calc(100%+0.5rem)] items-center gap-1 rounded-control px-1 text-left text-sm font-semibold hover:bg-raised sm:text-base"
        >
          <IconChevronRight
            size={18}
            aria-hidden
            className={`flex-none text-soft transition-transform ${open ? 'rotate-90' : ''}`}
          />
          {title}
        </button>
      </dt>
      <dd hidden={!open} className="pb-3 pl-5.5 text-sm leading-relaxed text-soft">
        {body}
      </dd>
    </div>
  );
}
