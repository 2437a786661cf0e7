/** Placeholder until the page's own work lands. */
export function SessionDetailPage() {
  return null;
}
