/** Placeholder until the panel's own work lands. */
export function HelpPanel(_: { open: boolean; onClose: () => void; onOpenTutorial?: () => void }) {
  return null;
}
