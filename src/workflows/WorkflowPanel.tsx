import { IconBox, IconPlus, IconTemplate } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { identityOf, NOT_READ } from '../db/live';
import { counted } from '../i18n/countedSteps';
import { Reopenable } from '../ui/Reopenable';
import { useBusyAction } from '../ui/useBusyAction';
import { useWorkflows } from './live';
import { createWorkflow, createWorkflowFromTemplate } from './records';
import { templateTexts, WORKFLOW_TEMPLATES, type WorkflowTemplate } from './templates';
import { WorkflowCard } from './WorkflowCard';
import { WorkflowEditor } from './WorkflowEditor';
import { WorkflowForm } from './WorkflowForm';

export function WorkflowPanel() {
  const { t } = useTranslation('workflow');
  const workflows = useWorkflows();
  const [area, setArea] = useState<'templates' | 'create' | null>(null);
  const [openId, setOpenId] = useState<number | null>(null);
  const [openedItself, setOpenedItself] = useState(false);
  /** Opened or left by hand: there the focus goes on. */
  const [visitedId, setVisitedId] = useState<number | null>(null);

  const newest = workflows[0];
  if (newest && !openedItself) {
    setOpenedItself(true);
    setOpenId(newest.id);
  }

  const open = (id: number) => {
    setOpenId(id);
    setVisitedId(id);
  };
  const openNew = (id: number) => {
    setArea(null);
    open(id);
  };
  const { run: startFrom, busy } = useBusyAction(async ({ id, blocks }: WorkflowTemplate) => {
    openNew(await createWorkflowFromTemplate({ id, blocks }, templateTexts(id, t)));
  });

  if (workflows === NOT_READ) return null;
  const editors = workflows.map((workflow) => (
    <Reopenable key={identityOf(workflow)} open={workflow.id === openId}>
      <WorkflowEditor
        workflowId={workflow.id}
        autoFocus={workflow.id === visitedId}
        onClose={() => {
          setOpenId(null);
          setVisitedId(workflow.id);
        }}
      />
    </Reopenable>
  ));
  const list = (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="mr-auto flex min-w-full @xl:min-w-0 items-center gap-2 font-semibold text-xl">
          <IconBox size={24} className="text-primary" aria-hidden />
          {t('title')}
        </h3>
        <button
          type="button"
          className="btn btn-outline grow @xl:grow-0"
          title={t('templates.title')}
          aria-expanded={area === 'templates'}
          onClick={() => setArea(area === 'templates' ? null : 'templates')}
        >
          <IconTemplate size={18} aria-hidden />
          {t('templates.title')}
        </button>
        <button
          type="button"
          className="btn btn-outline grow @xl:grow-0"
          title={t('createWorkflow')}
          aria-expanded={area === 'create'}
          onClick={() => setArea(area === 'create' ? null : 'create')}
        >
          <IconPlus size={18} aria-hidden />
          {t('createWorkflow')}
        </button>
      </div>
      {area === 'templates' && (
        <section className="flex flex-col gap-3">
          <p className="text-sm text-soft">{t('templates.subtitle')}</p>
          <div className="grid gap-3 @2xl:grid-cols-3">
            {WORKFLOW_TEMPLATES.map((template) => (
              <button
                key={template.id}
                type="button"
                disabled={busy}
                onClick={() => startFrom(template)}
                className="card flex flex-col gap-1 p-4 text-left hover:border-primary"
              >
                <span className="font-semibold">{t(`templates.${template.id}.name`)}</span>
                <span className="line-clamp-2 text-sm text-soft">{t(`templates.${template.id}.description`)}</span>
                <span className="mt-auto pt-1 text-soft text-xs">{counted(template.blocks.length, t('summary.blocks'))}</span>
              </button>
            ))}
          </div>
        </section>
      )}
      <Reopenable open={area === 'create'} offer={{ whatWent: t('createWorkflow'), reopen: () => setArea('create') }}>
        <WorkflowForm
          onSubmit={async ({ name, description }) => openNew(await createWorkflow(name, description))}
          onCancel={() => setArea(null)}
        />
      </Reopenable>
      {workflows.map((workflow) => (
        <WorkflowCard
          key={workflow.id}
          workflow={workflow}
          autoFocus={workflow.id === visitedId}
          onOpen={() => open(workflow.id)}
        />
      ))}
      {workflows.length === 0 && area === null && (
        <div className="flex flex-col items-center gap-2 py-8 text-center">
          <IconBox size={40} className="text-soft" aria-hidden />
          <p className="font-semibold">{t('empty.title')}</p>
          <p className="max-w-md text-sm text-soft">{t('empty.subtitle')}</p>
          <div className="mt-2 flex flex-wrap justify-center gap-2">
            <button type="button" className="btn btn-outline" onClick={() => setArea('templates')}>
              {t('templates.title')}
            </button>
            <button type="button" className="btn btn-primary" onClick={() => setArea('create')}>
              {t('empty.action')}
            </button>
          </div>
        </div>
      )}
    </div>
  );
  return (
    <div className="@container">
      {editors}
      {/* What is left when the open one was deleted elsewhere, too. */}
      <Reopenable open={!workflows.some(({ id }) => id === openId)}>{list}</Reopenable>
    </div>
  );
}
