import type { Page } from '@playwright/test';
import { enlargeLetters } from '../../scripts/photos/pageScripts';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { demoDialogs } from '../../service/demo/dialogs';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { vkPhoto, vkVideo } from '../../service/vk/vkRecords';
import { expect, test } from '../fixtures';
import { answer, button, isKept, isStill, openTab, switchElsewhere } from '../user';

/** Has one unread message in the active community. */
const ARTYOM = { person: 5, peer: FIRST_PERSON + 5, name: 'Артём Никитин' };
const ALEXANDRA = { peer: FIRST_PERSON + 10 };

type Message = { id: number; text: string; out: 0 | 1 };

async function openInbox(page: Page) {
  await openTab(page, 'Стена');
  await button(page, 'Действия со стеной').click();
  await button(page, 'Сообщения сообществу').click();
}

async function openChat(page: Page, { name }: { name: string | RegExp } = ARTYOM) {
  await openInbox(page);
  await page.getByRole('button', { name }).first().click();
}

const field = (page: Page) => page.getByPlaceholder('Сообщение...');

async function send(page: Page, text: string) {
  await field(page).fill(text);
  await button(page, 'Отправить сообщение').click();
}

/** What stands in the conversation at VK, the newest first. */
const textsAtVk = async (account: TestAccount, { peer }: { peer: number } = ARTYOM, group = TOWN) =>
  (
    await account.vk<{ items: Message[] }>('messages.getHistory', { peer_id: peer }, group)
  ).items.map(({ text }) => text);

const unreadAtVk = async (account: TestAccount, group = TOWN) =>
  (await account.vk<{ count: number }>('messages.getConversations', { filter: 'unread' }, group))
    .count;

const tapNotice = (page: Page, data: object) =>
  page.evaluate((detail) => window.dispatchEvent(new CustomEvent('noticetap', { detail })), data);

test('what a customer and a colleague write arrives in the list and in the open chat', async ({
  page,
  account,
}) => {
  await openInbox(page);
  await expect(button(page, /Артём Никитин.*салюта/)).toBeVisible();
  await account.happens('writes', { group: TOWN, person: 3, text: 'Где купить билеты?' });
  await expect(button(page, /Сергей Лебедев.*Где купить билеты/)).toBeVisible();

  await button(page, /Сергей Лебедев/)
    .first()
    .click();
  await expect(page.getByText('Где купить билеты?')).toBeVisible();
  await account.happens('writes', { group: TOWN, person: 3, text: 'Ау?' });
  await account.happens('answers', { group: TOWN, person: 3, text: 'На сайте' });
  await expect(page.getByText('Ау?')).toBeVisible();
  await expect(page.getByText('На сайте')).toBeVisible();
  // Whoever doesn't see the sides hears the names.
  for (const heard of ['Сергей Лебедев Ау', 'Вы На сайте']) {
    await expect(page.locator('body')).toMatchAriaSnapshot(`- text: /${heard}/`);
  }
});

test('the wall no longer counts a conversation that was just read', async ({ page, account }) => {
  await openTab(page, 'Стена');
  const count = button(page, 'Непрочитанные диалоги: 1');
  await count.tap();
  await button(page, /^Артём Никитин, есть непрочитанное/).tap();
  await expect.poll(() => unreadAtVk(account)).toBe(0);
  await button(page, 'Назад').last().tap();
  await expect(button(page, /^Артём Никитин/)).toBeVisible();
  await button(page, 'Назад').last().tap();
  await expect(button(page, 'К началу стены')).toBeVisible();
  await expect(count).toHaveCount(0);
});

test('where the settings can’t be loaded, the wall and the messages say so and ask again', async ({
  page,
  account,
}) => {
  const refused = { detail: 'Идёт обновление' };
  await account.fault({
    method: 'GET',
    path: '/settings',
    status: 500,
    body: refused,
    times: 1000,
  });
  await openTab(page, 'Стена');
  const problem = page.getByText('Идёт обновление').filter({ visible: true });
  await expect(problem).toBeVisible();
  await tapNotice(page, { type: 'new_message', group_id: String(TOWN), peer_id: ARTYOM.peer });
  await expect(page.getByRole('heading', { name: 'Сообщения' })).toBeVisible();
  await expect(problem).toBeVisible();
  await account.clearFaults();
  await button(page, 'Повторить').filter({ visible: true }).click();
  await expect(page.getByText(/кому прислать/)).toBeVisible();
});

test('the list is where it was when a chat is closed', async ({ page, account }) => {
  for (const person of [1, 2, 3, 4, 5, 6, 7, 8]) {
    await account.happens('writes', { group: TOWN, person, text: 'Привет' });
  }
  await page.setViewportSize({ width: 412, height: 480 });
  await openInbox(page);
  const menus = page.getByLabel(/^Действия с диалогом: /);
  await expect(menus.nth(7)).toBeAttached();
  const label = await menus.nth(7).getAttribute('aria-label');
  const row = button(page, label?.split(': ')[1] ?? '');
  await expect(row).not.toBeInViewport();
  await row.scrollIntoViewIfNeeded();
  await isStill(row);
  await row.tap();
  await expect(field(page)).toBeVisible();
  await button(page, 'Назад').last().tap();
  await expect(row).toBeInViewport();
});

test('who reads back keeps his place when a message comes, and sees his own when he has sent it', async ({
  page,
  account,
}) => {
  await openChat(page, { name: 'Дмитрий Волков' });
  const last = page.getByText(/^Спасибо, этого хватит/);
  await expect(last).toBeInViewport();
  const poll = page.getByText(/^Опрос: Что варим/);
  await poll.evaluate((line) => line.scrollIntoView({ block: 'center' }));
  await expect(last).not.toBeInViewport();
  await account.happens('writes', { group: TOWN, person: 1, text: 'Напомню про афишу' });
  await expect(page.getByText('Напомню про афишу')).toBeAttached();
  await expect(poll).toBeInViewport();
  await send(page, 'Помним');
  await expect(page.getByText('Помним', { exact: true })).toBeInViewport();
});

test('a chat is where it was once its attachments and its search are closed', async ({ page }) => {
  await openChat(page, { name: 'Дмитрий Волков' });
  const poll = page.getByText(/^Опрос: Что варим/);
  await poll.evaluate((line) => line.scrollIntoView({ block: 'center' }));
  for (const [view, close] of [
    ['Показать вложения', 'Назад'],
    ['Поиск по диалогу', 'Закрыть поиск'],
  ] as const) {
    await button(page, 'Действия с диалогом').click();
    await button(page, view).click();
    await expect(poll).toBeHidden();
    await button(page, close).last().click();
    await expect(poll).toBeVisible();
    await expect(poll).toBeInViewport();
  }
});

test('a lost connection while an answer is on its way loses and doubles nothing', async ({
  page,
  account,
  context,
}) => {
  await openChat(page);
  await expect(page.getByText(/кому прислать/)).toBeVisible();
  await account.fault(
    { path: '/vk/proxy', vk: 'messages.send', replyDelay: 1000, lost: 'reply' },
    { path: '/vk/proxy', vk: 'messages.getHistory', lost: 'request', times: 50 },
  );
  await send(page, 'Присылайте нам');
  await expect.poll(() => textsAtVk(account)).toContain('Присылайте нам');
  await context.setOffline(true);
  await expect(page.getByText(/неизвестно, дошло ли сообщение/)).toBeVisible();
  await account.happens('writes', { group: TOWN, person: ARTYOM.person, text: 'Вам видно?' });
  await account.clearFaults();
  await context.setOffline(false);
  await expect(page.getByText('Вам видно?')).toBeVisible({ timeout: 20_000 });
  // What stands in the chat is no longer offered.
  await expect(field(page)).toHaveValue('');
  await expect(page.getByText('Присылайте нам')).toHaveCount(1);
  expect((await textsAtVk(account)).slice(0, 2)).toEqual(['Вам видно?', 'Присылайте нам']);
});

test('an answer that VK took without a word is not sent again, nor replaced by another unasked', async ({
  page,
  account,
}) => {
  await openChat(page);
  const error = { error: { error_code: 10, error_msg: 'Internal server error' } };
  await account.fault(
    { path: '/vk/proxy', vk: 'messages.send', status: 200, body: error, acts: true },
    { path: '/vk/proxy', vk: 'messages.getHistory', times: 50, lost: 'request' },
  );
  await send(page, 'Нам');
  await expect(page.getByText(/неизвестно, дошло ли сообщение/)).toBeVisible();
  await field(page).fill('Пришлите нам');
  await account.clearFaults();
  await button(page, 'Отправить сообщение').click();
  await expect(page.getByText(/Прежнее сообщение всё-таки дошло/)).toBeVisible();
  await expect(field(page)).toHaveValue('Пришлите нам');
  expect((await textsAtVk(account)).filter((text) => /ам$/.test(text))).toEqual(['Нам']);
});

test('an answer that is refused after its chat was left is told, with the name', async ({
  page,
  account,
}) => {
  await openChat(page);
  const body = { detail: 'Сообщения отключены' };
  await account.fault({
    path: '/vk/proxy',
    vk: 'messages.send',
    held: 'request',
    status: 403,
    body,
  });
  await send(page, 'Присылайте нам');
  await expect.poll(async () => (await account.vkLog('messages.send')).length).toBe(1);
  await button(page, 'Назад').last().click();
  await expect(field(page)).toHaveCount(0);
  await account.letGo();
  const told = 'Артём Никитин. Не отправлено. Сообщения отключены';
  await expect(page.getByText(told)).toBeVisible();
});

test('who allows no messages is told of, and the text stays, also after the app has ended', async ({
  page,
  account,
}) => {
  await openChat(page, { name: 'Тимур Каримов' });
  await send(page, 'Всё-таки спасибо');
  const refusal = page.getByText(/^Не отправлено\. .*не разреш/);
  await expect(refusal).toBeVisible();
  await isKept(page, 'Всё-таки спасибо');
  await openChat(page, { name: 'Тимур Каримов' });
  await expect(field(page)).toHaveValue('Всё-таки спасибо');

  await button(page, 'Повторить').click();
  await expect.poll(() => account.vkLog('messages.send')).toHaveLength(2);
  const [first, again] = await account.vkLog('messages.send');
  expect(again).toEqual(first);
  await expect(refusal).toBeVisible();
  await field(page).fill('');
  await expect(refusal).toHaveCount(0);
});

test('on the smallest phone with the largest letters a refusal leaves the answer in sight', async ({
  page,
}) => {
  await page.addInitScript(enlargeLetters, 2);
  await page.setViewportSize({ width: 320, height: 300 });
  await openChat(page, { name: 'Тимур Каримов' });
  await send(page, 'Всё-таки спасибо');
  await expect(page.getByRole('alert')).toContainText('не разреш');
  await expect(field(page)).toBeInViewport({ ratio: 1 });
  await expect(button(page, 'Повторить')).toBeInViewport({ ratio: 1 });
});

test('nothing is read by looking while chats are to stay unread, be they opened from the list or a notification', async ({
  page,
  account,
}) => {
  await openInbox(page);
  await page.getByRole('switch', { name: 'Закрывать непрочитанным' }).click();
  await button(page, /^Артём Никитин/).click();
  await expect(page.getByText(/кому прислать/)).toBeVisible();
  await account.happens('writes', { group: TOWN, person: ARTYOM.person, text: 'Есть и видео' });
  await expect(page.getByText('Есть и видео')).toBeVisible();

  // Another start of the app, by a tap on the notification.
  const push = { type: 'new_message', group_id: String(TOWN), peer_id: ARTYOM.peer };
  await page.goto(`/?push=${encodeURIComponent(JSON.stringify(push))}`);
  await expect(page.getByText('Есть и видео')).toBeVisible();
  await page.waitForTimeout(1000);
  expect(await account.vkLog('messages.markAsRead')).toEqual([]);
  expect(await unreadAtVk(account)).toBe(1);

  await button(page, 'Назад').click();
  await page.getByRole('switch', { name: 'Закрывать непрочитанным' }).click();
  await button(page, /^Артём Никитин/).click();
  await expect.poll(() => unreadAtVk(account)).toBe(0);
});

test('what a customer writes unseen stays unread, whatever was seen before it', async ({
  page,
  account,
}) => {
  await openChat(page);
  await expect.poll(() => unreadAtVk(account)).toBe(0);
  const write = (person: number, text: string) =>
    account.happens('writes', { group: TOWN, person, text });

  await button(page, 'Артём Никитин, открыть профиль').click();
  await write(ARTYOM.person, 'Есть и видео');
  await expect(page.getByText('Есть и видео')).toBeAttached();
  await page.waitForTimeout(500);
  expect(await unreadAtVk(account)).toBe(1);
  await button(page, 'Назад').last().click();
  await expect.poll(() => unreadAtVk(account)).toBe(0);

  // The chat as it was before, because the newest message can't be loaded.
  await button(page, 'Назад').click();
  await write(ARTYOM.person, 'Ау?');
  await expect(button(page, /Артём Никитин.*Ау/)).toBeVisible();
  const history = { path: '/vk/proxy', vk: 'messages.getHistory' };
  await account.fault({ ...history, times: 50, lost: 'request' });
  await button(page, /^Артём Никитин/).click();
  await expect(page.getByText('Есть и видео')).toBeVisible();
  await page.waitForTimeout(500);
  expect(await unreadAtVk(account)).toBe(1);
  await button(page, 'Назад').click();
  await expect(field(page)).toHaveCount(0);
  await account.clearFaults();

  // Further up in a long chat.
  await button(page, /^Дмитрий Волков/).click();
  // VK marks also what arrives while the app tells it what was seen.
  await expect.poll(async () => (await account.vkLog('messages.markAsRead')).length).toBe(3);
  await page
    .getByText(/^Опрос: Что варим/)
    .evaluate((line) => line.scrollIntoView({ block: 'center' }));
  await write(1, 'Напомню про афишу');
  await expect(page.getByText('Напомню про афишу')).toBeAttached();
  await button(page, 'Дмитрий Волков, открыть профиль').click();
  await button(page, 'Назад').last().click();
  await page.waitForTimeout(500);
  expect(await unreadAtVk(account)).toBe(2);
});

test('a busy VK that is asked again and again marks nothing read once the chat was left', async ({
  page,
  account,
}) => {
  const busy = { error: { error_code: 6, error_msg: 'Too many requests per second' } };
  const reading = { path: '/vk/proxy', vk: 'messages.markAsRead' };
  await account.fault({ ...reading, held: 'request', status: 200, body: busy });
  await openChat(page);
  await expect.poll(() => account.vkLog('messages.markAsRead')).toHaveLength(1);
  await button(page, 'Назад').click();
  await account.letGo();
  await page.waitForTimeout(1500);
  expect(await unreadAtVk(account)).toBe(1);
});

const isBanned = async (account: TestAccount, owner_id: number) => {
  const params = { group_id: TOWN, count: 200 };
  const { items } = await account.vk<{ items: { profile?: { id: number } }[] }>(
    'groups.getBanned',
    params,
  );
  return items.some(({ profile }) => profile?.id === owner_id);
};

for (const [deed, yes, isDone] of [
  [
    'Очистить историю',
    'Очистить',
    async (account: TestAccount, peer: number) => (await textsAtVk(account, { peer })).length === 0,
  ],
  ['Заблокировать пользователя', 'Заблокировать', isBanned],
] as const) {
  test(`“${deed}” is about the conversation it was asked for, whatever a notification opens meanwhile`, async ({
    page,
    account,
  }) => {
    await openChat(page);
    await button(page, 'Действия с диалогом').click();
    await button(page, deed).click();
    await expect(page.getByRole('alertdialog')).toBeVisible();
    const other = { type: 'new_message', group_id: String(TOWN), peer_id: ALEXANDRA.peer };
    await tapNotice(page, other);
    await expect(page.getByText('Обещают к 17:00')).toBeVisible();
    await answer(page, yes);
    await expect.poll(() => isDone(account, ARTYOM.peer)).toBe(true);
    expect(await isDone(account, ALEXANDRA.peer)).toBe(false);
    await expect(page.getByText('Обещают к 17:00')).toBeVisible();
  });
}

test('a chat lists what was sent in it by kind, and stays important once its customer is blocked', async ({
  page,
}) => {
  await openChat(page, { name: 'Дмитрий Волков' });
  const choose = async (deed: string) => {
    await button(page, 'Действия с диалогом').click();
    await button(page, deed).click();
  };
  await choose('Отметить как важный');
  await choose('Показать вложения');
  await page.context().route(/(vk|example)\.com/, (route) => route.fulfill({ body: 'Казан' }));
  for (const [kind, sent, address] of [
    ['Видео', 'Набережная готовится к фестивалю', /vk\.com\/video\d+_\d+$/],
    ['Файлы', 'Программа фестиваля.pdf', /vk\.com\/doc\d+_\d+$/],
    ['Ссылки', 'Фестиваль еды «Казан»', /example\.com\/festival$/],
  ] as const) {
    await page.getByRole('tab', { name: kind }).click();
    const opened = page.waitForEvent('popup');
    await button(page, sent).click();
    expect((await opened).url()).toMatch(address);
  }
  await button(page, 'Назад').last().click();

  await choose('Заблокировать пользователя');
  await answer(page, 'Заблокировать');
  await expect(page.getByText('Блокировка навсегда: Дмитрий Волков')).toBeVisible();
  await button(page, 'Важные').click();
  await expect(button(page, /^Артём Никитин/)).toHaveCount(0);
  await expect(button(page, /^Дмитрий Волков/)).toBeVisible();
});

test('what a customer writes while his history is being cleared stays, though the reply is lost', async ({
  page,
  account,
}) => {
  await openChat(page);
  await expect(page.getByText(/кому прислать/)).toBeVisible();
  const clearing = { path: '/vk/proxy', vk: 'messages.deleteConversation' };
  await account.fault({ ...clearing, held: 'reply', lost: 'reply' });
  await button(page, 'Действия с диалогом').click();
  await button(page, 'Очистить историю').click();
  await answer(page, 'Очистить');
  await expect.poll(() => textsAtVk(account)).toEqual([]);
  await expect(page.getByText('Очищаем историю…')).toBeVisible();
  await button(page, 'Действия с диалогом').click();
  await expect(button(page, 'Очистить историю')).toBeDisabled();
  await page.keyboard.press('Escape');
  await account.happens('writes', { group: TOWN, person: ARTYOM.person, text: 'Вы тут?' });
  await account.letGo();
  // The chat closes as after any success: nothing asks for another attempt.
  await expect(button(page, /^Артём Никитин.*Вы тут/)).toBeVisible();
});

test('a message becomes a post of the community that has got it, whichever is active', async ({
  page,
  account,
}) => {
  await openChat(page);
  await switchElsewhere(page, account, KITCHEN);
  await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
  await button(page, 'Действия с сообщением').click();
  await button(page, 'В Гараж').click();
  await expect(page.getByText('Добавлено в Гараж: Город у моря')).toBeVisible();
  expect(await account.garage()).toMatchObject([{ target_group: String(TOWN) }]);
});

test('two messages of one customer both become posts, each once', async ({ page, account }) => {
  await account.happens('writes', { group: TOWN, person: ARTYOM.person, text: 'Есть и видео' });
  await openChat(page);
  await account.fault({ path: '/garage/from-message', lost: 'reply' });
  for (const place of [0, 1]) {
    await button(page, 'Действия с сообщением').nth(place).click();
    await button(page, 'В Гараж').click();
    await expect(page.getByText('Добавлено в Гараж')).toBeVisible();
    await expect(page.getByText('Добавлено в Гараж')).toBeHidden();
  }
  const { items } = await account.request<{ items: { post_text: string; source_url: string }[] }>(
    'GET',
    '/garage',
  );
  expect(items.map(({ post_text }) => post_text).sort()).toEqual([
    'Есть и видео',
    'Есть фото вчерашнего салюта, кому прислать?',
  ]);
  expect(items[0]?.source_url).toMatch(new RegExp(`/id${ARTYOM.peer}$`));
});

test('a group chat shows every message, and offers nothing that takes it for a person', async ({
  page,
  account,
}) => {
  const chat = 2_000_000_001;
  const lines = ['Кто сегодня на ярмарке?', 'Я до шести'];
  for (const [person, text] of lines.entries()) {
    await account.happens('writes', { group: TOWN, person, chat, text });
  }
  await openChat(page, { name: `ID ${chat}` });
  await send(page, 'Спасибо');
  for (const text of [...lines, 'Спасибо']) {
    await expect(page.getByText(text, { exact: true })).toBeVisible();
  }
  await expect(button(page, /открыть профиль/)).toHaveCount(0);
  await button(page, 'Действия с диалогом').click();
  await expect(button(page, 'Очистить историю')).toBeVisible();
  for (const name of ['Заблокировать пользователя', 'Ссылка на профиль']) {
    await expect(button(page, name)).toHaveCount(0);
  }
});

test.describe('a message with a photo and a video', () => {
  const attachments = [
    vkPhoto(ARTYOM.peer, 'sea', 1),
    vkVideo(ARTYOM.peer, 'town', 2, 'Салют над городом'),
  ];
  const message = { text: 'Вчерашний салют', attachments };
  const dialogs = demoDialogs().map((dialog) =>
    dialog.peer_id === ARTYOM.peer && dialog.group_id === TOWN
      ? { ...dialog, messages: dialog.messages.map((each) => ({ ...each, ...message })) }
      : dialog,
  );
  test.use({ data: { ...connectedAccount(), vk: { dialogs } } });

  test('shows the photo in full, and gives it to a new post so', async ({ page, account }) => {
    await openChat(page);
    const full = page.locator('img[src*="cs=2560x1707"]');
    await expect(page.getByText('Вчерашний салют')).toBeVisible();
    await expect(full).toHaveCount(0);
    await button(page, 'Фото').click();
    await expect(full).toBeVisible();
    await page.keyboard.press('Escape');

    await button(page, 'Действия с сообщением').click();
    await button(page, 'В Креатив').click();
    await expect(page.getByText('Не перенесено: видео')).toBeVisible();
    await expect(page.locator('img[src*="/sea-1-"]')).toBeVisible();
    await button(page, 'Сохранить и закрыть').click();
    await expect
      .poll(() => account.garage())
      .toMatchObject([{ post_attachments: [{ url: expect.stringContaining('cs=2560x1707') }] }]);
  });
});

test.describe('a community that the settings name by its address', () => {
  const groups = connectedGroups().map((group) =>
    group.group_id === String(KITCHEN) ? { ...group, group_id: 'teplaya_kuhnya' } : group,
  );
  test.use({ data: connectedAccount({ groups }) });

  test('is found by the number in its notifications, with what was begun there', async ({
    page,
    account,
  }) => {
    const push = { type: 'new_message', group_id: String(KITCHEN), peer_id: FIRST_PERSON + 2 };
    await page.goto(`/?push=${encodeURIComponent(JSON.stringify(push))}`);
    await expect(page.getByText('Это не наказание, если что 😄')).toBeVisible();
    await account.happens('writes', { group: KITCHEN, person: 2, text: 'Ой, пригорело' });
    await expect(page.getByText('Ой, пригорело')).toBeVisible();
    await send(page, 'Бывает!');
    await expect.poll(() => account.vkLog('messages.send')).toHaveLength(1);
    await expect(page.getByText('Бывает!')).toBeVisible();

    // A post made from a message there is for that community too, not for the active one.
    await button(page, 'Действия с сообщением').first().click();
    await button(page, 'В Креатив').click();
    await expect(button(page, /^Группа публикации: Тёплая кухня/)).toBeVisible();
  });
});

test.describe('without Long Poll', () => {
  test.use({ data: { ...connectedAccount(), withoutLongPoll: [TOWN] } });

  test('new messages are looked for all the same', async ({ page, account }) => {
    await page.clock.install();
    await openChat(page);
    await page.clock.runFor(1000);
    await expect(page.getByText(/кому прислать/)).toBeVisible();
    await account.happens('writes', { group: TOWN, person: ARTYOM.person, text: 'Есть и видео' });
    await page.clock.runFor(31_000);
    await expect(page.getByText('Есть и видео')).toBeVisible();
  });
});
