/** Closed outlines, each as its corners [x, y]. Where one lies within another of the opposite direction, it is a hole. */
export type Shape = [number, number][][];

/** Lines of each point that are looked at, for smooth edges. */
const LINES = 4;

/** Calls `paint` for each point of a picture that the shape covers, with the covered share. */
export function fillShape(
  shape: Shape,
  width: number,
  height: number,
  paint: (x: number, y: number, share: number) => void,
) {
  const edges = shape.flatMap((outline) =>
    outline.map((from, index) => ({ from, to: outline[(index + 1) % outline.length] ?? from })),
  );
  const heights = edges.map(({ from }) => from[1]);
  const top = Math.max(0, Math.floor(Math.min(...heights)));
  const bottom = Math.min(height, Math.ceil(Math.max(...heights)));
  for (let y = top; y < bottom; y++) {
    const shares = new Float64Array(width);
    for (let line = 0; line < LINES; line++) addLine(shares, edges, y + (line + 0.5) / LINES);
    for (const [x, share] of shares.entries()) if (share > 0) paint(x, y, Math.min(1, share));
  }
}

type Edge = { from: [number, number]; to: [number, number] };

function addLine(shares: Float64Array, edges: Edge[], y: number) {
  const crossings = edges
    .filter(({ from, to }) => from[1] <= y !== to[1] <= y)
    .map(({ from, to }) => ({
      x: from[0] + ((y - from[1]) / (to[1] - from[1])) * (to[0] - from[0]),
      turn: from[1] < to[1] ? 1 : -1,
    }))
    .sort((one, other) => one.x - other.x);
  let turns = 0;
  for (const [index, { x, turn }] of crossings.entries()) {
    turns += turn;
    const end = Math.min(shares.length, crossings[index + 1]?.x ?? x);
    for (let point = Math.max(0, Math.floor(x)); turns !== 0 && point < end; point++) {
      const covered = Math.min(end, point + 1) - Math.max(x, point);
      shares[point] = (shares[point] ?? 0) + covered / LINES;
    }
  }
}

export const box = (x: number, y: number, width: number, height: number): Shape => [
  [
    [x, y],
    [x + width, y],
    [x + width, y + height],
    [x, y + height],
  ],
];

export const moveShape = (shape: Shape, toPlace: (x: number, y: number) => [number, number]) =>
  shape.map((outline) => outline.map(([x, y]) => toPlace(x, y)));
