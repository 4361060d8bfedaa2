import type { Page } from '@playwright/test';
import { enlargeLetters } from '../../scripts/photos/pageScripts';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { communityKey } from '../../service/vk/demoKeys';
import { wallComment, wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import {
  answer,
  button as anyButton,
  leaveApp,
  openTab,
  openWallPost,
  returnToApp,
  switchElsewhere,
  waitInVain,
} from '../user';

const [DMITRY, MARINA] = [FIRST_PERSON + 1, FIRST_PERSON + 2];

const button = (page: Page, name: string | RegExp) =>
  anyButton(page, name).filter({ visible: true });
const answerField = (page: Page) =>
  page.getByLabel(/^(Написать комментарий|Ответ от имени группы)/).filter({ visible: true });

/** Two communities whose posts and comments bear the same numbers. */
const twins = {
  posts: [
    wallPost({ id: 900, owner_id: -TOWN, text: 'Город просыпается' }),
    wallPost({ id: 900, owner_id: -KITCHEN, text: 'Кухня просыпается' }),
  ],
  comments: [
    wallComment({ id: 901, owner_id: -TOWN, post_id: 900, from_id: DMITRY, text: 'Где маяк?' }),
    wallComment({ id: 901, owner_id: -KITCHEN, post_id: 900, from_id: MARINA, text: 'Где соль?' }),
  ],
};
const account = { ...connectedAccount(), vk: twins };
test.use({ data: account });

/** Who wrote what under which post, without what was there before. */
async function answers(account: TestAccount) {
  const written = await Promise.all(
    [TOWN, KITCHEN].map(async (group) => {
      const { items } = await account.vk<{
        items: { text: string; from_id: number; thread: { items: never[] } }[];
      }>('wall.getComments', {
        owner_id: -group,
        post_id: 900,
        count: 100,
        thread_items_count: 10,
      });
      return items
        .flatMap(({ thread, ...comment }) => [comment, ...(thread.items as (typeof comment)[])])
        .filter(({ from_id }) => from_id < 0)
        .map(({ text, from_id }) => [group, from_id, text]);
    }),
  );
  return written.flat();
}

async function openFeed(page: Page) {
  await openTab(page, 'Стена');
  await button(page, 'Действия со стеной').click();
  await button(page, 'Комментарии').click();
}

async function findComment(page: Page) {
  await openFeed(page);
  await button(page, 'Поиск по комментариям').click();
  await page.getByLabel('Поиск по тексту').fill('маяк');
}

test.describe('a post of another community than the active one', () => {
  const chosen = connectedAccount({ comments_group_id: String(KITCHEN) });
  test.use({ data: { ...chosen, vk: twins } });

  test('is answered in that community’s name, under that post', async ({ page, account }) => {
    await openFeed(page);
    await button(page, 'Запись: Кухня просыпается').click();
    await expect(page.getByRole('heading', { name: 'Запись' })).toBeVisible();
    await expect(page.getByText('Где маяк?')).toBeHidden();

    await button(page, 'Ответить').click();
    await answerField(page).fill('В верхнем шкафу');
    await expect(page.getByText('От имени «Тёплая кухня»')).toBeVisible();
    await button(page, 'Отправить').click();
    await expect(page.getByText('Ответ отправлен')).toBeVisible();
    await expect(page.getByText('В верхнем шкафу')).toBeVisible();
    expect(await answers(account)).toEqual([[KITCHEN, -KITCHEN, 'В верхнем шкафу']]);
  });
});

test('an answer begun for one community goes there after a switch to another', async ({
  page,
  account,
}) => {
  await openFeed(page);
  await button(page, 'Ответить').click();
  await answerField(page).fill('За мысом');
  await switchElsewhere(page, account, KITCHEN);
  await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
  await expect(page.getByText('От имени «Город у моря»')).toBeVisible();
  await expect(page.getByText('Ответ для: Дмитрий Волков')).toBeVisible();
  await button(page, 'Отправить').click();
  await expect(page.getByText('Ответ отправлен')).toBeVisible();
  expect(await answers(account)).toEqual([[TOWN, -TOWN, 'За мысом']]);

  // So does a post made of the comment.
  await button(page, 'Текст в новость').click();
  await expect(button(page, /^Группа публикации: Город у моря/)).toBeVisible();
});

test('who answers the next comment while an answer is refused sends neither to the wrong person', async ({
  page,
  account,
}) => {
  await account.happens('comments', { group: TOWN, person: 3, post: 900, text: 'А пляж?' });
  await openFeed(page);
  await button(page, 'Ответить').last().click();
  await answerField(page).fill('За мысом');
  await account.fault({ path: '/vk/wall-comments/reply', held: 'request', status: 422 });
  await button(page, 'Отправить').click();
  await expect(answerField(page)).toHaveValue('');
  await button(page, 'Ответить').first().click();
  await answerField(page).fill('За мостом');
  await account.letGo();
  await expect(page.getByText('вернётся в поле после этого ответа: «За мысом»')).toBeVisible();
  await button(page, 'Отправить').click();
  await expect(page.getByText('Ответ отправлен')).toBeVisible();
  await expect(answerField(page)).toHaveValue('За мысом');
  await expect(page.getByText('Ответ для: Дмитрий Волков')).toBeVisible();
  expect((await answers(account)).map(([, , text]) => text)).toEqual(['За мостом']);
});

test('an open post shows what becomes of it after a switch to another community', async ({
  page,
  account,
}) => {
  await openPost(page);
  await switchElsewhere(page, account, KITCHEN);
  await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
  const menu = () => button(page, 'Действия с записью').click();
  await menu();
  await button(page, 'Закрепить').click();
  await menu();
  await expect(button(page, 'Открепить')).toBeVisible();
  await button(page, 'Удалить по таймеру').click();
  await button(page, 'Поставить').click();
  await menu();
  await expect(button(page, 'Отменить таймер удаления')).toBeVisible();
});

test.describe('a community chosen in the settings for the recent comments', () => {
  const chosen = connectedAccount({ comments_group_id: String(KITCHEN), comments_days: 7 });
  test.use({ data: { ...chosen, vk: twins } });

  test('is shown and answers, whichever is active', async ({ page, account }) => {
    await openFeed(page);
    await expect(page.getByText('Тёплая кухня · за неделю · 1 шт.')).toBeVisible();
    await button(page, 'Ответить').click();
    await answerField(page).fill('В шкафу');
    await button(page, 'Отправить').click();
    await expect(page.getByText('Ответ отправлен')).toBeVisible();
    expect(await answers(account)).toEqual([[KITCHEN, -KITCHEN, 'В шкафу']]);
  });
});

const keyless = connectedAccount({
  groups: [{ group_id: String(TOWN), display_name: 'Город у моря' }],
});

for (const [place, open, request, data] of [
  ['the feed', openFeed, { path: '/vk/wall-comments/reply' }, account],
  [
    'the feed without the community’s key',
    openFeed,
    { path: '/vk/wall-comments/reply' },
    { ...keyless, vk: twins },
  ],
  ['a post', openPost, { path: '/vk/proxy', vk: 'wall.createComment' }, account],
] as const) {
  test.describe(`an answer from ${place}`, () => {
    test.use({ data });

    test('whose reply was lost stands there once, however often it is sent', async ({
      page,
      account,
    }) => {
      await open(page);
      await button(page, 'Ответить').click();
      await answerField(page).fill('За мысом');
      await account.fault({ ...request, lost: 'reply', outage: 60_000 });
      await button(page, 'Отправить').click();
      await waitInVain(page, /неизвестно, дошёл ли ответ/);
      await account.clearFaults();
      await expect(answerField(page)).toHaveValue('За мысом');
      await button(page, 'Отправить').click();
      await expect(page.getByText('Ответ отправлен')).toBeVisible();
      expect(await answers(account)).toEqual([[TOWN, -TOWN, 'За мысом']]);
    });
  });
}

async function openPost(page: Page) {
  await openTab(page, 'Стена');
  await openWallPost(page, 'Город просыпается');
}

test.describe('people and communities', () => {
  test.use({ data: connectedAccount() });

  test('lead to each other and back to a half-typed answer', async ({ page }) => {
    await openFeed(page);
    await button(page, 'Ответить').first().click();
    await answerField(page).fill('Начало ответа');
    await button(page, /^Артём Никитин/)
      .first()
      .click();
    await expect(page.getByText('Снял вчерашний закат')).toBeVisible();
    await page.getByRole('link', { name: 'Город у моря' }).click();
    await expect(page.getByText('Новости, афиша и закаты')).toBeVisible();
    await button(page, /^Комментарии: /)
      .first()
      .click();
    // With the comment's age, such as "40 мин.".
    await button(page, /^Сергей Лебедев\s*[1-9]/).click();
    await expect(page.getByText('Море лечит')).toBeVisible();

    for (const shown of ['Красота!', 'Новости, афиша и закаты', 'Снял вчерашний закат']) {
      await page.keyboard.press('Escape');
      await expect(page.getByText(shown).filter({ visible: true }).first()).toBeVisible();
    }
    await page.keyboard.press('Escape');
    await expect(answerField(page)).toHaveValue('Начало ответа');
    await page.keyboard.press('Escape');
    await expect(page.getByText('Закат сегодня')).toBeVisible();
    await button(page, 'Действия со стеной').click();
    await button(page, 'Комментарии').click();
    await expect(answerField(page)).toHaveValue('Начало ответа');
  });

  test('have posts that go into the garage once, whatever became of the reply', async ({
    page,
    account,
  }) => {
    await openFeed(page);
    await button(page, /^Артём Никитин/)
      .first()
      .click();
    await account.fault({ path: '/garage/from-message', lost: 'reply' });
    await button(page, 'В Гараж').first().click();
    await expect(page.getByText('Добавлено в Гараж')).toBeVisible();
    await expect(button(page, 'Добавлено')).toBeDisabled();
    const items = await account.garage();
    expect(items.map(({ source_url }) => source_url)).toEqual([
      expect.stringContaining(`/wall${FIRST_PERSON + 5}_`),
    ]);
  });
});

for (const isKilled of [false, true]) {
  const when = isKilled ? ' and the app ends before it hears of it' : '';
  test(`a deleted comment stays away, though the service and the device still know it${when}`, async ({
    page,
    account,
  }) => {
    await openFeed(page);
    await expect(page.getByText('Где маяк?')).toBeVisible();
    const known = await account.request('GET', `/vk/wall-comments?group_id=${TOWN}`);
    await account.fault(
      { method: 'GET', path: '/vk/wall-comments', status: 200, body: known, times: 50 },
      { method: 'DELETE', path: '/vk/wall-comments/*', replyDelay: isKilled ? 60_000 : 0 },
    );
    await button(page, /^Удалить комментарий/).click();
    await button(page, 'Удалить').click();
    if (isKilled) await expect.poll(() => account.log('DELETE')).toHaveLength(1);
    else await expect(page.getByText('Комментарий удалён')).toBeVisible();
    await expect(page.getByText('Где маяк?')).toBeHidden();
    await openFeed(page);
    await expect(page.getByText('Нет комментариев')).toBeVisible();
    await expect(page.getByText('Где маяк?')).toBeHidden();
  });
}

test('an answer that is still empty goes with its deleted comment', async ({ page }) => {
  await openFeed(page);
  await button(page, 'Ответить').click();
  await expect(answerField(page)).toBeVisible();
  await button(page, /^Удалить комментарий/).click();
  await button(page, 'Удалить').click();
  await expect(page.getByText('Комментарий удалён')).toBeVisible();
  await expect(answerField(page)).toBeHidden();
});

test('a refused answer to a comment that a colleague has deleted stays, without the comment', async ({
  page,
  account,
}) => {
  await openFeed(page);
  await button(page, 'Ответить').click();
  await answerField(page).fill('За мысом');
  await account.vk('wall.deleteComment', { owner_id: -TOWN, comment_id: 901 });
  await button(page, 'Отправить').click();
  await expect(page.getByText('Комментарий уже удалён')).toBeVisible();
  await expect(page.getByText('Где маяк?')).toBeHidden();
  await expect(answerField(page)).toHaveValue('За мысом');
});

test('a post that is gone from its wall closes, and says so', async ({ page, account }) => {
  await openPost(page);
  await expect(page.getByText('Где маяк?')).toBeVisible();
  await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
  await button(page, /^Меню записи|^Действия с записью/).click();
  await button(page, 'Закрепить').click();
  await expect(page.getByText('Этого поста на стене уже нет')).toBeVisible();
  await expect(page.getByText('Где маяк?')).toBeHidden();
  await expect(page.getByText('Город просыпается')).toBeHidden();
});

for (const noticed of ['on the way back to the app', 'by the refusal of the answer']) {
  test(`an answer to a post that is gone is left on the clipboard, noticed ${noticed}`, async ({
    page,
    account,
  }) => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await openFeed(page);
    await button(page, 'Запись: Город просыпается').click();
    await answerField(page).fill('За мысом');
    const leaves = noticed === 'on the way back to the app';
    if (leaves) await leaveApp(page);
    await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
    if (leaves) await returnToApp(page);
    else await button(page, 'Отправить').click();
    await expect(page.getByText(/^Запись удалена. Ваш текст скопирован/)).toBeVisible();
    await expect(answerField(page)).toBeHidden();
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('За мысом');
    expect(page.context().pages()).toHaveLength(1);
  });
}

test('a post that VK did not give once is asked for again', async ({ page, account }) => {
  await openFeed(page);
  const nothing = { response: { items: [], profiles: [], groups: [] } };
  await account.fault({ path: '/vk/proxy', vk: 'wall.getById', status: 200, body: nothing });
  await button(page, 'Запись: Город просыпается').click();
  await expect(page.getByText('Не удалось загрузить пост')).toBeVisible();
  await button(page, 'Запись: Город просыпается').click();
  await expect(page.getByRole('heading', { name: 'Запись' })).toBeVisible();
  await expect(page.getByText('Комментарии (1)')).toBeVisible();
});

test('recent comments are told as new on a phone whose clock is slow', async ({ page }) => {
  await page.clock.install({ time: Date.now() - 20 * 60_000 });
  await openFeed(page);
  await expect(page.getByText('Где маяк?')).toBeVisible();
  await expect(page.getByText('только что')).toBeVisible();
});

test('a new comment never pushes another one’s buttons under the finger', async ({
  page,
  account,
}) => {
  await openFeed(page);
  // The menu that led here takes the first touch until it has left.
  await expect(page.getByText('Поиск по стене')).toHaveCount(0);
  const { x = 0, y = 0 } = (await button(page, /^Удалить комментарий/).boundingBox()) ?? {};
  const finger = await page.context().newCDPSession(page);
  const touchPoints = [{ x: x + 15, y: y + 15 }];
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  const asked = { owner_id: -TOWN, post_id: 900, message: 'А закат?' };
  await account.vk('wall.createComment', asked);
  const loads = (await account.log('GET', '/vk/wall-comments')).length;
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect
    .poll(async () => (await account.log('GET', '/vk/wall-comments')).at(loads)?.status)
    .toBe(200);
  await page.waitForTimeout(200);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await expect(page.getByRole('heading', { name: 'Удалить комментарий?' })).toBeVisible();
  await expect(page.getByText('Где маяк?')).toHaveCount(2);
  await expect(page.getByText('А закат?')).toBeVisible();
});

test('a late line about its post moves no comment’s buttons', async ({ page, account }) => {
  await account.fault({ path: '/vk/post-previews', held: 'request' });
  await openFeed(page);
  const topOfReply = async () => (await button(page, 'Ответить').boundingBox())?.y;
  const before = await topOfReply();
  await account.letGo();
  await expect(button(page, 'Запись: Город просыпается')).toBeVisible();
  expect(await topOfReply()).toBe(before);
});

test.describe('on the smallest phone with the largest letters', () => {
  test.use({ viewport: { width: 320, height: 568 } });
  test.beforeEach(({ page }) => page.addInitScript(enlargeLetters, 2));

  test('what a search finds shows above the keyboard', async ({ page }) => {
    await findComment(page);
    await page.setViewportSize({ width: 320, height: 300 });
    await expect(button(page, 'Удалить комментарий')).toBeInViewport({ ratio: 1 });
  });

  for (const [place, open] of [
    ['a found comment', findComment],
    ['a post', openPost],
  ] as const) {
    test(`the answer to ${place} is read and sent above the keyboard`, async ({
      page,
      account,
    }) => {
      await open(page);
      await button(page, 'Ответить').click();
      await expect(answerField(page)).toBeFocused();
      // As the keyboard does.
      await page.setViewportSize({ width: 320, height: 300 });
      await answerField(page).fill('За мысом, в десяти минутах от пристани');
      await expect(answerField(page)).toBeInViewport({ ratio: 1 });
      // Only the room above its letters may be cut.
      await expect(page.getByText('От имени «Город у моря»')).toBeInViewport({ ratio: 0.95 });
      await expect(button(page, 'Отправить')).toBeInViewport({ ratio: 1 });
      await button(page, 'Отправить').click();
      await expect(page.getByText('Ответ отправлен')).toBeVisible();
      expect(await answers(account)).toHaveLength(1);
      await page.setViewportSize({ width: 320, height: 568 });
      await expect(button(page, 'Назад')).toBeVisible();
    });
  }
});

test.describe('without the community’s key', () => {
  const groups = [{ group_id: String(TOWN), display_name: 'Город у моря' }];
  const posts = [
    ...twins.posts,
    wallPost({ id: 899, owner_id: -TOWN, text: 'Без обсуждения', comments_disabled: 1 }),
  ];
  test.use({ data: { ...connectedAccount({ groups }), vk: { ...twins, posts } } });

  test('an answer asks for it first and goes on once it is saved; closed comments take none', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Стена');
    await openWallPost(page, 'Без обсуждения');
    await expect(page.getByText('Комментарии к этому посту закрыты')).toBeVisible();
    await expect(button(page, 'Написать комментарий')).toHaveCount(0);
    await page.keyboard.press('Escape');

    await openWallPost(page, 'Город просыпается');
    await button(page, 'Ответить').click();
    await answer(page, 'Добавить ключ');
    await page.getByRole('textbox', { name: 'Ключ сообщества' }).fill(communityKey(TOWN));
    await button(page, 'Сохранить').click();
    await expect(page.getByText(/^Ответ для: Дмитрий/)).toBeVisible();
    await answerField(page).fill('У пирса');
    await button(page, 'Отправить').click();
    await expect(page.getByText('Ответ отправлен')).toBeVisible();
    expect(await answers(account)).toEqual([[TOWN, -TOWN, 'У пирса']]);
  });

  test('the way back leads to a post that was open above the tabs', async ({ page }) => {
    await openFeed(page);
    await button(page, 'Запись: Город просыпается').click();
    await button(page, 'Написать комментарий').click();
    await answer(page, 'Добавить ключ');
    await page.getByRole('textbox', { name: 'Ключ сообщества' }).fill(communityKey(TOWN));
    await button(page, 'Сохранить').click();
    await expect(answerField(page)).toBeVisible();
  });
});
