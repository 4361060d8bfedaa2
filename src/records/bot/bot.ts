import { z } from 'zod';
import { BotConfigV1Schema } from '@/records/bot/botV1';
import { limitedList } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { BotScenarioSchema, countedOrNull } from './botScenario';
import { validateBotV2 } from './validateBotV2';

const configFields = () => ({
  rev: z.int().min(0).default(0),
  greeting: countedOrNull(0, 2048),
  scenarios: limitedList(BotScenarioSchema, 24).default([]),
});

/** Runs after the checks of the fields, unless one of them has a value of a wrong type. */
const checkRules = (config: BotConfigV2, context: z.RefinementCtx) =>
  validateBotV2(config, (path, message) => context.addIssue({ code: 'custom', path, message }));

export const BotConfigV2Schema = lazyObject(() => ({
  version: z.literal(2).default(2),
  ...configFields(),
})).superRefine(checkRules);
export type BotConfigV2 = z.infer<typeof BotConfigV2Schema>;

/** A stored configuration of either version; without a `version` it is of the first. */
export const BotConfigAnySchema = z.union([
  lazyObject(() => ({ version: z.literal(2), ...configFields() })).superRefine(checkRules),
  BotConfigV1Schema,
]);
export type BotConfigAny = z.infer<typeof BotConfigAnySchema>;
