import { useTranslation } from 'react-i18next';
import { Link, useLocation } from 'react-router';
import { triggerHaptic } from '../ui/haptics';
import { getNavItems } from './navigation';

/** The pages as tabs on the bottom edge of all but wide screens, on the left one of a phone held sideways. The corner is kept for the round button. */
export function BottomNav() {
  const { t } = useTranslation('common');
  const { pathname } = useLocation();
  return (
    <nav
      aria-label={t('nav.mainNav')}
      className="fixed inset-x-0 bottom-0 z-40 flex border-t border-line bg-card pb-[env(safe-area-inset-bottom)] pl-[52px] nav:hidden print:hidden flat:inset-y-0 flat:right-auto flat:w-(--rail) flat:flex-col flat:border-t-0 flat:border-r flat:pb-[56px] flat:pl-[env(safe-area-inset-left)]"
    >
      {getNavItems(t).map(({ path, label, icon: Glyph }) => (
        <Link
          key={path}
          to={path}
          aria-current={pathname === path ? 'page' : undefined}
          onClick={() => triggerHaptic('light')}
          className="flex h-[56px] min-w-[min(44px,20%)] flex-auto flex-col items-center justify-center gap-0.5 border-t-2 border-transparent px-px text-soft aria-[current]:border-accent aria-[current]:text-accent flat:h-0 flat:border-t-0 flat:border-l-2"
        >
          <Glyph size={24} aria-hidden />
          <span className="max-w-full truncate text-[clamp(9.6px,2.8vw,0.6875rem)] flat:text-[11px] leading-4 max-[384px]:tracking-tight">
            {label}
          </span>
        </Link>
      ))}
    </nav>
  );
}
