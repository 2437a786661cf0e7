import { useTranslation } from 'react-i18next';
import { Link, useLocation } from 'react-router';
import { triggerHaptic } from '../ui/haptics';
import { getNavItems } from './navigation';

/** The pages as tabs on the bottom edge of all but wide screens. */
export function BottomNav() {
  const { t } = useTranslation('common');
  const { pathname } = useLocation();
  return (
    <nav
      aria-label={t('nav.mainNav')}
      className="fixed inset-x-0 bottom-0 z-40 flex border-t border-line bg-card pb-[env(safe-area-inset-bottom)] nav:hidden print:hidden"
    >
      {getNavItems(t).map(({ path, label, icon: Glyph }) => (
        <Link
          key={path}
          to={path}
          aria-current={pathname === path ? 'page' : undefined}
          onClick={() => triggerHaptic('light')}
          className="flex h-14 min-w-[min(2.75rem,20%)] flex-auto flex-col items-center justify-center gap-0.5 border-t-2 border-transparent px-px text-soft aria-[current]:border-accent aria-[current]:text-accent"
        >
          <Glyph size={24} aria-hidden />
          <span className="max-w-full truncate text-[clamp(10px,3vw,0.6875rem)] leading-4">{label}</span>
        </Link>
      ))}
    </nav>
  );
}
