// @vitest-environment jsdom
import { render } from '@testing-library/react';
import { createInstance, type TFunction } from 'i18next';
import { initReactI18next } from 'react-i18next';
import { expect, test } from 'vitest';
import { ChartDialog } from '../charts/ChartDialog';
import { EMPTY_ANSWERS } from '../coaching/reflection';
import { MethodChecklistWidget } from '../dashboard/MethodChecklistWidget';
import { methodCatalog } from '../dashboard/methodCatalog';
import { TableWidget } from '../dashboard/TableWidget';
import { tableColumns } from '../dashboard/tableRows';
import { TABLE_TEMPLATES } from '../dashboard/widgetTypes';
import { FLOW_BLOCK_TYPES, MUDA_TYPES, VALUE_CATEGORIES } from '../db/types';
import { PrintReport } from '../exchange/PrintReport';
import { buildCalculatorSheet } from '../exchange/sheets/calculator';
import { buildCoachingSheet } from '../exchange/sheets/coaching';
import { buildMeasurementSheet } from '../exchange/sheets/measurement';
import { buildMudaSheet } from '../exchange/sheets/muda';
import { buildValueStreamSheet } from '../exchange/sheets/valueStream';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { session, slots, step } from '../figures/testSteps';
import { getOnboardingSlides } from '../help/slides';
import { MudaListVisual } from '../help/visuals';
import { DomainProvider } from '../i18n/domain';
import { DEFAULT_NAMESPACE, NAMESPACES } from '../i18n/setup';
import { ResultsTable } from '../recorder/ResultsTable';
import { SummaryTable } from '../recorder/summary/SummaryTable';
import { SessionForm } from '../sessions/SessionForm';
import { getMudaTypeLabels } from '../ui/wasteTypes';
import { BlockTypePicker } from '../workflows/BlockTypePicker';
import { getNavItems } from './navigation';

const catalogs = import.meta.glob<Record<string, unknown>>('../locales/{de,en}/*.json', { eager: true, import: 'default' });
const ignore = () => {};

const recorded = session(1, { mitarbeiter: 'M', coach: 'C' });
const steps = [undefined, ...VALUE_CATEGORIES].map((valueCategory, i) => ({ ...step(i, slots(5, 6)), valueCategory }));
const tags = MUDA_TYPES.map((type, id) => ({ id, sessionId: 1, stepId: 1, type, note: '' }));
const reflection = { ...EMPTY_ANSWERS, date: '' };
const block = { workflowId: 1, name: '', notes: '', mudaTypes: [...MUDA_TYPES], sortOrder: 1, createdAt: 1, updatedAt: 1 };
const tableSources = {
  steps,
  calcState: DEMO_CALC_STATE,
  reflections: [{ ...reflection, id: 1, createdAt: 1, updatedAt: 1 }],
  targetTaktTimeSec: 5,
};

test.each(['de', 'en'])('whatever stands in a list has its texts, language %s', async (language) => {
  const missing = new Set<string>();
  const i18n = createInstance().use(initReactI18next);
  await i18n.init({
    lng: language,
    resources: {
      [language]: Object.fromEntries(NAMESPACES.map((name) => [name, catalogs[`../locales/${language}/${name}.json`] ?? {}])),
    },
    fallbackLng: false,
    defaultNS: DEFAULT_NAMESPACE,
    saveMissing: true,
    missingKeyHandler: (_, namespace, key) => missing.add(`${namespace}:${key}`),
  });
  const t = i18n.t as TFunction;

  getNavItems(t);
  getMudaTypeLabels(i18n.getFixedT(language, 'recording'));
  getOnboardingSlides(t);
  buildMeasurementSheet(recorded, steps, t);
  buildMudaSheet(tags, steps, t);
  buildCalculatorSheet({ state: DEMO_CALC_STATE }, t);
  buildCoachingSheet(tableSources.reflections, t);
  buildValueStreamSheet(
    FLOW_BLOCK_TYPES.map((type, id) => ({ ...block, id, type })),
    t,
  );
  const progress = { cycles: [], running: false, cycleIndex: 0, stepIndex: 0, currentLaps: [] };
  const entries = {
    onSalaryChange: ignore,
    onMultiplierChange: ignore,
    onWeeklyHoursChange: ignore,
    onCyclesPerDayChange: ignore,
  };
  render(
    <DomainProvider>
      <SessionForm onSubmit={async () => true} />
      <PrintReport session={recorded} steps={steps} onClose={ignore} />
      <ResultsTable {...progress} stepNames={['']} rowCount={1} />
      <SummaryTable {...entries} steps={steps} totalCycles={2} />
      <ChartDialog onClose={ignore} nextSortOrder={0} hasCalculator />
      <BlockTypePicker selected="custom" onChange={ignore} />
      <MudaListVisual />
      {methodCatalog.map((method) => (
        <MethodChecklistWidget key={method.id} method={method} checked={[]} readOnly onToggleLine={ignore} />
      ))}
      {TABLE_TEMPLATES.map((template) => (
        <TableWidget
          {...tableSources}
          key={template}
          config={{ id: '', type: 'table', template, columns: tableColumns(template).map(({ key }) => key), createdAt: 1 }}
          onUpdateColumns={ignore}
        />
      ))}
    </DomainProvider>,
  );
  expect([...missing]).toEqual([]);
});
