/*
 * Shows a workflow as one large button with its name, description and a line of key figures. The
 * figures come from useWorkflowSummary, apart from the workflow itself, so the card can be drawn
 * before they are there.
 */
import { IconArrowRight, IconBox } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import type { Workflow } from '../db/types';
import { counted } from '../i18n/countedSteps';
import { labelled } from '../i18n/format';
import { formatDurationShort } from './durations';
import { useWorkflowSummary } from './live';

interface WorkflowCardProps {
  workflow: Workflow;
  autoFocus?: boolean;
  onOpen: () => void;
}

export function WorkflowCard({ workflow, autoFocus, onOpen }: WorkflowCardProps) {
  const { t } = useTranslation('workflow');
  // May still be undefined, and the line of figures is then left out, as it is for a workflow
  // without blocks. Time and waste are each checked for themselves: 3 blocks with a total of 0
  // seconds and 1 waste block show the count and the waste, but no time.
  const summary = useWorkflowSummary(workflow.id);
  // The whole card is the button, so its content is made of spans: HTML allows no div or heading
  // within a button.
  return (
    <button
      type="button"
      // biome-ignore lint/a11y/noAutofocus: the stream that was just left, where the focus goes on
      autoFocus={autoFocus}
      onClick={onOpen}
      className="card flex w-full flex-col gap-2 p-4 text-left hover:border-primary"
    >
      <span className="flex w-full items-center gap-3">
        <IconBox size={24} className="shrink-0 text-primary" aria-hidden />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-semibold">{workflow.name}</span>
          {workflow.description && <span className="block truncate text-sm text-soft">{workflow.description}</span>}
        </span>
        <IconArrowRight size={20} className="shrink-0 text-soft" aria-hidden />
      </span>
      {summary && summary.blockCount > 0 && (
        <span className="flex flex-wrap gap-x-4 gap-y-1 text-soft text-xs tabular-nums">
          <span>{counted(summary.blockCount, t('summary.blocks'))}</span>
          {summary.totalCycleTimeSec > 0 && (
            <span>{labelled(t('summary.totalCycleTime'), formatDurationShort(summary.totalCycleTimeSec))}</span>
          )}
          {summary.wasteBlockCount > 0 && (
            <span className="text-warn">{`${summary.wasteBlockCount} ${t('summary.wasteBlocks')}`}</span>
          )}
        </span>
      )}
    </button>
  );
}
