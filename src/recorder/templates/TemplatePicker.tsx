import { IconChevronDown, IconChevronRight, IconX } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { restoreRecord } from '../../db/restoreRecord';
import type { StepTemplate } from '../../db/types';
import { countedSteps } from '../../i18n/countedSteps';
import { IconButton } from '../../ui/IconButton';
import { onFirstTap } from '../../ui/onFirstTap';
import { useBusyAction } from '../../ui/useBusyAction';
import { useRestoreOffers } from '../../ui/useRestoreOffers';
import { type BuiltInStepTemplate, STEP_TEMPLATE_CATEGORIES, stepTemplateCategoryLabel } from './builtIn';
import { deleteStepTemplate, useStepTemplates } from './stored';

type ListedTemplate = BuiltInStepTemplate | StepTemplate;

interface TemplatePickerProps {
  onSelect: (steps: string[], hint?: string) => void;
}

/** Lists the built-in templates by category, then the user's own; what loading one does is its owner's business. */
export function TemplatePicker({ onSelect }: TemplatePickerProps) {
  const { t } = useTranslation('recording');
  const templates = useStepTemplates(t);
  const { offer, offers } = useRestoreOffers();
  const offerBack = (template: StepTemplate) => offer(template.name, () => restoreRecord('template', template));
  const builtIn = templates.filter((template) => 'builtIn' in template);
  const groups = [
    ...STEP_TEMPLATE_CATEGORIES.map((category) => ({
      id: category as string,
      label: stepTemplateCategoryLabel(t, category),
      members: builtIn.filter((template) => template.category === category) as ListedTemplate[],
    })),
    { id: 'custom', label: t('templatePicker.templates'), members: templates.filter((template) => !('builtIn' in template)) },
  ].filter(({ members }) => members.length > 0);

  return (
    <div className="card p-3 print:hidden">
      <p className="px-1 text-sm text-soft">{t('templatePicker.loadTemplate')}</p>
      {groups.map(({ id, label, members }) => (
        <TemplateGroup key={id} label={label} templates={members} onSelect={onSelect} onDeleted={offerBack} />
      ))}
      {offers}
    </div>
  );
}

interface TemplateEntryProps extends TemplatePickerProps {
  onDeleted: (template: StepTemplate) => void;
}

function TemplateGroup({ label, templates, ...entry }: TemplateEntryProps & { label: string; templates: ListedTemplate[] }) {
  const [open, setOpen] = useState(true);
  const Chevron = open ? IconChevronDown : IconChevronRight;
  return (
    <section className="mt-1">
      <button
        type="button"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
        className="btn btn-plain w-full justify-start px-1 text-ink"
      >
        <Chevron size={18} aria-hidden className="text-soft" />
        {label} ({templates.length})
      </button>
      {open && (
        // On a phone a row to swipe, in which the next template peeks in.
        <ul className="-mx-3 -mt-1 flex snap-x scroll-px-3 gap-2 overflow-x-auto overscroll-x-contain px-3 pt-1 pb-2 sm:grid sm:grid-cols-2">
          {templates.map((template) => (
            <TemplateEntry key={template.id} template={template} {...entry} />
          ))}
        </ul>
      )}
    </section>
  );
}

function TemplateEntry({ template, onSelect, onDeleted }: TemplateEntryProps & { template: ListedTemplate }) {
  const { t } = useTranslation('recording');
  const removal = useBusyAction(async () => {
    await deleteStepTemplate(template.id);
    onDeleted(template);
  }, 'actions.delete');
  const { subtitle, hint } = 'builtIn' in template ? template : {};
  return (
    <li className="reveal-host flex w-[82%] flex-none snap-start items-stretch rounded-control bg-raised sm:w-auto">
      <button
        type="button"
        onClick={() => onSelect(template.steps, hint)}
        className="min-w-0 flex-1 rounded-control px-3 py-2 text-left hover:text-primary"
      >
        <span className="block break-words font-semibold">{template.name}</span>
        <span className="flex flex-wrap items-baseline justify-between gap-x-3 text-soft">
          {subtitle && <span className="text-sm">{subtitle}</span>}
          <span className="flex-none text-xs">
            {countedSteps(t, 'templatePicker.stepsCount', { count: template.steps.length })}
          </span>
        </span>
      </button>
      {template.id > 0 && (
        <IconButton
          icon={IconX}
          size={18}
          label={t('templatePicker.deleteAria', { name: template.name })}
          disabled={removal.busy}
          // A double tap would also delete the template that moves up.
          onClick={onFirstTap(() => void removal.run())}
          className="btn-remove reveal self-center"
        />
      )}
    </li>
  );
}
