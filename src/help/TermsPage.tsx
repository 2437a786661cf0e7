/** Placeholder until the page's own work lands. */
export function TermsPage() {
  return null;
}
