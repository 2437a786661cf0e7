import { IconX } from '@tabler/icons-react';
import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';

const TOAST_LIFETIME_MS = 3500;

export type ToastType = 'success' | 'error' | 'info';

export interface ToastMessage {
  id: number;
  message: string;
  type: ToastType;
}

interface ToastContextValue {
  toast: (message: string, type?: ToastType) => void;
}

const ToastContext = createContext<ToastContextValue>({ toast: () => {} });

const FILLS: Record<ToastType, string> = { success: 'bg-fill-go/90', error: 'bg-fill-danger/90', info: 'bg-fill-primary/90' };

let lastId = 0;

/** The wall clock, moved on where two toasts are shown in one millisecond. */
function nextId(): number {
  lastId = Math.max(Date.now(), lastId + 1);
  return lastId;
}

export function ToastProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation('common');
  const [toasts, setToasts] = useState<ToastMessage[]>([]);
  const remove = useCallback((id: number) => setToasts((shown) => shown.filter((toast) => toast.id !== id)), []);
  const toast = useCallback(
    (message: string, type: ToastType = 'info') => {
      const id = nextId();
      setToasts((shown) => [...shown, { id, message, type }]);
      setTimeout(() => remove(id), TOAST_LIFETIME_MS);
    },
    [remove],
  );
  const value = useMemo(() => ({ toast }), [toast]);

  return (
    <ToastContext value={value}>
      {children}
      <div
        role="status"
        aria-live="polite"
        aria-atomic="true"
        className="pointer-events-none fixed right-4 bottom-[calc(5rem+env(safe-area-inset-bottom))] z-[10000] flex w-[calc(100%-2rem)] max-w-96 flex-col gap-2 sm:bottom-6"
      >
        {toasts.map(({ id, message, type }) => (
          // biome-ignore lint/a11y/noStaticElementInteractions: its close button serves the keyboard
          // biome-ignore lint/a11y/useKeyWithClickEvents: its close button serves the keyboard
          <div
            key={id}
            onClick={() => remove(id)}
            className={`toast-in pointer-events-auto flex items-center gap-2 rounded-control py-1 pr-1 pl-4 text-sm text-white ${FILLS[type]}`}
          >
            <span className="min-w-0 flex-1 break-words">{message}</span>
            <button
              type="button"
              aria-label={t('actions.close')}
              className="btn btn-icon"
              onClick={(event) => {
                event.stopPropagation();
                remove(id);
              }}
            >
              <IconX size={18} aria-hidden />
            </button>
          </div>
        ))}
      </div>
    </ToastContext>
  );
}

/** Shows toasts; outside the provider it shows nothing and never fails. */
export function useToast(): ToastContextValue {
  return useContext(ToastContext);
}
