/*
 * Changes the community of a post and sends it straight away, then checks that it was published in
 * the new community alone. Both opening and pressing look at how far an earlier attempt got, so a
 * post that has already moved isn't moved again.
 */
import { expect } from '@playwright/test';
import { KITCHEN } from '../../../../service/demo/communities';
import { garage, onePost, walls } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Пирог дня';
const isMoved = 'Группа публикации: Тёплая кухня. Сменить группу';

/** Moves a post to another community and publishes it at once. */
export const journey: Journey = {
  data: () => onePost(text),
  open: async (user) => {
    await user.press('Гараж');
    // Takes the community of the first post. The defaults leave it undefined if the garage is
    // empty.
    const [[, community] = []] = await garage(user.account);
    // A post already moved belongs to the kitchen, so that group has to be chosen in the garage
    // first.
    if (community === KITCHEN) {
      await user.press(/^Выбрать группу гаража/);
      await user.press(user.page.getByRole('radio', { name: 'Тёплая кухня' }));
    }
    await user.unfold('Без таймера');
    await user.press(/^(Город у моря|Тёплая кухня) .*таймер/);
  },
  press: async (user) => {
    // The button's name tells which community is set, so a finished move is skipped.
    if (!(await user.page.getByRole('button', { name: isMoved }).isVisible())) {
      await user.press(/^Группа публикации/);
      await user.press(user.page.getByRole('radio', { name: 'Тёплая кухня' }));
    }
    // Waits until the screen shows the new community.
    await user.findsTheApp(isMoved);
    await user.press('Отправить');
    await user.press('Отправить');
  },
  done: async (user) => user.heard('Пост размещён в: Тёплая кухня'),
  truth: async ({ account }) => {
    // Sending before the move took effect would put the town here.
    expect(await walls(account, text)).toEqual([KITCHEN]);
    expect(await garage(account)).toEqual([]);
  },
};
