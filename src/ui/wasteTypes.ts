import type { TFunction } from 'i18next';
import { type FlowBlockType, MUDA_TYPES, type MudaType } from '../db/types';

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

export const FLOW_BLOCK_COLORS: Record<FlowBlockType, string> = {
  process: '#22c55e',
  storage: '#8b5cf6',
  transport: '#f59e0b',
  idleTime: '#ef4444',
  assembly: '#3b82f6',
  inspection: '#06b6d4',
  setup: '#f97316',
  custom: '#6b7280',
};

/** The label of every waste type; `t` must look up in the namespace "recording". */
export function getMudaTypeLabels(t: TFunction): Record<MudaType, string> {
  return Object.fromEntries(MUDA_TYPES.map((type) => [type, t(`steps.mudaTypes.${type}`)])) as Record<MudaType, string>;
}
