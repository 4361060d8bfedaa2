/** A text on the cover, in the service's own form. */
export type CoverBlock = {
  text: string;
  /** Percent across and down the cover. */
  x_pct: number;
  y_pct: number;
  font_size: number;
  /** Draws a filled box behind the text. */
  backdrop: boolean;
  /** In UTC: the text is hidden from then on. */
  hide_at: string | null;
  bold: boolean;
  italic: boolean;
  /** "#" and six hex digits, or eight with the opacity. */
  color: string;
  font_id: string;
  stroke_width: number;
  stroke_color: string;
  /** 0 to 255. */
  backdrop_opacity: number;
  backdrop_color: string;
  align: string;
  /** Degrees. */
  rotation: number;
};

export const MAX_BLOCKS = 9;
export const MIN_FONT = 20;
export const MAX_FONT = 128;
const DEFAULT_FONT = 32;
/** Percent by which a press on an arrow moves a text or a sticker. */
export const STEP = 5;

/** Where the first block begins, the second … */
const DEFAULT_POSITIONS = [
  { x: 50, y: 90 },
  { x: 50, y: 10 },
  { x: 15, y: 50 },
  { x: 85, y: 50 },
  { x: 50, y: 50 },
  { x: 15, y: 10 },
  { x: 85, y: 10 },
  { x: 15, y: 90 },
  { x: 85, y: 90 },
];

/** A new block, at the start position for its place in the list. */
export function createBlock(index: number): CoverBlock {
  const { x, y } = DEFAULT_POSITIONS[index] ?? { x: 50, y: 50 };
  return {
    text: '',
    x_pct: x,
    y_pct: y,
    font_size: DEFAULT_FONT,
    backdrop: true,
    hide_at: null,
    bold: false,
    italic: false,
    color: '#ffffffe6',
    font_id: 'sans',
    stroke_width: 0,
    stroke_color: '#000000',
    backdrop_opacity: 120,
    backdrop_color: '#000000',
    align: 'auto',
    rotation: 0,
  };
}

export const PRESETS = [
  { id: 'tl', label: '↖', x: 15, y: 10, name: 'Слева сверху' },
  { id: 'tc', label: '↑', x: 50, y: 10, name: 'Сверху' },
  { id: 'tr', label: '↗', x: 85, y: 10, name: 'Справа сверху' },
  { id: 'ml', label: '←', x: 15, y: 50, name: 'Слева' },
  { id: 'mc', label: '◈', x: 50, y: 50, name: 'В центре' },
  { id: 'mr', label: '→', x: 85, y: 50, name: 'Справа' },
  { id: 'bl', label: '↙', x: 15, y: 90, name: 'Слева снизу' },
  { id: 'bc', label: '↓', x: 50, y: 90, name: 'Снизу' },
  { id: 'br', label: '↘', x: 85, y: 90, name: 'Справа снизу' },
] as const;

export const FONT_OPTIONS = [
  { id: 'sans', label: 'Roboto' },
  { id: 'serif', label: 'Serif' },
  { id: 'mono', label: 'Mono' },
  { id: 'condensed', label: 'Condensed' },
  { id: 'narrow', label: 'Narrow' },
] as const;

export const ALIGN_OPTIONS = [
  { id: 'auto', label: 'A', name: 'Выравнивание: автоматическое' },
  { id: 'left', label: '←', name: 'Выравнивание: по левому краю' },
  { id: 'center', label: '↔', name: 'Выравнивание: по центру' },
  { id: 'right', label: '→', name: 'Выравнивание: по правому краю' },
] as const;
