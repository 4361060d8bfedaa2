import type { Page } from '@playwright/test';
import { KITCHEN, SHELTER } from '../../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../../service/demo/connectedAccount';
import { down, row, type Screen } from '../Screen';

const bots = ['Ещё', 'Бот-секретарь'];
const toggle = (page: Page) =>
  page.getByRole('switch', { name: 'Бот отвечает в сообщениях' }).click();

const groups = connectedGroups();

/** One community without a key, and one that is known by its short name only. */
const unready = connectedAccount({
  secretary_bot_enabled: true,
  groups: groups.map((group) => ({
    ...group,
    ...(group.group_id === String(KITCHEN) && { community_token: '' }),
    ...(group.group_id === String(SHELTER) && { group_id: 'dobraya_lapa' }),
  })),
});

export const botScreens: Screen[] = [
  { name: 'bots', steps: bots },
  { name: 'bots-on', steps: [...bots, row('Город у моря'), 'Как бот себя ведёт'] },
  { name: 'bots-never', steps: [...bots, row('Тёплая кухня')] },
  { name: 'bots-switched', steps: [...bots, row('Тёплая кухня'), toggle] },
  { name: 'bots-no-key', data: unready, steps: [...bots, row('Тёплая кухня')] },
  { name: 'bots-no-number', data: unready, steps: [...bots, row('Приют «Добрая лапа»')] },
  { name: 'bots-journal', steps: [...bots, row('Город у моря'), 'Что делали люди →'] },
  { name: 'bots-journal-end', steps: [...bots, row('Город у моря'), 'Что делали люди →', down] },
  { name: 'bots-journal-empty', steps: [...bots, row('Тёплая кухня'), 'Что делали люди →'] },
  {
    name: 'bots-journal-off',
    data: connectedAccount({ secretary_bot_enabled: true }),
    steps: [...bots, row('Город у моря'), 'Что делали люди →'],
  },
];
