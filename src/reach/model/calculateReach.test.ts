/*
 * Checks the forecast, its display and the tips against one small set of made-up coefficients. The
 * forecast cases change a neutral input one aspect at a time, so that a failure points at one
 * factor. The tip cases start from raw text and run the real analysis first, so they also depend
 * on its detection rules. Expected numbers follow from the coefficients below, and changing one of
 * those shifts several cases.
 */
import type { CoefficientsConfig } from '@/records/reach';
import { analyzePost } from './analyzePost';
import { calculateReach, type ReachInput } from './calculateReach';
import { generateTips } from './generateTips';
import { fmtMult, fmtNum } from './numbers';

const item = (key: string, value: number) => ({ key, value, label: key });
/**
 * 24 neutral hours, with the given ones replaced; the index is the hour.
 */
const hours = (changes: Record<number, number>) =>
  Object.assign(Array<number>(24).fill(1), changes);

/**
 * Only the keys that the cases need. The input's "stable" and "normal" are absent on purpose of
 * the neutral result: a missing key counts as 1.
 */
const coefficients: CoefficientsConfig = {
  version: '1',
  format_multipliers: {
    text: { value: 1, label: 'Текст' },
    photo: { value: 1.05, label: 'Фото' },
    carousel: { value: 1.2, label: 'Карусель' },
  },
  trend_multipliers: [item('falling', 0.8)],
  regularity_multipliers: [item('rare', 0.5)],
  reputation_multipliers: [item('good', 1.1)],
  penalties: {
    rest_weight: 0.5,
    max_total: 0.6,
    items: [item('hashtag_spam', 0.1), item('external_links', 0.3), item('stop_words', 0.2)],
  },
  bonuses: { max_total: 0.25, items: [item('cta_question', 0.145), item('poll_attached', 0.2)] },
  time_multipliers: { text: hours({ 19: 1.03, 3: 0.5 }), video: hours({ 20: 1.5 }) },
  time_labels: [],
  range_defaults: { pessimistic: 0.7, optimistic: 1.4 },
};

const plain: ReachInput = {
  baseReach: 1000,
  formatKey: 'text',
  trendKey: 'stable',
  regularityKey: 'normal',
  reputationKey: 'normal',
  enabledPenalties: [],
  enabledBonuses: [],
  publishHour: 12,
  isVideoFormat: false,
};

// Penalties: 0.3 in full plus (0.2 + 0.1) × 0.5 is 0.45, which leaves 550. Bonuses: 0.145 + 0.2 is
// 0.345, cut to 0.25. Community: 0.8 × 0.5 × 1.1 is 0.44. A penalty named twice counts once.
test.each<[string, Partial<ReachInput>, number]>([
  ['nothing special', {}, 1000],
  ['keys that the coefficients lack', { formatKey: 'clip', enabledPenalties: ['other'] }, 1000],
  ['one penalty', { enabledPenalties: ['stop_words', 'stop_words'] }, 800],
  [
    'the worst penalty in full, the others in part',
    { enabledPenalties: ['hashtag_spam', 'stop_words', 'external_links'] },
    550,
  ],
  ['no more bonuses than allowed', { enabledBonuses: ['cta_question', 'poll_attached'] }, 1250],
  ['a bad hour for a text', { publishHour: 3 }, 500],
  ['the same hour for a video', { publishHour: 3, isVideoFormat: true }, 1000],
  ['the community', { trendKey: 'falling', regularityKey: 'rare', reputationKey: 'good' }, 440],
  ['a half going up', { baseReach: 5, regularityKey: 'rare' }, 3],
])('forecast for %s', (_, changes, prediction) => {
  expect(calculateReach({ ...plain, ...changes }, coefficients).prediction).toBe(prediction);
});

test('a forecast comes with its range and its formula', () => {
  // 1490 × 0.8 × 1.145 is 1364.84, so 1365; the range then starts from that rounded number: 955.5
  // goes up to 956, and 1365 × 1.4 is 1911.
  const input = {
    ...plain,
    baseReach: 1490,
    trendKey: 'falling',
    enabledBonuses: ['cta_question'],
  };
  expect(calculateReach(input, coefficients)).toMatchObject({
    prediction: 1365,
    rangeMin: 956,
    rangeMax: 1911,
    formula: '1.5К × 0% × −20% × 0% × 0% × 0% × +15% × 0% = 1.4К',
  });
});

// The unit is chosen before rounding, hence "1000.0К" for 999 999 rather than a million.
test.each([
  [999, '999'],
  [1000, '1.0К'],
  [1150, '1.2К'],
  [999_999, '1000.0К'],
  [1_250_000, '1.3М'],
])('%d is shown as %s', (count, text) => expect(fmtNum(count)).toBe(text));

// Halves round towards plus infinity: 3.5 becomes 4, but −14.5 becomes −14 and −0.5 becomes zero.
test.each([
  [1, '0%'],
  [1.035, '+4%'],
  [0.85, '−15%'],
  [0.995, '0%'],
  [0.855, '−14%'],
])('the multiplier %d is shown as %s', (multiplier, text) => {
  expect(fmtMult(multiplier)).toBe(text);
});

/**
 * The timer is on, so the given time sets the hour and the clock plays no part.
 */
const tipsFor = (text: string, { photos = 0, time = '12:00' } = {}) => {
  const attachments = Array(photos).fill({ type: 'photo' });
  const tips = generateTips(analyzePost(text, attachments, null, time, true), coefficients);
  return tips.map((tip) => `${tip.text} ${tip.impact}`);
};

test('tips name what would help most, and nothing that hardly helps', () => {
  // An hour that gains 3% and a format that gains 5% aren't worth a tip.
  expect(tipsFor('Привет')).toEqual([
    'Добавить карусель фото +20%',
    'Прикрепить опрос +20%',
    'Добавить вопрос в конце поста +15%',
  ]);
  // Two more tips lose to the limit of five: the question with 0.145 and the hashtags with 0.1.
  // The question mark after the first word earns no bonus, because the text ends with a link.
  expect(tipsFor('Цена? #a #b #c #d https://example.com', { photos: 1, time: '03:00' })).toEqual([
    'Опубликовать в 19:00 +53%',
    'Убрать внешние ссылки +30%',
    'Убрать стоп-слова +20%',
    'Прикрепить опрос +20%',
    'Добавить ещё фото (карусель) +15%',
  ]);
});
