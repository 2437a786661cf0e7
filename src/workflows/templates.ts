/*
 * Keeps ready-made workflows as plain data, apart from the words shown for them. `templateTexts`
 * fetches those words in one language, and `blocksOf` joins them to the blocks purely by position.
 * The result still lacks a workflow id, which the caller adds when it stores the blocks. Types,
 * times and kinds of waste are therefore the same in every language.
 */
import type { FlowBlockType, MudaType } from '../db/types';

interface WorkflowTemplateBlock {
  type: FlowBlockType;
  /** Only tells it from the others: its name is a line of the template's texts. */
  nameKey: string;
  cycleTimeSec?: number;
  changeoverTimeSec?: number;
  /**
   * Needed even where a cycle time is given. The templates here then use the same number for both,
   * so it makes no difference which of the two a reader prefers.
   */
  estimatedTimeSec: number;
  mudaTypes?: MudaType[];
}

export interface WorkflowTemplate {
  /** Names the group of the template's texts: its name, its description, and a line for each block's name. */
  id: 'production' | 'office' | 'logistics';
  /**
   * The order matters twice: the index becomes the block's `sortOrder` and also picks its line
   * among the names. A block put in the middle needs a new line at the same place in each
   * language.
   */
  blocks: WorkflowTemplateBlock[];
}

/**
 * The demo finds its timed blocks here by `nameKey`, so renaming such a key would drop the link to
 * a session without an error.
 */
export const PRODUCTION_TEMPLATE: WorkflowTemplate = {
  id: 'production',
  blocks: [
    { type: 'transport', nameKey: 'wareneingang', estimatedTimeSec: 300, mudaTypes: ['transport'] },
    { type: 'inspection', nameKey: 'wareneingangspruefung', cycleTimeSec: 120, estimatedTimeSec: 120 },
    { type: 'storage', nameKey: 'rohstofflager', estimatedTimeSec: 7200, mudaTypes: ['inventory', 'waiting'] },
    { type: 'setup', nameKey: 'ruesten', changeoverTimeSec: 600, estimatedTimeSec: 600 },
    { type: 'assembly', nameKey: 'montage', cycleTimeSec: 45, estimatedTimeSec: 45 },
    { type: 'inspection', nameKey: 'endpruefung', cycleTimeSec: 30, estimatedTimeSec: 30 },
    { type: 'storage', nameKey: 'fertigwarenlager', estimatedTimeSec: 14400, mudaTypes: ['inventory', 'waiting'] },
    { type: 'transport', nameKey: 'versand', estimatedTimeSec: 600, mudaTypes: ['transport'] },
  ],
};

/**
 * The key "versand" also occurs in the production template: keys have to differ only within one
 * template.
 */
const OFFICE_TEMPLATE: WorkflowTemplate = {
  id: 'office',
  blocks: [
    { type: 'process', nameKey: 'auftragseingang', cycleTimeSec: 180, estimatedTimeSec: 180 },
    { type: 'idleTime', nameKey: 'wartezeit-pruefung', estimatedTimeSec: 3600, mudaTypes: ['waiting'] },
    { type: 'inspection', nameKey: 'pruefung', cycleTimeSec: 300, estimatedTimeSec: 300 },
    { type: 'process', nameKey: 'bearbeitung', cycleTimeSec: 600, estimatedTimeSec: 600 },
    { type: 'idleTime', nameKey: 'wartezeit-freigabe', estimatedTimeSec: 7200, mudaTypes: ['waiting'] },
    { type: 'process', nameKey: 'freigabe', cycleTimeSec: 120, estimatedTimeSec: 120 },
    { type: 'transport', nameKey: 'versand', estimatedTimeSec: 300, mudaTypes: ['transport'] },
  ],
};

const LOGISTICS_TEMPLATE: WorkflowTemplate = {
  id: 'logistics',
  blocks: [
    { type: 'transport', nameKey: 'entladung', cycleTimeSec: 900, estimatedTimeSec: 900, mudaTypes: ['transport'] },
    { type: 'idleTime', nameKey: 'wartezeit-kontrolle', estimatedTimeSec: 1800, mudaTypes: ['waiting'] },
    { type: 'inspection', nameKey: 'wareneingangskontrolle', cycleTimeSec: 600, estimatedTimeSec: 600 },
    { type: 'process', nameKey: 'erfassung', cycleTimeSec: 180, estimatedTimeSec: 180 },
    { type: 'transport', nameKey: 'innertransport', estimatedTimeSec: 600, mudaTypes: ['transport', 'motion'] },
    { type: 'storage', nameKey: 'einlagerung', cycleTimeSec: 300, estimatedTimeSec: 300, mudaTypes: ['inventory'] },
  ],
};

export const WORKFLOW_TEMPLATES: readonly WorkflowTemplate[] = [PRODUCTION_TEMPLATE, OFFICE_TEMPLATE, LOGISTICS_TEMPLATE];

export interface WorkflowTexts {
  name: string;
  description: string;
  /**
   * One name for each block, in the order of the template's blocks.
   */
  blockNames: readonly string[];
}

/** What a template says in the language of `t`, which looks up in the namespace "workflow". */
export function templateTexts(id: WorkflowTemplate['id'], t: (key: string) => string): WorkflowTexts {
  // For "office" and "blocks" this asks for `templates.office.blocks`, a single text with one name
  // on each line.
  const text = (key: string) => t(`templates.${id}.${key}`);
  return { name: text('name'), description: text('description'), blockNames: text('blocks').split('\n') };
}

/** The template's blocks with their names, ready for a workflow. */
export function blocksOf({ blocks }: WorkflowTemplate, { blockNames }: WorkflowTexts) {
  // `nameKey` is taken out here so that it is not stored. The empty `mudaTypes` comes before the
  // spread, so a template's own list replaces it. The block at index 3 takes the fourth name, and
  // where there are too few names the rest become empty strings.
  return blocks.map(({ nameKey, ...block }, sortOrder) => ({
    mudaTypes: [],
    ...block,
    name: blockNames[sortOrder] ?? '',
    notes: '',
    sortOrder,
  }));
}
