import {
  type Icon,
  IconBox,
  IconClock,
  IconEye,
  IconPackage,
  IconPuzzle,
  IconSettings,
  IconTool,
  IconTruck,
} from '@tabler/icons-react';
import type { FlowBlockType } from '../db/types';

/** The time of these blocks is processing time, that of all others waiting time. */
export const VALUE_ADDING_BLOCK_TYPES: readonly FlowBlockType[] = ['process', 'assembly', 'inspection'];

export const FLOW_BLOCK_ICONS: Record<FlowBlockType, Icon> = {
  process: IconTool,
  assembly: IconBox,
  storage: IconPackage,
  transport: IconTruck,
  idleTime: IconClock,
  inspection: IconEye,
  setup: IconSettings,
  custom: IconPuzzle,
};

/** Seven characters each, since callers append two digits of opacity. */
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
