import { IconX } from '@tabler/icons-react';
import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { readJson, removeKey, TAB_KEYS, writeJson } from '../lib/storage';
import { followPresses } from './lastPress';
import { detourFocus, keepOutOfTheWay } from './messagePlace';
import { onFirstTap } from './onFirstTap';

const LIFETIME_MS = 3500;
/** Long enough to read what happened, and to decide. */
const LIFETIME_WITH_ACTION_MS = 10_000;

type ToastType = 'success' | 'error' | 'info';

interface ToastMessage {
  id: number;
  message: string;
  type: ToastType;
  stays: boolean;
}

interface ToastContextValue {
  /** Gives what takes the message back before its time. One that stays has none. */
  toast: (message: string, type?: ToastType, stays?: boolean) => () => void;
}

export type Notice = [message: string, type: ToastType];

/** Shows the message once the document has been loaded anew. */
export const toastAfterReload = (...notice: Notice) => writeJson(TAB_KEYS.notice, notice);

const ToastContext = createContext<ToastContextValue>({ toast: () => () => {} });
const RegionContext = createContext<HTMLElement | null>(null);

const FILLS: Record<ToastType, string> = { success: 'bg-fill-go/90', error: 'bg-fill-danger/90', info: 'bg-fill-primary/90' };

let lastId = 0;

/** The wall clock, moved on where two toasts are shown in one millisecond. */
function nextId(): number {
  lastId = Math.max(Date.now(), lastId + 1);
  return lastId;
}

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts, setToasts] = useState<ToastMessage[]>([]);
  const [region, setRegion] = useState<HTMLElement | null>(null);
  const close = useCallback((id: number) => setToasts((shown) => shown.filter((other) => other.id !== id)), []);
  const toast = useCallback(
    (message: string, type: ToastType = 'info', stays = false) => {
      const id = nextId();
      setToasts((shown) => [...shown, { id, message, type, stays }]);
      return () => close(id);
    },
    [close],
  );
  const value = useMemo(() => ({ toast }), [toast]);
  useEffect(followPresses, []);
  useEffect(() => {
    const notice = readJson(TAB_KEYS.notice) as Notice | undefined;
    removeKey(TAB_KEYS.notice);
    if (notice) toast(...notice);
  }, [toast]);

  return (
    <ToastContext value={value}>
      <RegionContext value={region}>
        {children}
        {toasts.map(({ id, ...shown }) => (
          <Toast key={id} {...shown} onClose={() => close(id)} />
        ))}
      </RegionContext>
      {/* More than three would cover a phone's page: the earlier ones show again when a later one goes. */}
      {/* What leads on at the lower edge stays free, also where it comes later. */}
      {/* Outside the page: a dialog over the page makes that unreachable, but not what is told about the dialog. */}
      {createPortal(
        <div
          ref={setRegion}
          role="status"
          aria-live="polite"
          // Each message is read once, not again with the next one.
          aria-atomic="false"
          className="pointer-events-none fixed right-4 bottom-[calc(var(--tabs)+var(--bar)+1.5rem)] z-[10000] flex w-[calc(100%-2rem)] max-w-96 flex-col gap-2 data-[edge=top]:top-[calc(0.5rem+env(safe-area-inset-top))] data-[edge=top]:bottom-auto [&>:nth-last-child(n+4)]:hidden print:hidden"
        />,
        document.body,
      )}
    </ToastContext>
  );
}

interface ToastProps {
  message: string;
  type?: ToastType;
  /** For what is also news to somebody who comes back later. */
  stays?: boolean;
  /** What the message offers to do. */
  action?: { label: string; run: () => void };
  /** After its lifetime, on its close button and, where it offers nothing, on a press anywhere on it. */
  onClose: () => void;
}

/** One message among the others. It goes with the component that shows it, at the latest. */
export function Toast({ message, type = 'info', stays = false, action, onClose }: ToastProps) {
  const { t } = useTranslation('common');
  const region = useContext(RegionContext);
  const element = useRef<HTMLDivElement>(null);
  const textId = useId();
  const hasAction = action !== undefined;
  const latestOnClose = useRef(onClose);
  latestOnClose.current = onClose;

  useEffect(() => {
    if (stays) return;
    const timer = setTimeout(() => latestOnClose.current(), hasAction ? LIFETIME_WITH_ACTION_MS : LIFETIME_MS);
    return () => clearTimeout(timer);
  }, [stays, hasAction]);
  useLayoutEffect(() => (region ? keepOutOfTheWay(region) : undefined), [region]);
  useLayoutEffect(() => (hasAction && element.current ? detourFocus(element.current) : undefined), [hasAction]);

  if (!region) return null;
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: its close button serves the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: its close button serves the keyboard
    <div
      ref={element}
      // Who misses the button of an action by a hair must not lose it.
      onClick={hasAction ? undefined : onFirstTap(onClose)}
      className={`toast-in pointer-events-auto flex backdrop-blur-sm items-center justify-end gap-x-2 rounded-control py-1 pr-1 pl-4 text-sm text-white ${hasAction ? 'flex-wrap' : ''} ${FILLS[type]}`}
    >
      <span id={textId} className={`min-w-0 break-words ${hasAction ? 'line-clamp-2 flex-auto py-1' : 'flex-1'}`}>
        {message}
      </span>
      {/* On one line, also where they have no room beside the text. */}
      <span className="flex flex-wrap items-center justify-end gap-x-2">
        {action && (
          <button
            type="button"
            aria-describedby={textId}
            className="btn flex-none border-white px-3"
            onClick={onFirstTap(() => {
              onClose();
              action.run();
            })}
          >
            {action.label}
          </button>
        )}
        <button
          type="button"
          aria-label={t('actions.close')}
          className="btn btn-icon"
          onClick={(event) => {
            event.stopPropagation();
            if (event.detail < 2) onClose();
          }}
        >
          <IconX size={18} aria-hidden />
        </button>
      </span>
    </div>,
    region,
  );
}

/** Shows toasts; outside the provider it shows nothing and never fails. */
export function useToast(): ToastContextValue {
  return useContext(ToastContext);
}
