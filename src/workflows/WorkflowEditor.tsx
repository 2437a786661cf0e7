/*
 * Shows one workflow with its canvas, timeline and forms, and carries out what is asked there.
 * Workflow, blocks, edges and sessions are read through hooks, while changes go to the functions
 * of records and come back through those hooks. Opening a form goes through showForm, which draws
 * it at once and focuses its name field; closing one sets returnTo, by which an effect brings the
 * block back into view. The add form and one edit form can be open together.
 */
import { IconArrowLeft, IconPencil, IconPlus, IconTrash } from '@tabler/icons-react';
import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { identityOf, useSessions } from '../db/live';
import type { FlowBlock } from '../db/types';
import { labelled } from '../i18n/format';
import { askConfirm } from '../ui/ask';
import { IconButton } from '../ui/IconButton';
import { isGone } from '../ui/place';
import { Reopenable } from '../ui/Reopenable';
import { useBusyAction } from '../ui/useBusyAction';
import { useFailureToast } from '../ui/useFailureToast';
import { FlowBlockForm } from './FlowBlockForm';
import { nextSortOrder } from './insertPlan';
import { useFlowBlocks, useFlowEdges, useWorkflow } from './live';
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
  /** The focus begins at the way back. */
  autoFocus?: boolean;
  onClose: () => void;
  /**
   * The breadcrumb needs both the path and onNavigate; without either it isn't shown.
   */
  path?: WorkflowPathEntry[];
  onNavigate?: (id: number | null) => void;
}

export function WorkflowEditor({ workflowId, autoFocus, onClose, path = [], onNavigate }: WorkflowEditorProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const workflow = useWorkflow(workflowId);
  const blocks = useFlowBlocks(workflowId);
  const edges = useFlowEdges(workflowId);
  const sessions = useSessions();
  const [editingWorkflow, setEditingWorkflow] = useState(false);
  const [adding, setAdding] = useState(false);
  // The block behind which the new one goes; null puts it at the end. It is kept when the form
  // closes, so that a form opened again still inserts at the same place.
  const [insertAfter, setInsertAfter] = useState<number | null>(null);
  const [editedId, setEditedId] = useState<number | null>(null);
  // The block to scroll to after a form has closed. It may be set before that block is in the
  // list.
  const [returnTo, setReturnTo] = useState<number>();
  const canvas = useRef<HTMLDivElement>(null);
  const forms = useRef<HTMLDivElement>(null);
  // Looked up in the current blocks rather than stored, so it is undefined as soon as the block is
  // deleted, and the button for adding comes back.
  const edited = blocks.find((block) => block.id === editedId);
  const reportDeletion = useFailureToast('actions.delete');
  const { run: removeWorkflow } = useBusyAction(deleteWorkflow, 'actions.delete');

  // A long form that closes would leave the page far below the stream; and a new block arrives a moment later.
  const canReturn = blocks.some(({ id }) => id === returnTo);
  // Depends on canReturn so that it runs again when the block arrives. Say block 9 was just
  // created: returnTo is 9 while the list lacks it, nothing is scrolled, and once the list has it
  // canReturn turns true and the scroll follows.
  useEffect(() => {
    const card = canReturn && canvas.current?.querySelector(`[data-block-id="${returnTo}"]`);
    if (!card) return;
    // First the canvas within the page, then the card within the canvas. With "nearest", whatever
    // is in full view already stays put.
    for (const shown of [canvas.current, card]) shown?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [canReturn, returnTo]);

  // Has to stay below the hooks, as React needs the same ones called at each render, with or
  // without a workflow.
  if (!workflow) return null;

  function askDeleteBlock(block: FlowBlock) {
    if (askConfirm(t('block.deleteConfirm'))) deleteFlowBlock(block.id).catch(reportDeletion);
  }

  // Closes only after the removal has reported success; if the user declines or it fails, the
  // editor stays open.
  async function askDeleteWorkflow() {
    if (askConfirm(t('deleteConfirm')) && (await removeWorkflow(workflowId))) onClose();
  }

  /** Also one that is open already may be out of sight. */
  function showForm(place: 0 | -1, open: () => void) {
    // The form has to be in the page before its input can be looked for, hence the immediate
    // render. Clearing returnTo also lets a later return to the same block count as a change and
    // scroll again.
    flushSync(() => {
      setReturnTo(undefined);
      open();
    });
    // Finds the name fields by their required attribute, so another required input in these forms
    // would upset the choice. The add form stands before the edit forms: 0 picks its name field,
    // -1 that of the edited block even when both are open.
    const names = [...(forms.current?.querySelectorAll<HTMLElement>('input[required]') ?? [])];
    names
      .filter((name) => !isGone(name))
      .at(place)
      ?.focus();
  }

  const openEditForm = (block: FlowBlock) => showForm(-1, () => setEditedId(block.id));

  // Closes an open edit form, whereas openEditForm leaves the add form open.
  function openAddForm(afterId: number | null) {
    showForm(0, () => {
      setInsertAfter(afterId);
      setAdding(true);
      setEditedId(null);
    });
  }

  // Gets the id of the new block after a save. After a cancel it gets the block that was to be
  // followed, else the last one, or undefined when there are none.
  function closeAddForm(shownId: number | undefined) {
    setAdding(false);
    setReturnTo(shownId);
  }

  function closeEditForm() {
    setEditedId(null);
    // Still the block that was being edited: the state set above takes effect with the next
    // render, not in this call.
    setReturnTo(edited?.id);
  }

  // The comparison is with null because that alone means the end of the list. If storing fails,
  // the await throws before closeAddForm is called, and the form stays open with its entries.
  async function addBlock(block: NewFlowBlock) {
    closeAddForm(insertAfter === null ? await createFlowBlock(block) : await insertFlowBlock(block, insertAfter));
  }

  // Stores just the changed fields, so that what was altered elsewhere in the meantime isn't
  // overwritten. The form closes after the update has succeeded.
  async function saveBlock(id: number, changes: Partial<NewFlowBlock>) {
    await updateFlowBlock(id, changes);
    closeEditForm();
  }

  return (
    <div className="flex flex-col gap-4">
      {path.length > 0 && onNavigate && <WorkflowBreadcrumb path={path} onNavigate={onNavigate} />}
      <header className="flex flex-wrap items-start gap-1 @xl:flex-nowrap">
        <IconButton
          icon={IconArrowLeft}
          label={t('common:actions.back')}
          autoFocus={autoFocus}
          onClick={onClose}
          className="btn-plain -ml-2"
        />
        <div className="order-last min-w-0 basis-full @xl:order-none @xl:flex-1 @xl:py-2">
          <h3 className="break-words font-semibold text-xl">{workflow.name}</h3>
          {workflow.description && <p className="break-words text-sm text-soft">{workflow.description}</p>}
        </div>
        <IconButton
          icon={IconPencil}
          label={labelled(t('common:actions.edit'), workflow.name)}
          className="btn-plain ml-auto"
          onClick={() => setEditingWorkflow(true)}
        />
        <IconButton
          icon={IconTrash}
          label={labelled(t('common:actions.delete'), workflow.name)}
          className="btn-remove"
          onClick={askDeleteWorkflow}
        />
      </header>
      <Reopenable open={editingWorkflow} offer={{ whatWent: t('editWorkflow'), reopen: () => setEditingWorkflow(true) }}>
        <WorkflowForm
          initial={workflow}
          onSubmit={async (_, changes) => {
            // Awaited before the form closes, so a failed update leaves it open.
            await updateWorkflow(workflowId, changes);
            setEditingWorkflow(false);
          }}
          onCancel={() => setEditingWorkflow(false)}
        />
      </Reopenable>
      <div ref={canvas} className="empty:hidden">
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
      </div>
      {!adding && !edited && (
        <button type="button" className="btn btn-outline w-full" onClick={() => openAddForm(null)}>
          <IconPlus size={18} aria-hidden />
          {t('block.addBlock')}
        </button>
      )}
      <div ref={forms} className="flex flex-col gap-4 empty:hidden">
        <Reopenable open={adding} offer={{ whatWent: t('block.addBlock'), reopen: () => showForm(0, () => setAdding(true)) }}>
          <FlowBlockForm
            workflowId={workflowId}
            nextSortOrder={nextSortOrder(blocks)}
            onSubmit={addBlock}
            onCancel={() => closeAddForm(insertAfter ?? blocks.at(-1)?.id)}
          />
        </Reopenable>
        {blocks.map((block) => (
          <Reopenable
            key={identityOf(block)}
            open={block.id === editedId}
            offer={{ whatWent: labelled(t('block.editBlock'), block.name), reopen: () => openEditForm(block) }}
          >
            <FlowBlockForm
              initial={block}
              workflowId={workflowId}
              nextSortOrder={nextSortOrder(blocks)}
              onSubmit={(_, changes) => saveBlock(block.id, changes)}
              onCancel={closeEditForm}
            />
          </Reopenable>
        ))}
      </div>
      {blocks.length > 1 && <WorkflowTimeline blocks={blocks} />}
    </div>
  );
}
