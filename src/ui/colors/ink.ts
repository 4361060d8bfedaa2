import type { Palette } from '@/ui/colors/palettes';
import { blendOver, contrast, makeReadable } from '@/ui/colors/shades';

/**
 * The colours of texts and icons (`colors` of the theme are for surfaces and outlines): `text` for texts and tools,
 * `sub` for second lines and less important tools, `dim` only for disabled ones; `accent` for links and the active
 * choice, `err` for errors and destructive actions, `onAccent` for texts on one of the `fills`.
 */
export function getInk(palette: Palette) {
  const surfaces = [palette.bg, palette.g1, palette.g2];
  const readable = (color: string) => makeReadable(color, surfaces);
  /** On a tint of itself too, which destructive buttons and one's own messages have. */
  const readableOnTint = (color: string) =>
    makeReadable(color, [...surfaces, blendOver(getTint(color), palette.bg)]);
  return {
    text: palette.text,
    sub: readable(palette.sub),
    dim: palette.dim,
    accent: readableOnTint(palette.accent),
    onAccent: palette.onAccent,
    err: readableOnTint(palette.err),
    ok: readable(palette.ok),
    warn: readable(palette.warn),
  };
}

export type Ink = Readonly<ReturnType<typeof getInk>>;
export type Tone = keyof Ink;

/** The strong colours behind a text in `onAccent`, such as on a button; `edge` is the outline of an accent surface. */
export function getFills(palette: Palette) {
  const under = (color: string) => makeReadable(color, [palette.onAccent]);
  const accent = under(palette.accent);
  return {
    accent,
    ok: under(palette.ok),
    err: under(palette.err),
    // Some accents are as dark as the background of the dark theme.
    edge: contrast(accent, palette.bg) < 2 ? getInk(palette).accent : accent,
  };
}

export type Fills = Readonly<ReturnType<typeof getFills>>;

/** The background of a button or message with texts in this colour. */
export const getTint = (color: string) => `${color}12`;
