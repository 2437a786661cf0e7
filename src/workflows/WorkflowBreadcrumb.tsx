/*
 * Shows the way from the top down to the present workflow, with a button for each step above it.
 * The last entry is plain text, since one is already there.
 */
import { IconChevronRight } from '@tabler/icons-react';
import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { useOwnText } from '../i18n/useOwnText';

export interface WorkflowPathEntry {
  id: number;
  name: string;
}

interface WorkflowBreadcrumbProps {
  /** From the top workflow down to the present one. */
  path: WorkflowPathEntry[];
  /**
   * Null asks for the root, which has no workflow id of its own; a number is the id of an entry in
   * the path.
   */
  onNavigate: (id: number | null) => void;
}

export function WorkflowBreadcrumb({ path, onNavigate }: WorkflowBreadcrumbProps) {
  const { t } = useTranslation('workflow');
  const ownText = useOwnText('workflow');
  // A path of one entry holds just the present workflow, so there is no workflow above it to go
  // to.
  if (path.length <= 1) return null;
  return (
    <nav className="flex flex-wrap items-center text-sm">
      <button type="button" className="btn btn-plain" onClick={() => onNavigate(null)}>
        {ownText('breadcrumb.root', t('title'))}
      </button>
      {path.map(({ id, name }, i) => (
        <Fragment key={id}>
          <IconChevronRight size={16} className="text-soft" aria-hidden />
          {i === path.length - 1 ? (
            <span className="px-4">{name}</span>
          ) : (
            <button type="button" className="btn btn-plain" onClick={() => onNavigate(id)}>
              {name}
            </button>
          )}
        </Fragment>
      ))}
    </nav>
  );
}
