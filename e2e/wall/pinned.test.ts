import type { Page } from '@playwright/test';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { vkPhoto } from '../../service/vk/vkRecords';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { inTown, section } from '../garageTab';
import { addPhotos, answer, button, isKept, openTab } from '../user';

const attachments = [vkPhoto(-TOWN, 'town', 1)];
const cat = vkPhoto(-TOWN, 'cat', 2);
const posts = [
  wallPost({ id: 901, owner_id: -TOWN, text: 'Новость', attachments: [cat] }),
  wallPost({ id: 900, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1, attachments }),
];
test.use({ data: { ...connectedAccount(), vk: { posts } } });

async function openPin(page: Page) {
  await openTab(page, 'Le');
  // Whoever renews a pin before they are known is asked first.
  const timers = page.waitForRequest(/wall-delete-timers/);
  await button(page, 'Закреп').click();
  await expect(page.getByText(/^Текущий закреп: ID/)).toBeVisible();
  await (await timers).response();
}

async function replacePin(page: Page) {
  await button(page, 'Обновить закреп').click();
  await answer(page, 'Обновить');
}

async function readWall(account: TestAccount) {
  const posts = await account.wall(TOWN);
  return posts.map(({ text, is_pinned }) => (is_pinned ? `📌 ${text}` : text));
}

const config = (account: TestAccount) =>
  account.request<Record<string, unknown>>('GET', `/vk/pinned/config/${TOWN}`);

async function openRenewedPin(page: Page, account: TestAccount) {
  await openPin(page);
  await button(page, '30 мин').click();
  await expect.poll(() => config(account)).toMatchObject({ republish_cycle_minutes: 30 });
}

test('one pin stands after the reply to its pinning was lost; a cycle never publishes a draft', async ({
  page,
  account,
}) => {
  await openPin(page);
  const text = page.getByLabel('Текст поста');
  await expect(text).toHaveValue('Правила 25');
  await text.fill('Недописа');
  await button(page, '1 час').click();
  await expect
    .poll(() => config(account))
    .toMatchObject({
      text: 'Правила 25',
      current_post_id: 900,
      republish_cycle_minutes: 60,
      attachments_str: expect.stringContaining('photo'),
    });

  await text.fill('Правила {год}');
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', lost: 'reply' });
  await replacePin(page);
  await expect(page.getByText('Закреп обновлён')).toBeVisible();
  expect(await readWall(account)).toEqual(['📌 Правила {год}', 'Новость']);
  expect(await config(account)).toMatchObject({ text: 'Правила {год}', current_post_id: 902 });

  await button(page, 'Удалить закреп').click();
  await answer(page, 'Удалить');
  await expect(page.getByText('Закреп удалён')).toBeVisible();
  expect(await readWall(account)).toEqual(['Новость']);
  await expect.poll(() => config(account)).toMatchObject({ has_config: false });
});

test.describe('a pin that the garage has published', () => {
  const pin = { post_text: 'Правила 25', status: 'sent', vk_post_id: `-${TOWN}_900` };
  const gone = { post_text: 'Ярмарка', status: 'sent', vk_post_id: `-${TOWN}_3` };
  const alike = { ...pin, vk_post_id: `-${TOWN}_800` };
  test.use({ data: { ...inTown([pin, alike, gone]), vk: { posts } } });

  test('stays there as deleted at VK once it is replaced, from where it can’t be sent again', async ({
    page,
    account,
  }) => {
    await openPin(page);
    await page.getByLabel('Текст поста').fill('Правила 26');
    await replacePin(page);
    await expect(page.getByText('Закреп обновлён')).toBeVisible();
    const texts = (await account.garage()).map(({ post_text }) => post_text);
    expect(texts).toEqual(['Правила 26', 'Правила 25', 'Правила 25', 'Ярмарка']);
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера').click();
    await expect(button(page, 'Открыть запись')).toHaveCount(3);
    await expect(button(page, 'Отправить')).toHaveCount(0);
  });
});

test('an app that ended between publishing and pinning pins that post, not another', async ({
  page,
  account,
}) => {
  await openPin(page);
  await page.getByLabel('Текст поста').fill('Правила 26');
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', delay: 20_000, lost: 'request' });
  await replacePin(page);
  await expect.poll(() => readWall(account)).toContain('Правила 26');
  await openPin(page);
  // The page may have been reloaded before all faults were used up.
  await account.clearFaults();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Правила 26');
  await replacePin(page);
  await expect(page.getByText('Закреп обновлён')).toBeVisible();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Новость']);

  // Corrected on the wall, it is the corrected text that the service renews.
  const params = { owner_id: -TOWN, post_id: 902, message: 'Правила 27' };
  await account.vk('wall.edit', params);
  await openPin(page);
  await expect(page.getByLabel('Текст поста')).toHaveValue('Правила 27');
  await button(page, '1 час').click();
  await expect
    .poll(() => config(account))
    .toMatchObject({ text: 'Правила 27', republish_cycle_minutes: 60 });
});

test('an edit that outlived the app replaces what a colleague pinned meanwhile only after a question', async ({
  page,
  account,
}) => {
  await openPin(page);
  await page.getByLabel('Текст поста').fill('Правила 26');
  await button(page, 'Очистить').click();
  await isKept(page, 'stepBack');
  await account.vk('wall.pin', { owner_id: -TOWN, post_id: 901 });
  await openPin(page);
  await button(page, 'Вернуть').click();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Правила 26');
  await replacePin(page);
  await expect(page.getByRole('alertdialog')).toContainText('Закреп уже изменили');
  await answer(page, 'Отмена');
  expect(await readWall(account)).toEqual(['📌 Новость', 'Правила 25']);
});

test('what a colleague has changed in a pin meanwhile is replaced only after a question', async ({
  page,
  account,
}) => {
  await openPin(page);
  await addPhotos(page, button(page, 'Фото'), 'sea-1');
  await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
  // A colleague replaces the photo of the town by one of a cat.
  const vk_ref = `photo${-TOWN}_${cat.photo.id}`;
  const edit = { owner_id: -TOWN, post_id: 900, message: 'Правила 25', attachments: vk_ref };
  await account.vk('wall.edit', edit);
  await replacePin(page);
  await expect(page.getByRole('alertdialog')).toContainText('Закреп уже изменили');
  await answer(page, 'Заменить');
  await expect(page.getByText('Закреп обновлён')).toBeVisible();
  const [request] = await account.log('POST', '/posts');
  expect(request?.body).toMatchObject({
    attachments: [
      { vk_ref: expect.stringContaining(String(attachments[0]?.photo.id)) },
      { url: expect.stringContaining('/uploads/') },
    ],
  });
});

test('a pin that VK refuses leaves the old one, and nothing beside it', async ({
  page,
  account,
}) => {
  await openPin(page);
  await page.getByLabel('Текст поста').fill('Правила 26');
  const refusal = { error: { error_code: 15, error_msg: 'Access denied' } };
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', status: 200, body: refusal });
  await replacePin(page);
  await expect(page.getByText(/не хватает прав/)).toBeVisible();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Правила 26');
  expect(await readWall(account)).toEqual(['📌 Правила 25', 'Новость']);
});

test('a pin that could not be loaded is not taken for none', async ({ page, account }) => {
  await openTab(page, 'Le');
  await account.fault({ path: `/vk/pinned/config/${TOWN}`, status: 500, times: 2 });
  await button(page, 'Закреп').click();
  await expect(button(page, 'Повторить')).toBeVisible();
  await expect(button(page, 'Закрепить')).toHaveCount(0);
  await button(page, 'Повторить').click();
  await expect(page.getByText('Текущий закреп: ID 900')).toBeVisible();
});

test('a pin that the service renews while another is published goes too', async ({
  page,
  account,
}) => {
  await openRenewedPin(page, account);
  await page.getByLabel('Текст поста').fill('Правила 26');
  await account.fault({ method: 'POST', path: '/posts', held: 'reply' });
  await replacePin(page);
  await expect.poll(() => readWall(account)).toContain('Правила 26');
  await account.finishWork();
  await account.letGo();
  await expect(page.getByText('Закреп обновлён')).toBeVisible();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Новость']);
});

test('a pin that the service has renewed since the wall was loaded is deleted there, and not renewed again', async ({
  page,
  account,
}) => {
  await openRenewedPin(page, account);
  await openTab(page, 'Стена');
  await expect(page.getByText('Правила 25')).toBeVisible();
  await account.finishWork();
  await button(page, 'Действия с записью').first().tap();
  await button(page, 'Удалить').tap();
  await answer(page, 'Удалить');
  await expect(page.getByText(/^Запись удалена/)).toBeVisible();
  expect(await readWall(account)).toEqual(['Новость']);
  expect(await config(account)).toEqual({ has_config: false });
});

test('the service renews a pin as it was corrected on the wall, and none that was unpinned there', async ({
  page,
  account,
}) => {
  await openRenewedPin(page, account);
  await button(page, 'Назад').click();
  await page.getByRole('tab', { name: 'Стена' }).click();
  const menu = button(page, 'Действия с записью').first();
  await menu.click();
  await button(page, 'Редактировать').click();
  await page.getByLabel('Текст поста').fill('Правила 26');
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Запись обновлена')).toBeVisible();
  await account.finishWork();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Новость']);

  await openTab(page, 'Стена');
  await menu.click();
  await button(page, 'Открепить').click();
  await expect(page.getByText(/Авто-обновление закрепа выключено/)).toBeVisible();
  await account.finishWork();
  expect(await readWall(account)).toEqual(['Правила 26', 'Новость']);
});

test('a pin that was taken down for a moment has its variables still, and is renewed at a tap', async ({
  page,
  account,
}) => {
  await account.request('POST', '/vk/pinned/config', {
    ...{ group_id: String(TOWN), text: 'Правила {год}', attachments_str: 'photo-1_1' },
    ...{ republish_cycle_minutes: 30, interval_minutes: 5, current_post_id: 900 },
  });
  await openTab(page, 'Стена');
  const choose = async (text: string, action: string) => {
    const menu = page.getByLabel('Действия с записью');
    await page.locator('div', { hasText: text, has: menu }).last().locator(menu).click();
    await button(page, action).click();
  };
  await choose('Новость', 'Закрепить');
  await expect(page.getByText(/Авто-обновление закрепа выключено/)).toBeVisible();
  await choose('Правила', 'Закрепить');
  await expect(page.getByText('Запись закреплена', { exact: true })).toBeVisible();
  await openPin(page);
  await expect(page.getByLabel('Текст поста')).toHaveValue('Правила {год}');
  await button(page, '30 мин').click();
  const renewal = { republish_cycle_minutes: 30, current_post_id: 900, text: 'Правила {год}' };
  await expect.poll(() => config(account)).toMatchObject(renewal);

  // A delete timer holds for one post, so the renewal ends with it.
  await openTab(page, 'Стена');
  await choose('Правила', 'Удалить по таймеру');
  await button(page, 'Поставить').click();
  await expect(page.getByText(/Авто-обновление закрепа выключено/)).toBeVisible();
  expect(await config(account)).toMatchObject({ ...renewal, republish_cycle_minutes: 0 });
});

test.describe('a pin whose comments are closed', () => {
  const closed = posts.map((post) => ({ ...post, comments_disabled: 1 as const }));
  test.use({ data: { ...connectedAccount(), vk: { posts: closed } } });

  test('is renewed, and replaced, only after a word on what gets lost', async ({
    page,
    account,
  }) => {
    await openPin(page);
    await button(page, '1 час').click();
    const question = page.getByRole('alertdialog');
    await expect(question).toContainText('Авто-обновление не сохранит: закрытые комментарии');
    await answer(page, 'Отмена');
    expect(await config(account)).toMatchObject({ has_config: false });
    await button(page, '1 час').click();
    await answer(page, 'Включить');
    await expect.poll(() => config(account)).toMatchObject({ republish_cycle_minutes: 60 });

    await page.getByText('Подпись админа').click();
    await answer(page, 'Показать подпись');
    await button(page, 'Обновить закреп').click();
    await expect(question).toContainText('Читатели увидят: подпись админа');
    await expect(question).toContainText('не сохранит: закрытые комментарии');
    await answer(page, 'Обновить');
    await expect(page.getByText('Закреп обновлён')).toBeVisible();
    const [pin] = await account.wall(TOWN);
    expect(pin).toMatchObject({ is_pinned: 1, comments: { can_open: 1 } });
  });
});

test('a pin with a delete timer is neither replaced nor renewed unasked: the next post would stay', async ({
  page,
  account,
}) => {
  const timer = { group_id: String(TOWN), owner_id: -TOWN, post_id: 900, post_text: null };
  const delete_at = new Date(Date.now() + 86_400_000).toISOString();
  await account.request('POST', '/vk/wall-delete-timers', { ...timer, delete_at });
  await account.fault({ method: 'GET', path: '/vk/wall-delete-timers', held: 'request' });
  await openTab(page, 'Le');
  await button(page, 'Закреп').click();
  // Nobody waits for the timers to be asked.
  await button(page, 'Обновить закреп').click();
  await expect(page.getByRole('alertdialog')).toContainText('таймер удаления, если он есть');
  await answer(page, 'Отмена');
  await account.letGo();
  await button(page, '1 час').click();
  await expect(page.getByRole('alertdialog')).toContainText('не сохранит: таймер удаления');
  await answer(page, 'Отмена');
  await button(page, 'Обновить закреп').click();
  await expect(page.getByRole('alertdialog')).toContainText('не перейдёт: таймер удаления');
});
