/*
 * Works out one turn of a bot dialogue from the configuration, the state and the data that come
 * with it. simulateTurn picks the move by action, state and command, in that order, and
 * createDialogue carries it out. A started scenario passes through `enter` and `goOn`, which asks
 * a question; each accepted answer moves the place on until no step is left and `finish` speaks.
 * The caller must send the returned state and data with the next turn, or the place is lost.
 * Effects are only reported in the reply, not carried out here.
 */
import type { BotConfigV2 } from '@/records/bot/bot';
import {
  type SimulateRequest,
  SimulateRequestSchema,
  type SimulateResponse,
  type SimulationButton,
  type SimulationEffect,
  type SimulationMessage,
} from '@/records/bot/botRuns';
import type { BotOption, BotScenario, BotStep } from '@/records/bot/botScenario';
import type { SimulationFlowData } from '@/records/bot/simulationState';
import { type Family, readBody, refuse } from '../family';
import { DEFAULT_FINAL_TEXT, DEFAULT_GREETING } from './bots';
import { PRIVACY_NOTICE } from './botTemplates';

/** Test dialogues with a bot. Nothing is stored: each request brings the bot and the state of the dialogue. */
export const simulation: Family = (app) => {
  app.post('/bot/:group/simulate', async (c) => {
    const request = await readBody(c, SimulateRequestSchema);
    const { config } = request;
    // The optional access lets a request without a configuration end in the same 422 as one with
    // another version.
    if (config?.version !== 2) return refuse(422, 'Нужен бот версии 2');
    return c.json(simulateTurn(config, request, c.req.param('group')));
  });
};

type Turn = Pick<SimulateRequest, 'state' | 'action' | 'text' | 'cmd' | 'arg' | 'photo'> & {
  data?: unknown;
};
type Texts = { text: string; media?: number };

/** What the bot does with one message or event of a dialogue. */
export function simulateTurn(config: BotConfigV2, turn: Turn, groupId = '1'): SimulateResponse {
  const { state = null, action = 'message', text = '', cmd, arg, photo = false } = turn;
  const data = (turn.data ?? {}) as SimulationFlowData;
  const dialogue = createDialogue(config, data, groupId);
  // Replies with no messages and stays in the present state; a dialogue that has no state yet goes
  // to 'menu'.
  const silence = (to = state ?? 'menu') => dialogue.reply(to, []);

  // Both events come before the check for 'paused' and before any command, so they work from every
  // state: a paused dialogue can still be closed by the six-hour timeout.
  if (action === 'operator') return dialogue.leave('paused');
  if (action === 'timeout_6h') return dialogue.leave('closed');
  // The administrator talks with this person himself.
  if (state === 'paused') return silence();

  // 's:order' gives the command 's' and the id 'order'. A command without a colon, such as 'done',
  // takes its id from `arg`.
  const [command, id = arg] = (cmd ?? '').split(':');
  if (command === 's') {
    const scenario = config.scenarios.find((each) => each.id === id);
    // Only for buttons of the menu: a nested list is never switched on, and `choose` begins it.
    return scenario?.enabled ? dialogue.begin(scenario) : silence();
  }
  // Commands of the menu were handled above, so pressing a menu button amid the questions starts
  // that scenario instead of answering the current step.
  if (state === 'step') {
    if (action === 'timeout_15m')
      return dialogue.ask('Ждём ваши материалы. Когда всё пришлёте, нажмите «Готово».');
    return dialogue.answer({ command, id, text: text.trim(), photo });
  }
  // A message beside the buttons of the menu is for the administrator.
  return state === 'menu' ? silence() : dialogue.greet();
}

type Answer = { command: string | undefined; id?: string | null; text: string; photo: boolean };

/**
 * Holds the working state of a single turn. `data` is replaced by a new object at each change, so
 * the object that the caller passed in stays as it was, while `effects` is one array that the
 * helpers push to.
 */
function createDialogue(config: BotConfigV2, before: SimulationFlowData, groupId: string) {
  const effects: SimulationEffect[] = [];
  let data = before;
  // Collected data survives only in the state 'step'. Any other state returns an empty object, so
  // the answers are dropped once a scenario ends.
  const reply = (state: SimulateResponse['state'], messages: SimulationMessage[]) => ({
    ...{ state, messages, effects },
    data: state === 'step' ? data : {},
  });

  /** The scenario and the question at which the dialogue stands. */
  const position = () => {
    // `sc` is a stack whose last place is the current one. The scenario comes from the snapshot
    // taken on entry, so a configuration edited between turns does not change the questions
    // already under way. This needs an entered scenario: without a snapshot, reading `steps`
    // throws.
    const { id, i } = data.sc?.at(-1) ?? { id: '', i: 0 };
    const scenario = data.snapshots?.[id] as BotScenario;
    return { scenario, step: scenario.steps[i] };
  };

  const menu = (): SimulationButton[] =>
    config.scenarios
      .filter(({ in_menu, enabled }) => in_menu && enabled)
      .map(({ id, emoji, label }) => ({
        ...{ field_ref: `scenarios.${id}.label`, cmd: `s:${id}` },
        label: [emoji, label].filter(Boolean).join(' '),
      }));

  const greet = () => reply('menu', [say('greeting', config.greeting, DEFAULT_GREETING, menu())]);

  // Puts a new place with index 0 on top of the stack and leaves the outer ones below it. The
  // result is the intro, or no message at all when the intro is null or empty.
  function enter(scenario: BotScenario): SimulationMessage[] {
    data = {
      ...data,
      sc: [...(data.sc ?? []), { id: scenario.id, i: 0 }],
      snapshots: { ...data.snapshots, [scenario.id]: scenario },
    };
    const { id, intro, price } = scenario;
    // An empty price counts as a missing one because of `||`. With the price '1500 ₽', 'Цена:
    // {price}' is shown as 'Цена: 1500 ₽', while raw_text keeps the placeholder.
    const filled = intro?.replaceAll('{price}', price || 'уточнит админ');
    return filled ? [{ ...say(`scenarios.${id}.intro`, filled), raw_text: intro }] : [];
  }

  /** Asks the current question, or ends the scenario after its last one. */
  function goOn(said: SimulationMessage[] = []) {
    // After the last of three steps the index is 3, `step` is undefined and the scenario finishes.
    // A scenario without steps finishes right after its intro.
    const { scenario, step } = position();
    return step ? reply('step', [...said, ...question(scenario, step)]) : finish(said);
  }

  // Only the scenario on top of the stack counts: a nested list ends the whole dialogue with its
  // own outcome, and the outer list is not resumed.
  function finish(said: SimulationMessage[]) {
    const { scenario } = position();
    const { id, label, outcome, final_text } = scenario;
    // Outcomes other than these two find nothing in the table, and the final message then has just
    // the buttons of the menu.
    const link = {
      suggest: { label: 'Предложить запись', url: `https://vk.com/club${groupId}` },
      topic: { label: 'Открыть обсуждение', url: outcome.link ?? '' },
    }[outcome.kind as string];
    // A garage outcome gives a draft and then a push, an admin outcome only the push.
    if (outcome.kind === 'garage') effects.push({ kind: 'draft', text: label, branch: id });
    if (outcome.kind === 'garage' || outcome.kind === 'admin') {
      effects.push({ kind: 'push', text: label, branch: id });
    }
    const end = say(`scenarios.${id}.final_text`, final_text, DEFAULT_FINAL_TEXT, [
      ...(link ? [link] : []),
      ...menu(),
    ]);
    return reply('menu', [...said, end]);
  }

  // Stores the answer under a key such as 'order:name', so that steps with equal ids in different
  // scenarios don't overwrite each other, and moves only the top place of the stack on by one.
  function next(stored: Texts) {
    const { scenario, step } = position();
    const key = `${scenario.id}:${step?.id}`;
    data = {
      ...data,
      answers: { ...data.answers, [key]: stored.text },
      sc: data.sc?.map((place, index, { length }) =>
        index === length - 1 ? { ...place, i: place.i + 1 } : place,
      ),
    };
    return goOn();
  }

  // An option goes on to the next step, gives a reply that ends the questions without effects, or
  // opens another list. The test for a string must come first, because `in` throws on a string.
  function choose({ id, label, then }: BotOption) {
    const { scenario, step } = position();
    if (typeof then === 'string') return next({ text: label });
    if ('reply' in then) {
      const path = `scenarios.${scenario.id}.steps.${step?.id}.options.${id}.then.reply`;
      return reply('menu', [say(path, then.reply, '', menu())]);
    }
    // Found whether or not it is switched on, unlike a scenario started from the menu. If the id
    // is unknown, the dialogue stays silent at the same question.
    const list = config.scenarios.find((each) => each.id === then.scenario);
    if (!list) return reply('step', []);
    data = { ...data, answers: { ...data.answers, [`${scenario.id}:${step?.id}`]: label } };
    return goOn(enter(list));
  }

  /** Photos and texts of one answer may come in several messages, until "Готово". */
  function collect(step: BotStep, { command, text, photo }: Answer) {
    const { scenario } = position();
    const key = `${scenario.id}:${step.id}`;
    const texts = data.media_texts?.[key] ?? '';
    const photos = data.media_attachments?.[key] ?? [];
    // Handled before anything is stored, so the text that comes with the press is not added to the
    // collected answer.
    if (command === 'done') {
      if (!texts && photos.length === 0) return ask('Сначала пришлите текст или фотографии.');
      return next({ text: texts || 'Фотографии' });
    }
    if (!text && !photo) return reply('step', []);
    // The tenth photo arrives when nine are stored and is taken; the eleventh is refused together
    // with its caption, as nothing has been saved yet.
    if (photo && photos.length === 10) return ask('Можно прислать до 10 фотографий.');
    const picture = { type: 'photo' as const, url: 'simulation' as const };
    // Texts are joined by line breaks, without a blank line for a photo that has no caption.
    // `media_attachments` is kept per step, while `attachments` gathers the photos of all steps
    // and stops at 10.
    data = {
      ...data,
      media_texts: { ...data.media_texts, [key]: [texts, text].filter(Boolean).join('\n') },
      media_attachments: {
        ...data.media_attachments,
        [key]: photo ? [...photos, picture] : photos,
      },
      attachments: photo ? [...(data.attachments ?? []), picture].slice(0, 10) : data.attachments,
    };
    return ask('Принято! Пришлите ещё или нажмите «Готово».', [{ label: 'Готово', cmd: 'done' }]);
  }

  /** Says something that has no text in the bot's configuration. */
  const ask = (
    text: string,
    buttons: SimulationButton[] = position().step ? quickAnswers(position().step as BotStep) : [],
  ) => reply('step', [{ text, buttons }]);

  return {
    reply,
    greet,
    ask,

    begin(scenario: BotScenario) {
      // Answers and places of a scenario left halfway are dropped, so the new one starts with an
      // empty stack.
      data = {};
      return goOn(enter(scenario));
    },

    answer(given: Answer) {
      const { step } = position();
      if (!step) return greet();
      const { command, id, text, photo } = given;
      // Stands before the checks by kind, so an optional step of any kind can be skipped. The
      // stored empty string does not count as an answer in `leave`.
      if (command === 'skip' && step.optional) return next({ text: '' });
      if (step.kind === 'media') return collect(step, given);
      if (step.kind === 'choice') {
        const option = step.options?.find((each) => command === 'o' && each.id === id);
        // The bot waits for a press; the administrator sees what was written.
        return option ? choose(option) : reply('step', []);
      }
      // The type has to be pressed, not typed; the label that comes as text with the command 'a',
      // such as 'ИП', is what gets stored.
      if (step.kind === 'ad_type' && command !== 'a') return reply('step', []);
      if (!text) return ask(photo ? 'Здесь нужен ответ текстом.' : 'Напишите ответ.');
      // Only the length and the digits are checked: '1234567890' passes, while 11 digits or a
      // space inside bring the question back.
      if (step.kind === 'inn' && !/^(\d{10}|\d{12})$/.test(text)) {
        return ask('В ИНН 10 или 12 цифр. Проверьте и пришлите ещё раз.');
      }
      return next({ text });
    },

    /** Ends the dialogue without a word; what was collected for the garage becomes a draft. */
    leave(state: 'closed' | 'paused') {
      // Outside a scenario there is no stack, and `position` would throw, so nothing is looked up.
      const { scenario } = data.sc ? position() : {};
      // Skipped steps leave empty strings, which don't count; one photo is enough. News with a
      // single photo, left for six hours, gives one draft with the reason 'closed' and no push.
      const hasAnswers =
        Object.values(data.answers ?? {}).some(Boolean) || (data.attachments ?? []).length > 0;
      if (scenario?.outcome.kind === 'garage' && hasAnswers) {
        effects.push({ kind: 'draft', text: scenario.label, branch: scenario.id, reason: state });
      }
      return reply(state, []);
    },
  };
}

/**
 * raw_text keeps null, which shows that the fallback was used. An empty string is a text of its
 * own and is not replaced.
 */
const say = (
  field_ref: string,
  text: string | null,
  fallback = '',
  buttons: SimulationButton[] = [],
): SimulationMessage => ({ field_ref, raw_text: text, text: text ?? fallback, buttons });

function question(scenario: BotScenario, step: BotStep): SimulationMessage[] {
  const path = `scenarios.${scenario.id}.steps.${step.id}`;
  const options = (step.options ?? []).map(({ id, label }) => ({
    ...{ field_ref: `${path}.options.${id}.label`, label, cmd: `o:${id}` },
  }));
  const asked = say(`${path}.prompt`, step.prompt, '', [...options, ...quickAnswers(step)]);
  if (step.kind !== 'ad_type') return [asked];
  const notice = say(
    `scenarios.${scenario.id}.privacy_notice`,
    scenario.privacy_notice,
    PRIVACY_NOTICE,
  );
  return [notice, asked];
}

/** The buttons that the bot itself puts under a question. */
function quickAnswers({ kind, optional }: BotStep): SimulationButton[] {
  // A press on a date or time has no command and is judged by its text alone, so a typed date does
  // as well. The other buttons carry the command that `answer` or `collect` looks for.
  const answers: Partial<Record<BotStep['kind'], SimulationButton[]>> = {
    date: [{ label: 'Сегодня' }, { label: 'Завтра' }],
    time: [{ label: 'Утром' }, { label: 'Днём' }, { label: 'Вечером' }],
    media: [{ label: 'Готово', cmd: 'done' }],
    ad_type: ['Юрлицо', 'ИП', 'Физлицо'].map((label) => ({ label, cmd: 'a' })),
  };
  return [...(answers[kind] ?? []), ...(optional ? [{ label: 'Пропустить', cmd: 'skip' }] : [])];
}
