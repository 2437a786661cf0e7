import { IconArrowLeft, IconPencil, IconPlus, IconTrash } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSessions } from '../db/live';
import type { FlowBlock } from '../db/types';
import { askConfirm } from '../ui/ask';
import { IconButton } from '../ui/IconButton';
import { useBusyAction } from '../ui/useBusyAction';
import { FlowBlockForm } from './FlowBlockForm';
import { nextSortOrder } from './insertPlan';
import { NOT_READ, useFlowBlocks, useFlowEdges, useWorkflow } from './live';
import {
  createFlowBlock,
  deleteFlowBlock,
  deleteWorkflow,
  insertFlowBlock,
  type NewFlowBlock,
  updateFlowBlock,
  updateWorkflow,
} from './records';
import { WorkflowBreadcrumb, type WorkflowPathEntry } from './WorkflowBreadcrumb';
import { WorkflowCanvas } from './WorkflowCanvas';
import { WorkflowForm } from './WorkflowForm';
import { WorkflowTimeline } from './WorkflowTimeline';

interface WorkflowEditorProps {
  workflowId: number;
  onClose: () => void;
  path?: WorkflowPathEntry[];
  onNavigate?: (id: number | null) => void;
}

export function WorkflowEditor({ workflowId, onClose, path = [], onNavigate }: WorkflowEditorProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const workflow = useWorkflow(workflowId);
  const blocks = useFlowBlocks(workflowId);
  const edges = useFlowEdges(workflowId);
  const sessions = useSessions();
  const [editingWorkflow, setEditingWorkflow] = useState(false);
  const [adding, setAdding] = useState(false);
  const [insertAfter, setInsertAfter] = useState<number | null>(null);
  const [editedId, setEditedId] = useState<number | null>(null);
  const forms = useRef<HTMLDivElement>(null);
  const edited = blocks.find((block) => block.id === editedId);
  const { run: removeBlock } = useBusyAction(deleteFlowBlock);
  const { run: removeWorkflow } = useBusyAction(deleteWorkflow);

  if (!workflow) return null;

  function askDeleteBlock(block: FlowBlock) {
    if (askConfirm(t('block.deleteConfirm'))) void removeBlock(block.id);
  }

  async function askDeleteWorkflow() {
    if (askConfirm(t('deleteConfirm')) && (await removeWorkflow(workflowId))) onClose();
  }

  /** A form that is open already may be out of sight; one that opens now takes the focus itself. */
  function focusForm(place: 0 | -1) {
    [...(forms.current?.querySelectorAll<HTMLElement>('input[required]') ?? [])].at(place)?.focus();
  }

  function openEditForm(block: FlowBlock) {
    setEditedId(block.id);
    focusForm(-1);
  }

  function openAddForm(afterId: number | null) {
    setInsertAfter(afterId);
    setAdding(true);
    setEditedId(null);
    focusForm(0);
  }

  function closeAddForm() {
    setAdding(false);
    setInsertAfter(null);
  }

  async function addBlock(block: NewFlowBlock) {
    if (insertAfter === null) await createFlowBlock(block);
    else await insertFlowBlock(block, insertAfter);
    closeAddForm();
  }

  /** The block's place in the order is not the form's to say: an insertion may have moved it since the form opened. */
  async function saveBlock(id: number, { sortOrder: _, ...changes }: NewFlowBlock) {
    await updateFlowBlock(id, changes);
    setEditedId(null);
  }

  return (
    <div className="flex flex-col gap-4">
      {path.length > 0 && onNavigate && <WorkflowBreadcrumb path={path} onNavigate={onNavigate} />}
      <header className="flex flex-wrap items-start gap-1 @xl:flex-nowrap">
        <IconButton icon={IconArrowLeft} label={t('common:actions.back')} onClick={onClose} className="btn-plain -ml-2" />
        <div className="order-last min-w-0 basis-full @xl:order-none @xl:flex-1 @xl:py-2">
          <h3 className="break-words font-semibold text-xl">{workflow.name}</h3>
          {workflow.description && <p className="break-words text-sm text-soft">{workflow.description}</p>}
        </div>
        <IconButton
          icon={IconPencil}
          label={t('common:actions.edit')}
          className="btn-plain ml-auto"
          onClick={() => setEditingWorkflow(true)}
        />
        <IconButton icon={IconTrash} label={t('common:actions.delete')} className="btn-remove" onClick={askDeleteWorkflow} />
      </header>
      {editingWorkflow && (
        <WorkflowForm
          initial={workflow}
          onSubmit={async (name, description) => {
            await updateWorkflow(workflowId, { name, description });
            setEditingWorkflow(false);
          }}
          onCancel={() => setEditingWorkflow(false)}
        />
      )}
      {blocks.length > 0 && (
        <WorkflowCanvas
          blocks={blocks}
          edges={edges}
          sessions={sessions}
          onEditBlock={openEditForm}
          onDeleteBlock={askDeleteBlock}
          onInsertBetween={openAddForm}
        />
      )}
      {blocks.length === 0 && blocks !== NOT_READ && <p className="py-4 text-center text-soft">{t('empty.subtitle')}</p>}
      {!adding && !edited && (
        <button type="button" className="btn btn-outline w-full" onClick={() => openAddForm(null)}>
          <IconPlus size={18} aria-hidden />
          {t('block.addBlock')}
        </button>
      )}
      <div ref={forms} className="flex flex-col gap-4 empty:hidden">
        {adding && (
          <FlowBlockForm
            workflowId={workflowId}
            nextSortOrder={nextSortOrder(blocks)}
            onSubmit={addBlock}
            onCancel={closeAddForm}
          />
        )}
        {edited && (
          <FlowBlockForm
            key={edited.id}
            initial={edited}
            workflowId={workflowId}
            nextSortOrder={nextSortOrder(blocks)}
            onSubmit={(block) => saveBlock(edited.id, block)}
            onCancel={() => setEditedId(null)}
          />
        )}
      </div>
      {blocks.length > 1 && <WorkflowTimeline blocks={blocks} />}
    </div>
  );
}
