import { FLOW_BLOCK_TYPES, type FlowBlock } from '../../db/types';
import { defined, importNumber, importText, type Row, type Sheet, toCell } from '../cells';
import { EXPORT_LABEL_DEFAULTS, exportLabel, exportLabels, type Translate } from '../labels';
import type { Meaning } from '../words';
import { mudaTypeLabel, readMudaType } from './muda';

const HEADERS = {
  vsmNr: 'Nr',
  vsmType: 'Typ',
  vsmName: 'Name',
  vsmNotes: 'Notizen',
  vsmCycleTime: 'Zykluszeit (s)',
  vsmChangeoverTime: 'Rüstzeit (s)',
  vsmAvailability: 'Verfügbarkeit (%)',
  vsmBatchSize: 'Losgröße',
  vsmOperators: 'Mitarbeiter',
  vsmMuda: 'Verschwendung',
};

/** Blocks of one place in their value streams keep the order in which they are given. */
export function buildValueStreamSheet(blocks: readonly FlowBlock[], translate?: Translate): Sheet {
  const inOrder = [...blocks].sort((a, b) => a.sortOrder - b.sortOrder);
  return {
    name: exportLabel(translate, 'sheetValueStream', EXPORT_LABEL_DEFAULTS.sheetValueStream),
    rows: [
      exportLabels(translate, HEADERS),
      ...inOrder.map((block, i) => [
        i + 1,
        exportLabel(translate, `vsmType_${block.type}`, block.type),
        block.name,
        block.notes,
        toCell(block.cycleTimeSec),
        toCell(block.changeoverTimeSec),
        toCell(block.availabilityPct),
        toCell(block.batchSize),
        toCell(block.operators),
        (block.mudaTypes ?? []).map((type) => mudaTypeLabel(translate, type)).join(', '),
      ]),
    ],
    widths: [5, 14, 25, 40, 14, 12, 16, 10, 12, 30],
  };
}

/** Undefined when the sheet has no row below its header; rows without a name leave a gap in the order. */
export function readValueStreamRows(
  rows: readonly Row[] | undefined,
  now: number,
  meaning: Meaning,
): Omit<FlowBlock, 'id' | 'workflowId'>[] | undefined {
  if (!rows || rows.length < 2) return undefined;
  return rows.slice(1).flatMap((row, sortOrder) => {
    const [, type, name, notes, cycleTime, changeoverTime, availability, batchSize, operators, waste] = row;
    if (importText(name) === '') return [];
    return defined({
      type: meaning(type, 'vsmType_', FLOW_BLOCK_TYPES) ?? 'process',
      name: importText(name),
      notes: importText(notes, 500),
      cycleTimeSec: importNumber(cycleTime),
      changeoverTimeSec: importNumber(changeoverTime),
      availabilityPct: importNumber(availability, 0, 100),
      batchSize: importNumber(batchSize),
      operators: importNumber(operators),
      mudaTypes: String(waste ?? '')
        .split(',')
        .flatMap((piece) => readMudaType(piece, meaning) ?? []),
      sortOrder,
      createdAt: now,
      updatedAt: now,
    });
  });
}
