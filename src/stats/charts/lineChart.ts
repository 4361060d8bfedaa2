export type ChartSeries = { key: string; label: string; color: string; data: readonly number[] };

type Point = { x: number; y: number };

type Size = { width: number; height: number; fontScale?: number };

/** Positions of everything in the chart, in points; `labels` is the number of dates. */
export function layOutChart(
  labels: number,
  series: readonly ChartSeries[],
  { width, height, fontScale = 1 }: Size,
) {
  // Room for the value labels on the left and for the dates below; both grow with the font size.
  const left = 6 + 44 * fontScale;
  const right = width - 12;
  const top = 20;
  const bottom = height - 12 - 16 * fontScale;

  const max = Math.max(1, ...series.flatMap(({ data }) => data));
  const toX = (index: number) =>
    labels > 1 ? left + (index / (labels - 1)) * (right - left) : (left + right) / 2;
  const toY = (value: number) => bottom - (value / max) * (bottom - top);
  const xs = Array.from({ length: labels }, (_, index) => toX(index));

  return {
    ...{ width, height, left, right, top, bottom, xs },
    lines: series.map(({ data }) => data.map((value, index) => ({ x: toX(index), y: toY(value) }))),
    marks: [
      { value: max, y: top },
      { value: Math.round(max / 2), y: (top + bottom) / 2 },
      { value: 0, y: bottom },
    ],
    // Full-size dots of 90 days would overlap and hide the lines.
    dotRadius: Math.min(3, ((right - left) / labels) * 0.4),
    dates: chooseDates(xs, 30 * fontScale),
  };
}

export type ChartLayout = ReturnType<typeof layOutChart>;

/** Indexes of the dates to show: at most nine, always the last one, at least `room` points apart. */
function chooseDates(xs: readonly number[], room: number): number[] {
  const last = xs.length - 1;
  const step = Math.max(1, Math.ceil(xs.length / 8));
  const shown: number[] = [];
  for (let index = 0; index < last; index += step) {
    const neighbours = [shown.at(-1), last].filter((each) => each !== undefined);
    const gaps = neighbours.map((each) => Math.abs((xs[each] ?? 0) - (xs[index] ?? 0)));
    if (Math.min(...gaps) >= room) shown.push(index);
  }
  return [...shown, last];
}

/** Returns the earlier one of two that are equally near. */
export const findNearestIndex = (xs: readonly number[], x: number): number =>
  xs.reduce(
    (nearest, each, index) =>
      Math.abs(each - x) < Math.abs((xs[nearest] ?? 0) - x) ? index : nearest,
    0,
  );

/**
 * An SVG path through all points: a Catmull-Rom spline, converted to Bézier segments. The control points
 * are clamped to `top` and `bottom`, since the curve would overshoot beside a peak.
 */
export function buildPath(
  points: readonly Point[],
  { top = Number.NEGATIVE_INFINITY, bottom = Number.POSITIVE_INFINITY } = {},
): string {
  const [first, second] = points;
  if (!first || !second) return '';
  if (points.length === 2) return `M${at(first)}L${at(second)}`;
  const control = (from: Point, ahead: Point, behind: Point, way: 1 | -1): Point => ({
    x: from.x + (way * (ahead.x - behind.x)) / 6,
    y: Math.min(bottom, Math.max(top, from.y + (way * (ahead.y - behind.y)) / 6)),
  });
  const segments = points.slice(1).map((end, index) => {
    const start = points[index] as Point;
    const before = points[index - 1] ?? start;
    const after = points[index + 2] ?? end;
    return `C${at(control(start, end, before, 1))} ${at(control(end, after, start, -1))} ${at(end)}`;
  });
  return `M${at(first)}${segments.join('')}`;
}

/** A circle on every point, as one SVG path: 540 separate circles would be 540 native views. */
export const buildDots = (points: readonly Point[], radius: number): string =>
  points
    .map(({ x, y }) => {
      const half = `a${radius},${radius} 0 1 0 `;
      return `M${at({ x: x - radius, y })}${half}${2 * radius},0${half}${-2 * radius},0`;
    })
    .join('');

const at = ({ x, y }: Point) => `${round(x)},${round(y)}`;
const round = (value: number) => Math.round(value * 100) / 100;

/** "2027-03-05" is "05.03". */
export const formatChartDate = (date: string): string => {
  const [, month = '', day = ''] = date.split('-');
  return `${day.slice(0, 2)}.${month}`;
};
