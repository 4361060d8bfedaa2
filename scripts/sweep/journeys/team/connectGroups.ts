import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';
import { createOwnTeam, getTeamGroups, openOwnTeam } from '../../openOwnTeam';

const all = ['Город у моря', 'Приют «Добрая лапа»', 'Тёплая кухня'];

/** Connects two more communities to the owner's team. */
export const journey: Journey = {
  before: createOwnTeam,
  open: async (user) => {
    await openOwnTeam(user, 'Сообщества команды');
    // Those that have arrived before a restart can't be chosen any more.
    for (const name of all.slice(1)) {
      if ((await getTeamGroups(user.account)).includes(name)) continue;
      await user.tick(name);
    }
  },
  press: (user) => user.press(/^Подключить выбранные/),
  done: (user) => user.sees('Все ваши сообщества уже в команде'),
  truth: async ({ account }) => expect((await getTeamGroups(account)).sort()).toEqual(all),
};
