/** Removes what binary fractions add: 1.03 - 1 is 0.030000000000000027. */
export const toDecimal = (value: number): number => Number(value.toFixed(9));

/** 0.145 is 15. */
export const toPercent = (fraction: number): number => Math.round(toDecimal(fraction * 100));

/** 1250 is "1.3К", 1250000 is "1.3М". */
export function fmtNum(count: number): string {
  if (count < 1000) return String(Math.round(count));
  const [unit, letter] = count < 1_000_000 ? [1000, 'К'] : [1_000_000, 'М'];
  return (Math.round((count * 10) / unit) / 10).toFixed(1) + letter;
}

/** What a multiplier adds or takes away: 1.1 is "+10%", 0.85 is "−15%". */
export function fmtMult(multiplier: number): string {
  const percent = toPercent(multiplier - 1);
  if (percent === 0) return '0%';
  return percent > 0 ? `+${percent}%` : `−${-percent}%`;
}

type Signals = { ok: string; warn: string; err: string };

/** For texts pass the theme's `ink`, for surfaces its `colors`. */
export function multColor(multiplier: number, { ok, warn, err }: Signals): string {
  if (multiplier >= 1) return ok;
  return multiplier >= 0.85 ? warn : err;
}

/** The colour of a forecast, compared with the community's usual reach. */
export function forecastColor(forecast: number, baseReach: number, { ok, warn, err }: Signals) {
  if (forecast >= baseReach) return ok;
  return forecast >= baseReach * 0.7 ? warn : err;
}
