import { expect, test } from 'vitest';
import { exportFileName } from './bundle';

test('of a long name in any script the day and the ending stay, and no half character', () => {
  const session = { id: 1, mitarbeiter: '', coach: '', aufnahmedatum: '2026-02-18', createdAt: 1, updatedAt: 1 };
  expect(exportFileName({ ...session, prozess: 'Montage  B4' }, '.xlsx')).toBe('Quorvanta_Montage_B4_2026-02-18.xlsx');
  const name = exportFileName({ ...session, prozess: '組'.repeat(200) }, '.xlsx');
  expect(name).toMatch(/^Quorvanta_組+_2026-02-18\.xlsx$/);
  expect(new TextEncoder().encode(name).length).toBeLessThanOrEqual(240);
});
