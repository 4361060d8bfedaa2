/*
 * Drives the community wall of the app through a real browser, mostly on seeded posts, and checks
 * what a reader sees as well as what reached the service. A group of tests hands its own records
 * to the fixtures with `test.use`, so they are in place before the page opens. The tests then act
 * through `page`, while `account` plays the other side: it changes the wall behind the app's back,
 * holds, loses or refuses replies, and reads the log of calls. Faults and clocks must be set
 * before the step that they are meant to affect.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { KeptPost } from '../../service/vk/vkRecords';
import { wallComment, wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { answer, button, openTab, openWallPost, switchElsewhere } from '../user';

const DAY = 86_400;
/**
 * Gives whole Unix seconds and accepts fractions of a day: `daysAgo(0.5)` lies 43,200 seconds
 * back. It reads the real clock when the posts are built, not when a test starts.
 */
const daysAgo = (days: number) => Math.floor(Date.now() / 1000 - days * DAY);

async function openWall(page: Page) {
  await openTab(page, 'Стена');
}

/**
 * Each `div` around a card contains the same text and button, so the locator also matches its
 * ancestors. They come first in document order, which makes `last()` the innermost one. `hasText`
 * matches substrings, so the text must belong to one card only: "Новость 5" would also fit
 * "Новость 56" and could open the wrong menu.
 */
const openMenu = async (page: Page, text: string) => {
  const card = page.locator('div', { hasText: text, has: button(page, 'Действия с записью') });
  await card.last().getByRole('button', { name: 'Действия с записью' }).click();
};

/**
 * Numbers the posts downwards from 900, so the first has the highest id and index 55 gets 845.
 * Owner ids of communities are negative. The given fields are spread last and may replace either
 * default.
 */
const towns = (posts: Partial<KeptPost>[]) =>
  posts.map((fields, index) => wallPost({ id: 900 - index, owner_id: -TOWN, ...fields }));

test('every kind of post is drawn', async ({ page }) => {
  // Triples the time limit, since the scrolling below can take many short pauses.
  test.slow();
  await openWall(page);
  await expect(page.getByText('Закат сегодня')).toBeVisible();
  // The loop below scrolls only downwards, so the texts should stand in the order in which the
  // wall shows them.
  for (const text of [
    'Закат сегодня',
    'Борщ на костре',
    'Куда сходить в выходные',
    'Шторм у маяка',
    'Опрос: Какой фонтан',
    'Ссылка: Новое расписание',
    'Фестиваль воздушных змеев',
    'Велопрокат',
    'Показать полностью',
  ]) {
    const shown = page.getByText(text);
    // `isVisible` answers at once instead of waiting, so the loop itself has to scroll and pause.
    // It gives up after 20 turns, about 6000 pixels, and the next step then fails if the text
    // never appeared.
    for (let turns = 0; turns < 20 && !(await shown.isVisible()); turns++) {
      // The wheel scrolls whatever lies under the pointer, so the pointer has to be over the wall
      // first.
      await page.mouse.move(180, 500);
      await page.mouse.wheel(0, 300);
      await page.waitForTimeout(100);
    }
    await shown.scrollIntoViewIfNeeded();
  }
  await page.getByText('Показать полностью').click();
  await expect(page.getByText('наверху всегда ветер')).toBeVisible();
});

test.describe('a month of posts', () => {
  // Posts lie half a day apart. Index 55 is 27.6 days old and has a reach of 9000; index 68 is
  // 34.1 days old and has 99,000, so it would win if the period were ignored. The others stay
  // between 100 and 169. The extra 0.1 keeps posts off the exact edge of a period: index 62 is
  // 31.1 days old, not 31.
  const posts = towns(
    Array.from({ length: 70 }, (_, index) => ({
      text: `Новость ${index + 1}`,
      date: daysAgo(index / 2 + 0.1),
      reach: { reach_total: index === 55 ? 9000 : index === 68 ? 99_000 : 100 + index },
    })),
  );
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('its best one is found, pinned and given a time to go', async ({ page, account }) => {
    // Without this permission the clipboard can't be read back further down.
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await openWall(page);
    await button(page, 'Действия со стеной').click();
    await button(page, 'Сортировка').click();
    await page.getByRole('radio', { name: 'Охват' }).click();
    await button(page, '31 день').click();
    await page.keyboard.press('Escape');
    // The 56th is the best of the month; the 69th is older.
    await expect(page.getByText('Новость 56')).toBeInViewport();
    // The figures have all arrived once this text is gone, so the order checked from here on is
    // the final one.
    await expect(page.getByText('Загрузка статистики...')).toBeHidden();
    await expect(page.getByLabel('Охват: 9000')).toBeVisible();

    await openMenu(page, 'Новость 56');
    await button(page, 'Статистика').click();
    // `\s` also accepts the non-breaking kinds of space that number formatting puts between
    // thousands.
    await expect(page.getByText(/^9\s000$/)).toBeVisible();
    await page.keyboard.press('Escape');
    await openMenu(page, 'Новость 56');
    await button(page, 'Скопировать ссылку').click();
    await expect(page.getByText('Ссылка скопирована')).toBeVisible();
    const copied = await page.evaluate(() => navigator.clipboard.readText());
    // The 56th post has index 55, hence 900 - 55 = 845.
    expect(copied).toBe(`https://vk.com/wall-${TOWN}_845`);
    await openMenu(page, 'Новость 56');
    await button(page, 'Закрепить').click();
    await expect(page.getByText('Запись закреплена')).toBeVisible();
    await openMenu(page, 'Новость 56');
    await button(page, 'Удалить по таймеру').click();
    await button(page, 'Поставить').click();
    await expect(page.getByText('Таймер удаления сохранен')).toBeVisible();
    // Only the shape of the date is checked, because its value depends on the day of the run.
    await expect(page.getByText(/^Удалится \d\d\.\d\d/)).toBeVisible();

    await button(page, 'Сбросить сортировку').click();
    // Back in the usual order, a post 27 days old can share the screen with the newest one only
    // because it is pinned to the top.
    await expect(page.getByText('Новость 56')).toBeInViewport();
    // `exact` is needed here, as "Новость 1" is also the beginning of "Новость 10" and others.
    await expect(page.getByText('Новость 1', { exact: true })).toBeInViewport();
    // Asks the service itself, so that a timer which exists only on the screen doesn't pass.
    const timers = await account.request<{ post_id: number }[]>(
      'GET',
      `/vk/wall-delete-timers?group_id=${TOWN}`,
    );
    expect(timers.map(({ post_id }) => post_id)).toEqual([845]);
  });

  test('its old pinned post, while open, shows that it was unpinned', async ({ page, account }) => {
    // Pinned through the service before the wall opens, so the app loads the post as already
    // pinned.
    await account.vk('wall.pin', { owner_id: -TOWN, post_id: 845 });
    await openWall(page);
    await openWallPost(page, 'Новость 56');
    // The cards of the wall have the same button, and the one of the open post comes last. The
    // locator is looked up again at each use, so it also serves for the second press.
    const menu = button(page, 'Действия с записью').last();
    await menu.click();
    await button(page, 'Открепить').click();
    await expect(page.getByText('Запись откреплена')).toBeVisible();
    await menu.click();
    await expect(button(page, 'Закрепить')).toBeVisible();
  });
});

test.describe('a month that can’t be loaded whole', () => {
  // Likes grow with age: the 50th post has 49, the most of all, and is 24.6 days old. It therefore
  // belongs at the top of the month, but is known only after the older pages have been loaded.
  const posts = towns(
    Array.from({ length: 50 }, (_, index) => ({
      text: `Новость ${index + 1}`,
      date: daysAgo(index / 2 + 0.1),
      likes: { count: index, user_likes: 0, can_like: 1 },
    })),
  );
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('is not taken for the whole, nor asked for again without end', async ({ page, account }) => {
    await openWall(page);
    // The first page has to arrive before the fault is set, or the refusals would hit the opening
    // of the wall instead of the loading of the period.
    await expect(page.getByText('Новость 1', { exact: true })).toBeVisible();
    // VK reports its errors in the body of a successful HTTP reply, hence the status 200 below.
    const refusal = { error: { error_code: 10, error_msg: 'Internal server error' } };
    await account.fault({
      path: '/vk/proxy',
      vk: 'wall.get',
      status: 200,
      body: refusal,
      times: 3,
    });
    await button(page, 'Действия со стеной').click();
    await button(page, 'Сортировка').click();
    await page.getByRole('radio', { name: 'Лайки' }).click();
    await button(page, '31 день').click();
    await page.keyboard.press('Escape');
    const problem = button(page, /^Загружен не весь период/);
    await expect(problem).toBeVisible();
    // Nothing on the screen would betray endless retries, so they get two seconds to show up in
    // the log. One page that loaded and three refusals make the limit of four.
    await page.waitForTimeout(2000);
    expect((await account.vkLog('wall.get')).length).toBeLessThanOrEqual(4);
    // Pressing the notice resumes the loading. With the whole month there, the post with 49 likes
    // comes to the top and the notice goes.
    await problem.click();
    await expect(page.getByText('Новость 50')).toBeInViewport();
    await expect(problem).toBeHidden();
  });
});

test.describe('figures that come late', () => {
  // "Афиша" comes first by number, 900 against 899, but "Каток" has the greater reach. The two
  // must change places when the figures arrive.
  const posts = towns([
    { text: 'Афиша', reach: { reach_total: 1 } },
    { text: 'Каток', reach: { reach_total: 900 } },
  ]);
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('change the order only once the finger has left', async ({ page, account }) => {
    // Holds back the request for the figures until `letGo`, so the test decides when they arrive.
    // It is set before the wall opens, lest an early request slip through.
    await account.fault({ path: '/vk/proxy', vk: 'stats.getPostReach', held: 'request' });
    await openWall(page);
    await button(page, 'Действия со стеной').click();
    await button(page, 'Сортировка').click();
    await page.getByRole('radio', { name: 'Охват' }).click();
    await expect(page.getByText('Загрузка статистики...')).toBeVisible();
    // The menu that led here may still be on its way out, and takes the first press.
    await expect(async () => {
      await page.keyboard.press('Escape');
      const choices = page.getByRole('radio', { includeHidden: true });
      await expect(choices).toHaveCount(0, { timeout: 2000 });
    }).toPass();
    // Below the posts, where nothing opens.
    const at = { x: 180, y: 700 };
    // Playwright's own touchscreen can only tap. Holding a finger down takes raw input events over
    // the DevTools protocol, which exists only in Chromium.
    const finger = await page.context().newCDPSession(page);
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
    await account.letGo();
    await expect(page.getByText('Загрузка статистики...')).toBeHidden();
    const getTop = async (text: string) => (await page.getByText(text).boundingBox())?.y ?? 0;
    // The figures are in and the finger is still down, so the old order must hold. This is read
    // once, without retries, as waiting for it would prove nothing.
    expect(await getTop('Афиша')).toBeLessThan(await getTop('Каток'));
    // An empty list of touch points means that no finger is left on the screen. The new order may
    // take a moment to appear, so the check after it is repeated.
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await expect(async () =>
      expect(await getTop('Каток')).toBeLessThan(await getTop('Афиша')),
    ).toPass();
  });
});

test.describe('two communities whose posts have the same numbers', () => {
  // Both posts have the id 900, the first through `towns`, and differ only by owner. A deletion
  // that remembered just the id would hit the wrong one after the switch.
  const posts = [
    ...towns([{ text: 'Город просыпается' }]),
    wallPost({ id: 900, owner_id: -KITCHEN, text: 'Кухня просыпается' }),
  ];
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('a deletion asked about before the change goes to the post that was pressed', async ({
    page,
    account,
  }) => {
    await openWall(page);
    await openMenu(page, 'Город просыпается');
    await button(page, 'Удалить').click();
    await expect(page.getByRole('alertdialog')).toContainText('Город просыпается');
    // The question stays open while the community changes beneath it. The other post need only be
    // attached, since the dialog may still cover it.
    await switchElsewhere(page, account, KITCHEN);
    await expect(page.getByText('Кухня просыпается')).toBeAttached();

    await answer(page, 'Удалить');
    await expect(page.getByText('Запись удалена')).toBeVisible();
    await expect(page.getByText('Кухня просыпается')).toBeVisible();
    // The id alone would not tell the two posts apart; the owner shows that the deletion went to
    // the community where it was asked for.
    expect(await account.vkLog('wall.delete')).toEqual([{ owner_id: -TOWN, post_id: 900 }]);
  });
});

test.describe('posts without a text', () => {
  // Builds the original that a repost refers to. Without a `type` it has no attachments; with one
  // it gets a single, empty attachment of that type.
  const reposted = (id: number, text: string, type?: string) => ({
    ...{ id, owner_id: -KITCHEN, from_id: -KITCHEN, date: daysAgo(9), text },
    ...{ post_type: 'post' as const, attachments: type ? [{ type, [type]: {} }] : [] },
  });
  // Only the page has a title to show after its kind. "hologram" is no type that the app names, so
  // it must fall back to the general "Вложение" instead of vanishing.
  const posts = towns([
    {
      attachments: ['clip', 'album', 'page', 'note', 'graffiti', 'hologram'].map((type) => ({
        type,
        [type]: { id: 1, owner_id: -TOWN, title: type === 'page' ? 'Правила' : '' },
      })),
    },
    { copy_history: [reposted(1, ''), reposted(2, 'Начало всего', 'poll')] },
  ]);
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('show what they have, in the editor too', async ({ page }) => {
    await openWall(page);
    const kinds = ['Клип', 'Альбом', 'Страница: Правила', 'Заметка', 'Граффити', 'Вложение'];
    for (const kind of [...kinds, 'Начало всего', 'Опрос']) {
      await expect(page.getByText(kind, { exact: true })).toBeVisible();
    }
    await button(page, 'Действия с записью').first().click();
    await button(page, 'Редактировать').click();
    await expect(page.getByText('Останется в посте')).toBeVisible();
    // The wall may still hold the same words behind the editor, whose own copy comes last.
    await expect(page.getByText('Страница: Правила').last()).toBeVisible();
  });
});

test.describe('a wall from which another phone deletes', () => {
  // The full stop keeps the texts apart without `exact`: "Новость 1." is not contained in "Новость
  // 11." or "Новость 21.".
  const texts = Array.from({ length: 30 }, (_, index) => `Новость ${index + 1}.`);
  const posts = towns(texts.map((text, index) => ({ text, date: daysAgo(index + 1) })));
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('still shows the first post of its next page', async ({ page, account }) => {
    await openWall(page);
    await expect(page.getByText('Новость 1.')).toBeVisible();
    // Deleted behind the app's back after the first page of 20 has loaded. The rest moves up by
    // one, so "Новость 21." goes from offset 20 to 19, and a next page asked for at offset 20
    // would skip it.
    await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
    await button(page, 'Действия со стеной').click();
    await button(page, 'Поиск по стене').click();
    await page.getByRole('textbox', { name: 'Поиск по стене' }).fill('Новость 21.');
    await expect(page.getByText('Новость 21.')).toBeVisible();
  });
});

test.describe('a large wall', () => {
  // With 20 posts to a page, index 300 lies on the 16th page: beyond the first ten that a search
  // reads, but within the next ten.
  const posts = towns(
    Array.from({ length: 600 }, (_, index) => ({
      text: index === 300 ? 'Каток открыт' : `Новость ${index + 1}`,
      date: daysAgo(index / 2),
    })),
  );
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('is searched ten pages at a time, and never told as searched before it is', async ({
    page,
  }) => {
    let pages = 0;
    // Counts the pages on their way out and passes each request on unchanged. It is set before the
    // wall opens, so the first page counts towards the ten.
    await page.route('**/vk/proxy', (route) => {
      if (route.request().postDataJSON().method === 'wall.get') pages++;
      return route.continue();
    });
    await openWall(page);
    await expect(page.getByText('Новость 1', { exact: true })).toBeVisible();
    await button(page, 'Действия со стеной').click();
    await button(page, 'Поиск по стене').click();
    // Typed in lower case, while the post begins with a capital: the search must ignore case.
    await page.getByRole('textbox', { name: 'Поиск по стене' }).fill('каток');
    await expect(page.getByText('Пока ничего не найдено')).toBeVisible();
    await expect(page.getByText('Просмотрено постов: 200')).toBeVisible();
    // Leaves time for a surplus request to show up before the pages are counted.
    await page.waitForTimeout(500);
    expect(pages).toBe(10);
    await button(page, 'Искать дальше').click();
    await expect(page.getByText('Каток открыт')).toBeVisible();
    // The match on the 16th page doesn't cut the round short: all ten pages are read, which brings
    // the count to 400.
    await expect(page.getByText('Просмотрено постов: 400')).toBeVisible();
    await page.waitForTimeout(500);
    expect(pages).toBe(20);
  });

  test('stays where it was left until its beginning has been loaded anew', async ({ page }) => {
    // The clock must be replaced before the app loads, so that the app reads its time from it from
    // the start.
    await page.clock.install();
    await openWall(page);
    const newest = page.getByText('Новость 1', { exact: true });
    const older = page.getByText('Новость 130', { exact: true });
    await expect(newest).toBeVisible();
    await page.mouse.move(180, 500);
    // Scrolls by 600 pixels at a time until the 130th post is in view, several pages down. The
    // short timeout and interval keep the scrolling going instead of waiting at each stop.
    await expect(async () => {
      await page.mouse.wheel(0, 600);
      await expect(older).toBeInViewport({ timeout: 50 });
    }).toPass({ intervals: [50] });
    // Waits until the other tab is fully in view before returning, so the wall has really been
    // left.
    const comeBack = async () => {
      await page.getByRole('tab', { name: 'Лента' }).click();
      await expect(page.getByLabel('Поиск по VK')).toBeInViewport({ ratio: 1 });
      await page.getByRole('tab', { name: 'Стена' }).click();
    };
    // The last page that the scrolling has asked for would make the wall fresh again.
    await page.waitForTimeout(500);
    // Eleven minutes, read as minutes and seconds, after which the wall no longer counts as fresh
    // and returning to it loads it anew.
    await page.clock.fastForward('11:00');
    await page.context().setOffline(true);
    await comeBack();
    await expect(button(page, /^Нет связи с сервером.*Повторить$/)).toBeVisible();
    // The reload failed, so the old posts and the place among them must stay. Only the successful
    // one below may lead back to the newest post.
    await expect(older).toBeInViewport();
    await page.context().setOffline(false);
    await comeBack();
    await expect(newest).toBeInViewport();
  });
});

test.describe('a post', () => {
  test.use({
    data: { ...connectedAccount(), vk: { posts: towns([{ text: 'Афиша' }, { text: 'Каток' }]) } },
  });

  test('is searched for until back is pressed, which leaves the wall where it is', async ({
    page,
  }) => {
    await openWall(page);
    await button(page, 'Действия со стеной').click();
    await button(page, 'Поиск по стене').click();
    await page.getByRole('textbox', { name: 'Поиск по стене' }).fill('каток');
    await expect(page.getByText('Афиша')).toBeHidden();
    // The menu that led here hears the button first while it leaves.
    await expect(button(page, 'Поиск по стене')).toHaveCount(0);
    // Escape plays the back button. It must end the search alone: the hidden post returns and the
    // wall stays open.
    await page.keyboard.press('Escape');
    await expect(page.getByText('Афиша')).toBeVisible();
    await expect(page.getByRole('heading', { name: 'Стена' })).toBeVisible();
  });

  test('keeps its menu closed when back is pressed while it opens', async ({ page }) => {
    await openWall(page);
    // One press comes right after the menu was asked for, the other 200 milliseconds later, to
    // catch different moments of its opening.
    for (const wait of [0, 200]) {
      await openMenu(page, 'Афиша');
      await page.waitForTimeout(wait);
      await page.keyboard.press('Escape');
      // A menu that reopens would do so after it has slid away.
      await page.waitForTimeout(1500);
      await expect(button(page, 'Закрепить')).toHaveCount(0);
      await expect(page.getByRole('tab', { name: 'Стена' })).toHaveAttribute(
        'aria-selected',
        'true',
      );
    }
  });

  test('whose deletion lost its reply is deleted, and nobody is told otherwise', async ({
    page,
    account,
  }) => {
    await openWall(page);
    await openMenu(page, 'Афиша');
    await button(page, 'Удалить').click();
    // The deletion is carried out and only its answer gets lost. The app can't tell this from a
    // failure by the missing reply alone, yet must end up reporting the deletion.
    await account.fault({ path: '/vk/proxy', vk: 'wall.delete', lost: 'reply' });
    await answer(page, 'Удалить');
    await expect(page.getByText('Запись удалена')).toBeVisible();
    await expect(page.getByText('Афиша')).toBeHidden();
    await expect(page.getByText('Каток')).toBeVisible();
  });
});

test.describe('a wall that stays open over midnight', () => {
  const evening = new Date();
  // Zero milliseconds keep the division below whole, as VK dates are whole seconds. The comment, a
  // minute earlier, is from 23:49, and the page is set to UTC to show it so.
  evening.setUTCHours(23, 50, 0, 0);
  const inSeconds = evening.getTime() / 1000;
  const posts = towns([{ text: 'Афиша', date: inSeconds - 60 }]);
  const about = { id: 901, owner_id: -TOWN, post_id: 900, from_id: FIRST_PERSON };
  const comments = [wallComment({ ...about, text: 'Приду!', date: inSeconds - 60 })];
  test.use({ timezoneId: 'UTC', data: { ...connectedAccount(), vk: { posts, comments } } });

  test('dates the comments of the day before', async ({ page, account }) => {
    await account.hideClock();
    await page.clock.install({ time: evening });
    await openWall(page);
    await button(page, /^Комментарии/).click();
    await expect(page.getByText('23:49', { exact: true })).toBeVisible();
    // Twenty minutes turn 23:50 into 00:10 of the next day, while the page stays open and nothing
    // is reloaded.
    await page.clock.fastForward('20:00');
    // Allows for something after day and month, such as a year, and for any kind of space before
    // the time.
    await expect(page.getByText(/^\d\d\.\d\d\S* в\s23:49$/).last()).toBeVisible();
    await expect(page.getByText('23:49', { exact: true })).toBeHidden();
  });

  test('proposes another time to delete a post once the first has passed', async ({
    page,
    account,
  }) => {
    await account.hideClock();
    await page.clock.install({ time: evening });
    await openWall(page);
    const openTimer = async () => {
      await button(page, 'Действия с записью').click();
      await button(page, 'Удалить по таймеру').click();
      await expect(button(page, 'Поставить')).toBeVisible();
    };
    await openTimer();
    // Leaves without saving, so the second opening has no stored timer to show and must propose a
    // time itself.
    await button(page, 'Отмена').click();
    await expect(button(page, 'Поставить')).toBeHidden();
    // Thirteen hours lead from 23:50 to 12:50 of the next day, past the time that was proposed
    // first.
    await page.clock.fastForward('13:00:00');
    await openTimer();
    // Accepts the proposal untouched, so saving succeeds only if the proposed time suits the new
    // hour.
    await button(page, 'Поставить').click();
    await expect(page.getByText('Таймер удаления сохранен')).toBeVisible();
  });
});

test.describe('without a connection', () => {
  test.use({ data: { ...connectedAccount(), vk: { posts: [] } } });

  test('a wall says why it is not there, and that it is empty only once VK said so', async ({
    page,
    context,
  }) => {
    // The first visit runs undisturbed until the app has come up. After that only the calls to VK
    // are cut off, so the reload still brings up the app and just the wall fails.
    await page.goto('/');
    await page.getByRole('tab', { name: 'Гараж' }).waitFor();
    await page.route('**/vk/proxy', (route) => route.abort());
    await page.reload();
    await page.getByRole('tab', { name: 'Стена' }).click();
    await expect(page.getByText(/Нет связи с сервером/).first()).toBeVisible();
    // A wall that couldn't be loaded must not pass for an empty one. The same words have to appear
    // below, after VK has answered with no posts.
    await expect(page.getByText('Стена пуста')).toBeHidden();
    await page.unrouteAll();
    await context.setOffline(false);
    await button(page, 'Повторить').click();
    await expect(page.getByText('Стена пуста')).toBeVisible();
  });
});

test('the online switch of one community does not move with another’s late answer', async ({
  page,
  account,
}) => {
  await openWall(page);
  const online = page.getByRole('switch', { name: 'Сообщество онлайн' });
  await expect(online).not.toBeChecked();
  // Holds only the answer, so the switch has to move before the service has confirmed anything.
  await account.fault({ path: '/vk/messages/online', held: 'reply' });
  await online.click();
  await expect(online).toBeChecked();
  await button(page, 'Сменить сообщество: Город у моря').click();
  await page.getByRole('radio', { name: 'Тёплая кухня' }).click();
  await expect(online).not.toBeChecked();
  await account.letGo();
  // Gives the late answer time to be applied to the wrong community, which is what the next check
  // would notice.
  await page.waitForTimeout(500);
  await expect(online).not.toBeChecked();

  await account.fault({ path: '/vk/messages/online', status: 500 });
  await online.click();
  await expect(page.getByText(/Ошибка сервера/)).toBeVisible();
  // The switch moves ahead of its answer, so a failure has to move it back.
  await expect(online).not.toBeChecked();
});

test.describe('a community without its key', () => {
  // The entry carries an id and a name but no key, which going online requires.
  const groups = [{ group_id: String(TOWN), display_name: 'Город у моря' }];
  test.use({ data: connectedAccount({ groups }) });

  test('is offered a way to it, and stays offline', async ({ page, account }) => {
    await openWall(page);
    const online = page.getByRole('switch', { name: 'Сообщество онлайн' });
    await online.click();
    await answer(page, 'Добавить ключ');
    await expect(page.getByLabel('Ключ сообщества').first()).toBeInViewport();
    await page.getByRole('tab', { name: 'Стена' }).click();
    await expect(online).not.toBeChecked();
    // It isn't enough that the switch stays off: no request may have been sent at all.
    expect(await account.log('POST', '/vk/messages/online')).toEqual([]);
  });
});
