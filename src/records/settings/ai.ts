/*
 * Zod schemas, and the types inferred from them, for the AI requests and replies: reworking a
 * text, verifying a provider's key and reading the balance. The balance reply is a union whose two
 * shapes are told apart by the literal `ok`; the other replies keep `ok` a plain boolean with
 * optional fields beside it.
 */
import { z } from 'zod';
import { text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

export const AIActionSchema = z.enum(['proofread', 'short', 'custom']);
export type AIAction = z.infer<typeof AIActionSchema>;

/** The service rejects longer texts for the AI. */
export const AI_TEXT_MAX = 10_000;

export const AIRequestSchema = lazyObject(() => ({
  text: text(AI_TEXT_MAX),
  action: AIActionSchema,
  custom_prompt: z.string().optional(),
}));
export type AIRequest = z.infer<typeof AIRequestSchema>;

/**
 * `ok` does not decide which field is present: `{ ok: true }` without a `result` passes as well,
 * so a caller has to check `result` itself.
 */
export const AIResponseSchema = lazyObject(() => ({
  ok: z.boolean(),
  result: z.string().optional(),
  error: z.string().optional(),
}));
export type AIResponse = z.infer<typeof AIResponseSchema>;

export const AIKeyVerificationRequestSchema = lazyObject(() => ({
  provider: text(50),
  key: text(4096),
}));

/**
 * `error` and `code` may be null or missing here, whereas a null `error` fails in
 * `AIResponseSchema`.
 */
export const AIKeyVerificationResponseSchema = lazyObject(() => ({
  ok: z.boolean(),
  error: z.string().nullish(),
  code: z.string().nullish(),
}));

/** In roubles: the balance of the account at the AI gateway, or the rest of the key's budget. */
export const AiBalanceResponseSchema = z.union([
  lazyObject(() => ({
    ok: z.literal(true),
    balance: z.number(),
    currency: z.literal('RUB'),
    scope: z.enum(['account', 'key_budget']),
  })),
  lazyObject(() => ({ ok: z.literal(false), error: z.string(), code: z.string() })),
]);
export type AiBalance = z.infer<typeof AiBalanceResponseSchema>;
