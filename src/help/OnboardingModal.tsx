/** Placeholder until the tutorial's own work lands. */
export function OnboardingModal(_: { open: boolean; onClose: (dontShowAgain: boolean) => void }) {
  return null;
}
