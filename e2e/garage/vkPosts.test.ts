/*
 * Drives the garage tab in a browser while posts waiting in VK are corrected, published, planned
 * as stories or moved to the garage, and requests fail, replies vanish or the app ends midway.
 * test.use sets the queue an account starts with, and the describe groups replace it with their
 * own. A helper opens the editor of a post, and account.fault must be set before the click whose
 * request it is to hit. Tests then compare what the page tells the user with what account reports:
 * the queue, the wall, the garage or the log of requests. That log is how a second sending shows
 * itself even when the page looks right.
 */
import type { Page } from '@playwright/test';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import type { QueuedPost } from '../../service/vk/vkQueue';
import { expect, test } from '../fixtures';
import { inHours, onDay, openGarage, section } from '../garageTab';
import { answer, button, isKept, misleadClock } from '../user';

/**
 * The fields come last, so they override the defaults: a bare post is a postponed one, five hours
 * ahead, without text or author. The community's id is negative in owner_id but positive in
 * group_id, and the request paths below use the negative form.
 */
const queued = (vk_id: number, fields: Partial<QueuedPost>): QueuedPost => ({
  vk_id,
  owner_id: -TOWN,
  text: '',
  attachments: [],
  date: inHours(5),
  source: 'postponed',
  group_id: String(TOWN),
  group_name: 'Город у моря',
  from_id: 0,
  from_name: '',
  from_photo: '',
  ...fields,
});
const url = '/uploads/drawn/town-1-600x400.svg';
/**
 * The suggestion's photo has a vk_ref, while that of post 32 has only a url. The test about media
 * that VK can't be told of rests on this difference.
 */
const vkQueue = [
  queued(31, {
    source: 'suggested',
    text: 'Отдам каляску',
    from_id: 501,
    from_name: 'Анна Ветрова',
    attachments: [{ type: 'photo', url, vk_ref: `photo-${TOWN}_5` }],
  }),
  queued(32, { text: 'Прогноз', attachments: [{ type: 'photo', url }] }),
];
test.use({ data: { ...connectedAccount(), vkQueue, vk: { posts: [] } } });

/**
 * Keeps just the text and the signer, so that toEqual can compare whole lists without naming the
 * other fields of a post.
 */
async function readWall(account: TestAccount) {
  const posts = await account.wall(TOWN);
  return posts.map(({ text, signer_id }) => ({ text, signer_id }));
}

/**
 * The queues used with this helper hold one postponed post each, so there is no choice to make
 * between edit buttons.
 */
async function editPostponed(page: Page) {
  await openGarage(page);
  await section(page, 'С таймером').click();
  await button(page, 'Изменить').click();
}

async function openSuggestion(page: Page) {
  await openGarage(page);
  await section(page, 'Предложенные').click();
  await button(page, 'Ещё').first().click();
  await page.getByText('Редактировать').click();
}

test('a suggestion is corrected and stands on the wall once, though the reply was lost', async ({
  page,
  account,
}) => {
  await openSuggestion(page);
  await expect(page.getByText('Анна Ветрова → Город у моря')).toBeVisible();
  await page.getByLabel('Текст поста').fill('Отдам коляску');
  // A lost reply means that the approval is carried out but the page never hears so. The page has
  // to find out by itself, or it would report a failure or approve twice.
  await account.fault({ path: `/vk/${-TOWN}/31/approve`, lost: 'reply' });
  await button(page, 'Сохранить и опубликовать').click();
  await answer(page, 'Опубликовать');
  await expect(page.getByText('Пост одобрен и опубликован')).toBeVisible();
  await expect(page.getByLabel('Текст поста')).toBeHidden();
  // The exact list fails on a second copy as well as on a missing one. The signer 501 is the
  // from_id of the suggestion.
  expect(await readWall(account)).toEqual([{ text: 'Отдам коляску', signer_id: 501 }]);
});

test('a corrected suggestion is still planned after the app has ended, and not approved without a word', async ({
  page,
}) => {
  await openSuggestion(page);
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await page.getByLabel('Текст поста').fill('Отдам коляску');
  // The draft must be kept before the garage is opened anew, or the text could be missing merely
  // because the test was too quick.
  await isKept(page, 'Отдам коляску');
  await openGarage(page);
  await section(page, 'Предложенные').click();
  await button(page, 'Одобрить').click();
  // Approving from the list would publish the suggestion without the correction, so the page has
  // to warn first. The test leaves the question unanswered and goes back to the editor.
  await expect(page.getByText(/без ваших несохранённых правок/)).toBeVisible();
  await openSuggestion(page);
  await expect(page.getByLabel('Текст поста')).toHaveValue('Отдам коляску');
  // The label says "plan" rather than "publish" only if the timer was kept along with the text.
  await expect(button(page, 'Сохранить и запланировать')).toBeVisible();
});

test('a suggestion stays until its story is certain', async ({ page, account }) => {
  await openSuggestion(page);
  await button(page, 'История').click();
  // The first fault leaves the page not knowing whether its story went out. The second holds the
  // answer to its enquiry, so the uncertain state lasts until letGo and can be checked without a
  // race.
  await account.fault(
    { method: 'POST', path: '/posts', lost: 'reply' },
    { path: '/posts/by-request/*', held: 'reply' },
  );
  await button(page, 'Опубликовать историю').click();
  await answer(page, 'Опубликовать');
  await expect(page.getByText(/узнаём, вышел ли пост/)).toBeVisible();
  await account.letGo();
  await expect(page.getByText('История опубликована')).toBeVisible();
  const left = await account.request<QueuedPost[]>('GET', '/vk/suggested');
  expect(left).toEqual([]);
  // One POST shows that the page learned the outcome by asking, not by sending the story again.
  expect(await account.log('POST', '/posts')).toHaveLength(1);
});

test('a story that was planned after all does not go out a second time', async ({
  page,
  account,
}) => {
  await openSuggestion(page);
  await button(page, 'История').click();
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await account.fault({ method: 'POST', path: '/posts', lost: 'reply' });
  // Now the enquiry fails too, so the page has to admit that it doesn't know, although the planned
  // story did arrive.
  await account.fault({ path: '/posts/by-request/*', status: 422 });
  await button(page, 'Запланировать историю').click();
  await answer(page, 'Запланировать');
  await expect(page.getByText(/^Не удалось узнать, вышел ли пост/)).toBeVisible();
  // The second try has the timer off and asks to publish at once. The earlier sending still wins:
  // the page reports a planned story, and the log stays at one POST.
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await button(page, 'Опубликовать историю').click();
  await answer(page, 'Опубликовать');
  await expect(page.getByText('Прошлая отправка дошла: история запланирована')).toBeVisible();
  expect(await account.log('POST', '/posts')).toHaveLength(1);
  expect(await account.request('GET', '/vk/suggested')).toEqual([]);
});

test('a story is planned for the minute on screen, whatever the phone’s clock says', async ({
  page,
  account,
}) => {
  await misleadClock(page, account);
  await openSuggestion(page);
  await button(page, 'История').click();
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await button(page, 'Запланировать историю').click();
  await answer(page, 'Запланировать');
  // The check below wants minute 00 and leaves the seconds free: 15:00:07.123 passes, 15:07:00.000
  // doesn't. Moscow is whole hours away from UTC, so the minute is the same in both.
  await expect(page.getByText('История запланирована')).toBeVisible();
  // Proposed is a full hour.
  expect((await account.garage())[0]?.scheduled_at).toMatch(/:00:\d\d\./);
});

test('a postponed post keeps the media that VK can’t be told of, and moves to the garage once', async ({
  page,
  account,
}) => {
  await editPostponed(page);
  await page.getByLabel('Текст поста').fill('Прогноз: солнце');
  // One read of the list passes and the next nine are held, so the page has to live with an
  // outdated list after saving.
  await account.fault({ method: 'GET', path: '/vk/postponed', skip: 1, held: 'request', times: 9 });
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Пост отредактирован')).toBeVisible();
  const [post] = await account.request<QueuedPost[]>('GET', '/vk/postponed');
  expect(post).toMatchObject({ text: 'Прогноз: солнце', attachments: [{ url }] });

  // The list is still held here, so the editor must open with the text just saved and not with the
  // one last read.
  await button(page, 'Изменить').click();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Прогноз: солнце');
  await account.letGo();
  await page.getByLabel('Текст поста').fill('Прогноз: дождь');
  await account.fault({ path: `/vk/posts/${-TOWN}/32/to-garage`, lost: 'reply' });
  await button(page, 'Перенести в Гараж').click();
  await answer(page, 'Перенести');
  await expect(page.getByText(/^Пост перенесён в Гараж/)).toBeVisible();
  // The text about rain was never saved to VK, so it has to travel with the move into the garage.
  await expect(page.getByLabel('Текст поста')).toHaveValue('Прогноз: дождь');
  expect(await account.request('GET', '/vk/postponed')).toEqual([]);
});

test('a photo whose address is typed, but not added, is never left out of a postponed post', async ({
  page,
  account,
}) => {
  await editPostponed(page);
  await page.getByLabel('Текст поста').fill('Прогноз: солнце');
  const address = 'https://example.com/sun.jpg';
  const type = async () => {
    await button(page, 'По URL').click();
    await page.getByRole('textbox', { name: 'URL изображения' }).fill(address);
  };
  await type();
  await button(page, 'Сохранить').click();
  await expect(page.getByText(/^ВКонтакте не примет эти вложения отсюда/)).toBeVisible();
  expect(await account.log('PATCH', `/vk/${-TOWN}/32`)).toEqual([]);
  await type();
  await button(page, 'Перенести в Гараж').click();
  await answer(page, 'Перенести');
  await expect(page.getByText(/^Пост перенесён в Гараж/)).toBeVisible();
  const [moved] = await account.garage();
  // The queue's own photo comes first. The address follows twice: the refused save had already
  // turned the typed one into an attachment, and the move adds the one typed after it.
  expect(moved?.post_attachments.map((each) => each.url)).toEqual([url, address, address]);
});

test('a text that is too long for VK is not sent, and the user reads why', async ({
  page,
  account,
}) => {
  const reason = page.getByText('Текст слишком длинный: уберите 1 знак');
  // One character has to go from 16,385, so the longest text accepted is 16,384.
  const write = () => page.getByLabel('Текст поста').fill('а'.repeat(16_385));
  await openSuggestion(page);
  await write();
  await button(page, 'Сохранить и опубликовать').click();
  await expect(reason).toBeVisible();
  await button(page, 'Назад').click();
  await answer(page, 'Выйти');
  // The first message must be gone before the second half starts, or it could pass for the refusal
  // of the move.
  await expect(reason).toBeHidden();

  await section(page, 'С таймером').click();
  await button(page, 'Изменить').click();
  await write();
  await button(page, 'Перенести в Гараж').click();
  await answer(page, 'Перенести');
  await expect(reason).toBeVisible();
  expect(await account.log('POST', `/vk/posts/${-TOWN}/32/to-garage`)).toEqual([]);
});

test('what was typed into a postponed post that left VK while the app was closed waits in a new one', async ({
  page,
  account,
}) => {
  await editPostponed(page);
  await page.getByLabel('Текст поста').fill('Прогноз: солнце');
  await isKept(page, 'Прогноз: солнце');
  // Takes the post out of the queue behind the page's back, once the draft is kept. The draft then
  // has no post to return to.
  await account.request('DELETE', `/vk/${-TOWN}/32`);
  await openGarage(page);
  await page.getByText('Открыть', { exact: true }).click();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Прогноз: солнце');
});

test('an app that ended while a corrected post moved to the garage makes no second one of it', async ({
  page,
  account,
}) => {
  await editPostponed(page);
  await page.getByLabel('Текст поста').fill('Прогноз: солнце');
  await isKept(page, 'Прогноз: солнце');
  // The move is carried out, but its reply is held, so the page is closed without knowing. Waiting
  // for one post in the garage makes sure that the move came before the restart.
  await account.fault({ path: `/vk/posts/${-TOWN}/32/to-garage`, held: 'reply' });
  await button(page, 'Перенести в Гараж').click();
  await answer(page, 'Перенести');
  await expect.poll(() => account.garage()).toHaveLength(1);
  await openGarage(page);
  const keys = () => page.evaluate(() => Object.keys(localStorage).join());
  // The leftover draft is cleared some time after the start, hence the poll. Only then does the
  // absence of a garage draft mean that no second post is on offer.
  await expect.poll(keys).not.toContain('vk_post');
  expect(await keys()).not.toContain('creativity_draft_backup');
});

test('a text corrected in an open editor leaves the new time that another device has set', async ({
  page,
  account,
}) => {
  const change = (fields: object) => account.request('PATCH', `/vk/${-TOWN}/32`, fields);
  await editPostponed(page);
  await page.getByLabel('Текст поста').fill('Прогноз: солнце');
  // Whole seconds, about 55 hours ahead and so far from the queue's five. Rounding down here lets
  // the same number, times 1000, give the exact date expected at the end.
  const publish_date = Math.floor(Date.now() / 1000) + 200_000;
  await change({ publish_date, text: 'Прогноз: снег' });
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Пост уже изменили')).toBeVisible();
  // After the answer the app looks once more.
  const list = { method: 'GET', path: '/vk/postponed' };
  // Set only after the conflict is shown, so that the skipped read is the one following the
  // answer. Later reads are held, and the page must show the new text without them.
  await account.fault({ ...list, skip: 1, held: 'request', times: 9 });
  await answer(page, 'Заменить');
  await expect(page.getByText('Пост отредактирован')).toBeVisible();
  // VK's list isn't updated yet.
  await expect(page.getByLabel('Текст поста')).toBeHidden();
  await expect(page.getByText('Прогноз: солнце')).toBeVisible();
  await account.letGo();
  const date = new Date(publish_date * 1000).toISOString();
  const [post] = await account.request<QueuedPost[]>('GET', '/vk/postponed');
  // The two changes are merged by field: the text comes from this editor, the time from the other
  // device.
  expect(post).toMatchObject({ text: 'Прогноз: солнце', date });
});

test('an app that ended between a story and its suggestion’s removal publishes no second story', async ({
  page,
  account,
}) => {
  const path = `/vk/${-TOWN}/31`;
  // The story goes out, but the removal of its suggestion never arrives, and the delay keeps the
  // page waiting for it.
  await account.fault({ method: 'DELETE', path, delay: 20_000, lost: 'request' });
  for (const run of [1, 2]) {
    await openSuggestion(page);
    await button(page, 'История').click();
    await button(page, 'Опубликовать историю').click();
    await answer(page, 'Опубликовать');
    // The log reaches 1, then 2. The first run thus ends as soon as the removal is asked for, and
    // the second starts with the suggestion still in the queue.
    await expect.poll(async () => (await account.log('DELETE', path)).length).toBe(run);
  }
  await expect(page.getByText('История опубликована')).toBeVisible();
  expect(await account.log('POST', '/posts')).toHaveLength(1);
  expect(await account.request('GET', '/vk/suggested')).toEqual([]);
});

test.describe('a postponed post with two photos', () => {
  const attachments = [5, 6].map((id) => ({
    type: 'photo' as const,
    url,
    vk_ref: `photo-${TOWN}_${id}`,
  }));
  const two = [queued(33, { text: 'Прогноз', attachments })];
  test.use({ data: { ...connectedAccount(), vkQueue: two, vk: { posts: [] } } });

  async function openPostponed(page: Page) {
    await editPostponed(page);
  }

  test('a removal that never arrived is not told as done, and outlives the app', async ({
    page,
    account,
  }) => {
    await openPostponed(page);
    await button(page, 'Удалить вложение 2').click();
    await answer(page, 'Удалить');
    // Here the request itself is lost, not the reply, so VK's post is unchanged and the page must
    // not claim success.
    await account.fault({ method: 'PATCH', path: `/vk/${-TOWN}/33`, lost: 'request' });
    await button(page, 'Сохранить').click();
    await expect(page.getByText('Не удалось отредактировать пост')).toBeVisible();
    await page.getByLabel('Текст поста').fill('Прогноз: солнце');
    await isKept(page, 'Прогноз: солнце');

    await openPostponed(page);
    await expect(page.getByLabel('Текст поста')).toHaveValue('Прогноз: солнце');
    // Another key of the same photos is nobody's change.
    const withKeys = attachments.map(({ vk_ref }) => `${vk_ref}_key`);
    await account.request('PATCH', `/vk/${-TOWN}/33`, { attachments: withKeys });
    await button(page, 'Сохранить').click();
    await expect(page.getByText('Пост отредактирован')).toBeVisible();
    const [post] = await account.request<QueuedPost[]>('GET', '/vk/postponed');
    // A list of one proves that the removal of the second photo outlived the restart, as the text
    // did.
    const left = [{ vk_ref: attachments[0]?.vk_ref }];
    expect(post).toMatchObject({ text: 'Прогноз: солнце', attachments: left });
  });
});

test.describe('late in the evening', () => {
  // 23:50 plus 30 minutes is 00:20 on day 3. A change of the time alone, without the date, would
  // land on day 2, almost a day too early.
  const date = onDay(2, 23, 50).toISOString();
  test.use({ data: { ...connectedAccount(), vkQueue: [queued(34, { text: 'Прогноз', date })] } });

  test('a postponed post moves by half an hour past midnight, not by a day', async ({
    page,
    account,
  }) => {
    await editPostponed(page);
    await button(page, '+30 мин').click();
    await expect(button(page, 'Время: 00:20')).toBeVisible();
    await button(page, 'Сохранить').click();
    await expect(page.getByText('Пост отредактирован')).toBeVisible();
    const [post] = await account.request<QueuedPost[]>('GET', '/vk/postponed');
    expect(post?.date).toBe(onDay(3, 0, 20).toISOString());
  });
});

test.describe('in the night when clocks go forward', () => {
  // The last Sunday of next March.
  const night = new Date(Date.UTC(new Date().getFullYear() + 1, 2, 31, 1, 15));
  // getUTCDay is 0 on a Sunday, so the 31st stays if it is one. If it is a Wednesday, 31 - 3 gives
  // the 28th.
  night.setUTCDate(31 - night.getUTCDay());
  const vkQueue = [queued(34, { text: 'Прогноз', date: night.toISOString() })];
  test.use({ timezoneId: 'Europe/Berlin', data: { ...connectedAccount(), vkQueue } });

  test('a postponed post can be put before the hour that is left out', async ({ page }) => {
    await editPostponed(page);
    await expect(button(page, 'Время: 03:15')).toBeVisible();
    // Berlin skips from 02:00 to 03:00 at 01:00 UTC. 01:15 UTC therefore reads 03:15, and half an
    // hour earlier, 00:45 UTC, reads 01:45. Subtracting on the clock face would give 02:45, which
    // doesn't exist that night.
    await button(page, '−30 мин').click();
    await expect(button(page, 'Время: 01:45')).toBeVisible();
  });
});

test('a queue of VK that could not be read is not told as empty', async ({ page, account }) => {
  // Only two reads fail, so pressing the message can load the queue after all, and the message
  // must then go away.
  await account.fault({ method: 'GET', path: '/vk/postponed', status: 500, times: 2 });
  await openGarage(page);
  await expect(page.getByText(/Посты, которые ждут во ВКонтакте, не загрузились/)).toBeVisible();
  await page.getByText(/не загрузились/).click();
  await section(page, 'С таймером').click();
  await expect(page.getByText('Прогноз')).toBeVisible();
  await expect(page.getByText(/не загрузились/)).toBeHidden();
});
