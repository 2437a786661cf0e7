/*
 * Does one spreadsheet task per message and posts its result, or the error as text.
 */
import { readSheets, writeSheets } from './spreadsheet';
import type { SpreadsheetAnswer, SpreadsheetTask } from './workbookFile';

addEventListener('message', async ({ data: task }: MessageEvent<SpreadsheetTask>) => {
  const answer = await (async (): Promise<SpreadsheetAnswer> => {
    try {
      return { result: 'sheets' in task ? writeSheets(task.sheets) : await readSheets(task.file, task.names) };
    } catch (error) {
      return { error: String(error) };
    }
  })();
  postMessage(answer);
});

// Sent once the listener stands, as a sign that the worker has loaded.
postMessage('running');
