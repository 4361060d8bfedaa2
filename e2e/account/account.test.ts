import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { addPhotos, button as anyButton, isKept, openTab } from '../user';

const button = (page: Page, name: string | RegExp) =>
  anyButton(page, name).filter({ visible: true });
const press = (page: Page, name: string | RegExp) => button(page, name).last().tap();
/** A community's row in the list. */
const community = (page: Page, name: string) =>
  button(page, new RegExp(name)).filter({ hasText: /id\s/ });
const text = (page: Page) => page.getByLabel('Текст поста');
const isOut = (page: Page) => expect(button(page, 'Войти')).toBeVisible();

async function openPage(page: Page, name: string) {
  await openTab(page, 'Ещё');
  await press(page, name);
}

/** Grants the permission for notifications, without which no push token is registered. */
const allowNotices = (page: Page) =>
  page.addInitScript(() => {
    Object.defineProperty(Notification, 'permission', { value: 'granted' });
  });

async function signIn(page: Page, { email, password }: TestAccount) {
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Пароль').fill(password);
  await press(page, 'Войти');
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
}

async function beginPost(page: Page, words: string) {
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  await addPhotos(page, button(page, 'Фото').last(), 'town-1');
  await expect(page.getByText('1/10')).toBeVisible();
  await text(page).fill(words);
  await expect.poll(() => holds(page, words)).toBe(true);
}

const holds = async (page: Page, trace: string) => (await onDevice(page)).includes(trace);

/** Everything that the app keeps in the browser: its items, and the names of its files. */
const onDevice = (page: Page) =>
  page.evaluate(async () => {
    const files = await (await caches.open('kept-files')).keys();
    return JSON.stringify([
      Object.entries({ ...localStorage, ...sessionStorage }),
      files.map(({ url }) => url),
    ]);
  });

test('a chosen sign-out leaves nothing of the account, and the next one meets nothing of it', async ({
  page,
  account,
  baseURL,
}) => {
  await allowNotices(page);
  // The picture waits for its upload, so its file is on the phone too.
  await account.fault({ method: 'POST', path: '*/upload*', status: 500, times: 99 });
  await beginPost(page, 'Тайный черновик');
  await openPage(page, 'Оформление');
  await page.getByRole('radio', { name: 'Тёмная' }).tap();
  await press(page, 'Назад');
  await press(page, 'Сообщества VK');
  await community(page, 'Тёплая кухня').tap();
  await page.getByLabel('Хештеги сообщества').fill('#тайный');
  await expect.poll(() => holds(page, '#тайный')).toBe(true);
  // The app once ended before this file's post was written.
  await page.evaluate(async () =>
    (await caches.open('kept-files')).put('/kept-files/nobody', new Response('Тайный')),
  );
  await openPage(page, 'Аккаунт');
  await expect(page.getByText(account.email)).toBeVisible();
  const traces = [account.id, account.refreshToken, 'Тайный', '#тайный', 'Тёплая кухня', 'vk1.a'];
  for (const trace of [...traces, 'kept-files/'])
    expect([trace, await holds(page, trace)]).toEqual([trace, true]);

  await press(page, 'Выйти из аккаунта');
  await expect(page.getByText('удалится: 1 пост и правки настроек.')).toBeVisible();
  await press(page, 'Выйти');
  await isOut(page);
  await expect.poll(() => holds(page, 'kept-files/')).toBe(false);
  const keys = () =>
    page.evaluate(() => Object.keys(localStorage).map((key) => key.split(':')[0] ?? ''));
  await expect
    .poll(async () => (await keys()).sort())
    .toEqual(['appearance_v2', 'file', 'push_token']);
  for (const trace of [...traces, account.email])
    expect([trace, await holds(page, trace)]).toEqual([trace, false]);

  await signIn(page, await testAccount(baseURL ?? ''));
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(page.getByText(/Тайный|Тёплая кухня/)).toHaveCount(0);
});

test('a message that was typed for a community disconnected since is named before it is deleted', async ({
  page,
  account,
}) => {
  await page.goto('/');
  await openTab(page, 'Стена');
  await press(page, 'Действия со стеной');
  await press(page, 'Сообщения сообществу');
  await button(page, /Артём Никитин/)
    .first()
    .tap();
  await page.getByPlaceholder('Сообщение...').fill('Салют будет в десять');
  await isKept(page, 'Салют будет в десять');
  const { groups } = await account.request<Settings>('GET', '/settings');
  await account.request('POST', '/settings', { groups: groups.slice(1) });

  await page.goto('/');
  await openPage(page, 'Аккаунт');
  await press(page, 'Выйти из аккаунта');
  await expect(page.getByText('удалится: недописанные сообщения («Город у моря»).')).toBeVisible();
});

for (const [name, fault, ending] of [
  ['the reply is lost', { lost: 'reply' }, 'deleted'],
  ['a gateway gave up although it was done', { status: 504, acts: true }, 'deleted'],
  ['the request is lost', { lost: 'request' }, 'Не удалось удалить аккаунт'],
  [
    'there were too many attempts',
    { status: 429, headers: { 'Retry-After': '1' } },
    'Слишком много попыток, подождите минуту',
  ],
] as const) {
  test(`an account is deleted, but ${name}`, async ({ page, account }) => {
    await beginPost(page, 'Недописанное');
    await openPage(page, 'Аккаунт');
    await press(page, 'Удалить аккаунт');
    await page.getByPlaceholder('Пароль от RAZUDE').fill('не тот');
    await press(page, 'Удалить навсегда');
    await expect(page.getByRole('alert').filter({ hasText: 'Неверный пароль' })).toBeVisible();

    await account.fault({ method: 'DELETE', path: '/auth/account', ...fault });
    await page.getByPlaceholder('Пароль от RAZUDE').fill(account.password);
    await press(page, 'Удалить навсегда');
    if (ending !== 'deleted') {
      await expect(page.getByText(ending)).toBeVisible();
      await page.waitForTimeout(1100);
      await press(page, 'Удалить навсегда');
    }
    await isOut(page);
    await expect(page.getByText('Аккаунт удалён')).toBeVisible();
    await expect(page.getByText(/больше не действует/)).toHaveCount(0);
    await expect.poll(() => holds(page, 'Недописанное')).toBe(false);
  });
}

test('a deletion whose end nobody saw is one all the same at the next start', async ({
  page,
  account,
}) => {
  await beginPost(page, 'Недописанное');
  await openPage(page, 'Аккаунт');
  await account.fault({ path: '/auth/account/deletion-summary', held: 'reply' });
  await press(page, 'Удалить аккаунт');
  // The password can be typed while the summary is loading.
  await page.getByPlaceholder('Пароль от RAZUDE').fill(account.password);
  await account.letGo();
  await account.fault({ method: 'DELETE', path: '/auth/account', replyDelay: 3000 });
  await press(page, 'Удалить навсегда');
  await expect.poll(() => account.log('DELETE', '/auth/account')).toHaveLength(1);
  await page.waitForTimeout(300);
  await page.goto('/');
  await isOut(page);
  await expect(page.getByText(/больше не действует/)).toHaveCount(0);
  await expect.poll(() => holds(page, 'Недописанное')).toBe(false);
});

test('a sign-out that the end of the app cut off leaves no keys behind', async ({ page }) => {
  await openTab(page, 'Ещё');
  const readKeys = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => /cache/.test(key)));
  await expect.poll(readKeys).not.toEqual([]);
  await page.evaluate(() => {
    const key = 'secure:auth_session_v2';
    const stored = JSON.parse(localStorage.getItem(key) ?? '');
    const unfinishedSignOut = { isForced: false, keepsDrafts: false };
    localStorage.setItem(key, JSON.stringify({ ...stored, refreshToken: '', unfinishedSignOut }));
  });
  await page.reload();
  await isOut(page);
  await expect.poll(readKeys).toEqual([]);
});

for (const [name, fault, ending] of [
  ['it works', {}, 'out'],
  ['the reply is lost', { lost: 'reply' }, 'out'],
  [
    'the server is older',
    { status: 404, body: { detail: 'Not Found' } },
    /нужно обновление сервера/,
  ],
  ['the server fails', { status: 500 }, /Не удалось выйти на всех/],
] as const) {
  test(`signing out everywhere: ${name}`, async ({ page, account }) => {
    await allowNotices(page);
    await openPage(page, 'Аккаунт');
    await expect.poll(() => account.log('POST', '/notifications/register-token')).toHaveLength(1);
    const tokens = () => account.request<{ active_tokens: number }>('GET', '/notifications/status');
    await account.fault({ path: '/auth/logout-all', ...fault });
    await press(page, 'Выйти на всех устройствах');
    await press(page, 'Выйти везде');
    if (ending === 'out') {
      await isOut(page);
      await expect(page.getByText('Вы вышли на всех устройствах')).toBeVisible();
      expect(await tokens()).toMatchObject({ active_tokens: 0 });
    } else {
      await expect(page.getByText(ending)).toBeVisible();
      await expect.poll(tokens).toMatchObject({ active_tokens: 1 });
    }
  });
}

test('after a reset the same person finds the posts again, but no open form brings back the communities', async ({
  page,
  account,
}) => {
  await beginPost(page, 'Недописанное');
  await openPage(page, 'Сообщества VK');
  await community(page, 'Тёплая кухня').tap();
  await page.getByLabel('Хештеги сообщества').fill('#рецепты');
  await press(page, 'Назад');
  await isKept(page, '#рецепты');
  await openPage(page, 'Аккаунт');
  await account.fault({ path: '/vk-connect/vkid/reset', lost: 'reply' });
  await press(page, /^Сбросить ВК и сообщества/);
  await press(page, 'Сбросить');
  await isOut(page);
  await expect(page.getByText('Подключение ВКонтакте сброшено. Войдите снова')).toBeVisible();

  await signIn(page, account);
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await expect(page.getByText(/ваши правки в нём не сохранены/)).toBeVisible();
  await press(page, 'OK');
  await press(page, 'Уведомления');
  await page.getByRole('switch', { name: 'Размещённые' }).tap();
  const stored = () => account.request<Settings>('GET', '/settings');
  await expect.poll(async () => (await stored()).notify_posted).toBe(true);
  expect(await stored()).toMatchObject({ vk_token: '', groups: [] });
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await press(page, 'Создать запись');
  await expect(text(page)).toHaveValue('Недописанное');
});

test('a wrong server gets no token, and the sign-in page leads back to the right one', async ({
  page,
  account,
}) => {
  await allowNotices(page);
  const asked: IncomingMessage[] = [];
  const stranger = createServer((request, reply) => {
    asked.push(request);
    reply.setHeader('Access-Control-Allow-Origin', '*');
    reply.setHeader('Access-Control-Allow-Headers', '*, authorization');
    reply.end('<html>Вход в сеть</html>');
  });
  await new Promise<void>((listening) => stranger.listen(0, listening));
  const address = `http://localhost:${(stranger.address() as AddressInfo).port}`;

  await beginPost(page, 'Недописанное');
  await openPage(page, 'Вход ВКонтакте');
  await button(page, 'Лог ошибок').click({ delay: 700 });
  await page.getByLabel('Адрес сервера').fill(` ${address}/ `);
  await page.getByPlaceholder('API ключ').fill(' чужой-key ');
  await page.getByPlaceholder('API ключ').fill(' other-key ');
  await button(page, 'Лог ошибок').click({ delay: 700 });
  await expect(page.getByLabel('Адрес сервера')).toBeHidden();
  await button(page, 'Лог ошибок').click({ delay: 700 });
  await press(page, 'Проверить подключение');
  await expect(page.getByText('❌ Неожиданный ответ')).toBeVisible();
  // Until a second check ends, the first one's result isn't taken for its own.
  await page.route('**/health/live', () => {});
  await press(page, 'Проверить подключение');
  await expect(page.getByText('❌ Неожиданный ответ')).toHaveCount(0, { timeout: 5000 });
  await press(page, 'Сохранить');
  await press(page, 'Выйти и сменить');
  await isOut(page);
  await expect(page.getByText('Сервер переопределён')).toBeVisible();
  await expect(page.getByLabel('Адрес сервера')).toHaveValue(address);
  await expect(page.getByPlaceholder('API ключ')).toHaveValue('other-key');
  await page.getByLabel('Адрес сервера').fill(`${address}0`);
  await expect(page.getByPlaceholder('API ключ')).toHaveValue('');
  await page.getByLabel('Адрес сервера').fill(address);
  await page.getByPlaceholder('Email').fill(account.email);
  await page.getByPlaceholder('Пароль').fill('что-то');
  await press(page, 'Войти');
  await expect(page.getByRole('alert').first()).toBeVisible();
  // The token was only kept to unregister its pushes: after a restart that must not happen again.
  await expect.poll(() => holds(page, 'formerAccessToken')).toBe(false);
  await page.reload();

  await page.getByLabel('Адрес сервера').fill('');
  await press(page, 'Сбросить');
  await expect(page.getByLabel('Адрес сервера')).toHaveCount(0);
  await signIn(page, account);
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await press(page, 'Создать запись');
  await expect(text(page)).toHaveValue('Недописанное');

  const keys = asked.map(({ headers }) => headers.authorization).filter(Boolean);
  expect(new Set(keys)).toEqual(new Set(['Bearer other-key']));
  expect(await account.log('DELETE', '/notifications/unregister-token')).toHaveLength(1);
  stranger.close();
});

test('the VK page is changed, disconnected and connected; the log is shared', async ({
  page,
  account,
}) => {
  await page.addInitScript(() => {
    Object.assign(navigator, {
      share: async (shared: object) => Object.assign(window, { shared }),
    });
  });
  await openPage(page, 'Вход ВКонтакте');
  const opened = page.waitForEvent('popup');
  await press(page, 'Сменить аккаунт ВК');
  const vk = await opened;
  await expect(page.getByText(/подключена прежняя: Анна Смирнова/)).toBeVisible();
  await vk.close();
  await expect(page.getByText(/^Вход отменён/)).toBeVisible();

  await account.fault({ path: '/vk-connect/vkid/disconnect', lost: 'reply' });
  await press(page, 'Отключить ВКонтакте');
  await press(page, 'Отключить ВКонтакте');
  await expect(button(page, 'Войти через ВКонтакте')).toBeVisible();
  expect(await account.request('GET', '/settings')).toMatchObject({ vk_token: '' });

  await press(page, 'Лог ошибок');
  await expect.poll(() => page.evaluate('window.shared?.title')).toBe('Razude crash log');
});

test.describe('a page that VK has suspended', () => {
  const vk_token_invalid_at = new Date().toISOString();
  const data = connectedAccount({ vk_token_invalid_at, vk_token_invalid_reason: 'blocked' });
  test.use({ data });

  test('gets back in where its text says so', async ({ page }) => {
    await openPage(page, 'Вход ВКонтакте');
    await expect(button(page, 'Открыть ВКонтакте')).toBeVisible();
    const opened = page.waitForEvent('popup');
    await press(page, 'Войти через ВКонтакте');
    const vk = await opened;
    await press(vk, 'Разрешить');
    await press(vk, 'Да, это я');
    await expect(page.getByText('Вы вошли как Анна Смирнова')).toBeVisible();
    await expect(button(page, 'Отключить ВКонтакте')).toBeVisible();
  });
});
