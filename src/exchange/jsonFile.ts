import { isRecord } from '../db/recordShape';

/** What every JSON file of the application has: session exports, autosave files and backups. */
export interface SessionBundle extends Record<string, unknown> {
  version: unknown;
  sessions: unknown[];
  steps: unknown[];
}

export function isSessionBundle(value: unknown): value is SessionBundle {
  return isRecord(value) && Boolean(value.version) && Array.isArray(value.sessions) && Array.isArray(value.steps);
}

/** A file that is none of ours. Its message is German. */
export class ForeignFileError extends Error {}

/** Everything in the file but the trail of a backup, which may be larger than the memory and is nothing to any other reader. */
export async function readJsonFile(file: Blob): Promise<unknown> {
  const fields = new Map<string, unknown>();
  for await (const [part] of jsonParts(file)) {
    if (!isRecord(part)) return part;
    for (const [name, value] of Object.entries(part)) {
      const before = fields.get(name);
      if (!Array.isArray(before) || !Array.isArray(value)) fields.set(name, value);
      else if (name !== 'auditLog') for (const entry of value) before.push(entry);
    }
  }
  return Object.fromEntries(fields);
}

const PART_BYTES = 2 ** 20;
/** No record comes near it. A foreign file of this size is none of ours. */
const MAX_PART_BYTES = 2 ** 27;

/**
 * A JSON file of any size in little memory: object by object, of which each holds some of the file's fields, or some entries
 * of one of its lists. With it comes which share of the file has been read.
 */
export async function* jsonParts(file: Blob, partBytes = PART_BYTES): AsyncGenerator<[part: unknown, share: number], void> {
  let [start, length, list] = [0, partBytes, ''];
  for (;;) {
    const bytes = new Uint8Array(await file.slice(start, start + length).arrayBuffer());
    const isLast = start + length >= file.size;
    const cut = isLast ? undefined : lastCut(bytes, list);
    if (isLast || cut) {
      const text = new TextDecoder().decode(bytes.subarray(0, cut?.at));
      yield [parse(`${list && `{${list}:[`}${text}${cut ? ']}' : ''}`), cut ? (start + cut.at) / file.size : 1];
      if (!cut) return;
      [start, length, list] = [start + cut.at + 1, partBytes, cut.list];
    } else if (length < MAX_PART_BYTES) length *= 2;
    else throw new ForeignFileError('Ungültiges JSON-Format');
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new ForeignFileError('Ungültiges JSON-Format');
  }
}

const [QUOTE, COMMA, BACKSLASH] = [0x22, 0x2c, 0x5c];
const [LIST, LIST_END, RECORD, RECORD_END] = [0x5b, 0x5d, 0x7b, 0x7d];

/**
 * The last comma between two entries of one of the file's lists, and the name of that list as it is written. The text begins
 * within the given list, or with the file.
 */
function lastCut(text: Uint8Array, list: string): { at: number; list: string } | undefined {
  let cut: { at: number; list: string } | undefined;
  let depth = list ? 2 : 0;
  let name = '';
  for (let i = 0; i < text.length; i++) {
    const sign = text[i];
    if (sign === QUOTE) {
      const start = i++;
      while (i < text.length && text[i] !== QUOTE) i += text[i] === BACKSLASH ? 2 : 1;
      if (depth === 1) name = new TextDecoder().decode(text.subarray(start, i + 1));
    } else if (sign === LIST || sign === RECORD) {
      if (++depth === 2) list = sign === LIST ? name : '';
    } else if (sign === LIST_END || sign === RECORD_END) depth--;
    else if (sign === COMMA && depth === 2 && list) cut = { at: i, list };
  }
  return cut;
}
