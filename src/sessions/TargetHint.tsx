/*
 * Points the user to /coaching before a session is measured, once as a banner with a plain link
 * and once as a dialog. Both take their texts from the session namespace and keep no state. The
 * dialog shows for as long as its parent renders it and reports the user's choice through two
 * callbacks.
 */
import { IconTargetArrow } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import { Link, useNavigate } from 'react-router';
import { Dialog } from '../ui/Dialog';

/** Advises to define a target condition before measuring. */
export function TargetBanner() {
  const { t } = useTranslation('session');
  return (
    <div className="flex flex-wrap items-center gap-x-3 rounded-card border print:hidden border-primary/40 bg-primary/10 px-4 py-2 text-sm">
      <IconTargetArrow size={20} aria-hidden className="flex-none text-primary" />
      <p className="min-w-0 flex-1 basis-52 py-1">{t('targetHint.banner')}</p>
      <Link to="/coaching" className="btn -mr-2 px-2 text-primary">
        {t('targetHint.goToCoaching')} →
      </Link>
    </div>
  );
}

interface TargetDialogProps {
  /**
   * Called alone, without onClose, so its handler also decides whether the dialog goes away.
   */
  onProceed: () => void;
  /**
   * Called when Dialog asks to close, and also right before the way to /coaching is taken.
   */
  onClose: () => void;
}

export function TargetDialog({ onProceed, onClose }: TargetDialogProps) {
  const { t } = useTranslation('session');
  const navigate = useNavigate();
  return (
    <Dialog label={t('targetHint.dialogTitle')} onClose={onClose}>
      <h2 className="text-xl font-bold">{t('targetHint.dialogTitle')}</h2>
      <p className="mt-2 text-soft">{t('targetHint.dialogBody')}</p>
      <div className="mt-6 flex flex-col gap-2">
        <button
          type="button"
          className="btn btn-primary"
          onClick={() => {
            // At once: the page may take a moment to load, and the user may come back before it stands.
            onClose();
            navigate('/coaching');
          }}
        >
          {t('targetHint.defineFirst')}
        </button>
        <button type="button" className="btn btn-outline" onClick={onProceed}>
          {t('targetHint.proceed')}
        </button>
      </div>
    </Dialog>
  );
}
