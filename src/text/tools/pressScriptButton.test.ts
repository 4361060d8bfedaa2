/*
 * Presses script buttons on a simulated editor, a plain variable, and compares the final text and
 * the toasts with what is expected. The cases cover a successful change, typing during the run,
 * and tools that fail or find nothing to do.
 */
import { VkApiError } from '@/core/api/VkApiError';
import { onToast } from '@/core/toast';
import type { ScriptAction } from './presetButtons';
import { pressScriptButton } from './pressScriptButton';
import type { ScriptContext } from './runScript';

/** Presses a button in an editor; `typing` is what the user has typed by the time the tool ends. */
async function press(
  action: ScriptAction,
  start: string,
  context: ScriptContext = {},
  typing?: string,
) {
  const told: string[] = [];
  onToast(({ type, message }) => told.push(`${type}: ${message}`));
  let text = start;
  const changeText = (after: string) => {
    text = after;
  };
  // Not awaited yet: the call runs synchronously up to its first `await` and has read the starting
  // text by then.
  const run = pressScriptButton(action, { readText: () => text, changeText }, context);
  // So this assignment acts as typing during the run. Without `typing` the text stays as it is.
  text = typing ?? text;
  await run;
  return { text, told };
}

/**
 * Stands for VK refusing a request; the toast is expected to carry a Russian explanation instead
 * of this English message.
 */
const refuse = async () => {
  throw new VkApiError(6, 'Too many requests');
};

beforeEach(() => {
  // A failing tool also logs a warning, which would clutter the test output.
  jest.spyOn(console, 'warn').mockImplementation();
});

test('a changed text goes to the editor without a word', async () => {
  expect(await press('clean', 'а  б')).toEqual({ text: 'а б', told: [] });
});

test('what was typed meanwhile wins over the result', async () => {
  const { text, told } = await press('clean', 'а  б', {}, 'а  б в');
  expect({ text, told }).toEqual({
    text: 'а  б в',
    told: ['info: Текст изменился, нажмите ещё раз'],
  });
});

test.each<[ScriptAction, ScriptContext, string]>([
  ['shout', {}, 'info: Слов капсом не нашёл'],
  [
    'hashtags',
    { hashtags: ' ' },
    'error: У сообщества нет хештегов: задайте их в карточке группы в настройках',
  ],
  ['hashtags', {}, 'error: Хештеги этого сообщества знает только его владелец: впишите их сами'],
  [
    'replace',
    { replacements: [] },
    'error: Пары замены не заданы: настройте их в «Кнопках под текстовым вводом»',
  ],
  ['replace', { replacements: [{ find: 'нет' }] }, 'info: Ни одна пара замены не встретилась'],
  [
    'vk_mentions',
    { vkCall: refuse },
    'error: ВКонтакте не успевает отвечать. Попробуйте через минуту',
  ],
  ['vk_mentions', { vkCall: () => Promise.reject(new Error('')) }, 'error: Скрипт не сработал'],
])('%s with %j leaves the text and says why', async (action, context, notice) => {
  const { text, told } = await press(action, 'Мы: vk.com/durov', context);
  expect(text).toBe('Мы: vk.com/durov');
  // Only the last toast counts, because "vk_mentions" first announces that it is looking up names.
  expect(told.at(-1)).toBe(notice);
});
