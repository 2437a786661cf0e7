export interface AutosaveStatus {
  state: 'idle' | 'saving' | 'saved' | 'error';
  lastSavedAt?: number;
  error?: string;
}

/** Placeholder until the autosave's own work lands. */
export function useAutosave(_sessionId: number) {
  return {
    status: { state: 'idle' } as AutosaveStatus,
    configured: false,
    pickDirectory: async () => false,
    isSupported: false,
    isMobile: false,
  };
}
