import Dexie, { type DBCore, type EntityTable, type Table } from 'dexie';
import { closeWhileAway } from './closeWhileAway';
import { BACKUP_TABLES, soundRecord } from './recordShape';
import type {
  AuditEntry,
  AutosaveHandle,
  CalcSnapshot,
  ChartConfig,
  CoachingDraft,
  Feedback,
  FlowBlock,
  FlowEdge,
  MudaTag,
  Reflection,
  Run,
  Session,
  SessionArrival,
  SessionNote,
  Step,
  StepTemplate,
  StorageCopy,
  Workflow,
} from './types';
import {
  upgradeArchivedRecordings,
  upgradeArrivals,
  upgradeCalculatorFlag,
  upgradeCalculatorLink,
  upgradeCoach,
  upgradeEarlyLaps,
  upgradeOrphanSteps,
  upgradeRuns,
  upgradeUndragged,
  upgradeUnlisted,
} from './upgrades';

/**
 * Lets one transaction write at a time. Browsers allow several, to different tables; but killed in the middle of two, Chromium
 * finds the database damaged at the next start and throws all of it away. This table is part of each.
 */
const oneWriter = (core: DBCore): DBCore => ({
  ...core,
  transaction: (tables, mode, options) =>
    core.transaction(mode === 'readwrite' ? [...new Set([...tables, 'runs'])] : tables, mode, options),
});

export class QuorvantaDb extends Dexie {
  declare sessions: EntityTable<Session, 'id'>;
  declare steps: EntityTable<Step, 'id'>;
  declare calcSnapshots: EntityTable<CalcSnapshot, 'id'>;
  declare auditLog: EntityTable<AuditEntry, 'id'>;
  declare stepTemplates: EntityTable<StepTemplate, 'id'>;
  declare mudaTags: EntityTable<MudaTag, 'id'>;
  declare reflections: EntityTable<Reflection, 'id'>;
  declare feedback: EntityTable<Feedback, 'id'>;
  declare sessionNotes: EntityTable<SessionNote, 'id'>;
  declare chartConfigs: EntityTable<ChartConfig, 'id'>;
  declare workflows: EntityTable<Workflow, 'id'>;
  declare flowBlocks: EntityTable<FlowBlock, 'id'>;
  declare flowEdges: EntityTable<FlowEdge, 'id'>;
  declare autosaveHandles: Table<AutosaveHandle, number>;
  declare sessionArrivals: Table<SessionArrival, number>;
  declare runs: Table<Run, number>;
  declare coachingDrafts: Table<CoachingDraft, string>;
  declare storageCopies: Table<StorageCopy, number>;

  constructor(name = 'dada-db') {
    // What was confirmed lies on the disk itself, also when the battery gives out in the next second. And nothing is shown
    // before: the library's cache would, and keep a hole in every list for a record that the disk refused.
    super(name, { chromeTransactionDurability: 'strict', cache: 'disabled' });
    this.use({ stack: 'dbcore', name: 'oneWriter', create: oneWriter });
    // One line for each version that devices may hold. 12, 17 and 19 changed nothing; their numbers are taken all the same.
    this.version(1).stores({
      sessions: '++id, aufnahmedatum, prozess, createdAt',
      steps: '++id, sessionId, nr, [sessionId+nr]',
    });
    this.version(2).stores({ calcSnapshots: '++id, name, createdAt' });
    this.version(3).stores({ auditLog: '++id, entityType, entityId, action, timestamp' });
    this.version(4).upgrade(upgradeCoach);
    this.version(5).stores({ stepTemplates: '++id, name, createdAt' });
    this.version(6).stores({
      mudaTags: '++id, sessionId, stepId, type, [sessionId+stepId]',
      reflections: '++id, date, createdAt',
    });
    this.version(7).stores({ reflections: '++id, date, sessionId, createdAt' });
    this.version(8).stores({ feedback: '++id, rating, createdAt' });
    this.version(9).upgrade(upgradeArchivedRecordings);
    this.version(10).upgrade(upgradeCalculatorFlag);
    this.version(11).stores({ sessionNotes: '++id, sessionId, page, createdAt' });
    this.version(12);
    this.version(13).stores({ chartConfigs: '++id, sessionId, sortOrder, createdAt' });
    this.version(14).stores({
      workflows: '++id, name, parentWorkflowId, createdAt',
      flowBlocks: '++id, workflowId, type, linkedSessionId, sortOrder, [workflowId+sortOrder]',
      flowEdges: '++id, workflowId, sourceBlockId, targetBlockId',
    });
    this.version(15).upgrade(upgradeCalculatorLink);
    this.version(16).upgrade(upgradeOrphanSteps);
    this.version(17);
    this.version(18).stores({ autosaveHandles: 'sessionId' });
    this.version(19);
    this.version(20).stores({ sessionArrivals: 'sessionId' }).upgrade(upgradeArrivals);
    this.version(21).upgrade(upgradeUnlisted);
    this.version(22).stores({ runs: 'sessionId', earlyLaps: '++, run' });
    this.version(23)
      .stores({ coachingDrafts: 'id, sessionId', earlyLaps: null })
      .upgrade(async (tx) => {
        await upgradeUndragged(tx);
        await upgradeRuns(tx);
        await upgradeEarlyLaps(tx);
      });
    this.version(24).stores({ storageCopies: '' });
    // Whatever reads a record, a screen or an operation, gets it in a shape that it can work with.
    for (const name of BACKUP_TABLES) this.table(name).hook('reading', (record) => soundRecord(name, record));
  }
}

/** The one database of the application; it opens on first use. */
export const db = new QuorvantaDb();
closeWhileAway(db);
