import { IconPlus } from '@tabler/icons-react';
import { type Ref, useImperativeHandle, useState } from 'react';
import { IconButton } from '../ui/IconButton';
import { keepFocus } from '../ui/keepFocus';
import { useKeptPage } from '../ui/keptPage';

/** Adds a step by its trimmed name. An answer of false keeps the text in the field. */
type AddStep = (name: string) => unknown;

/** Hands over a name that was typed and not yet added; without one it does nothing. */
export type TakeTypedStep = (add: AddStep) => void;

interface NewStepFieldProps {
  label: string;
  buttonLabel: string;
  className?: string;
  /** Also called without a name. */
  onAdd: AddStep;
  /** For the start of a run, which has to include what stands here. */
  takeTyped: Ref<TakeTypedStep>;
}

/** The field below a list of steps that adds one. */
export function NewStepField({ label, buttonLabel, className = '', onAdd, takeTyped }: NewStepFieldProps) {
  const [name, setName] = useState('');
  useKeptPage(name !== '');
  const submit = async (add: AddStep) => {
    setName('');
    if ((await add(name.trim())) === false) setName((typedSince) => typedSince || name);
  };
  useImperativeHandle(takeTyped, () => (add) => {
    if (name.trim()) void submit(add);
  });

  return (
    <form
      className={`flex gap-2 ${className}`}
      onSubmit={(event) => {
        event.preventDefault();
        void submit(onAdd);
      }}
    >
      <input
        className="field"
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        maxLength={100}
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      <IconButton icon={IconPlus} type="submit" className="btn-outline" label={buttonLabel} {...keepFocus} />
    </form>
  );
}
