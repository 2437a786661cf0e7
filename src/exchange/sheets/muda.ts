/*
 * Writes the muda tags of a session's steps as a sheet and reads such a sheet back into tags. One
 * column table drives both directions, so the cells of a row are written and read in the same
 * order. The sheet holds a step's number and name but not its id, so reading has to find the step
 * again.
 */
import { MUDA_TYPES, type MudaTag, type MudaType, type Step } from '../../db/types';
import type { Cell, Row, Sheet } from '../cells';
import { type Columns, figure, labelsOf, readFields, text, widthsOf, writeFields } from '../columns';
import { exportLabel, sheetLabel, type Translate } from '../labels';
import type { Meaning } from '../words';

export function readMudaType(cell: Cell | undefined, meaning: Meaning): MudaType | undefined {
  return meaning(cell, 'mudaType_', MUDA_TYPES);
}

export function mudaTypeLabel(translate: Translate | undefined, type: MudaType): string {
  return exportLabel(translate, `mudaType_${type}`, type);
}

/** A tag with the step that it marks. */
interface MudaRow {
  nr?: number;
  name?: string;
  type?: MudaType;
  note: string;
}

const COLUMNS: Columns<MudaRow> = {
  nr: { label: 'mudaStepNr', german: 'Nr', width: 5, read: figure },
  name: { label: 'mudaStepName', german: 'Prozessschritt', width: 30, read: text() },
  type: {
    label: 'mudaType',
    german: 'Muda-Typ',
    width: 18,
    write: (type, translate) => (type ? mudaTypeLabel(translate, type) : ''),
    read: readMudaType,
  },
  note: { label: 'mudaNote', german: 'Beschreibung', width: 60, read: text(500) },
};

export function buildMudaSheet(tags: readonly MudaTag[], steps: readonly Step[], translate?: Translate): Sheet {
  return {
    name: sheetLabel(translate, 'sheetMuda'),
    rows: [
      labelsOf(COLUMNS, translate),
      ...tags.map(({ stepId, type, note }) => {
        // A tag whose step is not among the given ones still gets a row, with its type and note
        // alone.
        const step = steps.find(({ id }) => id === stepId);
        return writeFields(COLUMNS, { nr: step?.nr, name: step?.name, type, note }, translate);
      }),
    ],
    widths: widthsOf(COLUMNS),
  };
}

/** The tags of the sheet for the steps just imported, found by number and name, else by number alone. */
export function readMudaRows(
  rows: readonly Row[] | undefined,
  steps: readonly Pick<Step, 'id' | 'nr' | 'name'>[],
  meaning: Meaning,
): Pick<MudaTag, 'stepId' | 'type' | 'note'>[] {
  return (rows ?? []).slice(1).flatMap((row) => {
    const { nr, name, type, note } = readFields(COLUMNS, row, meaning);
    const numbered = steps.filter((step) => step.nr === nr);
    // With two steps numbered 3, "Fügen" and "Prüfen", a row "3, Fügen" finds the first, while "3,
    // Kleben" falls to the last one. A name never helps where the number fits no step.
    const step = numbered.find((candidate) => candidate.name === name) ?? numbered.at(-1);
    // A row without a known step or a known type is dropped.
    return step && type ? [{ stepId: step.id, type, note }] : [];
  });
}
