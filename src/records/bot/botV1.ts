import { z } from 'zod';
import {
  BOT_TOPIC_LINK_ERROR,
  BOT_VK_LINK_ERROR,
  collapseLabel,
  normalizeVkLink,
  TOPIC_LINK_RE,
  VK_LINK_RE,
} from '@/records/bot/botTexts';
import { limitedList, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

// Bots of version 1 have fixed branches instead of scenarios. The app reads them but can't edit them.

export const BOT_QUESTIONS_MAX = 5;
export const BOT_FAQ_MAX = 8;
export const BOT_DESTINATIONS = ['garage', 'suggest', 'topic', 'admin'] as const;
export const BotDestinationSchema = z.enum(BOT_DESTINATIONS);

const branchLabel = () =>
  z
    .string()
    .nullable()
    .default(null)
    .transform((label) => (label && collapseLabel(label)) || null)
    .pipe(text(24).nullable());

const questions = () =>
  z
    .array(z.string())
    .default([])
    .transform((list) => list.map((question) => question.trim()).filter(Boolean))
    .pipe(limitedList(text(300), BOT_QUESTIONS_MAX));

export const BotBranchAdSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  label: branchLabel(),
  terms: textOrNull(3500),
  price: text(255).default(''),
}));

export const BotBranchRouteSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  destination: BotDestinationSchema,
  link: textOrNull(512).transform(normalizeVkLink),
  reply_text: textOrNull(1000),
  questions: questions(),
})).superRefine(({ enabled, destination, link }, context) => {
  if (link && !VK_LINK_RE.test(link)) {
    context.addIssue({ code: 'custom', path: ['link'], message: BOT_VK_LINK_ERROR });
  }
  if (enabled && destination === 'topic' && !(link && TOPIC_LINK_RE.test(link))) {
    context.addIssue({ code: 'custom', path: ['link'], message: BOT_TOPIC_LINK_ERROR });
  }
});

export const BotBranchLeadSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  label: branchLabel(),
  questions: questions(),
}));

export const BotFaqItemSchema = lazyObject(() => ({
  label: z.string().transform(collapseLabel).pipe(z.string().min(1).max(36)),
  answer: z.string().trim().min(1).max(2000),
}));

export const BotBranchFaqSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  items: z
    .array(lazyObject(() => ({ label: z.string(), answer: z.string() })))
    .default([])
    .transform((items) => items.filter(({ label, answer }) => label.trim() && answer.trim()))
    .pipe(limitedList(BotFaqItemSchema, BOT_FAQ_MAX)),
}));

export const BotConfigV1Schema = lazyObject(() => ({
  version: z.literal(1).optional(),
  greeting: textOrNull(2048),
  ad: BotBranchAdSchema.prefault({}),
  news: BotBranchRouteSchema.prefault({ destination: 'garage' }),
  listing: BotBranchRouteSchema.prefault({ destination: 'suggest' }),
  order: BotBranchLeadSchema.prefault({}),
  faq: BotBranchFaqSchema.prefault({}),
  partner: BotBranchLeadSchema.prefault({}),
}));
