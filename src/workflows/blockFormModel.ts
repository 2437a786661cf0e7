import { type FlowBlock, type FlowBlockType, MUDA_TYPES, type MudaType, type Step } from '../db/types';
import { sumStepAverages } from '../figures/steps';
import { roundTo } from '../lib/format';
import type { NewFlowBlock } from './records';

export const NUMBER_FIELDS = [
  { field: 'cycleTimeSec', label: 'block.cycleTime', step: 0.1, unit: 's' },
  { field: 'availabilityPct', label: 'block.availability', step: 0.1, unit: '%' },
  { field: 'batchSize', label: 'block.batchSize', step: 1 },
  { field: 'operators', label: 'block.operators', step: 1 },
  { field: 'estimatedTimeSec', label: 'block.estimatedTime', step: 0.1, unit: 's' },
  { field: 'costEur', label: 'block.cost', step: 0.01, unit: '€' },
] as const satisfies { field: keyof FlowBlock; label: string; step: number; unit?: string }[];

/** What the form holds while it is filled in. */
export interface BlockFormValues {
  type: FlowBlockType;
  customTypeName: string;
  name: string;
  notes: string;
  numbers: Pick<FlowBlock, (typeof NUMBER_FIELDS)[number]['field']>;
  linkedSessionId?: number;
  mudaTypes: MudaType[];
  /** The session whose time has been taken over, or was linked from the start: it fills in nothing again. */
  filledFrom?: number;
}

export function formValues(block: FlowBlock | undefined): BlockFormValues {
  return {
    type: block?.type ?? 'process',
    customTypeName: block?.customTypeName ?? '',
    name: block?.name ?? '',
    notes: block?.notes ?? '',
    numbers: Object.fromEntries(NUMBER_FIELDS.map(({ field }) => [field, block?.[field]])),
    linkedSessionId: block?.linkedSessionId,
    mudaTypes: block?.mudaTypes ?? [],
    filledFrom: block?.linkedSessionId,
  };
}

/** The mean time of one cycle in seconds, to one decimal; null while nothing is timed. */
export function sessionTimeSec(steps: readonly Step[]): number | null {
  const ms = sumStepAverages(steps);
  return ms > 0 ? roundTo(ms / 1000, 1) : null;
}

export function withSessionTime(values: BlockFormValues, seconds: number): BlockFormValues {
  const { estimatedTimeSec = seconds } = values.numbers;
  return { ...values, numbers: { ...values.numbers, cycleTimeSec: seconds, estimatedTimeSec } };
}

/** Takes over the time of a newly linked session as soon as it is known; else gives back the very same values. */
export function filledFromSession(values: BlockFormValues, seconds: number | null): BlockFormValues {
  const { linkedSessionId, filledFrom } = values;
  if (!linkedSessionId || linkedSessionId === filledFrom || seconds === null) return values;
  return { ...withSessionTime(values, seconds), filledFrom: linkedSessionId };
}

/**
 * The block that the form describes. The changeover time is no part of the form: left out here, a stored one stays,
 * while passed as undefined it would be removed.
 */
export function blockFromForm(
  values: BlockFormValues,
  place: Pick<FlowBlock, 'workflowId' | 'sortOrder' | 'childWorkflowId'>,
): NewFlowBlock {
  return {
    workflowId: place.workflowId,
    type: values.type,
    customTypeName: values.type === 'custom' ? values.customTypeName : undefined,
    name: values.name.trim(),
    notes: values.notes.trim(),
    ...values.numbers,
    linkedSessionId: values.linkedSessionId,
    mudaTypes: MUDA_TYPES.filter((type) => values.mudaTypes.includes(type)),
    childWorkflowId: place.childWorkflowId,
    sortOrder: place.sortOrder,
  };
}
