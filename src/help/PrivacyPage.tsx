/** Placeholder until the page's own work lands. */
export function PrivacyPage() {
  return null;
}
