/*
 * Builds a PNG in memory from a function that colours each point: the raw rows are filled first,
 * then compressed together and framed as chunks between the header and the end mark.
 */
import { crc32, deflateSync } from 'node:zlib';

/** Encodes a picture as PNG; `getColor` returns red, green and blue of a point, and its opacity from 0 to 255. */
export function encodePng(
  width: number,
  height: number,
  getColor: (x: number, y: number) => readonly [number, number, number, number?],
): Buffer {
  // A row has one filter byte, left at 0 for "none", and 4 bytes a point. At width 2 a row takes 9
  // bytes, so point (1, 1) starts at 9 + 1 + 4 = 14.
  const rows = Buffer.alloc(height * (width * 4 + 1));
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const [red, green, blue, opacity = 255] = getColor(x, y);
      rows.set([red, green, blue, opacity], y * (width * 4 + 1) + 1 + x * 4);
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  // Eight bits a channel, with colour type 6 for RGBA.
  header.set([8, 6], 8);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows, { level: 1 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type), data]);
  const frame = Buffer.alloc(8);
  frame.writeUInt32BE(data.length, 0);
  // The checksum covers the type and the data, but not the length.
  frame.writeUInt32BE(crc32(body), 4);
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
}
