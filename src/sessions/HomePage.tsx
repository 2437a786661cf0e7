/** Placeholder until the page's own work lands. */
export function SessionsHomePage() {
  return null;
}
