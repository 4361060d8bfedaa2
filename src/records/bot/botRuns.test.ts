/*
 * Checks the limits on the state that a test dialogue carries from turn to turn: its size in
 * bytes, its path through the scenarios, and whether it agrees with the `state` named in a
 * request. The sizes are chosen to fall exactly on a limit and one byte past it.
 */
import { SimulateRequestSchema } from '@/records/bot/botRuns';
import {
  hasActiveFlowStep,
  SimulationFlowDataSchema,
  simulationBytes,
} from '@/records/bot/simulationState';
import { getIssues } from '@/testing/getIssues';

const scenario = {
  id: 'order',
  label: 'Заказ',
  steps: [{ id: 'q_1', kind: 'text', prompt: 'Как вас зовут?' }],
};
/**
 * The scenario has one step, so 0 stands on it, 1 is just past the end and still a valid path, and
 * 2 is refused.
 */
const at = (i: number) => ({ sc: [{ id: 'order', i }], snapshots: { order: scenario } });
const photo = { type: 'photo', url: 'simulation' };
const steps = (count: number, value: unknown) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`q_${i}`, value]));

test('the size of a state is counted in bytes of its JSON text', () => {
  expect(simulationBytes({})).toBe(2);
  // Two quotes, two bytes for the Cyrillic letter, one for the percent sign and four for the emoji
  // make 9.
  expect(simulationBytes('я%🎉')).toBe(2 + 2 + 1 + 4);
  // A value without JSON text counts as infinitely large, so any size limit refuses it without an
  // exception.
  expect(simulationBytes(undefined)).toBe(Number.POSITIVE_INFINITY);
  const circle: Record<string, unknown> = {};
  circle.self = circle;
  expect(simulationBytes(circle)).toBe(Number.POSITIVE_INFINITY);
});

/**
 * The 22 bytes are the JSON around the text, `{"rev":0,"ad_text":""}`, so the whole has exactly
 * the given size.
 */
const sized = (bytes: number) => ({ rev: 0, ad_text: 'a'.repeat(bytes - 22) });

// The id "constructor" has no snapshot, though a plain lookup on an object would find an inherited
// property. A snapshot must also be keyed by its own id.
test.each([
  [{ rev: 0 }, []],
  [{}, [': Недопустимые поля состояния']],
  [sized(196_608), []],
  [sized(196_609), [': Состояние превышает 192 КБ']],
  [at(1), []],
  [at(2), ['sc.0: Недопустимый шаг пути']],
  [{ sc: [{ id: 'constructor', i: 0 }] }, ['sc.0: Недопустимый шаг пути']],
  [{ snapshots: { other: scenario } }, ['snapshots.other: Недопустимый снимок']],
  [
    { snapshots: Object.fromEntries(['a', 'b', 'c', 'd'].map((id) => [id, { ...scenario, id }])) },
    ['snapshots: Недопустимый путь'],
  ],
  [{ rev: 0, answers: steps(30, 'да') }, []],
  [{ rev: 0, answers: steps(31, 'да') }, ['answers: Недопустимые ответы']],
  [
    { rev: 0, media_attachments: steps(11, [photo]) },
    ['media_attachments: Недопустимые материалы шага'],
  ],
])('state %#', (state, issues) => {
  expect(getIssues(SimulationFlowDataSchema, state)).toEqual(issues);
});

test('a step is active while the path stands on it, not past it', () => {
  expect([at(0), at(1), { rev: 0 }, null].map(hasActiveFlowStep)).toEqual([
    true,
    false,
    false,
    false,
  ]);
});

const survey = (data: object) => ({ state: 'survey', data });
const noSurvey = ['data: Недопустимый шаг опроса'];

// With one question, a missing `q` counts as 0 and passes, while 1 is past the end. In the last
// two rows the JSON around the text takes 14 bytes: 16,370 + 14 is 16,384, the limit, and one more
// letter exceeds it.
test.each([
  [{}, []],
  [{ state: 'step', data: at(0) }, []],
  [{ state: 'step', data: at(1) }, ['data: Недопустимый активный шаг']],
  [{ state: 'step' }, ['data: Недопустимый активный шаг']],
  [survey({ questions: ['Имя?'], branch: 'order' }), []],
  [survey({ questions: ['Имя?'], branch: 'order', q: 1 }), noSurvey],
  [survey({ questions: ['Имя?'], branch: 'faq' }), noSurvey],
  [{ data: { ad_text: 'a'.repeat(16_370) } }, []],
  [{ data: { ad_text: 'a'.repeat(16_371) } }, ['data: Состояние превышает 16 КБ']],
])('turn %#', (turn, issues) => {
  expect(getIssues(SimulateRequestSchema, turn)).toEqual(issues);
});
