/** Shortens a number: 1500 is "1.5к". */
export function formatReach(count: number | null | undefined): string {
  if (!count) return '0';
  if (count < 1000) return String(count);
  if (count < 1_000_000) return `${shorten(count / 1000)}к`;
  return `${shorten(count / 1_000_000)}М`;
}

const shorten = (value: number) => value.toFixed(1).replace(/\.0$/, '');
