import { z } from 'zod';
import { encodePng } from '../pictures/encodePng';
import { evening } from '../pictures/evening';

const percent = z.number().min(0).max(100);
const color = z.string().regex(/^#[\da-f]{6}([\da-f]{2})?$/i);

const Block = z.looseObject({
  text: z.string(),
  x_pct: percent,
  y_pct: percent,
  font_size: z.number().positive(),
  backdrop: z.boolean(),
  hide_at: z.iso.datetime().nullable(),
  bold: z.boolean(),
  italic: z.boolean(),
  color,
  font_id: z.enum(['sans', 'serif', 'mono', 'condensed', 'narrow']),
  stroke_width: z.number().min(0),
  stroke_color: color,
  backdrop_opacity: z.number().min(0).max(255),
  backdrop_color: color,
  align: z.enum(['auto', 'left', 'center', 'right']),
  rotation: z.number(),
});

const Placement = z.looseObject({
  sticker_id: z.string(),
  x_pct: percent,
  y_pct: percent,
  scale_pct: z.number().positive(),
  layer: z.enum(['below', 'above']),
});

export const Design = z.strictObject({
  blocks: z.array(Block).max(9),
  stickers: z.array(Placement),
});
export type Design = z.output<typeof Design>;

export const [COVER_WIDTH, COVER_HEIGHT] = [800, 320];
/** Sizes of letters are those on a cover of 1600 points. */
const SCALE = COVER_WIDTH / 1600;
const STICKER_SIZE = 90;

type Box = { x: number; y: number; width: number; height: number; color: string; opacity?: number };

/** Draws words and stickers as plain boxes of their place, size, colour and layer; returns a PNG. */
export function drawCover(
  { blocks, stickers }: Design,
  stickerColors: Map<string, string>,
): Buffer {
  const toBoxes = (layer: string): Box[] =>
    stickers.flatMap((sticker) => {
      const color = sticker.layer === layer && stickerColors.get(sticker.sticker_id);
      const size = (STICKER_SIZE * sticker.scale_pct) / 100;
      return color ? [{ ...place(sticker, size, size), color }] : [];
    });
  const points = Array.from({ length: COVER_HEIGHT }, (_, y) =>
    Array.from({ length: COVER_WIDTH }, (_, x) => evening(COVER_WIDTH, COVER_HEIGHT)(x, y)),
  );
  for (const box of [...toBoxes('below'), ...blocks.flatMap(drawText), ...toBoxes('above')]) {
    const paint = [1, 3, 5].map((start) => Number.parseInt(box.color.slice(start, start + 2), 16));
    const opacity = box.opacity ?? Number.parseInt(box.color.slice(7) || 'ff', 16) / 255;
    for (const row of points.slice(Math.max(0, box.y), Math.max(0, box.y + box.height))) {
      for (const point of row.slice(Math.max(0, box.x), Math.max(0, box.x + box.width))) {
        for (const [index, shade] of paint.entries())
          point[index as 0] += (shade - point[index as 0]) * opacity;
      }
    }
  }
  return encodePng(COVER_WIDTH, COVER_HEIGHT, (x, y) => points[y]?.[x] ?? [0, 0, 0]);
}

/** The box of that size around a place, as far as possible within the cover. */
function place({ x_pct, y_pct }: { x_pct: number; y_pct: number }, width: number, height: number) {
  const center = (share: number, size: number, whole: number) =>
    Math.round(Math.max(0, Math.min(whole - size, (share / 100) * whole - size / 2)));
  return {
    x: center(x_pct, width, COVER_WIDTH),
    y: center(y_pct, height, COVER_HEIGHT),
    width: Math.round(width),
    height: Math.round(height),
  };
}

function drawText(block: Design['blocks'][number]): Box[] {
  const lines = block.text.trim().split('\n');
  const isHidden = block.hide_at && Date.parse(block.hide_at) <= Date.now();
  if (isHidden || !block.text.trim()) return [];
  const size = block.font_size * SCALE;
  const letter = size * 0.55;
  const width = Math.max(...lines.map((line) => line.length)) * letter;
  const around = place(block, width + size, lines.length * size * 1.4 + size * 0.6);
  const backdrop = {
    ...around,
    color: block.backdrop_color,
    opacity: block.backdrop_opacity / 255,
  };
  const words = lines.flatMap((line, row) =>
    [...line.matchAll(/\S+/g)].map(([word], index, all) => ({
      x: Math.round(
        around.x + (around.width - line.length * letter) / 2 + (all[index]?.index ?? 0) * letter,
      ),
      y: Math.round(around.y + size * (0.6 + row * 1.4)),
      width: Math.round(word.length * letter),
      height: Math.round(size * (block.bold ? 0.85 : 0.65)),
      color: block.color,
    })),
  );
  return [...(block.backdrop ? [backdrop] : []), ...words];
}
