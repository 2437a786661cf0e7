const END_OF_DIRECTORY = 0x06054b50;
const DIRECTORY_ENTRY = 0x02014b50;
const STORED = 0;
const DEFLATED = 8;

/**
 * The XML parts of a zip archive by name, as they were packed: a damaged one is refused. They are unpacked under one limit of
 * bytes, whatever sizes the archive claims: a small file can hold gigabytes.
 */
export async function unpackXmlParts(archive: Uint8Array<ArrayBuffer>, maxBytes: number): Promise<Map<string, Uint8Array>> {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.byteLength);
  const parts = new Map<string, Uint8Array>();
  let left = maxBytes;
  for (const { name, method, checksum, data } of directoryEntries(archive, view)) {
    if (!/\.(xml|rels)$/i.test(name)) continue;
    const part = method === STORED ? data : await inflate(data, left);
    left -= part.length;
    if (left < 0) throw new Error('The archive unpacks to too much');
    if (checksumOf(part) !== checksum) throw damaged();
    parts.set(name, part);
  }
  return parts;
}

const damaged = () => new Error('The archive is damaged');

/** The directory alone knows every size: a program that writes without looking back leaves them out before the parts. */
function* directoryEntries(archive: Uint8Array<ArrayBuffer>, view: DataView) {
  const nameAt = (start: number, length: number) => new TextDecoder().decode(archive.subarray(start, start + length));
  let end = archive.length - 22;
  while (view.getUint32(end, true) !== END_OF_DIRECTORY) end--;
  let entry = view.getUint32(end + 16, true);
  const directoryEnd = entry + view.getUint32(end + 12, true);
  for (let left = view.getUint16(end + 10, true); left > 0; left--) {
    const method = view.getUint16(entry + 10, true);
    if (view.getUint32(entry, true) !== DIRECTORY_ENTRY || ![STORED, DEFLATED].includes(method)) throw damaged();
    const header = view.getUint32(entry + 42, true);
    const nameLength = view.getUint16(entry + 28, true);
    const name = nameAt(entry + 46, nameLength);
    // Under another name a part would be missing without a word.
    if (nameAt(header + 30, nameLength) !== name) throw damaged();
    const start = header + 30 + nameLength + view.getUint16(header + 28, true);
    const data = archive.subarray(start, start + view.getUint32(entry + 20, true));
    yield { name, method, checksum: view.getUint32(entry + 16, true), data };
    entry += 46 + nameLength + view.getUint16(entry + 30, true) + view.getUint16(entry + 32, true);
  }
  if (entry !== directoryEnd) throw damaged();
}

/** What each value of a byte adds to a CRC-32. */
const CHECKSUMS = Uint32Array.from({ length: 256 }, (_, byte) => {
  let sum = byte;
  for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0);
  return sum;
});

function checksumOf(data: Uint8Array): number {
  let sum = -1;
  for (let i = 0; i < data.length; i++) sum = (sum >>> 8) ^ (CHECKSUMS[(sum ^ (data[i] as number)) & 0xff] as number);
  return ~sum >>> 0;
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
