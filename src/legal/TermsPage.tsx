import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { LegalPage, LegalSection } from './LegalSection';

const SECTIONS = [1, 2, 3, 4, 6, 7, 8, 9, 10, 11, 12, 13];
const LIABILITY = 7;
const PRIVACY = 8;

export function TermsPage() {
  const { t } = useTranslation('common');
  return (
    <LegalPage title={t('terms.title')} asOf={t('terms.asOf')}>
      {SECTIONS.map((nr) => (
        <LegalSection key={nr} title={t(`terms.s${nr}Title`)} text={t(`terms.s${nr}Text`)}>
          {nr === LIABILITY &&
            [1, 2, 3].map((part) => (
              <div key={part}>
                <h3 className="font-semibold">{t(`terms.s7Sub${part}`)}</h3>
                <p className="leading-relaxed">{t(`terms.s7Sub${part}Text`)}</p>
              </div>
            ))}
          {nr === PRIVACY && (
            <Link to="/privacy" className="btn -ml-4 self-start text-primary underline">
              {t('terms.s8Link')}
            </Link>
          )}
        </LegalSection>
      ))}
    </LegalPage>
  );
}
