import type { Page } from '@playwright/test';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { localIssues } from '@/records/bot/botIssues';
import { type BotScenario, BotScenarioSchema } from '@/records/bot/botScenario';
import { TOWN } from '../service/demo/communities';
import { connectedAccount, connectedGroups } from '../service/demo/connectedAccount';
import { bench, screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';

const BUTTONS = 8;

/** 24 lists of 10 questions, 270 KB: each button leads to two nested lists. */
function largestBot() {
  const scenarios = Array.from({ length: 3 * BUTTONS }, (_, index): BotScenario => {
    const in_menu = index < BUTTONS;
    const steps = Array.from({ length: 10 }, (_, step) => ({
      id: `q_${step}`,
      kind: step < 2 && in_menu ? 'choice' : 'text',
      prompt: `Вопрос ${step + 1}. ${'Расскажите об этом подробнее. '.repeat(24)}`,
      options:
        step < 2 && in_menu
          ? [
              // biome-ignore lint/suspicious/noThenProperty: the app's name; the value is never awaited
              { id: `a_${step}`, label: 'Ещё', then: { scenario: `s_${index + (step + 1) * 8}` } },
              { id: `b_${step}`, label: 'Дальше' },
            ]
          : null,
    }));
    return BotScenarioSchema.parse({
      ...{ id: `s_${index}`, label: `Кнопка ${index + 1}`, enabled: in_menu, in_menu, steps },
    });
  });
  return { ...emptyBotConfig(), scenarios };
}

const bot = largestBot();
bench('the check of the largest bot', () => {
  const [issue] = localIssues(bot);
  if (issue) throw new Error(issue.message);
});

async function openBot(page: Page) {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Ещё' }).click();
  await page.getByRole('button', { name: 'Бот-секретарь' }).click();
  await page.getByRole('button', { name: 'Город у моря' }).last().click();
  await page.getByRole('button', { name: 'Развернуть кнопку меню «Кнопка 1»' }).click();
}

const groups = connectedGroups().map((group) =>
  group.group_id === String(TOWN) ? { ...group, bot_enabled: true, bot } : group,
);
const data = connectedAccount({ groups, secretary_bot_enabled: true });

screenBench(
  'a letter typed into the largest bot',
  async (page) => {
    const field = page.getByRole('textbox', { name: 'Подпись кнопки меню' });
    if (!(await field.isVisible())) await openBot(page);
    return measureKeyPress(page, field);
  },
  { data },
);

screenBench(
  'a letter typed into a question of the largest bot',
  async (page) => {
    const field = page.getByRole('textbox', { name: 'Текст вопроса' });
    if (!(await field.isVisible())) {
      await openBot(page);
      await page.getByRole('button', { name: /^Изменить вопрос 3/ }).click();
    }
    return measureKeyPress(page, field);
  },
  { data },
);
