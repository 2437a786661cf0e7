import {
  type Icon,
  IconCalculator,
  IconChartBar,
  IconLayoutDashboard,
  IconMessageCircle,
  IconStopwatch,
} from '@tabler/icons-react';
import type { TFunction } from 'i18next';

interface NavItem {
  path: string;
  labelKey: string;
  icon: Icon;
  label?: string;
}

export const NAV_ITEMS: readonly NavItem[] = [
  { path: '/coaching', labelKey: 'nav.coaching', icon: IconMessageCircle },
  { path: '/', labelKey: 'nav.sessions', icon: IconLayoutDashboard },
  { path: '/calculator', labelKey: 'nav.calculator', icon: IconCalculator },
  { path: '/times', labelKey: 'nav.times', icon: IconStopwatch },
  { path: '/analysis', labelKey: 'nav.analysis', icon: IconChartBar },
];

/** The navigation with its labels; `t` must look up in the namespace "common". */
export function getNavItems(t: TFunction): (NavItem & { label: string })[] {
  return NAV_ITEMS.map((item) => ({ ...item, label: t(item.labelKey) }));
}
