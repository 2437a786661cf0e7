/** Placeholder until the page's own work lands. */
export function CoachingPage() {
  return null;
}
