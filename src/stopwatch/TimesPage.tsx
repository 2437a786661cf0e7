/** Placeholder until the page's own work lands. */
export function TimesPage() {
  return null;
}
