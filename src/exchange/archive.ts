const END_OF_DIRECTORY = 0x06054b50;
const DIRECTORY_ENTRY = 0x02014b50;
const STORED = 0;
const DEFLATED = 8;

/**
 * The XML parts of a zip archive by name. They are unpacked under one limit of bytes, whatever sizes the archive
 * claims: a small file can hold gigabytes.
 */
export async function unpackXmlParts(archive: Uint8Array<ArrayBuffer>, maxBytes: number): Promise<Map<string, Uint8Array>> {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.byteLength);
  const parts = new Map<string, Uint8Array>();
  let left = maxBytes;
  for (const { name, method, data } of directoryEntries(archive, view)) {
    if (!/\.(xml|rels)$/i.test(name)) continue;
    const part = method === STORED ? data : await inflate(data, left);
    left -= part.length;
    if (left < 0) throw new Error('The archive unpacks to too much');
    parts.set(name, part);
  }
  return parts;
}

function* directoryEntries(archive: Uint8Array<ArrayBuffer>, view: DataView) {
  let end = archive.length - 22;
  while (view.getUint32(end, true) !== END_OF_DIRECTORY) end--;
  let entry = view.getUint32(end + 16, true);
  for (let left = view.getUint16(end + 10, true); left > 0; left--) {
    const method = view.getUint16(entry + 10, true);
    if (view.getUint32(entry, true) !== DIRECTORY_ENTRY || ![STORED, DEFLATED].includes(method))
      throw new Error('The archive is damaged');
    const nameEnd = entry + 46 + view.getUint16(entry + 28, true);
    const name = new TextDecoder().decode(archive.subarray(entry + 46, nameEnd));
    const header = view.getUint32(entry + 42, true);
    const start = header + 30 + view.getUint16(header + 26, true) + view.getUint16(header + 28, true);
    yield { name, method, data: archive.subarray(start, start + view.getUint32(entry + 20, true)) };
    entry = nameEnd + view.getUint16(entry + 30, true) + view.getUint16(entry + 32, true);
  }
}

/** Each piece is unpacked whole before its size can be seen, to a thousand times its own at worst. */
const PIECE_BYTES = 2 ** 13;

function inPieces(data: Uint8Array<ArrayBuffer>): ReadableStream<Uint8Array<ArrayBuffer>> {
  let start = 0;
  return new ReadableStream({
    pull(controller) {
      if (start >= data.length) return controller.close();
      controller.enqueue(data.slice(start, start + PIECE_BYTES));
      start += PIECE_BYTES;
    },
  });
}

async function inflate(data: Uint8Array<ArrayBuffer>, maxBytes: number): Promise<Uint8Array> {
  const reader = inPieces(data).pipeThrough(new DecompressionStream('deflate-raw')).getReader();
  const pieces: BlobPart[] = [];
  let size = 0;
  for (let { done, value } = await reader.read(); !done && value; { done, value } = await reader.read()) {
    size += value.length;
    if (size > maxBytes) throw new Error('The archive unpacks to too much');
    pieces.push(value);
  }
  return new Uint8Array(await new Blob(pieces).arrayBuffer());
}
