import type { FlowBlockType, MudaType } from '../db/types';

export interface WorkflowTemplateBlock {
  type: FlowBlockType;
  nameKey: string;
  nameDe: string;
  nameEn: string;
  cycleTimeSec?: number;
  changeoverTimeSec?: number;
  estimatedTimeSec: number;
  mudaTypes?: MudaType[];
}

export interface WorkflowTemplate {
  /** Names the group of the template's texts. */
  id: 'production' | 'office' | 'logistics';
  blocks: WorkflowTemplateBlock[];
}

export const PRODUCTION_TEMPLATE: WorkflowTemplate = {
  id: 'production',
  blocks: [
    {
      type: 'transport',
      nameKey: 'wareneingang',
      nameDe: 'Wareneingang',
      nameEn: 'Goods Receipt',
      estimatedTimeSec: 300,
      mudaTypes: ['transport'],
    },
    {
      type: 'inspection',
      nameKey: 'wareneingangspruefung',
      nameDe: 'Wareneingangsprüfung',
      nameEn: 'Incoming Inspection',
      cycleTimeSec: 120,
      estimatedTimeSec: 120,
    },
    {
      type: 'storage',
      nameKey: 'rohstofflager',
      nameDe: 'Rohstofflager',
      nameEn: 'Raw Material Storage',
      estimatedTimeSec: 7200,
      mudaTypes: ['inventory', 'waiting'],
    },
    {
      type: 'setup',
      nameKey: 'ruesten',
      nameDe: 'Rüsten',
      nameEn: 'Setup',
      changeoverTimeSec: 600,
      estimatedTimeSec: 600,
    },
    {
      type: 'assembly',
      nameKey: 'montage',
      nameDe: 'Montage',
      nameEn: 'Assembly',
      cycleTimeSec: 45,
      estimatedTimeSec: 45,
    },
    {
      type: 'inspection',
      nameKey: 'endpruefung',
      nameDe: 'Endprüfung',
      nameEn: 'Final Inspection',
      cycleTimeSec: 30,
      estimatedTimeSec: 30,
    },
    {
      type: 'storage',
      nameKey: 'fertigwarenlager',
      nameDe: 'Fertigwarenlager',
      nameEn: 'Finished Goods Storage',
      estimatedTimeSec: 14400,
      mudaTypes: ['inventory', 'waiting'],
    },
    {
      type: 'transport',
      nameKey: 'versand',
      nameDe: 'Versand',
      nameEn: 'Shipping',
      estimatedTimeSec: 600,
      mudaTypes: ['transport'],
    },
  ],
};

const OFFICE_TEMPLATE: WorkflowTemplate = {
  id: 'office',
  blocks: [
    {
      type: 'process',
      nameKey: 'auftragseingang',
      nameDe: 'Auftragseingang',
      nameEn: 'Order Intake',
      cycleTimeSec: 180,
      estimatedTimeSec: 180,
    },
    {
      type: 'idleTime',
      nameKey: 'wartezeit-pruefung',
      nameDe: 'Wartezeit Prüfung',
      nameEn: 'Wait for Review',
      estimatedTimeSec: 3600,
      mudaTypes: ['waiting'],
    },
    {
      type: 'inspection',
      nameKey: 'pruefung',
      nameDe: 'Prüfung & Klärung',
      nameEn: 'Review & Clarification',
      cycleTimeSec: 300,
      estimatedTimeSec: 300,
    },
    {
      type: 'process',
      nameKey: 'bearbeitung',
      nameDe: 'Bearbeitung',
      nameEn: 'Processing',
      cycleTimeSec: 600,
      estimatedTimeSec: 600,
    },
    {
      type: 'idleTime',
      nameKey: 'wartezeit-freigabe',
      nameDe: 'Wartezeit Freigabe',
      nameEn: 'Wait for Approval',
      estimatedTimeSec: 7200,
      mudaTypes: ['waiting'],
    },
    {
      type: 'process',
      nameKey: 'freigabe',
      nameDe: 'Freigabe',
      nameEn: 'Approval',
      cycleTimeSec: 120,
      estimatedTimeSec: 120,
    },
    {
      type: 'transport',
      nameKey: 'versand',
      nameDe: 'Versand / Übergabe',
      nameEn: 'Dispatch / Handoff',
      estimatedTimeSec: 300,
      mudaTypes: ['transport'],
    },
  ],
};

const LOGISTICS_TEMPLATE: WorkflowTemplate = {
  id: 'logistics',
  blocks: [
    {
      type: 'transport',
      nameKey: 'entladung',
      nameDe: 'Entladung',
      nameEn: 'Unloading',
      cycleTimeSec: 900,
      estimatedTimeSec: 900,
      mudaTypes: ['transport'],
    },
    {
      type: 'idleTime',
      nameKey: 'wartezeit-kontrolle',
      nameDe: 'Wartezeit Kontrolle',
      nameEn: 'Wait for Inspection',
      estimatedTimeSec: 1800,
      mudaTypes: ['waiting'],
    },
    {
      type: 'inspection',
      nameKey: 'wareneingangskontrolle',
      nameDe: 'Wareneingangskontrolle',
      nameEn: 'Incoming Inspection',
      cycleTimeSec: 600,
      estimatedTimeSec: 600,
    },
    {
      type: 'process',
      nameKey: 'erfassung',
      nameDe: 'Erfassung im System',
      nameEn: 'System Registration',
      cycleTimeSec: 180,
      estimatedTimeSec: 180,
    },
    {
      type: 'transport',
      nameKey: 'innertransport',
      nameDe: 'Innerbetrieblicher Transport',
      nameEn: 'Internal Transport',
      estimatedTimeSec: 600,
      mudaTypes: ['transport', 'motion'],
    },
    {
      type: 'storage',
      nameKey: 'einlagerung',
      nameDe: 'Einlagerung',
      nameEn: 'Put-away',
      cycleTimeSec: 300,
      estimatedTimeSec: 300,
      mudaTypes: ['inventory'],
    },
  ],
};

export const WORKFLOW_TEMPLATES: readonly WorkflowTemplate[] = [PRODUCTION_TEMPLATE, OFFICE_TEMPLATE, LOGISTICS_TEMPLATE];
