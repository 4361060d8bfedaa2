import { z } from 'zod';
import { BotIdSchema, BotScenarioSchema } from '@/records/bot/botScenario';
import { limitedList } from '@/records/fields';
import { lazyStrictObject } from '@/records/lazyObject';

/** The size of a value as JSON in UTF-8; infinity when it can't be serialized. */
export function simulationBytes(value: unknown): number {
  try {
    const json = JSON.stringify(value);
    if (json === undefined) return Number.POSITIVE_INFINITY;
    return encodeURIComponent(json).replace(/%../g, '.').length;
  } catch {
    return Number.POSITIVE_INFINITY;
  }
}

export const simulatedPhotos = () =>
  limitedList(
    lazyStrictObject(() => ({ type: z.literal('photo'), url: z.literal('simulation') })),
    10,
  );

const byStep = <T extends z.core.SomeType>(value: T, message: string) =>
  z
    .record(z.string().regex(/^[a-z0-9_]{1,16}(?::[a-z0-9_]{1,16})?$/), value)
    .refine((map) => Object.keys(map).length <= 30, message)
    .optional();

const ANSWERS = 'Недопустимые ответы';
const MATERIALS = 'Недопустимые материалы шага';
const count = () => z.int().min(0).optional();
const text = () => z.string().optional();

/** The state of a test dialogue, which each request sends back to the service. */
export const SimulationFlowDataSchema = lazyStrictObject(() => ({
  rev: count(),
  /** The path through nested scenarios: ids and indexes of steps. The last entry is the current step. */
  sc: limitedList(
    lazyStrictObject(() => ({ id: BotIdSchema, i: z.int().min(0) })),
    3,
  ).optional(),
  snapshots: z
    .record(BotIdSchema, BotScenarioSchema)
    .refine((map) => Object.keys(map).length <= 3, 'Недопустимый путь')
    .optional(),
  answers: byStep(z.string(), ANSWERS),
  media_texts: byStep(z.string(), ANSWERS),
  media_attachments: byStep(simulatedPhotos(), MATERIALS).refine(
    (map) => Object.values(map ?? {}).flat().length <= 10,
    MATERIALS,
  ),
  attachments: simulatedPhotos().optional(),
  ad_sessions: limitedList(z.string(), 100).optional(),
  lead_sessions: limitedList(z.string(), 100).optional(),
  questions: limitedList(z.string(), 5).optional(),
  last_cmid: count(),
  attachments_count: count(),
  q: count(),
  customer_name: text(),
  session_id: text(),
  branch: text(),
  ad_what: text(),
  ad_text: text(),
  schedule_text: text(),
  schedule_date: text(),
  schedule_time: text(),
  customer_type: text(),
  inn: text(),
  ad_name: text(),
  inn_skipped: z.boolean().optional(),
  simulation_draft_saved: z.literal(true).optional(),
}))
  .refine((state) => simulationBytes(state) <= 196_608, 'Состояние превышает 192 КБ')
  .refine(({ sc, snapshots, rev }) => sc ?? snapshots ?? rev !== undefined, {
    message: 'Недопустимые поля состояния',
    abort: true,
  })
  .superRefine(({ sc = [], snapshots = {} }, context) => {
    for (const [id, scenario] of Object.entries(snapshots)) {
      if (scenario.id === id) continue;
      context.addIssue({
        code: 'custom',
        path: ['snapshots', id],
        message: 'Недопустимый снимок',
      });
    }
    for (const [index, { id, i }] of sc.entries()) {
      const steps = snapshots[id]?.steps;
      if (steps && i <= steps.length) continue;
      context.addIssue({ code: 'custom', path: ['sc', index], message: 'Недопустимый шаг пути' });
    }
  });
export type SimulationFlowData = z.infer<typeof SimulationFlowDataSchema>;

export function hasActiveFlowStep(data: unknown): boolean {
  const { sc, snapshots } = SimulationFlowDataSchema.safeParse(data).data ?? {};
  const current = sc?.at(-1);
  const scenario = current && snapshots?.[current.id];
  return !!scenario && current.i < scenario.steps.length;
}
