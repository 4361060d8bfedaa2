/*
 * Multiplies a community's usual reach by seven factors, four from the post and three from the
 * community, to forecast the reach of one post. Each factor is looked up or combined from the
 * coefficients into a multiplier around 1, and the list of them serves both the product and the
 * printed formula. Nothing is kept between calls and the coefficients are not changed, so equal
 * arguments give equal results.
 */
import type { CoefficientsConfig, KeyedCoeffEntry } from '@/records/reach';
import { fmtMult, fmtNum, toDecimal } from './numbers';

export type ReachInput = {
  /** How many people a post of the community usually reaches. */
  baseReach: number;
  formatKey: string;
  trendKey: string;
  regularityKey: string;
  reputationKey: string;
  enabledPenalties: readonly string[];
  enabledBonuses: readonly string[];
  /**
   * Used as an index into the 24 hours; one without an entry counts as 1.
   */
  publishHour: number;
  isVideoFormat: boolean;
};

export type ReachFactor = {
  /**
   * Also the React key of the factor's chip and the key of its explanation, so a label must stay
   * unique and have an explanation.
   */
  label: 'Формат' | 'Тренд' | 'Регулярность' | 'Репутация' | 'Штрафы' | 'Бонусы' | 'Время';
  multiplier: number;
  /** Whether it depends on the post or on the community. */
  kind: 'post' | 'group';
};

export type ReachResult = {
  prediction: number;
  rangeMin: number;
  rangeMax: number;
  breakdown: ReachFactor[];
  formula: string;
};

/** Forecasts how many people a post reaches. What the coefficients lack changes nothing. */
export function calculateReach(input: ReachInput, coefficients: CoefficientsConfig): ReachResult {
  const { baseReach, formatKey, publishHour, isVideoFormat } = input;
  const { format_multipliers, range_defaults } = coefficients;
  // The order is that of the formula and of the chips on screen; the product doesn't depend on it.
  const breakdown: ReachFactor[] = [
    { label: 'Формат', kind: 'post', multiplier: format_multipliers[formatKey]?.value ?? 1 },
    {
      label: 'Тренд',
      kind: 'group',
      multiplier: findMultiplier(coefficients.trend_multipliers, input.trendKey),
    },
    {
      label: 'Регулярность',
      kind: 'group',
      multiplier: findMultiplier(coefficients.regularity_multipliers, input.regularityKey),
    },
    {
      label: 'Репутация',
      kind: 'group',
      multiplier: findMultiplier(coefficients.reputation_multipliers, input.reputationKey),
    },
    {
      label: 'Штрафы',
      kind: 'post',
      multiplier: combinePenalties(coefficients.penalties, input.enabledPenalties),
    },
    {
      label: 'Бонусы',
      kind: 'post',
      multiplier: combineBonuses(coefficients.bonuses, input.enabledBonuses),
    },
    {
      label: 'Время',
      kind: 'post',
      multiplier: hourMultipliers(coefficients, isVideoFormat)[publishHour] ?? 1,
    },
  ];
  // Rounded once, after the last factor. The range is taken from this rounded number, so it agrees
  // with the forecast that is shown.
  const prediction = Math.round(
    breakdown.reduce((reach, { multiplier }) => reach * multiplier, baseReach),
  );
  // These percentages are rounded for display, so working the formula out by hand may give a
  // slightly different number.
  const factors = breakdown.map(({ multiplier }) => ` × ${fmtMult(multiplier)}`);
  return {
    prediction,
    rangeMin: Math.round(toDecimal(prediction * range_defaults.pessimistic)),
    rangeMax: Math.round(toDecimal(prediction * range_defaults.optimistic)),
    breakdown,
    formula: `${fmtNum(baseReach)}${factors.join('')} = ${fmtNum(prediction)}`,
  };
}

/** By the hour of publication. */
export const hourMultipliers = (
  { time_multipliers }: CoefficientsConfig,
  isVideoFormat: boolean,
): number[] => (isVideoFormat ? time_multipliers.video : time_multipliers.text);

const findMultiplier = (entries: KeyedCoeffEntry[], wanted: string) =>
  entries.find(({ key }) => key === wanted)?.value ?? 1;

/**
 * Goes through the items, not the enabled keys, so a key given twice counts once and an unknown
 * one adds nothing.
 */
const enabledValues = (items: KeyedCoeffEntry[], enabled: readonly string[]) =>
  items.filter(({ key }) => enabled.includes(key)).map(({ value }) => value);

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** The worst penalty counts in full, the others in part. */
function combinePenalties(
  { items, rest_weight, max_total }: CoefficientsConfig['penalties'],
  enabled: readonly string[],
): number {
  // Sorting is harmless to the coefficients, as the values are a new array. With no penalty the
  // worst is 0 and the result is 1.
  const [worst = 0, ...others] = enabledValues(items, enabled).sort((a, b) => b - a);
  // Values 0.3, 0.2 and 0.1 with a weight of 0.5 take away 0.45 and give 0.55. The floor of 0.01
  // keeps penalties from bringing the forecast to zero or below, even if max_total allows 1 or
  // more.
  return Math.max(0.01, 1 - Math.min(max_total, worst + sum(others) * rest_weight));
}

/**
 * Bonuses add up without weights until the cap: 0.145 + 0.2 with a cap of 0.25 gives 1.25.
 */
const combineBonuses = (
  { items, max_total }: CoefficientsConfig['bonuses'],
  enabled: readonly string[],
) => 1 + Math.min(max_total, sum(enabledValues(items, enabled)));
