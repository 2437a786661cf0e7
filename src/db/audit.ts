import { db } from './schema';
import type { AuditAction, AuditEntityType } from './types';

/** Adds one line to the audit trail. Its failure is logged and never the caller's. */
export async function logAudit(
  entityType: AuditEntityType,
  entityId: number,
  action: AuditAction,
  before: object | null = null,
  after: object | null = null,
): Promise<void> {
  try {
    await db.auditLog.add({ entityType, entityId, action, before: before ?? null, after: after ?? null, timestamp: Date.now() });
  } catch (error) {
    console.error('[Audit] Failed to log:', error);
  }
}
