import { expect, test } from 'vitest';
import { session } from '../figures/testSteps';
import { exportFileName } from './bundle';

test('of a long name in any script the day and the ending stay, and no half character', () => {
  expect(exportFileName(session(1, { prozess: 'Montage  B4' }), '.xlsx')).toBe('Quorvanta_Montage_B4_2026-02-18.xlsx');
  const name = exportFileName(session(1, { prozess: '組'.repeat(200) }), '.xlsx');
  expect(name).toMatch(/^Quorvanta_組+_2026-02-18\.xlsx$/);
  expect(new TextEncoder().encode(name).length).toBeLessThanOrEqual(240);
});
