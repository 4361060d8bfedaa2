import type { Palette } from '@/ui/colors/palettes';
import { mix, parseChannels } from '@/ui/colors/shades';

export const NavAccentColors = [
  { id: 'system', label: 'Авто', color: null },
  { id: 'midnight', label: 'Полночь', color: '#1C1C2E' },
  { id: 'slate', label: 'Графит', color: '#3A3A4A' },
  { id: 'ocean', label: 'Океан', color: '#1A5276' },
  { id: 'forest', label: 'Лес', color: '#1B5E20' },
  { id: 'wine', label: 'Вино', color: '#7B2040' },
  { id: 'dusk', label: 'Сумерки', color: '#4A2C6B' },
  { id: 'sand', label: 'Песок', color: '#A07D1C' },
  { id: 'turquoise', label: 'Бирюза', color: '#0D4F4F' },
  { id: 'coral', label: 'Коралл', color: '#E8634A' },
  { id: 'lavender', label: 'Лаванда', color: '#8B6DAF' },
  { id: 'mint', label: 'Мята', color: '#2E9E7F' },
  { id: 'copper', label: 'Медь', color: '#B87333' },
  { id: 'steel', label: 'Сталь', color: '#5A7D9A' },
  { id: 'cherry', label: 'Вишня', color: '#A5243D' },
] as const;

export type NavAccentId = (typeof NavAccentColors)[number]['id'];

/** Black or white, whichever reads better on a "#rrggbb" background. */
export function getContrastTextColor(color: string): '#000000' | '#FFFFFF' {
  const [red = 0, green = 0, blue = 0] = parseChannels(color);
  const luma = (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
  return luma > 0.6 ? '#000000' : '#FFFFFF';
}

export function withAccent(palette: Palette, accentId: NavAccentId): Palette {
  const color = NavAccentColors.find((accent) => accent.id === accentId)?.color;
  if (!color) return palette;
  return {
    ...palette,
    accent: color,
    accentDark: mix(color, 0, 0.15),
    accentLight: mix(color, 255, 0.25),
    onAccent: getContrastTextColor(color),
  };
}
