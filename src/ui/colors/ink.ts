import type { Palette } from '@/ui/colors/palettes';

/** What WCAG asks between a text and what lies behind it. */
const READABLE = 4.5;

/**
 * The colours of texts and icons; `colors` of the theme fills surfaces and draws outlines.
 * `text` is for what is read and for tools, `sub` for second lines and quiet tools, `dim` only for what is off;
 * `accent` for links and the active choice, `err` for failures and for what is lost by pressing, `onAccent` for
 * what stands on one of the `fills`.
 */
export function inkOf(palette: Palette) {
  const surfaces = [palette.bg, palette.g1, palette.g2];
  const readable = (color: string) => readableOn(color, surfaces);
  return {
    text: palette.text,
    sub: readable(palette.sub),
    dim: palette.dim,
    accent: readable(palette.accent),
    onAccent: palette.onAccent,
    // It also stands on a tint of itself, on the button that loses something.
    err: readableOn(palette.err, [...surfaces, laidOver(tintOf(palette.err), palette.bg)]),
    ok: readable(palette.ok),
    warn: readable(palette.warn),
  };
}

export type Ink = Readonly<ReturnType<typeof inkOf>>;
export type Tone = keyof Ink;

/** The strong colours under a text in `onAccent`, such as a button's; `edge` outlines what wears the accent. */
export function fillsOf(palette: Palette) {
  const under = (color: string) => readableOn(color, [palette.onAccent]);
  const accent = under(palette.accent);
  return {
    accent,
    ok: under(palette.ok),
    err: under(palette.err),
    // Some accents are as dark as the dark ground.
    edge: contrast(accent, palette.bg) < 2 ? inkOf(palette).accent : accent,
  };
}

export type Fills = Readonly<ReturnType<typeof fillsOf>>;

/** The ground of a quiet button in that colour. */
export const tintOf = (color: string) => `${color}12`;

/** The colour itself, or the nearest shade of it that can be read on all of the surfaces. */
export function readableOn(color: string, surfaces: readonly string[]): string {
  const end = luminance(surfaces[0] ?? '#ffffff') > 0.18 ? 0 : 255;
  for (let share = 0; share < 1; share += 0.02) {
    const shade = mixed(color, end, share);
    if (surfaces.every((surface) => contrast(shade, surface) >= READABLE)) return shade;
  }
  return mixed(color, end, 1);
}

/** What is seen of a colour with a transparency ("#rrggbbaa") on another. */
export function laidOver(color: string, ground: string): string {
  const share = color.length > 7 ? Number.parseInt(color.slice(7, 9), 16) / 255 : 1;
  const below = channels(ground);
  return hex(channels(color).map((top, index) => top * share + (below[index] ?? 0) * (1 - share)));
}

export function contrast(one: string, other: string): number {
  const [dark = 0, light = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

function luminance(color: string): number {
  const [red = 0, green = 0, blue = 0] = channels(color).map((channel) => {
    const part = channel / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function mixed(color: string, end: number, share: number): string {
  return hex(channels(color).map((channel) => channel + (end - channel) * share));
}

const hex = (shades: number[]) =>
  `#${shades.map((shade) => Math.round(shade).toString(16).padStart(2, '0')).join('')}`;

const channels = (color: string) =>
  [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
