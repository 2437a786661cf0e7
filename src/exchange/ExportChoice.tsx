import type { TablerIcon } from '@tabler/icons-react';
import { onFirstTap } from '../ui/onFirstTap';
import { Spinner } from '../ui/Spinner';

interface ExportChoiceProps {
  icon: TablerIcon;
  label: string;
  description: string;
  onClick: () => void;
  primary?: boolean;
  disabled?: boolean;
  running?: boolean;
}

/** One way out for the session: icon, name and what it is good for. */
export function ExportChoice({ icon: Icon, label, description, onClick, primary, disabled, running }: ExportChoiceProps) {
  return (
    <button
      type="button"
      className={`btn justify-start gap-4 text-left ${primary ? 'btn-primary' : 'btn-outline'}`}
      disabled={disabled}
      aria-busy={running}
      // It may lie over the button that opened the dialog or the report.
      onClick={onFirstTap(onClick)}
    >
      {running ? <Spinner size="lg" className="flex-none" /> : <Icon size={24} aria-hidden className="flex-none" />}
      <span className="min-w-0">
        <span className="block text-base">{label}</span>
        <span className={`block font-normal ${primary ? '' : 'text-soft'}`}>{description}</span>
      </span>
    </button>
  );
}
