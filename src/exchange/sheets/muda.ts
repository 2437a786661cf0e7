import { MUDA_TYPES, type MudaTag, type MudaType, type Step } from '../../db/types';
import { type Cell, importText, numberIn, type Row, type Sheet, toCell } from '../cells';
import { EXPORT_LABEL_DEFAULTS, exportLabel, exportLabels, type Translate } from '../labels';
import type { Meaning } from '../words';

export function readMudaType(cell: Cell | undefined, meaning: Meaning): MudaType | undefined {
  return meaning(cell, 'mudaType_', MUDA_TYPES);
}

export function mudaTypeLabel(translate: Translate | undefined, type: MudaType): string {
  return exportLabel(translate, `mudaType_${type}`, type);
}

const HEADERS = { mudaStepNr: 'Nr', mudaStepName: 'Prozessschritt', mudaType: 'Muda-Typ', mudaNote: 'Beschreibung' };

export function buildMudaSheet(tags: readonly MudaTag[], steps: readonly Step[], translate?: Translate): Sheet {
  return {
    name: exportLabel(translate, 'sheetMuda', EXPORT_LABEL_DEFAULTS.sheetMuda),
    rows: [
      exportLabels(translate, HEADERS),
      ...tags.map((tag) => {
        const step = steps.find(({ id }) => id === tag.stepId);
        return [toCell(step?.nr), toCell(step?.name), mudaTypeLabel(translate, tag.type), tag.note];
      }),
    ],
    widths: [5, 30, 18, 60],
  };
}

/** The tags of the sheet for the steps just imported, found by number and name, else by number alone. */
export function readMudaRows(
  rows: readonly Row[] | undefined,
  steps: readonly Pick<Step, 'id' | 'nr' | 'name'>[],
  meaning: Meaning,
): Pick<MudaTag, 'stepId' | 'type' | 'note'>[] {
  return (rows ?? []).slice(1).flatMap(([nr, name, typeText, note]) => {
    const numbered = steps.filter((step) => step.nr === numberIn(nr));
    const step = numbered.find((candidate) => candidate.name === importText(name)) ?? numbered.at(-1);
    const type = readMudaType(typeText, meaning);
    return step && type ? [{ stepId: step.id, type, note: importText(note, 500) }] : [];
  });
}
