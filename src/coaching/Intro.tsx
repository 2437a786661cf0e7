import { useTranslation } from 'react-i18next';
import { ActionBar, ONWARD_BUTTON } from './ActionBar';
import { COACHING_INTRO_ITEMS } from './questions';

export function Intro({ onStart }: { onStart: () => void }) {
  const { t } = useTranslation('coaching');
  return (
    <section className="card flex flex-col gap-5 p-4 sm:p-6">
      <div>
        <h2 className="text-xl font-bold">{t('intro.title')}</h2>
        <p className="text-soft">{t('intro.subtitle')}</p>
      </div>
      <dl className="grid gap-x-8 gap-y-4 sm:grid-cols-2">
        {COACHING_INTRO_ITEMS.map((item) => (
          <div key={item}>
            <dt className="mb-1 font-semibold">{t(`intro.${item}`)}</dt>
            <dd className="text-sm leading-relaxed text-soft">{t(`intro.${item}Body`)}</dd>
          </div>
        ))}
      </dl>
      <ActionBar>
        <button type="button" onClick={onStart} className={`btn-primary ${ONWARD_BUTTON}`}>
          {t('intro.start')}
        </button>
      </ActionBar>
    </section>
  );
}
