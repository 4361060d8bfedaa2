/*
 * Turns the analysis of a post into a short ranked list of improvements. Four sources each propose
 * tips: penalties to remove, a better hour, a better format and bonuses still to earn. All express
 * their gain as a fraction, which makes them comparable in one sort. The gains are estimates for
 * one change at a time and aren't run through the full forecast, so caps and weights of combined
 * penalties or bonuses don't show in them.
 */
import type { CoefficientsConfig } from '@/records/reach';
import { twoDigits } from '@/ui/format/formatNumber';
import type { PostAnalysis } from './analyzePost';
import { hourMultipliers } from './calculateReach';
import { fmtMult, toDecimal, toPercent } from './numbers';

export type ReachTip = {
  /**
   * Prefixed by the kind of tip, which keeps it unique as a React key.
   */
  id: string;
  text: string;
  /** What it would add, such as "+30%". */
  impact: string;
  /**
   * The fraction behind the impact, such as 0.3 for "+30%"; the sort uses it unrounded.
   */
  impactValue: number;
  type: 'penalty' | 'time' | 'format' | 'bonus';
};

const MAX_TIPS = 5;

/** What would bring the post to more people, the best first. */
export function generateTips(analysis: PostAnalysis, coefficients: CoefficientsConfig): ReachTip[] {
  // The sort is stable, so among equal gains this order decides: penalty, time, format, bonus.
  return [
    ...penaltyTips(analysis, coefficients),
    ...timeTips(analysis, coefficients),
    ...formatTips(analysis, coefficients),
    ...bonusTips(analysis, coefficients),
  ]
    .sort((a, b) => b.impactValue - a.impactValue)
    .slice(0, MAX_TIPS);
}

const penaltyTexts: Record<string, string> = {
  external_links: 'Убрать внешние ссылки',
  stop_words: 'Убрать стоп-слова',
  hashtag_spam: 'Оставить не более 3 хештегов',
  caps_emoji_spam: 'Убрать КАПС / лишние эмодзи',
  wall_of_text: 'Разбить текст на абзацы',
};

const penaltyTips = (
  { detectedPenalties }: PostAnalysis,
  { penalties }: CoefficientsConfig,
): ReachTip[] =>
  detectedPenalties.flatMap((detected) => {
    const item = penalties.items.find(({ key }) => key === detected);
    // A penalty without a coefficient doesn't lower the forecast, so removing it would gain
    // nothing.
    if (!item) return [];
    return {
      type: 'penalty',
      id: `penalty_${item.key}`,
      text: penaltyTexts[item.key] ?? `Убрать: ${item.label}`,
      impact: `+${toPercent(item.value)}%`,
      impactValue: item.value,
    };
  });

function timeTips(
  { publishHour, isVideoFormat }: PostAnalysis,
  coefficients: CoefficientsConfig,
): ReachTip[] {
  const hours = hourMultipliers(coefficients, isVideoFormat);
  // For an empty list this is -Infinity, and the check below then gives no tip.
  const best = Math.max(...hours);
  // The earliest hour, if several are equally good.
  const bestHour = hours.indexOf(best);
  // A difference of multipliers, not a ratio: from 0.5 to 1.03 is 0.53. Without toDecimal, 1.03 −
  // 1 would come out just above 0.03 and pass the limit.
  const gain = toDecimal(best - (hours[publishHour] ?? 1));
  if (gain <= 0.03 || bestHour === publishHour || hours.length === 0) return [];
  return [
    {
      type: 'time',
      id: 'time_best',
      text: `Опубликовать в ${twoDigits(bestHour)}:00`,
      impact: fmtMult(1 + gain),
      impactValue: gain,
    },
  ];
}

/** By the post's present format. */
const formatSuggestions: Record<string, { text: string; format: string }[]> = {
  text: [
    { text: 'Добавить фото', format: 'photo' },
    { text: 'Добавить карусель фото', format: 'carousel' },
    { text: 'Прикрепить опрос', format: 'poll' },
  ],
  photo: [
    { text: 'Добавить ещё фото (карусель)', format: 'carousel' },
    { text: 'Прикрепить опрос', format: 'poll' },
  ],
};

function formatTips(
  { formatKey }: PostAnalysis,
  { format_multipliers }: CoefficientsConfig,
): ReachTip[] {
  const present = format_multipliers[formatKey]?.value ?? 1;
  // The first suggestion that gains enough wins, not the best one, so the order of the list
  // matters. For a text with photo at 1.05 and carousel at 1.2, the photo gains just 0.05 and is
  // passed over for the carousel.
  for (const { text, format } of formatSuggestions[formatKey] ?? []) {
    // A format that the coefficients lack is taken to equal the present one, so its gain is 0.
    const gain = toDecimal((format_multipliers[format]?.value ?? present) - present);
    if (gain <= 0.05) continue;
    const impact = fmtMult(1 + gain);
    return [{ type: 'format', id: `format_${format}`, text, impact, impactValue: gain }];
  }
  return [];
}

/**
 * The keys must match those that detectBonuses returns and those of the coefficients' items.
 */
const bonusTexts = {
  poll_attached: 'Прикрепить опрос',
  cta_question: 'Добавить вопрос в конце поста',
};

const bonusTips = (
  { detectedBonuses }: PostAnalysis,
  { bonuses }: CoefficientsConfig,
): ReachTip[] =>
  Object.entries(bonusTexts).flatMap(([bonus, text]) => {
    const item = bonuses.items.find(({ key }) => key === bonus);
    // Skips a bonus that the post already has or that the coefficients don't know.
    if (!item || detectedBonuses.includes(bonus)) return [];
    return {
      type: 'bonus',
      id: `bonus_${bonus}`,
      text,
      impact: `+${toPercent(item.value)}%`,
      impactValue: item.value,
    };
  });
