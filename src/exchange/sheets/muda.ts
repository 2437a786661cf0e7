import type { MudaTag, MudaType, Step } from '../../db/types';
import { importText, numberIn, type Row, type Sheet, toCell } from '../cells';
import { EXPORT_LABEL_DEFAULTS, exportLabel, exportLabels, type Translate } from '../labels';

export const MUDA_SHEET_NAMES = ['Muda-Analyse', 'Muda Analysis'];

const MUDA_TYPE_ALIASES = new Map<string, MudaType>([
  ['transport', 'transport'],
  ['inventory', 'inventory'],
  ['bestand', 'inventory'],
  ['motion', 'motion'],
  ['bewegung', 'motion'],
  ['waiting', 'waiting'],
  ['warten', 'waiting'],
  ['overproduction', 'overproduction'],
  ['überproduktion', 'overproduction'],
  ['ueberproduktion', 'overproduction'],
  ['overprocessing', 'overprocessing'],
  ['überbearbeitung', 'overprocessing'],
  ['ueberbearbeitung', 'overprocessing'],
  ['defects', 'defects'],
  ['ausschuss', 'defects'],
]);

export function normalizeMudaType(text: string): MudaType | undefined {
  return MUDA_TYPE_ALIASES.get(text.trim().toLowerCase());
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
): Pick<MudaTag, 'stepId' | 'type' | 'note'>[] {
  return (rows ?? []).slice(1).flatMap(([nr, name, typeText, note]) => {
    const numbered = steps.filter((step) => step.nr === numberIn(nr));
    const step = numbered.find((candidate) => candidate.name === importText(name)) ?? numbered.at(-1);
    const type = normalizeMudaType(importText(typeText));
    return step && type ? [{ stepId: step.id, type, note: importText(note, 500) }] : [];
  });
}
