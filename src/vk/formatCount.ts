/** 12345 is "12K". */
export function formatCount(count: number): string {
  if (count < 1000) return String(count);
  if (count < 10_000) return `${(count / 1000).toFixed(1)}K`;
  if (count < 1_000_000) return `${Math.floor(count / 1000)}K`;
  return `${(count / 1_000_000).toFixed(1)}M`;
}

/** 12345 is "12.3K". */
export const formatCountExactly = (count: number): string =>
  count < 1000 ? String(count) : `${(count / 1000).toFixed(1)}K`;
