import { IconChevronDown, IconPencil } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Session } from '../db/types';
import { askText } from '../ui/ask';
import { IconButton } from '../ui/IconButton';
import { MenuBackdrop } from '../ui/MenuBackdrop';
import { useFailureToast } from '../ui/useFailureToast';
import { recordingName } from './derive';
import { renameRecording } from './renameRecording';

interface RecordingsMenuProps {
  session: Session;
  archived: number;
  /** All recordings, the current one included. */
  count: number;
  /** The archived recording that is shown; null for the current one. */
  selected: number | null;
  onSelect: (recording: number | null) => void;
}

const bringIntoSight = (menu: HTMLElement | null) => menu?.scrollIntoView({ block: 'nearest' });

/** Chooses which recording of the session is shown, and names the archived ones. */
export function RecordingsMenu({ session, archived, count, selected, onSelect }: RecordingsMenuProps) {
  const { t } = useTranslation('recording');
  const [open, setOpen] = useState(false);
  const reportFailure = useFailureToast();
  const rename = async (recording: number) => {
    const current = recordingName(session, recording, t);
    const name = (await askText(t('view.renamePrompt'), current))?.trim();
    if (name && name !== current) await renameRecording(session.id, recording, name).catch(reportFailure);
  };

  const choose = (recording: number | null) => {
    onSelect(recording);
    setOpen(false);
  };
  const entry = (recording: number | null, name: string) => (
    <button
      type="button"
      aria-current={recording === selected}
      className="btn min-w-0 flex-1 justify-start font-medium hover:bg-raised"
      onClick={() => choose(recording)}
    >
      <span className="truncate">{name}</span>
    </button>
  );

  return (
    <div className="sm:relative">
      <button
        type="button"
        className={`btn btn-outline max-w-64 bg-card ${selected === null ? '' : 'border-warn text-warn'}`}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <span className="truncate">
          {selected === null ? t('view.recording', { count }) : recordingName(session, selected, t)}
        </span>
        <IconChevronDown size={18} aria-hidden className="flex-none" />
      </button>
      {open && (
        <>
          <MenuBackdrop className="z-20" onClose={() => setOpen(false)} />
          <ul
            ref={bringIntoSight}
            className="card absolute right-0 z-30 mt-1 max-h-80 w-72 max-w-[calc(100vw-2rem)] scroll-mb-6 overflow-y-auto p-1"
          >
            {Array.from({ length: archived }, (_, recording) => {
              const name = recordingName(session, recording, t);
              return (
                // biome-ignore lint/suspicious/noArrayIndexKey: a recording is its place in the archive
                <li key={recording} className="flex gap-1">
                  {entry(recording, name)}
                  <IconButton
                    icon={IconPencil}
                    label={t('view.renameAria', { name })}
                    title={t('view.renameTitle')}
                    onClick={() => void rename(recording)}
                  />
                </li>
              );
            })}
            <li className="flex">{entry(null, t('view.currentRecording'))}</li>
          </ul>
        </>
      )}
    </div>
  );
}
