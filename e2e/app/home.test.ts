import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, leaveApp, misleadClock, openTab, returnToApp } from '../user';

const link = (id: number) => `https://vk.com/wall-${KITCHEN}_${id}`;
const fields = (page: Page) => page.getByPlaceholder('Ссылка на пост VK или Telegram');
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).tap();

/** Starts the app, and waits until it knows where links go. */
async function start(page: Page) {
  await page.goto('/');
  await expect(page.getByRole('heading', { name: /^(Активное сообщество|Войдите)/ })).toBeVisible();
}

async function enter(page: Page, links: string[]) {
  for (const each of links) await fields(page).last().fill(each);
  await expect(fields(page)).toHaveCount(links.length + 1);
}

/** What the links have become: where each post was taken from, where it is, and how it stands. */
async function posts(account: TestAccount) {
  const items = await account.garage();
  return items
    .map(({ source_url, target_group, status }) => [source_url, Number(target_group), status])
    .sort();
}

/** Posts of the kitchen's wall, to be sent to the town's. */
async function kitchenPosts(account: TestAccount, count: number): Promise<string[]> {
  return (await account.wall(KITCHEN)).slice(0, count).map(({ id }) => link(id));
}

const inTown = (links: string[], status = 'sent') =>
  links.map((each) => [each, TOWN, status]).sort();

test('ten links, two of them dead and one reply lost: eight posts, however often it is pressed', async ({
  page,
  account,
}) => {
  const good = await kitchenPosts(account, 8);
  const [first = '', ...others] = good;
  await start(page);
  await enter(page, [first, link(900001), ...others, link(900002)]);
  await account.fault({ method: 'POST', path: '/posts', skip: 3, lost: 'reply' });
  await press(page, 'Разместить все (10)');
  await expect(page.getByText(/^#1: Пост не найден в ВК\s#2: Пост не найден в ВК$/)).toBeVisible();
  await expect(fields(page)).toHaveCount(3);
  expect(await posts(account)).toEqual(inTown(good));

  await account.fault({ method: 'POST', path: '/posts', held: 'request' });
  await press(page, 'Разместить все (2)');
  await expect(page.getByText('Отправка 2...')).toBeVisible();
  await account.letGo();
  await expect(page.getByText('Отправка 2...')).toHaveCount(0);
  await expect(fields(page).first()).toHaveValue(link(900001));
  await expect(fields(page).nth(1)).toHaveValue(link(900002));
  expect(await posts(account)).toEqual(inTown(good));
});

test('links go where the screen said when they were sent, whichever community is chosen meanwhile', async ({
  page,
  account,
}) => {
  const links = await kitchenPosts(account, 3);
  await start(page);
  await enter(page, links);
  await account.fault({ method: 'POST', path: '/posts', held: 'request', times: 3 });
  await press(page, 'Разместить все (3)');
  await press(page, 'Следующее сообщество');
  await expect(page.getByRole('heading', { name: /^Активное сообщество: Город/ })).toHaveCount(0);
  await expect(page.getByText('В: Город у моря')).toHaveCount(3);
  await account.letGo();
  await expect(page.getByText('Успешно размещено: 3')).toBeVisible();
  await expect(fields(page)).toHaveCount(1);
  expect(await posts(account)).toEqual(inTown(links));
});

test('a link comes back with the community when the service refuses another one', async ({
  page,
  account,
}) => {
  await start(page);
  await enter(page, [link(1)]);
  await account.fault({ path: '/settings/active-group', held: 'request', status: 400 });
  await press(page, 'Следующее сообщество');
  await expect(page.getByText('В: Город у моря')).toHaveCount(0);
  await expect.poll(() => account.log('PUT', '/settings/active-group')).toHaveLength(1);
  await account.letGo();
  await expect(page.getByText(/Выбор восстановлен/)).toBeVisible();
  await expect(page.getByText('В: Город у моря')).toBeVisible();
});

test('a link names its community as that is called now', async ({ page, account }) => {
  await start(page);
  await enter(page, [link(1)]);
  const { groups } = await account.request<Settings>('GET', '/settings');
  const renamed = groups.map((group) => ({ ...group, display_name: `${group.display_name} 2` }));
  await leaveApp(page);
  await account.request('POST', '/settings', { groups: renamed });
  await returnToApp(page);
  await expect(page.getByText('В: Город у моря 2')).toBeVisible();
});

test('a planned link waits in the garage for the minute chosen', async ({ page, account }) => {
  await misleadClock(page, account);
  const links = await kitchenPosts(account, 1);
  await start(page);
  await enter(page, links);
  const now = await page.evaluate(() => Date.now());
  const tomorrow = new Date(now + 86_400_000).toLocaleDateString('sv');
  await press(page, 'Дата');
  await page.getByLabel('Дата', { exact: true }).last().fill(tomorrow);
  await press(page, 'ОК');
  await press(page, /^Время/);
  await page.getByLabel('Время', { exact: true }).last().fill('09:00');
  await press(page, 'ОК');
  await press(page, 'В VK');
  await expect(page.getByText(/^Запланировано на \d\d\.\d\d\S*\s+09:00$/)).toBeVisible();
  await expect(fields(page)).toHaveCount(1);

  expect(await posts(account)).toEqual(inTown(links, 'scheduled'));
  await page.getByRole('tab', { name: 'Гараж' }).click();
  await page.getByRole('heading', { name: 'С таймером, 1' }).click();
  await expect(page.getByText('завтра в 09:00', { exact: true })).toBeVisible();
});

test('a post opened in the composer never takes the place of a text begun there', async ({
  page,
}) => {
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  await page.getByLabel('Текст поста').fill('Мой текст');
  await page.getByRole('tab', { name: 'Le' }).click();

  await enter(page, ['https://t.me/gorod/12', 'https://t.me/gorod/13']);
  await press(page, 'Разместить все (2)');
  await press(page, 'Остаться');
  await expect(page.getByLabel('Текст поста')).toHaveValue('Мой текст');
  await page.getByRole('tab', { name: 'Le' }).click();
  await expect(fields(page).first()).toHaveValue('https://t.me/gorod/12');

  await press(page, 'Разместить все (2)');
  await press(page, 'Выйти');
  await expect(page.getByLabel('Текст поста')).toHaveValue(/^Пост 12 канала gorod/);
  await page.getByRole('tab', { name: 'Le' }).click();
  // The composer takes one post at a time.
  await expect(fields(page)).toHaveCount(2);
  await expect(fields(page).first()).toHaveValue('https://t.me/gorod/13');
});

test('a post that was fetched late takes nobody away from the tab he has turned to', async ({
  page,
  account,
}) => {
  await start(page);
  await enter(page, ['https://t.me/gorod/12']);
  await account.fault({ path: '/parse/telegram', held: 'reply' });
  await press(page, 'В Креатив');
  // The tabs are still sliding.
  await page.getByRole('tab', { name: 'Стена' }).click();
  await account.letGo();
  await expect(page.getByText('Пост по ссылке готов')).toBeVisible();
});

test('a first start in a network that wants a sign-in says so, and a post can be written meanwhile', async ({
  page,
  account,
}) => {
  await account.fault({ path: '*', status: 200, html: '<p>Wi-Fi</p>', times: 999 });
  await page.goto('/');
  await expect(page.getByRole('button', { name: /^Сеть не пускает к серверу/ })).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).click();
  await press(page, 'Создать запись');
  await page.getByLabel('Текст поста').fill('Из гостиницы');
  await account.clearFaults();
  await page.getByRole('tab', { name: 'Le' }).click();
  // The app may have retried by itself in the meantime.
  await expect(async () => {
    const problem = page.getByRole('button', { name: /^Сеть не пускает к серверу/ });
    if (await problem.isVisible()) await problem.tap({ timeout: 1000 });
    await expect(page.getByText('12784 участника')).toBeVisible({ timeout: 1000 });
  }).toPass();
  await page.getByRole('tab', { name: 'Гараж' }).click();
  await press(page, 'Сохранить и закрыть');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await posts(account)).toEqual([[null, TOWN, 'pending']]);
});

test('links sent without a connection can be stopped, and are out once after all', async ({
  page,
  account,
}) => {
  const links = await kitchenPosts(account, 2);
  await start(page);
  await enter(page, links);
  await page.context().setOffline(true);
  await press(page, 'Разместить все (2)');
  await expect(page.getByText(/^Связь прервалась. Продолжим сами/)).toBeVisible();
  await press(page, 'Остановить');
  await expect(page.getByText(/Остановлено. Отправьте ещё раз/).first()).toBeVisible();
  await press(page, 'Разместить все (2)');
  await expect(page.getByText(/^Связь прервалась. Продолжим сами/)).toBeVisible();
  await page.context().setOffline(false);
  await expect(page.getByText('Успешно размещено: 2')).toBeVisible({ timeout: 20_000 });
  expect(await posts(account)).toEqual(inTown(links));
});

test('a link typed before the app was killed is still there', async ({ page, account }) => {
  const [first = '', second = ''] = await kitchenPosts(account, 2);
  await start(page);
  await enter(page, [first, second]);
  await account.fault({ method: 'POST', path: '/posts', replyDelay: 3000 });
  await press(page, 'Разместить все (2)');
  await expect.poll(() => posts(account)).toHaveLength(1);
  await page.goto('about:blank');
  await page.goto('/');
  // The first one has arrived, which the app finds out by itself.
  await expect(page.getByText('Опубликовано в VK')).toBeVisible();
  await expect(fields(page)).toHaveCount(2);
  await expect(fields(page).first()).toHaveValue(second);
  expect(await posts(account)).toEqual(inTown([first]));
});

test.describe('a young account', () => {
  test.use({ data: connectedAccount({ created_at: new Date().toISOString() }) });

  test('is shown the way to its first post, until it wants no hint any more', async ({ page }) => {
    const text = page.getByLabel('Текст поста');
    await page.goto('/');
    await press(page, 'Написать пост');
    await text.fill('Первый пост');
    await page.getByRole('tab', { name: 'Le' }).click();
    await press(page, 'Написать пост');
    await expect(text).toHaveValue('Первый пост');

    await page.getByRole('tab', { name: 'Le' }).click();
    await press(page, 'Скрыть подсказку');
    await expect(page.getByText('Сделайте первый пост')).toHaveCount(0);
    await page.reload();
    await expect(page.getByText('12784 участника')).toBeVisible();
    await expect(page.getByText('Сделайте первый пост')).toHaveCount(0);
  });

  test('is not asked for a first post once one has gone out from the garage', async ({
    page,
    account,
  }) => {
    await account.request('POST', '/garage/from-message', { text: 'Каток', attachments: [] });
    await page.goto('/');
    await expect(page.getByText('Сделайте первый пост')).toBeVisible();
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await page.getByRole('heading', { name: 'Без таймера' }).click();
    await press(page, 'Отправить');
    await answer(page, 'Отправить');
    await page.getByRole('tab', { name: 'Le' }).click();
    await expect(page.getByText('Сделайте первый пост')).toHaveCount(0);
  });
});

test.describe('a new account', () => {
  test.use({ data: {} });

  test('is led to the first step by the first link that it sends', async ({ page }) => {
    await start(page);
    await enter(page, [link(1)]);
    await press(page, 'В VK');
    await expect(page.getByText('Сначала войдите через ВКонтакте')).toBeVisible();
    await expect(page.getByRole('heading', { name: 'Вход ВКонтакте' })).toBeVisible();
  });
});

test('a link is done when its post was saved before the app was killed', async ({
  page,
  account,
}) => {
  await start(page);
  await enter(page, await kitchenPosts(account, 1));
  await press(page, 'В Креатив');
  await account.fault({ method: 'POST', path: '/posts', held: 'reply' });
  await press(page, 'Сохранить и закрыть');
  await expect.poll(() => posts(account)).toHaveLength(1);
  await start(page);
  await account.letGo();
  await expect(fields(page)).toHaveCount(1);
});
