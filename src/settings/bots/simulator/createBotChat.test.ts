/*
 * Drives createBotChat against the service's own simulation, with each reply held back until the
 * test lets it go. That makes it possible to edit the bot, fail a request or start over while an
 * answer is still on its way. The tests then compare the texts of the turns in the store, one
 * string for each turn.
 */
import { waitFor } from '@testing-library/react-native';
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import type { BotScenario } from '@/records/bot/botScenario';
import { botTemplates } from '../../../../service/bots/botTemplates';
import { simulateTurn } from '../../../../service/bots/simulation';
import { patchScenario, patchStep } from '../constructor/editBot';
import { createBotChat } from './createBotChat';

/**
 * The real template, whose first two questions, the name and the date, are the texts expected
 * below.
 */
const order = botTemplates().find(({ id }) => id === 'order') as BotScenario;
const bot: BotConfigV2 = {
  ...emptyBotConfig(),
  greeting: 'Привет!',
  scenarios: [{ ...order, enabled: true }],
};
/**
 * The same bot with another wording for the name step; its structure stays as it was, so the
 * dialogue can go on.
 */
const asking = (prompt: string) => patchStep(bot, 'order', 'name', { prompt });

/** A chat whose requests wait for `reply` or `fail`. */
function openChat() {
  const waiting: { go: () => void; fail: () => void }[] = [];
  const simulate = jest.fn(
    (request) =>
      new Promise<ReturnType<typeof simulateTurn>>((resolve, reject) => {
        // The answer is worked out on release but from the config inside the request, so a late
        // reply still speaks for the bot it was sent to.
        const go = () => resolve(simulateTurn(request.config, request));
        waiting.push({ go, fail: () => reject(new Error('offline')) });
      }),
  );
  const chat = createBotChat({ simulate, onIssue: () => {} });
  const next = async () => {
    // The chat may send its request a little later, so this waits for one instead of failing on an
    // empty queue.
    await waitFor(() => expect(waiting).not.toHaveLength(0));
    // Requests are answered in the order in which they were sent.
    return waiting.shift() as (typeof waiting)[0];
  };
  return {
    chat,
    simulate,
    reply: async () => (await next()).go(),
    fail: async () => (await next()).fail(),
    shows: (...texts: string[]) =>
      waitFor(() => {
        const { turns } = chat.store.getState();
        // Messages of one turn are joined by commas, and a turn without messages gives an empty
        // string.
        const said = turns.map(({ response }) => response.messages.map(({ text }) => text).join());
        expect(said).toEqual(texts);
      }),
  };
}

/**
 * The first update alone brings the greeting, so each test that begins here has one turn and no
 * open request.
 */
async function openOrder() {
  const opened = openChat();
  opened.chat.update(bot);
  await opened.reply();
  await opened.shows('Привет!');
  return opened;
}
const press = { cmd: 's:order', text: 'Заказ' };

test('a text that is changed while the bot answers is asked for again', async () => {
  const { chat, reply, shows } = await openOrder();
  chat.send(press, 'Заказ');
  chat.update(asking('Ваше имя?'));
  // The first reply carries the old wording and the second the new one; the turn must end with the
  // new one and appear once.
  await reply();
  await reply();
  await shows('Привет!', 'Ваше имя?');
});

test('only the turns that show edited texts are played again, each in its place', async () => {
  const { chat, reply, shows, simulate } = await openOrder();
  chat.send(press, 'Заказ');
  await reply();
  await shows('Привет!', 'Как к вам обращаться?');
  chat.send({ text: 'Аня' }, 'Аня');
  await reply();
  await shows('Привет!', 'Как к вам обращаться?', 'На какую дату планируем?');
  // Counting starts afresh here, so the single call expected below is the replay of the name turn.
  // The greeting and the date question do not show the edited text and are not asked for again.
  simulate.mockClear();
  chat.update(asking('Ваше имя?'));
  chat.replayTexts('scenarios.order.steps.name');
  await reply();
  await shows('Привет!', 'Ваше имя?', 'На какую дату планируем?');
  expect(simulate).toHaveBeenCalledTimes(1);
});

test('a message that has failed goes out once by its retry, and edited turns follow it', async () => {
  const { chat, reply, fail, shows } = await openOrder();
  const clearInput = jest.fn();
  chat.send(press, 'Заказ', clearInput);
  await fail();
  await waitFor(() =>
    expect(chat.store.getState()).toMatchObject({ busy: false, problem: 'failed' }),
  );
  // A failed message has not arrived, so the input must keep its text.
  expect(clearInput).not.toHaveBeenCalled();
  chat.update({ ...bot, greeting: 'Добрый день!' });
  chat.replayTexts('greeting');
  // Although a replay of the greeting was asked for, the first request to go out is the failed
  // message. The greeting is still the old one after it, and the second reply brings the new one.
  await reply();
  await shows('Привет!', 'Как к вам обращаться?');
  expect(clearInput).toHaveBeenCalledTimes(1);
  await reply();
  await shows('Добрый день!', 'Как к вам обращаться?');
});

test('another structure starts over, and a reply to the older bot is never shown', async () => {
  const { chat, reply, shows } = await openOrder();
  chat.send(press, 'Заказ');
  // A new outcome changes the structure and not just a text, and update returns true for it.
  expect(
    chat.update(patchScenario(bot, 'order', { outcome: { kind: 'garage', link: null } })),
  ).toBe(true);
  // The first reply belongs to the press sent to the older bot and must leave no turn; the second
  // is the greeting of the new dialogue.
  await reply();
  await reply();
  await shows('Привет!');
});

test('a button that is switched off runs for its test, until the dialogue starts over', async () => {
  const off = patchScenario(bot, 'order', { enabled: false });
  const { chat, reply, shows } = openChat();
  chat.update(off);
  await reply();
  await shows('Привет!');
  // The test begins at the first question of the scenario, without the greeting and although the
  // scenario is off.
  chat.test('order');
  await reply();
  await shows('Как к вам обращаться?');
  chat.restart();
  await reply();
  await shows('Привет!');
  // After the restart the scenario counts as off again, so the greeting offers no button for it.
  expect(chat.store.getState().turns[0]?.response.messages[0]?.buttons).toEqual([]);
});
