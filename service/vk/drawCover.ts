/*
 * Checks the shape of a cover design and paints it on a grid of points that starts as a background
 * picture. Stickers of the lower layer come first, then the texts in their order, then the upper
 * stickers, so the order of calls decides what covers what. Texts become outlines in writeLine,
 * are placed and turned in paintText, and reach the grid through the paint callback. The finished
 * grid is encoded as a PNG.
 */
import { z } from 'zod';
import { encodePng } from '../pictures/encodePng';
import { evening } from '../pictures/evening';
import { type Letters, readLetters } from '../pictures/letters';
import { type Color, type Points, readColor } from '../pictures/points';
import { box, fillShape, moveShape, type Shape } from '../pictures/shapes';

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
/**
 * The longer side of a sticker at a scale of 100 percent, in points of the drawn cover.
 */
const STICKER_SIZE = 90;

/** Draws texts and stickers in their place, size, colour and layer; returns a PNG. */
export function drawCover({ blocks, stickers }: Design, pictures: Map<string, Points>): Buffer {
  const getBackground = evening(COVER_WIDTH, COVER_HEIGHT);
  const points = Array.from({ length: COVER_HEIGHT }, (_, y) =>
    Array.from({ length: COVER_WIDTH }, (_, x) => getBackground(x, y)),
  );
  // Moves each channel towards the new colour by the opacity: from 100 to 200 at 0.25 gives 125.
  // Points outside the grid are skipped.
  function mix(x: number, y: number, color: Color, opacity: number) {
    const point = points[y]?.[x];
    for (const index of [0, 1, 2] as const)
      if (point) point[index] += (color[index] - point[index]) * opacity;
  }
  // An explicit opacity replaces the one in the colour's last two digits; the backdrop relies on
  // this.
  const paint: Paint = (shape, color, opacity = readOpacity(color)) => {
    const shade = readColor(color);
    fillShape(shape, COVER_WIDTH, COVER_HEIGHT, (x, y, share) => mix(x, y, shade, opacity * share));
  };
  function paintStickers(layer: string) {
    for (const sticker of stickers) {
      // Gives nothing for the other layer and for an unknown sticker_id, so both are skipped
      // without an error.
      const picture = sticker.layer === layer && pictures.get(sticker.sticker_id);
      if (!picture) continue;
      // A picture of 300 by 150 at 100 percent gets the scale 0.3 and is drawn 90 by 45; the
      // proportions are kept.
      const scale =
        (STICKER_SIZE * sticker.scale_pct) / 100 / Math.max(picture.width, picture.height);
      const [width, height] = [picture.width * scale, picture.height * scale];
      const { x, y } = place(sticker, width, height);
      fillShape(box(x, y, width, height), COVER_WIDTH, COVER_HEIGHT, (left, top, share) => {
        // Takes the middle of a point as a share of the side. Since a box may begin between two
        // points, its edge points can fall outside the picture, so the share is held from 0 to
        // 0.999.
        const within = (distance: number, size: number) =>
          Math.min(0.999, Math.max(0, (distance + 0.5) / size));
        const shade = picture.getColor(within(left - x, width), within(top - y, height));
        mix(left, top, shade, (share * (shade[3] ?? 255)) / 255);
      });
    }
  }
  paintStickers('below');
  for (const block of blocks) paintText(block, paint);
  paintStickers('above');
  return encodePng(COVER_WIDTH, COVER_HEIGHT, (x, y) => points[y]?.[x] ?? [0, 0, 0]);
}

type Paint = (shape: Shape, color: string, opacity?: number) => void;

/**
 * "#ff000080" leaves "80", which is 128 of 255 or about 0.5; six digits leave nothing and count as
 * opaque.
 */
const readOpacity = (color: string) => Number.parseInt(color.slice(7) || 'ff', 16) / 255;

const move = (shape: Shape, x: number, y: number) =>
  moveShape(shape, (left, top) => [left + x, top + y]);

/** The top left corner of a box around a place, as far as possible within the cover. */
function place({ x_pct, y_pct }: { x_pct: number; y_pct: number }, width: number, height: number) {
  // Centres the box on the place, then pushes it inside. A width of 200 at 100 percent would begin
  // at 700 and is moved to 600; at 0 percent it begins at 0 instead of -100. A box larger than the
  // cover begins at 0 and runs over the far edge.
  const begin = (share: number, size: number, whole: number) =>
    Math.max(0, Math.min(whole - size, (share / 100) * whole - size / 2));
  return { x: begin(x_pct, width, COVER_WIDTH), y: begin(y_pct, height, COVER_HEIGHT) };
}

/** All letters are the app's own; these are as wide as those of the font that was chosen. */
const fontWidths = { sans: 1, serif: 1.05, mono: 1.15, condensed: 0.8, narrow: 0.7 };

/**
 * Read at the first visible text and kept for later drawings.
 */
let faces: { plain: Letters; bold: Letters } | undefined;

function paintText(block: Design['blocks'][number], paint: Paint) {
  // Judged at the moment of drawing: a cover already drawn keeps the text until it is drawn again.
  const isHidden = block.hide_at && Date.parse(block.hide_at) <= Date.now();
  if (isHidden || !block.text.trim()) return;
  faces ??= {
    plain: readLetters('PlusJakartaSans-Regular'),
    bold: readLetters('PlusJakartaSans-SemiBold'),
  };
  const letters = block.bold ? faces.bold : faces.plain;
  const size = block.font_size * SCALE;
  const lines = block.text
    .trim()
    .split('\n')
    .map((line) => writeLine(line, letters, size, fontWidths[block.font_id], block.italic));
  const longest = Math.max(...lines.map(({ width }) => width));
  // Leaves half a letter size on either side and 1.3 sizes for each line. Two lines at size 50
  // make a box 155 high.
  const [width, height] = [longest + size, size * (lines.length * 1.3 + 0.5)];
  const { x, y } = place(block, width, height);

  const angle = (block.rotation / 180) * Math.PI;
  const [middle, center] = [x + width / 2, y + height / 2];
  // Everything turns about the centre of the box, so backdrop, outline and text stay together.
  // Positive angles go clockwise, because y grows downwards. The box was fitted to the cover
  // before turning, so its corners may pass the edge.
  const turn = (shape: Shape) =>
    moveShape(shape, (left, top) => {
      const [across, down] = [left - middle, top - center];
      return [
        middle + across * Math.cos(angle) - down * Math.sin(angle),
        center + across * Math.sin(angle) + down * Math.cos(angle),
      ];
    });

  if (block.backdrop)
    paint(turn(box(x, y, width, height)), block.backdrop_color, block.backdrop_opacity / 255);
  // The part of the spare width that goes to the left of a line: with a longest line of 200 and
  // one of 120, right moves it by 80 and center by 40.
  const share = { auto: 0.5, left: 0, center: 0.5, right: 1 }[block.align];
  const text = lines.flatMap((line, row) =>
    move(line.shape, x + size / 2 + (longest - line.width) * share, y + size * (1.25 + row * 1.3)),
  );
  const outline = block.stroke_width * SCALE;
  // The outline is the text itself painted eight times, shifted in directions 45 degrees apart. It
  // must precede the last paint, which covers the middle. A width of 0 skips the loop.
  for (let side = 0; outline > 0 && side < 8; side++) {
    const direction = (side / 4) * Math.PI;
    const [across, down] = [outline * Math.cos(direction), outline * Math.sin(direction)];
    paint(turn(move(text, across, down)), block.stroke_color);
  }
  paint(turn(text), block.color);
}

function writeLine(
  line: string,
  letters: Letters,
  size: number,
  stretch: number,
  isSlanted: boolean,
) {
  let width = 0;
  // Spreading splits by code points, so a character made of two UTF-16 units stays whole. Each
  // letter begins where the widths before it end.
  const shape = [...line].flatMap((character) => {
    const letter = letters(character);
    const begin = width;
    width += letter.width * size * stretch;
    // The slant grows with the height: a point at y -0.5 moves right by 0.1 of the size, and one
    // at y 0 stays.
    return moveShape(letter.outline, (x, y) => [
      begin + (x - (isSlanted ? y * 0.2 : 0)) * size * stretch,
      y * size,
    ]);
  });
  return { shape, width };
}
