// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ToastProvider } from '../ui/toasts';
import { CoachingKpiPanel } from './CoachingKpiPanel';
import { type CustomKpiDef, readCustomKpiDefs, writeCustomKpiDefs } from './settings';

function Panel() {
  const [newKpi, setNewKpi] = useState<CustomKpiDef>();
  const figures = { kpis: {}, onKpisChange: vi.fn(), customKpis: [], onCustomKpisChange: vi.fn() };
  return <CoachingKpiPanel {...figures} newKpi={newKpi} onNewKpiChange={setNewKpi} />;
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

test('a key figure that cannot be kept for the next coaching is reported', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('The disk is full.', 'QuotaExceededError');
  });
  define('Ausbringung');
  expect(screen.getByText('misc.error: actions.save')).toBeDefined();
});
