/** Placeholder until the page's own work lands. */
export function CalculatorPage() {
  return null;
}
