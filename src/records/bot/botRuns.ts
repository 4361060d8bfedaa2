/*
 * Describes the data exchanged about a bot's dialogue: the graph of its nodes and edges, and a
 * test dialogue run one turn at a time. A turn sends `state` and `data` along with the user's
 * message, and the response type carries both again. `data` is first checked by its own schema,
 * either that of version 1 or that of the scenario flow, and then against `state`. Requests are
 * strict objects, so a misspelt key is refused instead of ignored.
 */
import { z } from 'zod';
import { BotConfigAnySchema } from '@/records/bot/bot';
import { BotIdSchema } from '@/records/bot/botScenario';
import {
  hasActiveFlowStep,
  SimulationFlowDataSchema,
  simulatedPhotos,
  simulationBytes,
} from '@/records/bot/simulationState';
import { limitedList, orNewer, readableList, text } from '@/records/fields';
import { lazyObject, lazyStrictObject } from '@/records/lazyObject';
import type { OrNewer } from '@/records/recordReader';

/** The step at which a dialogue with the bot waits for an answer. */
export const BotStateSchema = z.enum([
  'menu',
  'step',
  'ad_what',
  'ad_materials',
  'ad_date',
  'ad_time',
  'ad_type',
  'ad_inn',
  'route_materials',
  'survey',
  'faq',
  'closed',
  'paused',
]);
type BotState = z.infer<typeof BotStateSchema>;

/**
 * The configuration may be absent or null. `SimulateRequestSchema` spreads this shape, so a field
 * added here is accepted there too.
 */
export const FlowRequestSchema = lazyStrictObject(() => ({ config: BotConfigAnySchema.nullish() }));

/** What the bot will say in one text field; `default_value` is the service's standard text. */
export const FlowFieldSchema = lazyObject(() => ({
  max_length: z.number(),
  default_value: z.string().nullable(),
  context: z.string(),
  preview_text: z.string(),
  preview_buttons: z.array(z.string()),
  message_limit: z.number().nullable(),
}));
export type FlowField = z.infer<typeof FlowFieldSchema>;

/** `fields` are keyed by the `field_ref` that messages and buttons carry. */
export const FlowResponseV2Schema = lazyObject(() => ({
  fields: z.record(z.string(), FlowFieldSchema.optional().catch(undefined)),
  notes: z.array(z.string()),
}));
/**
 * A lookup in `fields` can give undefined even for a key that was sent: an entry that fails
 * `FlowFieldSchema` is caught and read as undefined, so that it doesn't make the whole response
 * unreadable.
 */
export type FlowResponseV2 = z.infer<typeof FlowResponseV2Schema>;

/**
 * `to` and `edge_id` are required also for a button with a `url`, while `cmd` and `url` may be
 * null or left out.
 */
export const FlowButtonSchema = lazyObject(() => ({
  label: z.string(),
  to: z.string(),
  edge_id: z.string(),
  cmd: z.string().nullish(),
  url: z.string().nullish(),
}));

/**
 * `kind` and `state` are plain strings, so a value outside `BotStateSchema` doesn't refuse the
 * graph. The nullable fields must be present: null passes, a missing key doesn't.
 */
export const FlowNodeSchema = lazyObject(() => ({
  id: z.string(),
  kind: z.string(),
  text: z.string(),
  buttons: z.array(FlowButtonSchema),
  branch: z.string().nullable(),
  enabled: z.boolean(),
  field_ref: z.string().nullable(),
  editable: z.boolean(),
  state: z.string().nullable(),
}));

/**
 * Unlike on a button, `cmd` can't be left out here; an edge without a command has to say null.
 */
export const FlowEdgeSchema = lazyObject(() => ({
  id: z.string(),
  from: z.string(),
  to: z.string(),
  label: z.string(),
  cmd: z.string().nullable(),
  trigger: orNewer(
    z.enum(['button', 'text', 'photo', 'timeout', 'operator', 'start', 'link', 'limit']),
  ),
  branch: z.string().nullable(),
  elapsed_minutes: z.number().nullable(),
}));

/** The whole graph of a dialogue. */
export const FlowResponseSchema = lazyObject(() => ({
  ...FlowResponseV2Schema.shape,
  nodes: z.array(FlowNodeSchema),
  edges: z.array(FlowEdgeSchema),
  entry_id: z.string(),
  enabled_branches: z.array(z.string()),
  legacy_commands: z.array(z.string()),
  timeouts: z.object({ active_hours: z.number(), materials_minutes: z.number() }),
}));

/**
 * Has no length limit of its own; the texts are held down together by the 16,384 bytes allowed for
 * the whole state below.
 */
const legacyText = () => z.string().optional();
/**
 * Whole numbers from 0 to 10,000. The field may be left out, but null is refused.
 */
const legacyCount = () => z.int().min(0).max(10_000).optional();

/** What a test dialogue with a bot of version 1 has collected. */
const LegacyStateSchema = lazyStrictObject(() => ({
  simulation_draft_saved: z.literal(true).optional(),
  ad_what: legacyText(),
  ad_text: legacyText(),
  schedule_text: legacyText(),
  schedule_date: legacyText(),
  customer_type: legacyText(),
  inn: legacyText(),
  customer_name: legacyText(),
  session_id: legacyText(),
  branch: legacyText(),
  inn_skipped: z.boolean().optional(),
  q: legacyCount(),
  attachments_count: legacyCount(),
  last_cmid: legacyCount(),
  questions: limitedList(z.string(), 5).optional(),
  answers: limitedList(z.string(), 5).optional(),
  ad_sessions: limitedList(z.string(), 100).optional(),
  lead_sessions: limitedList(z.string(), 100).optional(),
  attachments: simulatedPhotos().optional(),
})).refine((state) => simulationBytes(state) <= 16_384, 'Состояние превышает 16 КБ');

/**
 * The values of `branch` with which a turn in the state "survey" is accepted. A missing branch is
 * read as an empty string, which isn't among them.
 */
const SURVEY_BRANCHES = ['order', 'partner', 'news', 'listing'];

/** One message of a user in a test dialogue. */
export const SimulateRequestSchema = lazyStrictObject(() => ({
  ...FlowRequestSchema.shape,
  state: BotStateSchema.nullish(),
  data: z.union([LegacyStateSchema, SimulationFlowDataSchema]).optional(),
  action: z.enum(['message', 'timeout_15m', 'timeout_6h', 'operator']).optional(),
  text: text(4096).optional(),
  cmd: text(40).nullish(),
  arg: BotIdSchema.nullish(),
  photo: z.boolean().optional(),
  first_message: z.boolean().optional(),
  limit_reached: z.boolean().optional(),
})).superRefine(({ state, data = {} }, context) => {
  // Puts the issue on `data`, not on `state`, since the data is what fails to support the named
  // state.
  const refuse = (message: string) => context.addIssue({ code: 'custom', path: ['data'], message });
  // A path that has run past its last step is valid data but has no question to answer, so it is
  // refused here. A request without data is treated as an empty state and refused as well.
  if (state === 'step' && !hasActiveFlowStep(data)) refuse('Недопустимый активный шаг');
  if (state === 'survey') {
    const { questions = [], q = 0, branch = '' } = data;
    // `q` is a position counted from 0: with one question, 0 is accepted and 1 is not. Without
    // questions even the default 0 is refused, as 0 >= 0.
    if (q >= questions.length || !SURVEY_BRANCHES.includes(branch)) {
      refuse('Недопустимый шаг опроса');
    }
  }
});
/**
 * The input side of the schema: fields with defaults inside `config` may be left out by the
 * caller, whereas the parsed output has them filled in.
 */
export type SimulateRequest = z.input<typeof SimulateRequestSchema>;

/**
 * Has no `to` or `edge_id`, unlike a button in the graph, so a press is described by `cmd` or
 * `url`, and either may be missing.
 */
export const SimulationButtonSchema = lazyObject(() => ({
  field_ref: z.string().nullish(),
  label: z.string(),
  cmd: z.string().nullish(),
  url: z.string().nullish(),
}));
export type SimulationButton = z.infer<typeof SimulationButtonSchema>;

/** `raw_text`: the field's text before the bot filled it in. */
export const SimulationMessageSchema = lazyObject(() => ({
  field_ref: z.string().nullish(),
  raw_text: z.string().nullish(),
  text: z.string(),
  buttons: readableList(SimulationButtonSchema),
}));
export type SimulationMessage = z.infer<typeof SimulationMessageSchema>;

/** What the bot would have done in a real dialogue: a draft in the garage, or a push to the administrator. */
export const SimulationEffectSchema = lazyObject(() => ({
  kind: orNewer(z.enum(['draft', 'push'])),
  text: z.string(),
  branch: z.string().nullish(),
  reason: z.string().nullish(),
}));
export type SimulationEffect = z.infer<typeof SimulationEffectSchema>;

/**
 * A type only, so it checks nothing at run time. `data` is an open record here, but it has to pass
 * the strict schemas of `SimulateRequestSchema` when it goes out with the next turn.
 */
export type SimulateResponse = {
  state: OrNewer<BotState>;
  data: Record<string, unknown>;
  messages: SimulationMessage[];
  effects: SimulationEffect[];
};
