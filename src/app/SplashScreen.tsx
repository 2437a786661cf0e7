import { useEffect, useLayoutEffect, useRef, useState } from 'react';

const SPLASH_HOLD_MS = 2200;
const SPLASH_FADE_MS = 600;

/** Takes over from the page's own first picture without a visible change, and hands over when its time is up. */
export function SplashScreen({ onDone }: { onDone: () => void }) {
  const [fading, setFading] = useState(false);
  const done = useRef(onDone);
  done.current = onDone;

  useLayoutEffect(() => {
    document.getElementById('pre-splash')?.remove();
    document.documentElement.classList.remove('splash');
  }, []);

  useEffect(() => {
    const fade = setTimeout(() => setFading(true), SPLASH_HOLD_MS);
    const end = setTimeout(() => done.current(), SPLASH_HOLD_MS + SPLASH_FADE_MS);
    return () => {
      clearTimeout(fade);
      clearTimeout(end);
    };
  }, []);

  return (
    <div
      style={{
        position: 'fixed',
        inset: 0,
        zIndex: 9999,
        display: 'flex',
        alignItems: 'center',
        justifyContent: 'center',
        background: '#0c1220',
        fontFamily: "'Segoe UI', 'Helvetica Neue', Arial, sans-serif",
        lineHeight: 'normal',
        opacity: fading ? 0 : 1,
        transition: `opacity ${SPLASH_FADE_MS}ms ease`,
      }}
    >
      <span
        style={{
          fontSize: '2.4rem',
          fontWeight: 700,
          letterSpacing: '0.04em',
          background: 'linear-gradient(to right, #60a5fa, #06b6d4)',
          WebkitBackgroundClip: 'text',
          backgroundClip: 'text',
          color: 'transparent',
        }}
      >
        Quorvanta
      </span>
    </div>
  );
}
