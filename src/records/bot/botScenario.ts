import { z } from 'zod';
import { limitedList, orNewer } from '@/records/fields';
import { lazyObject, lazyStrictObject } from '@/records/lazyObject';
import { isObject } from '@/records/recordReader';

/** A text with a limit in code points, as the service counts the bot's texts, not in UTF-16 units. */
const counted = (min: number, max: number) =>
  z.string().refine((value) => {
    const fits = (length: number) => length >= min && length <= max;
    // A code point has one or two units. Most texts fit either way, and counting is slow on phones.
    const isClear = fits(value.length) && fits(Math.ceil(value.length / 2));
    return isClear || fits(Array.from(value).length);
  }, `Длина должна быть от ${min} до ${max} символов`);

export const countedOrNull = (min: number, max: number) =>
  counted(min, max).nullable().default(null);

export const BotIdSchema = z.string().regex(/^[a-z0-9_]{1,16}$/);

export const BotReplySchema = lazyStrictObject(() => ({ reply: counted(1, 2000) }));
export type BotReply = z.infer<typeof BotReplySchema>;

export const BotScenarioRefSchema = lazyStrictObject(() => ({ scenario: BotIdSchema }));
export type BotScenarioRef = z.infer<typeof BotScenarioRefSchema>;

const isNewerThen = (then: unknown) =>
  isObject(then)
    ? Object.keys(then).some((key) => key !== 'reply' && key !== 'scenario')
    : then !== null;

/**
 * A button of a "choice" step. `then`: go on, answer and stop, ask a nested scenario's questions, or something that only
 * a newer version knows.
 */
export const BotOptionSchema = lazyObject(() => ({
  id: BotIdSchema,
  label: counted(1, 36),
  // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
  then: z
    .union([
      orNewer(z.literal('next')),
      BotReplySchema,
      BotScenarioRefSchema,
      z.custom<BotReply>(isNewerThen),
    ])
    .default('next'),
}));
export type BotOption = z.infer<typeof BotOptionSchema>;

export const BotStepKindSchema = z.enum([
  'text',
  'media',
  'choice',
  'date',
  'time',
  'ad_type',
  'inn',
  'ad_name',
]);
export type BotStepKind = z.infer<typeof BotStepKindSchema>;

export const BotStepSchema = lazyObject(() => ({
  id: BotIdSchema,
  kind: orNewer(BotStepKindSchema),
  prompt: counted(1, 1000),
  optional: z.boolean().default(false),
  options: limitedList(BotOptionSchema, 8).nullable().default(null),
}));
export type BotStep = z.infer<typeof BotStepSchema>;

export const BotOutcomeKindSchema = z.enum(['garage', 'admin', 'suggest', 'topic', 'none']);
export type BotOutcomeKind = z.infer<typeof BotOutcomeKindSchema>;

export const BotOutcomeSchema = lazyObject(() => ({
  kind: orNewer(BotOutcomeKindSchema),
  link: countedOrNull(0, 512),
}));
export type BotOutcome = z.infer<typeof BotOutcomeSchema>;

/** What the service has kept of a branch when it converted a bot of version 1. */
export const BotLegacyV1Schema = lazyObject(() => ({
  label: countedOrNull(0, 24),
  questions: limitedList(counted(0, 300), 5).nullable().default(null),
  reply_text: countedOrNull(0, 1000),
  link: countedOrNull(0, 512),
  faq_items: limitedList(
    lazyObject(() => ({ label: counted(1, 36), answer: counted(1, 2000) })),
    8,
  )
    .nullable()
    .default(null),
}));

export const BotTemplateSchema = z.enum([
  'custom',
  'ad',
  'news',
  'listing',
  'order',
  'faq',
  'partner',
]);
export type BotTemplate = z.infer<typeof BotTemplateSchema>;

/** A button of the bot's menu, or (`in_menu` false) a nested list that an option leads to. */
export const BotScenarioSchema = lazyObject(() => ({
  id: BotIdSchema,
  label: counted(1, 24),
  emoji: countedOrNull(0, 4),
  enabled: z.boolean().default(false),
  template: orNewer(BotTemplateSchema).default('custom'),
  in_menu: z.boolean().default(true),
  intro: countedOrNull(0, 3500),
  privacy_notice: countedOrNull(1, 1000),
  price: countedOrNull(0, 255),
  steps: limitedList(BotStepSchema, 10).default([]),
  outcome: BotOutcomeSchema.prefault({ kind: 'admin' }),
  final_text: countedOrNull(0, 1000),
  legacy_v1: BotLegacyV1Schema.nullable().default(null),
}));
export type BotScenario = z.infer<typeof BotScenarioSchema>;
