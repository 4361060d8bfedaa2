import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../accountContent';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';

const text = 'Завтра субботник';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
    await user.tick('Таймер');
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) => user.heard('Новость добавлена в гараж'),
  truth: async ({ account }) => {
    expect(await garage(account)).toEqual([[text, TOWN, 'scheduled']]);
    // The app proposes a full hour.
    const items = await account.garage();
    const seconds = (Date.parse(items[0]?.scheduled_at ?? '') / 1000) % 3600;
    expect(Math.min(seconds, 3600 - seconds)).toBeLessThan(15);
  },
  others: switchesCommunity,
};
