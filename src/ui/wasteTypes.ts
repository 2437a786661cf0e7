import type { TFunction } from 'i18next';
import { MUDA_TYPES, type MudaType } from '../db/types';
import { recordOf } from '../lib/records';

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
  return recordOf(MUDA_TYPES, (type) => t(`steps.mudaTypes.${type}`));
}
