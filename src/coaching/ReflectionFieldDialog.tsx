/*
 * Opens one answer of a stored reflection, first to read and then, on request, to edit. The typed
 * text lives here until it is saved or the dialog closes; a successful save closes without a text,
 * while the close button hands a changed text to onClose, so that the caller can offer it again.
 * Passed back in as typed, that text reopens the editor where the user left off.
 */
import { IconX } from '@tabler/icons-react';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { CoachingQuestionKey, Reflection } from '../db/types';
import { formatDay } from '../i18n/format';
import { Dialog } from '../ui/Dialog';
import { IconButton } from '../ui/IconButton';
import { useKeptPage } from '../ui/keptPage';
import { Spinner } from '../ui/Spinner';
import { useBusyAction } from '../ui/useBusyAction';
import { ANSWER_MAX_LENGTH, updateReflectionField } from './saveReflection';

interface ReflectionFieldDialogProps {
  /** The reflection as it was when the dialog opened. */
  reflection: Reflection;
  fieldKey: CoachingQuestionKey;
  questionLabel: string;
  /** What was typed when it was closed before. */
  typed?: string;
  /** Hears of a changed text that is not stored. */
  onClose: (typed?: string) => void;
}

/** Shows one whole answer and lets the user change it. */
export function ReflectionFieldDialog({ reflection, fieldKey, questionLabel, typed, onClose }: ReflectionFieldDialogProps) {
  const { t } = useTranslation('coaching');
  const stored = reflection[fieldKey];
  // An empty string counts as typed too: whoever had cleared the answer comes back to an empty
  // editor and not to the stored text.
  const [editing, setEditing] = useState(typed !== undefined);
  const [text, setText] = useState(typed ?? stored);
  // Measured against the reflection as it was passed in. While it is true, a click on the backdrop
  // doesn't close the dialog.
  const changed = text !== stored;
  useKeptPage(changed);
  const { run: save, busy } = useBusyAction(async () => {
    // A falsy result has to become an error, or the dialog would close as if the answer were
    // stored. Thrown here, it skips onClose, so the editor stays open with its text.
    if (!(await updateReflectionField(reflection.id, fieldKey, text))) throw new Error('The answer was not stored');
    onClose();
  });

  // Serves both the edit and the cancel button. Going back to the stored text makes a cancelled
  // change count as none, so closing afterwards reports nothing.
  const switchEditing = () => {
    setText(stored);
    setEditing(!editing);
  };

  return (
    <Dialog label={questionLabel} onClose={onClose} closeOnEscape={false} closeOnBackdrop={!changed}>
      <div className="mb-4 flex items-start justify-between gap-2">
        <div>
          <h2 className="text-xl font-bold">{questionLabel}</h2>
          <p className="text-sm text-soft tabular-nums">{formatDay(reflection.date)}</p>
        </div>
        <IconButton
          icon={IconX}
          label={t('modal.closeAriaLabel')}
          onClick={() => onClose(changed ? text : undefined)}
          className="btn-plain -mt-2 -mr-2"
        />
      </div>
      {editing ? (
        <AnswerEditor label={questionLabel} text={text} onChange={setText} />
      ) : (
        <p className={`break-words whitespace-pre-wrap ${stored ? '' : 'text-soft italic'}`}>{stored || t('modal.noInput')}</p>
      )}
      <div className="mt-6 flex justify-end gap-2">
        <button type="button" disabled={busy} onClick={switchEditing} className="btn btn-outline">
          {t(editing ? 'modal.cancel' : 'modal.edit')}
        </button>
        {editing && (
          <button type="button" disabled={busy || !changed} onClick={() => save()} className="btn btn-primary">
            {busy && <Spinner size="sm" />}
            {t(busy ? 'modal.saving' : 'modal.save')}
          </button>
        )}
      </div>
    </Dialog>
  );
}

interface AnswerEditorProps {
  label: string;
  text: string;
  onChange: (text: string) => void;
}

function AnswerEditor({ label, text, onChange }: AnswerEditorProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  // Runs once per mount, and the editor is mounted anew each time editing starts. The cursor goes
  // behind the last character, at 12 for a text of 12, so that typing continues the answer.
  useEffect(() => {
    const end = field.current?.value.length ?? 0;
    field.current?.focus();
    field.current?.setSelectionRange(end, end);
  }, []);
  return (
    <textarea
      ref={field}
      rows={8}
      maxLength={ANSWER_MAX_LENGTH}
      aria-label={label}
      value={text}
      onChange={(event) => onChange(event.target.value)}
      className="field block"
    />
  );
}
