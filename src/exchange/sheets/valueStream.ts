import { FLOW_BLOCK_TYPES, type FlowBlock } from '../../db/types';
import { defined } from '../../lib/records';
import { importText, type Row, type Sheet } from '../cells';
import { type Columns, figure, type LeaveOut, labelsOf, readFields, text, widthsOf, writeFields } from '../columns';
import { exportLabel, sheetLabel, type Translate } from '../labels';
import type { Meaning } from '../words';
import { mudaTypeLabel, readMudaType } from './muda';

/** What the sheet leaves out: links and places on the canvas. */
type Unwritten =
  'id' | 'workflowId' | 'posX' | 'posY' | 'linkedSessionId' | 'childWorkflowId' | 'sortOrder' | 'createdAt' | 'updatedAt';

const COLUMNS: Columns<{ nr: number } & Omit<FlowBlock, Unwritten>> = {
  // The order of the rows counts, whatever number they carry.
  nr: { label: 'vsmNr', german: 'Nr', width: 5, read: () => 0 },
  type: {
    label: 'vsmType',
    german: 'Typ',
    width: 14,
    write: (type, translate) => exportLabel(translate, `vsmType_${type}`, type),
    read: (cell, meaning) => meaning(cell, 'vsmType_', FLOW_BLOCK_TYPES) ?? 'process',
  },
  name: { label: 'vsmName', german: 'Name', width: 25, read: text() },
  notes: { label: 'vsmNotes', german: 'Notizen', width: 40, read: text(500) },
  cycleTimeSec: { label: 'vsmCycleTime', german: 'Zykluszeit (s)', width: 14, read: figure },
  changeoverTimeSec: { label: 'vsmChangeoverTime', german: 'Rüstzeit (s)', width: 12, read: figure },
  availabilityPct: { label: 'vsmAvailability', german: 'Verfügbarkeit (%)', width: 16, read: figure },
  batchSize: { label: 'vsmBatchSize', german: 'Losgröße', width: 10, read: figure },
  operators: { label: 'vsmOperators', german: 'Mitarbeiter', width: 12, read: figure },
  mudaTypes: {
    label: 'vsmMuda',
    german: 'Verschwendung',
    width: 30,
    write: (types, translate) => types.map((type) => mudaTypeLabel(translate, type)).join(', '),
    read: (cell, meaning) =>
      String(cell ?? '')
        .split(',')
        .flatMap((piece) => readMudaType(piece, meaning) ?? []),
  },
  // Blocks in which nothing is worked on, such as a store, have only this time.
  estimatedTimeSec: { label: 'workflow:block.estimatedTime', german: 'Geplante Zeit', unit: 's', width: 16, read: figure },
  costEur: { label: 'workflow:block.cost', german: 'Kosten (€)', width: 12, read: figure },
  customTypeName: {
    label: 'workflow:block.customTypeName',
    german: 'Eigener Typ-Name',
    width: 20,
    read: (cell) => importText(cell) || undefined,
  },
};

/** Blocks of one place in their value streams keep the order in which they are given. */
export function buildValueStreamSheet(blocks: readonly FlowBlock[], translate?: Translate): Sheet {
  const inOrder = [...blocks].sort((a, b) => a.sortOrder - b.sortOrder);
  return {
    name: sheetLabel(translate, 'sheetValueStream'),
    rows: [labelsOf(COLUMNS, translate), ...inOrder.map((block, i) => writeFields(COLUMNS, { ...block, nr: i + 1 }, translate))],
    widths: widthsOf(COLUMNS),
  };
}

/** Undefined when the sheet has no row below its header; rows without a name leave a gap in the order. */
export function readValueStreamRows(
  rows: readonly Row[] | undefined,
  now: number,
  meaning: Meaning,
  leaveOut?: LeaveOut,
): Omit<FlowBlock, 'id' | 'workflowId'>[] | undefined {
  if (!rows || rows.length < 2) return undefined;
  return rows.slice(1).flatMap((row, sortOrder) => {
    const { nr: _, ...block } = readFields(COLUMNS, row, meaning, leaveOut);
    return block.name === '' ? [] : defined({ ...block, sortOrder, createdAt: now, updatedAt: now });
  });
}
