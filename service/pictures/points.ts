/** Red, green, blue, and the opacity, all up to 255. */
export type Color = [number, number, number, number?];

/** A picture as its points, whose places are given from 0 to 1. */
export type Points = { width: number; height: number; getColor: (x: number, y: number) => Color };

export const readColor = (color: string) =>
  [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16)) as Color;

/** A ball with a light spot. */
export const ball = (color: string): Points => ({
  width: 96,
  height: 96,
  getColor(x, y) {
    const distance = Math.hypot(x - 0.5, y - 0.5);
    if (distance > 0.48) return [0, 0, 0, 0];
    const isLight = distance > 0.4 || Math.hypot(x - 0.35, y - 0.33) < 0.09;
    return isLight ? [255, 255, 255] : readColor(color);
  },
});

type Decoded = {
  bitmap: { width: number; height: number; data: Buffer };
  scaleToFit: (width: number, height: number) => Decoded;
};

/** Reads a JPEG or PNG, and makes it smaller. */
export async function readPoints(file: ArrayBuffer): Promise<Points> {
  // Only here, because it takes half a second.
  const { default: jimp } = await import('jimp-compact');
  const decoded: Decoded = await jimp.read(Buffer.from(file));
  const { width, height, data } = decoded.scaleToFit(192, 192).bitmap;
  return {
    width,
    height,
    getColor(x, y) {
      const place = 4 * (Math.floor(y * height) * width + Math.floor(x * width));
      return [...data.subarray(place, place + 4)] as Color;
    },
  };
}
