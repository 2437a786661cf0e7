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

/** Well below the longest text that a browser can hold. */
const MAX_TEXT_BYTES = 2 ** 28;

export async function readJsonFile(file: Blob, maxTextBytes = MAX_TEXT_BYTES): Promise<unknown> {
  try {
    return file.size > maxTextBytes ? await readLongFile(file) : JSON.parse(await file.text());
  } catch (error) {
    throw error instanceof SyntaxError ? new ForeignFileError('Ungültiges JSON-Format') : error;
  }
}

/**
 * A backup with a long audit trail exceeds the longest text. It is read record by record, by the lines in which the
 * application writes its files: a list's name at two blanks, the braces of its records at four.
 */
async function readLongFile(file: Blob): Promise<unknown> {
  const fields = new Map<string, unknown>();
  let list: unknown[] | null = null;
  let record: string[] = [];
  let isWhole = false;
  for await (const line of linesOf(file)) {
    if (list && line.startsWith('    ')) {
      record.push(line);
      if (line === '    }' || line === '    },') {
        list.push(JSON.parse(record.join('').replace(/,$/, '')));
        record = [];
      }
    } else {
      const [, name, value] = /^ {2}"(\w+)": (.*?),?$/.exec(line) ?? [];
      list = value === '[' ? [] : null;
      if (name && value) fields.set(name, list ?? JSON.parse(value));
      else if (!/^(\{|\}| {2}\],?|)$/.test(line)) throw new SyntaxError(line.slice(0, 100));
      isWhole = line === '}' || (isWhole && line === '');
    }
  }
  // The lists behind the place where a download broke off would pass for empty ones.
  if (!isWhole) throw new SyntaxError('The file has no end');
  return Object.fromEntries(fields);
}

const MAX_LINE_LENGTH = 2 ** 24;

async function* linesOf(file: Blob): AsyncGenerator<string> {
  const reader = file.stream().pipeThrough(new TextDecoderStream()).getReader();
  let rest = '';
  for (let { done, value } = await reader.read(); !done; { done, value } = await reader.read()) {
    const lines = (rest + value).split('\n');
    rest = lines.pop() ?? '';
    if (rest.length > MAX_LINE_LENGTH) throw new SyntaxError('A line is too long');
    yield* lines;
  }
  yield rest;
}
