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
