import { IconChevronDown } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useDismiss } from '../ui/useDismiss';

interface RecordingMenuProps {
  names: string[];
  /** null: the current recording. */
  chosen: number | null;
  onChoose: (index: number | null) => void;
}

/** Chooses the recording that the sections show. */
export function RecordingMenu({ names, chosen, onChoose }: RecordingMenuProps) {
  const { t } = useTranslation('session');
  const [open, setOpen] = useState(false);
  const menu = useRef<HTMLDivElement>(null);
  useDismiss(menu, open, () => setOpen(false));
  const current = t('analysis.currentRecording');
  return (
    <div ref={menu} className="relative">
      <button
        type="button"
        aria-expanded={open}
        className={`btn btn-outline max-w-64 ${chosen === null ? '' : 'text-warn'}`}
        onClick={() => setOpen(!open)}
      >
        <span className="truncate">{chosen === null ? current : names[chosen]}</span>
        <IconChevronDown size={16} aria-hidden className={`flex-none transition-transform ${open ? 'rotate-180' : ''}`} />
      </button>
      {open && (
        <ul className="card absolute top-full left-0 z-20 mt-1 max-h-80 w-64 overflow-y-auto p-1">
          {[...names, current].map((name, i) => {
            const index = i < names.length ? i : null;
            return (
              <li key={index ?? 'current'}>
                <button
                  type="button"
                  aria-pressed={index === chosen}
                  className="btn btn-plain w-full justify-start text-left"
                  onClick={() => {
                    onChoose(index);
                    setOpen(false);
                  }}
                >
                  {name}
                </button>
              </li>
            );
          })}
        </ul>
      )}
    </div>
  );
}
