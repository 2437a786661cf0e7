import { useEffect, useRef, useState } from 'react';
import type { Session } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { SessionCard } from './SessionCard';

interface SessionListProps {
  sessions: readonly Session[];
  onDelete: (id: number) => void;
}

const CHUNK_SIZE = 20;
/** Height of a card, its name in one line, and the gap below it. */
const ROW_PX = 80;

export function SessionList({ sessions, onDelete }: SessionListProps) {
  const { t } = useDomainTranslation('session');
  if (sessions.length === 0) {
    return (
      <div className="py-6 text-center text-soft">
        <p>{t('list.empty')}</p>
        <p className="mt-1 text-sm">{t('list.emptyHint')}</p>
      </div>
    );
  }
  const chunks = Array.from({ length: Math.ceil(sessions.length / CHUNK_SIZE) }, (_, i) =>
    sessions.slice(i * CHUNK_SIZE, (i + 1) * CHUNK_SIZE),
  );
  return (
    <ul>
      {chunks.map((chunk, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a chunk is a stretch of the page, whatever it holds
        <SessionChunk key={index} sessions={chunk} onDelete={onDelete} drawnAtOnce={index === 0} />
      ))}
    </ul>
  );
}

/** Keeps its place free until it comes near the window, then draws its cards for good. */
function SessionChunk({ sessions, onDelete, drawnAtOnce }: SessionListProps & { drawnAtOnce: boolean }) {
  const [drawn, setDrawn] = useState(drawnAtOnce);
  const placeholder = useRef<HTMLLIElement>(null);
  useEffect(() => {
    if (!placeholder.current) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setDrawn(true);
      },
      { rootMargin: '1000px' },
    );
    observer.observe(placeholder.current);
    return () => observer.disconnect();
  }, []);

  if (!drawn) return <li ref={placeholder} aria-hidden="true" style={{ height: sessions.length * ROW_PX }} />;
  return sessions.map((session) => (
    <li key={session.id} className="pb-2">
      <SessionCard session={session} onDelete={onDelete} />
    </li>
  ));
}
