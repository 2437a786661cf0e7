import type { TFunction } from 'i18next';
import { MUDA_TYPES, type MudaType } from '../db/types';

/** Seven characters each, since callers append two digits of opacity. */
export const MUDA_COLORS: Record<MudaType, string> = {
  transport: '#f59e0b',
  inventory: '#8b5cf6',
  motion: '#3b82f6',
  waiting: '#ef4444',
  overproduction: '#f97316',
  overprocessing: '#ec4899',
  defects: '#dc2626',
};

/** The label of every waste type; `t` must look up in the namespace "recording". */
export function getMudaTypeLabels(t: TFunction): Record<MudaType, string> {
  return Object.fromEntries(MUDA_TYPES.map((type) => [type, t(`steps.mudaTypes.${type}`)])) as Record<MudaType, string>;
}
