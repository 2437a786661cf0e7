import { useEffect, useRef } from 'react';
import { drawn } from '../lib/drawn';

/** Has a screen reader say each new text once. It comes behind the frame that shows the same: a tap doesn't wait for it. */
export function Spoken({ text }: { text: string }) {
  const region = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    let isLatest = true;
    void drawn().then(() => {
      if (isLatest && region.current) region.current.textContent = text;
    });
    return () => {
      isLatest = false;
    };
  }, [text]);
  return <span ref={region} role="status" className="sr-only" />;
}
