// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { useReducer, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ToastProvider } from '../ui/toasts';
import { CoachingKpiPanel } from './CoachingKpiPanel';
import { type CustomKpiDef, readCustomKpiDefs, writeCustomKpiDefs } from './settings';

function Panel() {
  const [newKpi, setNewKpi] = useState<CustomKpiDef>();
  const [visit, visitAgain] = useReducer((count: number) => count + 1, 0);
  const figures = { kpis: {}, onKpisChange: vi.fn(), customKpis: [], onCustomKpisChange: vi.fn() };
  return (
    <>
      <button type="button" onClick={visitAgain}>
        visit again
      </button>
      <CoachingKpiPanel key={visit} {...figures} newKpi={newKpi} onNewKpiChange={setNewKpi} />
    </>
  );
}

beforeEach(() => {
  localStorage.clear();
  render(<Panel />, { wrapper: ToastProvider });
});

function define(name: string) {
  fireEvent.click(screen.getByText('page.kpiAddCustom'));
  fireEvent.change(screen.getByLabelText('page.kpiNameLabel'), { target: { value: name } });
  fireEvent.click(screen.getByText('OK'));
}

test('a key figure that another window defined stays when one is added, removed or brought back here', () => {
  writeCustomKpiDefs([{ name: 'Wege', unit: 'm' }]);
  define('Ausbringung');
  expect(readCustomKpiDefs().map(({ name }) => name)).toEqual(['Wege', 'Ausbringung']);
  fireEvent.click(screen.getByTitle('page.kpiRemove'));
  expect(readCustomKpiDefs().map(({ name }) => name)).toEqual(['Wege']);
  fireEvent.click(screen.getByText('actions.restore'));
  expect(readCustomKpiDefs().map(({ name }) => name)).toEqual(['Wege', 'Ausbringung']);
});

test('a half-typed key figure waits for the next visit, unless its form was closed; that brings it back only here', () => {
  const typed = () => screen.queryByDisplayValue('Weg') !== null;
  const press = (text: string) => fireEvent.click(screen.getByText(text));
  const close = () => fireEvent.click(screen.getByTitle('modal.closeAriaLabel'));
  press('page.kpiAddCustom');
  fireEvent.change(screen.getByLabelText('page.kpiNameLabel'), { target: { value: 'Weg' } });
  press('visit again');
  expect(typed()).toBe(true);
  close();
  expect(typed()).toBe(false);
  press('page.kpiAddCustom');
  expect(typed()).toBe(true);
  close();
  press('visit again');
  press('page.kpiAddCustom');
  expect(typed()).toBe(false);
});

test('a key figure that cannot be kept for the next coaching is reported', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('The disk is full.', 'QuotaExceededError');
  });
  define('Ausbringung');
  expect(screen.getByText('misc.error: actions.save')).toBeDefined();
});
