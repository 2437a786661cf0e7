/** Placeholder until the page's own work lands. */
export function Dashboard() {
  return null;
}
