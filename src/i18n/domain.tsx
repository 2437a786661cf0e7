import type { TFunction } from 'i18next';
import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { readText, STORAGE_KEYS, type StorageKey, writeText } from '../lib/storage';

export type WorkDomain = 'production' | 'administration';

interface DomainContextValue {
  domain: WorkDomain;
  isAdmin: boolean;
  setDomain: (domain: WorkDomain) => void;
  /** Lookup options that prefer the administration's wording; absent in production. */
  tCtx: { context: 'admin' } | undefined;
}

const DomainContext = createContext<DomainContextValue | null>(null);

/** The domain that stands under this key; production until one was chosen. */
export function readDomain(key: StorageKey): WorkDomain {
  return readText(key) === 'administration' ? 'administration' : 'production';
}

export function DomainProvider({ children }: { children: ReactNode }) {
  const [domain, setCurrent] = useState(() => readDomain(STORAGE_KEYS.domain));
  const setDomain = useCallback((next: WorkDomain) => {
    setCurrent(next);
    writeText(STORAGE_KEYS.domain, next);
  }, []);
  const value = useMemo<DomainContextValue>(() => {
    const isAdmin = domain === 'administration';
    return { domain, isAdmin, setDomain, tCtx: isAdmin ? { context: 'admin' } : undefined };
  }, [domain, setDomain]);
  return <DomainContext value={value}>{children}</DomainContext>;
}

export function useDomain(): DomainContextValue {
  const value = useContext(DomainContext);
  if (!value) throw new Error('useDomain must be used within DomainProvider');
  return value;
}

/** The translation hook whose lookup follows the work domain. */
export function useDomainTranslation(namespaces?: string | readonly string[]) {
  const { t: lookUp, i18n, ready } = useTranslation(namespaces);
  const { tCtx } = useDomain();
  const t = useCallback(
    (key: string | string[], options?: object) => lookUp(key, { ...tCtx, ...options }),
    [lookUp, tCtx],
  ) as unknown as TFunction;
  return { t, i18n, ready };
}
