/** Placeholder until the autosave's own work lands. */
export const autosaveManager = { scheduleAutosave(_sessionId: number): void {} };
