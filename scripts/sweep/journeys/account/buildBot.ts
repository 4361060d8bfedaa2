/*
 * Gives a community's bot one more button with its own question, and checks that the other buttons
 * survive the save. The town starts with a demo bot already switched on. Opening the screen either
 * creates the button or picks up an unsaved one, and pressing only saves. The check reads the
 * stored buttons back, also when another device has renamed one of them.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { demoBot } from '../../../../service/demo/bots';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../../../service/demo/connectedAccount';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';

/**
 * Group ids are text in the settings, so the constant is converted before the strict comparison.
 */
const isTown = ({ group_id }: { group_id: string }) => group_id === String(TOWN);

/**
 * Reads the buttons of the town's bot. A missing town, a missing bot or another bot version gives
 * an empty list, so the checks fail on a count and not on a property of undefined.
 */
async function storedButtons(account: TestAccount) {
  const { groups } = await account.request<Settings>('GET', '/settings');
  const bot = groups.find(isTown)?.bot;
  return bot?.version === 2 ? bot.scenarios : [];
}

/** Adds a button to a community's bot, changes its question in a sheet, and saves. */
export const journey: Journey = {
  data: () => {
    // Builds a new object for the town and passes the other groups on as they are.
    const groups = connectedGroups().map((group) =>
      isTown(group) ? { ...group, bot_enabled: true, bot: demoBot() } : group,
    );
    return connectedAccount({ groups, secretary_bot_enabled: true });
  },
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Бот-секретарь');
    await user.press('Город у моря');
    await user.press('Что бот умеет');
    // After a restart the new button is still in the unsaved settings, perhaps with its first question.
    if (user.isBack && (await user.sees('Столик'))) {
      await user.press('Развернуть кнопку меню «Столик»');
      // The question was changed before the restart, so nothing is left to edit. Otherwise the
      // code goes on to the sheet below.
      if (await user.sees('1. Сколько вас?')) return;
    } else {
      await user.press('+ Своя кнопка');
      await user.type('Подпись кнопки меню', 'Столик');
    }
    // Both branches arrive here with a button whose first question still has its initial wording.
    await user.press('Изменить вопрос 1: Как к вам обращаться?');
    await user.type('Текст вопроса', 'Сколько вас?');
    await user.press('Готово');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Настройки сохранены'),
  truth: async ({ account }) => {
    const buttons = await storedButtons(account);
    // The array must match in length: one such button with one step. A button added twice fails
    // here.
    expect(buttons.filter(({ label }) => label === 'Столик')).toMatchObject([
      { steps: [{ prompt: 'Сколько вас?' }] },
    ]);
    // The new button plus three others, so losing one of the others fails too.
    expect(buttons).toHaveLength(4);
  },
  others: {
    'another device renames a button': async ({ account }) => {
      const { groups } = await account.request<Settings>('GET', '/settings');
      for (const { bot } of groups) {
        // A bot of another version yields no button, and its group is posted back unchanged.
        const [button] = bot?.version === 2 ? bot.scenarios : [];
        if (button) button.label = 'Рекламодателям';
      }
      await account.request('POST', '/settings', { groups });
    },
  },
};
