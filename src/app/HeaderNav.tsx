/*
 * Lists the pages as links in one row and keeps two flags that say whether links are hidden beyond
 * its left or right edge. Scrolling, a change of size and the arrows themselves all end in the
 * same measurement, which sets the flags and so shows or removes the arrows. A new address moves
 * its link to the middle.
 */
import { IconChevronLeft, IconChevronRight } from '@tabler/icons-react';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useLocation } from 'react-router';
import { getNavItems } from './navigation';

/**
 * Pixels that one tap on an arrow moves the row.
 */
const SCROLL_STEP = 120;

/** The header's row of pages, for wide screens. It scrolls sideways where it doesn't fit; arrows show where more stands. */
export function HeaderNav() {
  const { t } = useTranslation('common');
  const { pathname } = useLocation();
  const row = useRef<HTMLElement>(null);
  const [more, setMore] = useState({ left: false, right: false });

  // With a row 400 wide and links of 600, `scrollLeft` 0 gives only the right arrow, and 200 only
  // the left one. The spare pixel is for fractions: at 199.5 the sum is 599.5, not below 599, so
  // the end counts as reached. The function must stay the same between renders, or the effect
  // below would build a new observer each time.
  const measure = useCallback(() => {
    const element = row.current;
    if (!element) return;
    const { scrollLeft, clientWidth, scrollWidth } = element;
    setMore({ left: scrollLeft > 0, right: scrollLeft + clientWidth < scrollWidth - 1 });
  }, []);

  // An observer also reports once when it starts to observe, which gives the first measurement.
  useEffect(() => {
    const element = row.current;
    if (!element) return;
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    // A change of language changes the width of the links, not that of the row.
    for (const link of element.children) observer.observe(link);
    return () => observer.disconnect();
  }, [measure]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page has another link
  useEffect(() => {
    const element = row.current;
    const link = element?.querySelector<HTMLElement>('[aria-current]');
    // A link at 500 that is 100 wide, in a row of 400, gives 500 - 150 = 350. The browser limits
    // values beyond either end. `offsetLeft` counts from the positioned wrapper, not from the
    // scrolled content.
    if (element && link) element.scrollLeft = link.offsetLeft - (element.clientWidth - link.offsetWidth) / 2;
  }, [pathname]);

  const scroll = (by: number) => row.current?.scrollBy({ left: by, behavior: 'smooth' });

  return (
    <div className="relative hidden min-w-0 flex-1 nav:block">
      <nav
        ref={row}
        aria-label={t('nav.mainNav')}
        onScroll={measure}
        className="flex overflow-x-auto p-1 [scrollbar-width:none] lg:gap-1"
      >
        {getNavItems(t).map(({ path, label }) => (
          <Link
            key={path}
            to={path}
            aria-current={pathname === path ? 'page' : undefined}
            className="btn btn-plain flex-none px-2 lg:px-3"
          >
            {label}
          </Link>
        ))}
      </nav>
      {more.left && (
        <button
          type="button"
          aria-label="Scroll left"
          onClick={() => scroll(-SCROLL_STEP)}
          className="btn btn-icon absolute inset-y-0 left-0 my-auto bg-card text-ink"
        >
          <IconChevronLeft size={20} aria-hidden />
        </button>
      )}
      {more.right && (
        <button
          type="button"
          aria-label="Scroll right"
          onClick={() => scroll(SCROLL_STEP)}
          className="btn btn-icon absolute inset-y-0 right-0 my-auto bg-card text-ink"
        >
          <IconChevronRight size={20} aria-hidden />
        </button>
      )}
    </div>
  );
}
