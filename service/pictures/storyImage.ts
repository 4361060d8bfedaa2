import { crc32, deflateSync } from 'node:zlib';

const WIDTH = 270;
const HEIGHT = 480;

/** A rendered story as the service sends it: an evening sky over water, drawn point by point. */
export function storyImage() {
  const rows = Buffer.alloc(HEIGHT * (WIDTH * 3 + 1));
  for (let y = 0; y < HEIGHT; y += 1) {
    for (let x = 0; x < WIDTH; x += 1) {
      rows.set(color(x, y), y * (WIDTH * 3 + 1) + 1 + x * 3);
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(WIDTH, 0);
  header.writeUInt32BE(HEIGHT, 4);
  header.set([8, 2], 8);
  const png = Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
  return { image_base64: png.toString('base64'), width: 540, height: 960 };
}

function color(x: number, y: number): [number, number, number] {
  const down = y / HEIGHT;
  if (Math.hypot(x - WIDTH * 0.6, y - HEIGHT * 0.42) < 34) return [255, 236, 200];
  if (down > 0.58) return [70 - down * 30, 62 - down * 30, 110 - down * 30];
  return [60 + down * 300, 70 + down * 130, 120 + down * 20];
}

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type), data]);
  const frame = Buffer.alloc(8);
  frame.writeUInt32BE(data.length, 0);
  frame.writeUInt32BE(crc32(body), 4);
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
}
