import { expect } from '@playwright/test';
import { inTown } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { garage, walls } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Субботник в парке';

/** Sends the first of two waiting posts by a shortcut; the second must stay, however often it is pressed. */
export const journey: Journey = {
  data: () => ({
    ...inTown([{ post_text: text }, { post_text: 'Каток открыт' }]),
    shortcuts: [{ shortcut_type: 'publish_next', label: 'Дальше' }],
  }),
  open: (user) => user.findsTheApp('Дальше'),
  // Not while the button is busy: the press could come after the first post is out, and send the second one.
  press: async (user) => {
    const tile = user.page.getByRole('button', { name: 'Дальше' });
    if ((await tile.getAttribute('aria-busy')) === 'true') return;
    await user.press('Дальше');
    await user.press('Отправить');
  },
  done: async (user) =>
    user.heard(/^Пост (размещён в: Город у моря|«Субботник в парке» уже вышел)/),
  truth: async ({ account }) => {
    expect(await walls(account, text)).toEqual([TOWN]);
    expect(await garage(account)).toEqual([['Каток открыт', TOWN, 'pending']]);
  },
};
