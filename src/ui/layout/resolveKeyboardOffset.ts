/** How far the container's parent lies below the top of the window; null before the first layout. */
export function resolveKeyboardOffset(
  windowTop: number,
  layoutTop: number,
  height: number,
): number | null {
  if (![windowTop, layoutTop, height].every(Number.isFinite) || height <= 0) return null;
  return Math.max(0, Math.round(windowTop - layoutTop));
}
