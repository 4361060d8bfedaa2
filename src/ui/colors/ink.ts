import type { Palette } from '@/ui/colors/palettes';
import { contrast, laidOver, readableOn } from '@/ui/colors/shades';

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
