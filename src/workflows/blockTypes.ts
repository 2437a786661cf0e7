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
import { FLOW_BLOCK_TYPES, type FlowBlockType } from '../db/types';
import { recordOf } from '../lib/records';

interface BlockLook {
  icon: Icon;
  /** Seven characters, since callers append two digits of opacity. */
  color: string;
  /** Whether its time is processing time, not waiting time. */
  addsValue: boolean;
}

const BLOCKS: Record<FlowBlockType, BlockLook> = {
  process: { icon: IconTool, color: '#22c55e', addsValue: true },
  assembly: { icon: IconBox, color: '#3b82f6', addsValue: true },
  storage: { icon: IconPackage, color: '#8b5cf6', addsValue: false },
  transport: { icon: IconTruck, color: '#f59e0b', addsValue: false },
  idleTime: { icon: IconClock, color: '#ef4444', addsValue: false },
  inspection: { icon: IconEye, color: '#06b6d4', addsValue: true },
  setup: { icon: IconSettings, color: '#f97316', addsValue: false },
  custom: { icon: IconPuzzle, color: '#6b7280', addsValue: false },
};

export const FLOW_BLOCK_ICONS = recordOf(FLOW_BLOCK_TYPES, (type) => BLOCKS[type].icon);
export const FLOW_BLOCK_COLORS = recordOf(FLOW_BLOCK_TYPES, (type) => BLOCKS[type].color);
export const VALUE_ADDING_BLOCK_TYPES = FLOW_BLOCK_TYPES.filter((type) => BLOCKS[type].addsValue);
