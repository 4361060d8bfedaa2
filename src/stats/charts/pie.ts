export type PieSlice = { label: string; value: number; color: string };

const PALETTE = [
  '#6B9BD2',
  '#E8A0BF',
  '#F4C542',
  '#E8665D',
  '#5CB85C',
  '#9B7ED8',
  '#54C7C3',
  '#FF9F43',
];

/** The color of a slice and of its row. */
export const getPaletteColor = (index: number) => PALETTE[index % PALETTE.length] as string;

export const withColors = (slices: readonly Omit<PieSlice, 'color'>[]): PieSlice[] =>
  slices.map((slice, index) => ({ ...slice, color: getPaletteColor(index) }));

/** SVG paths of the slices above zero, clockwise from the top. */
export function buildPieArcs(slices: readonly PieSlice[], size: number) {
  const shown = slices.filter(({ value }) => value > 0);
  const total = shown.reduce((sum, { value }) => sum + value, 0);
  let start = 0;
  return shown.map(({ label, color, value }) => {
    const sweep = (value / total) * 360;
    const path = describeArc(size / 2, size / 2 - 2, start, start + Math.min(sweep, WHOLE));
    start += sweep;
    return { label, color, path };
  });
}

/** An SVG arc that ends where it starts isn't drawn. */
const WHOLE = 359.99;

function describeArc(centre: number, radius: number, start: number, end: number): string {
  const at = (degrees: number) => {
    const angle = ((degrees - 90) * Math.PI) / 180;
    const [x, y] = [centre + radius * Math.cos(angle), centre + radius * Math.sin(angle)];
    return `${x.toFixed(3)},${y.toFixed(3)}`;
  };
  const isLarge = end - start > 180 ? 1 : 0;
  return `M${centre},${centre}L${at(start)}A${radius},${radius} 0 ${isLarge} 1 ${at(end)}Z`;
}
