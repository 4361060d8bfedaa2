/** WCAG's minimum contrast between a text and its background. */
const READABLE = 4.5;

/** Darkens or lightens a colour until it is readable on all of the surfaces. */
export function makeReadable(color: string, surfaces: readonly string[]): string {
  const end = luminance(surfaces[0] ?? '#ffffff') > 0.18 ? 0 : 255;
  for (let share = 0; share < 1; share += 0.02) {
    const shade = mix(color, end, share);
    if (surfaces.every((surface) => contrast(shade, surface) >= READABLE)) return shade;
  }
  return mix(color, end, 1);
}

/** Blends a transparent colour ("#rrggbbaa") over another one. */
export function blendOver(color: string, ground: string): string {
  const share = color.length > 7 ? Number.parseInt(color.slice(7, 9), 16) / 255 : 1;
  const below = parseChannels(ground);
  return hex(
    parseChannels(color).map((top, index) => top * share + (below[index] ?? 0) * (1 - share)),
  );
}

export function contrast(one: string, other: string): number {
  const [dark = 0, light = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

function luminance(color: string): number {
  const [red = 0, green = 0, blue = 0] = parseChannels(color).map((channel) => {
    const part = channel / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** Mixes a colour with black (`end` 0) or white (255); `share` is between 0 and 1. */
export function mix(color: string, end: number, share: number): string {
  return hex(parseChannels(color).map((channel) => channel + (end - channel) * share));
}

const hex = (shades: number[]) =>
  `#${shades.map((shade) => Math.round(shade).toString(16).padStart(2, '0')).join('')}`;

/** Red, green and blue of "#rrggbb". */
export const parseChannels = (color: string) =>
  [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
