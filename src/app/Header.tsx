/*
 * Draws the bar that heads the page: the link home, the row of pages and the buttons for help,
 * language, domain and colours. It keeps no state itself. Theme and domain come from hooks that
 * also hand over the functions to change them, so a tap changes the hook's state and the bar
 * follows. Opening the help is left to the caller.
 */
import { IconBuildingFactory2, IconBuildingSkyscraper, IconHelpCircle, IconMoon, IconSun } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { useDomain } from '../i18n/domain';
import { IconButton } from '../ui/IconButton';
import { BackToRecording } from './BackToRecording';
import { HeaderNav } from './HeaderNav';
import { LanguagePicker } from './LanguagePicker';
import { Logo } from './Logo';
import { useDarkMode } from './useDarkMode';

export function Header({ onHelp }: { onHelp: () => void }) {
  const { t } = useTranslation('common');
  // One flag serves the logo and the last button. That button shows what a tap leads to, not what
  // is on: while `dark` holds, it has the sun and the label for light mode.
  const { dark, toggle } = useDarkMode();
  // The domain button works the same way: with `isAdmin` it sets 'production', else
  // 'administration'.
  const { isAdmin, setDomain } = useDomain();

  // On a screen narrower than 22.4rem, about 358px, the logo gives way, so that the name and the
  // buttons still fit.
  return (
    <header className="print:hidden border-b border-line bg-card pt-[env(safe-area-inset-top)] pr-[env(safe-area-inset-right)] nav:pl-[env(safe-area-inset-left)]">
      <div className="mx-auto flex h-16 flat:h-[48px] max-w-5xl items-center justify-between gap-1 px-3 sm:px-4 lg:gap-4">
        <Link to="/" className="flex min-h-11 min-w-0 items-center gap-1.5 rounded-control sm:gap-2">
          <Logo className="size-7 flex-none max-[22.4rem]:hidden" dark={dark} />
          <span className="truncate bg-linear-to-r from-[#2563eb] to-[#0e7490] bg-clip-text text-[clamp(14px,4.6vw,1.25rem)] font-bold text-transparent dark:from-[#60a5fa] dark:to-[#06b6d4]">
            Quorvanta
          </span>
        </Link>
        <HeaderNav />
        <div className="flex flex-none items-center">
          <IconButton icon={IconHelpCircle} label={t('header.openHelp')} title={t('header.helpGuide')} onClick={onHelp} />
          <LanguagePicker />
          {isAdmin ? (
            <IconButton
              icon={IconBuildingSkyscraper}
              label={t('header.switchToProduction')}
              title={t('header.domainAdmin')}
              onClick={() => setDomain('production')}
            />
          ) : (
            <IconButton
              icon={IconBuildingFactory2}
              label={t('header.switchToAdmin')}
              title={t('header.domainProduction')}
              onClick={() => setDomain('administration')}
            />
          )}
          <IconButton
            icon={dark ? IconSun : IconMoon}
            label={t(dark ? 'header.lightMode' : 'header.darkMode')}
            onClick={toggle}
          />
        </div>
      </div>
      <BackToRecording />
    </header>
  );
}
