import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { reloadUnasked } from '../lib/keptParts';
import { askConfirm, tell } from '../ui/ask';
import { deleteAllData } from './deleteAllData';
import { LegalPage, LegalSection } from './LegalSection';

const SECTIONS = [1, 2, 3, 4, 5, 6, 7, 8];
const STORED_DATA = [0, 1, 2, 3];

export function PrivacyPage() {
  const { t } = useTranslation('common');
  return (
    <LegalPage title={t('privacy.title')} asOf={t('privacy.asOf')}>
      {SECTIONS.map((nr) => (
        <LegalSection key={nr} title={t(`privacy.s${nr}Title`)} text={t(`privacy.s${nr}Text`)}>
          {nr === 2 && (
            <ul className="flex flex-col gap-1">
              {STORED_DATA.map((item) => (
                <li key={item} className="flex gap-2">
                  <span aria-hidden className="text-soft">
                    –
                  </span>
                  {t(`privacy.s2Item${item}`)}
                </li>
              ))}
            </ul>
          )}
        </LegalSection>
      ))}
      <LegalSection title={t('privacy.deleteTitle')} text={t('privacy.deleteText')}>
        <DeleteButton />
      </LegalSection>
      <p className="border-t border-line pt-4 text-xs text-soft">{t('privacy.disclaimer')}</p>
    </LegalPage>
  );
}

function DeleteButton() {
  const { t } = useTranslation('common');
  const navigate = useNavigate();
  const [deleting, setDeleting] = useState(false);

  const askAndDelete = async () => {
    if (!askConfirm(t('privacy.confirmDelete'))) return;
    setDeleting(true);
    try {
      await deleteAllData();
    } catch (error) {
      console.error('[DeleteAll] Error:', error);
      tell(t('privacy.deleteError'));
      setDeleting(false);
      return;
    }
    // The button stays as it is until the application has begun anew.
    await navigate('/');
    reloadUnasked();
  };

  return (
    <button type="button" className="btn btn-danger mt-2 self-start" disabled={deleting} onClick={askAndDelete}>
      {t(deleting ? 'privacy.deleting' : 'privacy.deleteButton')}
    </button>
  );
}
