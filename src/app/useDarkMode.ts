import { useLayoutEffect, useState } from 'react';
import { readText, STORAGE_KEYS, writeText } from '../lib/storage';

/** The theme of the page: dark unless the user chose light. Each value is put on the document and stored. */
export function useDarkMode() {
  const [dark, setDark] = useState(() => (readText(STORAGE_KEYS.darkMode) ?? 'true') === 'true');
  useLayoutEffect(() => {
    document.documentElement.classList.toggle('dark', dark);
    writeText(STORAGE_KEYS.darkMode, String(dark));
  }, [dark]);
  return { dark, toggle: () => setDark((was) => !was) };
}
