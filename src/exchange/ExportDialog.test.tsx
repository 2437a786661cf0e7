// @vitest-environment jsdom

import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { session } from '../figures/testSteps';
import { ExportDialog } from './ExportDialog';

// The dialog passes `expectWorkbook` to React as an effect, so the mock hands back a cleanup
// function that can be called on unmount.
vi.mock('./workbookFile', () => ({ expectWorkbook: () => () => {} }));

test('a double tap opens or closes the report and does nothing else', () => {
  const onClose = vi.fn();
  const print = vi.spyOn(window, 'print').mockImplementation(() => {});
  render(<ExportDialog session={session(1)} steps={[]} onClose={onClose} />);
  // `detail` is the browser's click count, so 2 stands for the second half of a double tap,
  // landing on whatever has just appeared.
  const tap = (name: RegExp, detail: number) => fireEvent.click(screen.getByRole('button', { name }), { detail });
  tap(/pdfLabel/, 1);
  tap(/printLabel/, 2);
  expect(print).not.toHaveBeenCalled();
  tap(/export\.close/, 1);
  tap(/cancel/, 2);
  expect(onClose).not.toHaveBeenCalled();
  tap(/cancel/, 1);
  expect(onClose).toHaveBeenCalledOnce();
});
