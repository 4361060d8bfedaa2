/*
 * Queues a few delayed events on the account, from 45 to 170 seconds after the start: a recipe
 * correction, what visitors write, comment and suggest, and the submission of a waiting report.
 * Each event is a closure handed to later, so its arguments are worked out when it runs and not
 * when demoLife is called.
 */
import { later } from '../later';
import { submitWaitingReport } from '../ord';
import { getVk } from '../vk/getVk';
import { visitors } from '../vk/visitors';
import { findNewestPost } from '../vk/wallRecords';
import type { Account, World } from '../world';
import { KITCHEN, TOWN } from './communities';
import { correctRecipe } from './teams';

/** What others do in the demo account, so many seconds after the start. */
export function demoLife(world: World, account: Account) {
  // Reads the posts on each call. The calls below sit inside the delayed closures, so a comment
  // goes under whatever post is newest at that moment, even one that appeared after the start.
  const findNewest = (group: number) => findNewestPost(getVk(account).posts, group);

  later(account, 45, () => correctRecipe(world, account));
  later(account, 60, () =>
    visitors.writes(account, {
      group: TOWN,
      person: 3,
      text: 'Добрый вечер! Салют сегодня будет?',
    }),
  );
  later(account, 100, () =>
    visitors.comments(account, {
      group: KITCHEN,
      person: 2,
      post: findNewest(KITCHEN).id,
      text: 'Уже варю, пахнет на весь подъезд 😋',
    }),
  );
  // Apart from letter case, the text holds the phrase «заработок без вложений», which demoRules in
  // guard.ts lists among the stop words of TOWN. Reword one and the two no longer correspond.
  later(account, 130, () =>
    visitors.comments(account, {
      group: TOWN,
      person: 9,
      post: findNewest(TOWN).id,
      text: 'Ищете подработку? Заработок без вложений, пишите в личку',
    }),
  );
  later(account, 150, () =>
    visitors.suggests(account, {
      group: TOWN,
      person: 5,
      text: 'Нашли на набережной ключи с брелоком-китом. Чьи?',
    }),
  );
  later(account, 170, () => submitWaitingReport(account));
}
