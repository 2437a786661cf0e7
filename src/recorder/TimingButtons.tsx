import { IconX } from '@tabler/icons-react';
import type { ComponentProps } from 'react';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { momentOf } from './momentOf';
import { useStop } from './useTap';

type Button = Pick<ComponentProps<'button'>, 'aria-label' | 'children' | 'className' | 'disabled'>;

interface TimingButtonsProps {
  /** Whether this is the step that is being timed. */
  running: boolean;
  start: Button;
  stop: Button;
  cancelLabel: string;
  /** Both take the clock's reading at the press. */
  onStart: (at: number) => void;
  onStop: (at: number) => void;
  onCancel: () => void;
}

/**
 * Times a single step. Each button takes the place of the other: the second half of a double tap must neither end a timing
 * nor begin one.
 */
export function TimingButtons({ running, start, stop, cancelLabel, onStart, onStop, onCancel }: TimingButtonsProps) {
  const ending = useStop(onStop);
  if (!running) return <button type="button" {...start} onClick={onFirstTap((event) => onStart(momentOf(event)))} />;
  return (
    <>
      <button type="button" {...stop} {...ending} />
      <IconButton icon={IconX} label={cancelLabel} onClick={onCancel} />
    </>
  );
}
