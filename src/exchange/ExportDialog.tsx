import type { Session, Step } from '../db/types';

/** Placeholder until the dialog's own work lands. */
export function ExportDialog(_: { session: Session; steps: Step[]; onClose: () => void }) {
  return null;
}
