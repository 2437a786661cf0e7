/** Placeholder until the page's own work lands. */
export function AnalysisPage() {
  return null;
}
