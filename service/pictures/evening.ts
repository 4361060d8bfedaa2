/** An evening sky over water, drawn point by point. */
export const evening =
  (width: number, height: number) =>
  (x: number, y: number): [number, number, number] => {
    const down = y / height;
    if (Math.hypot(x - width * 0.6, y - height * 0.42) < height * 0.07) return [255, 236, 200];
    if (down > 0.58) return [70 - down * 30, 62 - down * 30, 110 - down * 30];
    return [60 + down * 300, 70 + down * 130, 120 + down * 20];
  };
