import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { onDay } from '../garageTab';
import {
  answer,
  button,
  isKept,
  leaveApp,
  openTab,
  press,
  returnToApp,
  switchElsewhere,
  tick,
} from '../user';

test('what is written for a community stays with it when the other phone turns to another', async ({
  page,
  account,
}) => {
  await openTab(page, 'Гараж');
  await expect(button(page, 'Выбрать группу гаража: Город у моря')).toBeVisible();

  // The phone that starts later doesn't take back what the other one has chosen meanwhile.
  await account.request('PUT', '/settings/active-group', { group_id: String(SHELTER) });
  await openTab(page, 'Гараж');
  await expect(button(page, 'Выбрать группу гаража: Приют «Добрая лапа»')).toBeVisible();

  await button(page, 'Создать запись').tap();
  await page.getByLabel('Текст поста').fill('Ищем дом для Рекса');
  await button(page, 'Опрос').tap();
  await page.getByPlaceholder('Введите вопрос').fill('Заберёте?');
  await page.getByLabel('Вариант 1').fill('Да');
  await page.getByLabel('Вариант 2').fill('Нет');
  await button(page, 'Добавить опрос').tap();
  await expect(page.getByText('Опрос создан')).toBeVisible();
  await isKept(page, 'Ищем дом для Рекса');
  await switchElsewhere(page, account, TOWN);
  await expect(page.getByText('Активная группа: Город у моря')).toBeVisible();
  await expect(button(page, /^Группа публикации: Приют «Добрая лапа»/)).toBeVisible();

  // A restart doesn't change the post's community either.
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Ищем дом для Рекса');
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж «Приют „Добрая лапа“»')).toBeVisible();
  const items = await account.garage();
  expect(items).toMatchObject([
    { target_group: String(SHELTER), post_attachments: [{ type: 'poll' }] },
  ]);

  await page.getByRole('tab', { name: 'Le' }).tap();
  await button(page, 'Закреп').tap();
  const pin = page.getByText('Город у моря').filter({ visible: true });
  await expect(pin).toBeVisible();
  await switchElsewhere(page, account, KITCHEN);
  await expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();
  await expect(pin).toBeVisible();
});

test.describe('while the other phone turns to another community', () => {
  const posts = { Ярмарка: TOWN, Каток: TOWN, Пирог: KITCHEN, Ничей: null };
  test.use({
    data: {
      ...connectedAccount({ trash_enabled: false }),
      garage: Object.entries(posts).map(([post_text, id]) => ({
        post_text,
        target_group: id && String(id),
      })),
    },
  });
  const turned = (page: Page) =>
    expect(page.getByText('Активная группа: Тёплая кухня')).toBeVisible();

  test('a question and a selection keep their posts, and then the garage follows', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 3' }).tap();
    await press(page, 'Удалить все (3)');
    await switchElsewhere(page, account, KITCHEN);
    await turned(page);
    await expect(page.getByText('Каток')).toBeVisible();
    await answer(page, 'Удалить');
    await expect(page.getByText('Пирог')).toBeVisible();
    await expect
      .poll(async () => (await account.garage()).map(({ post_text }) => post_text))
      .toEqual(['Пирог']);
  });

  test('the whole app stays with its own while the user is at work, and follows on another tab', async ({
    page,
    account,
  }) => {
    const shown = (name: string) =>
      button(page, new RegExp(`^(Сменить сообщество|Выбрать группу гаража): ${name}$`)).filter({
        visible: true,
      });
    await account.happens('suggests', { group: TOWN, person: 3, text: 'Потерялся кот' });
    await openTab(page, 'Стена');
    await expect(shown('Город у моря')).toBeVisible();
    await account.request('PUT', '/settings/active-group', { group_id: String(KITCHEN) });
    await account.fault({ method: 'GET', path: '/settings', held: 'request', times: 9 });
    await openTab(page, 'Стена');
    await press(page, 'Действия со стеной');
    await press(page, 'Поиск по стене');
    const search = page.getByRole('textbox', { name: 'Поиск по стене' });
    await search.fill('ка');
    const settings = page.waitForResponse(/\/settings$/);
    await account.clearFaults();
    await account.letGo();
    await settings;
    await search.pressSequentially('ток', { delay: 100 });
    await expect(search).toHaveValue('каток');
    await press(page, 'Закрыть поиск');
    await press(page, 'Действия со стеной');
    await press(page, 'Статистика группы');
    await expect(page.getByText('Полный охват')).toBeVisible();
    await expect(page.getByText('Город у моря').filter({ visible: true }).first()).toBeVisible();
    await press(page, 'Назад');
    await press(page, /^Предложенные посты/);
    await expect(page.getByText('Потерялся кот').filter({ visible: true })).toBeVisible();
    await expect(shown('Город у моря')).toBeVisible();

    await page.getByRole('tab', { name: 'Стена' }).tap();
    await turned(page);
    await expect(shown('Тёплая кухня')).toBeVisible();
  });

  test('a choice that the service refuses is taken back on the page too', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Стена');
    await account.fault({ path: '/settings/active-group', status: 400 });
    await press(page, 'Сменить сообщество: Город у моря');
    await press(page, 'Тёплая кухня');
    await expect(page.getByText(/Выбор восстановлен/)).toBeVisible();
    await expect(button(page, 'Сменить сообщество: Город у моря')).toBeVisible();
  });

  test('a post that names none is planned for the one in which it was opened', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 3' }).tap();
    await press(page, 'Открыть запись, «Ничей»');
    await page.getByLabel('Текст поста').fill('Ничей, но с временем');
    await switchElsewhere(page, account, KITCHEN);
    await turned(page);
    await expect(button(page, /^Группа публикации: Город у моря/)).toBeVisible();
    await tick(page, 'Таймер');
    await press(page, 'Сохранить');
    await expect
      .poll(async () =>
        (await account.garage()).find(({ post_text }) => post_text?.startsWith('Ничей')),
      )
      .toMatchObject({ target_group: String(TOWN), scheduled_at: expect.any(String) });
  });

  test('so is one whose date is being chosen', async ({ page, account }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 3' }).tap();
    await press(page, 'Дата, «Ничей»');
    // The next full hour, today's or midnight, may be only minutes away: too soon to be saved at once.
    const inTwoDays = onDay(2, 12).toISOString().slice(0, 10);
    await page.getByLabel('Дата', { exact: true }).last().fill(inTwoDays);
    await switchElsewhere(page, account, KITCHEN);
    await turned(page);
    await press(page, 'ОК');
    await expect
      .poll(async () => (await account.garage()).find(({ scheduled_at }) => scheduled_at))
      .toMatchObject({ target_group: String(TOWN) });
  });

  test('a chat stays open with what is typed in it', async ({ page, account }) => {
    await account.happens('writes', { group: TOWN, person: 1, text: 'Когда каток?' });
    await openTab(page, 'Ещё');
    await press(page, 'Сообщества VK');
    await press(page, 'Сообщения сообщества');
    await page.getByText('Когда каток?').first().tap();
    await page.getByPlaceholder('Сообщение...').fill('В субб');
    await switchElsewhere(page, account, KITCHEN);
    await turned(page);
    await expect(page.getByPlaceholder('Сообщение...')).toHaveValue('В субб');
  });
});

test.describe('with one community left', () => {
  test.use({
    data: {
      ...connectedAccount({
        groups: connectedGroups().filter(({ group_id }) => group_id === String(TOWN)),
      }),
      garage: [TOWN, KITCHEN].map((id) => ({ post_text: `Пост ${id}`, target_group: String(id) })),
    },
  });

  test('the posts of the others can still be reached, and moved to it', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 2' }).tap();
    await button(page, new RegExp(`^${KITCHEN}`)).tap();
    await button(page, /^Группа публикации/).tap();
    await page.getByRole('radio', { name: 'Город у моря' }).tap();
    await expect
      .poll(() => account.request<{ items: unknown[] }>('GET', '/garage'))
      .toMatchObject({ items: Array(2).fill({ target_group: String(TOWN) }) });
  });
});

test.describe('stored by its short name', () => {
  const groups = connectedGroups().map((group) =>
    group.group_id === String(TOWN) ? { ...group, group_id: 'gorod_u_morya' } : group,
  );
  const targets = { 'По имени': 'gorod_u_morya', 'По номеру': String(TOWN), Чужой: '77' };
  test.use({
    data: {
      ...connectedAccount({ groups, active_group_id: 'gorod_u_morya' }),
      garage: Object.entries(targets).map(([post_text, target_group]) => ({
        post_text,
        target_group,
      })),
    },
  });

  test('a community is the one that posts, pushes and VK name by its number', async ({ page }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 3' }).tap();
    await expect(button(page, /^Город у моря · /)).toHaveCount(2);
    // Only that of a community which isn't connected at all.
    await expect(page.getByText('Сообщество больше не подключено')).toHaveCount(1);

    for (const [type, title] of [
      ['birthday_error', 'Поздравления'],
      ['comment_guard', 'Модератор'],
    ]) {
      await page.goto(`/?push=${JSON.stringify({ type, group_id: TOWN })}`);
      await expect(page.getByRole('switch').first()).toBeVisible();
      await expect(page.getByRole('heading', { name: title }).first()).toBeVisible();
      await expect(page.getByText('Город у моря').filter({ visible: true })).toBeVisible();
    }
  });

  test('added again by its number, it gets the posts that wait for its short name', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await page.getByRole('heading', { name: 'Без таймера, 3' }).tap();
    await leaveApp(page);
    await account.request('POST', '/settings', { groups: connectedGroups() });
    await returnToApp(page);
    await expect
      .poll(async () => (await account.garage()).map(({ target_group }) => target_group).toSorted())
      .toEqual([String(TOWN), String(TOWN), '77'].toSorted());
    await expect(page.getByText('Сообщество больше не подключено')).toHaveCount(1);
  });

  test('it gets its number where the service needs that, and its posts with it', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Ещё');
    await press(page, 'Команда');
    await page.getByLabel('Название, например «Редакция»').fill('Редакция');
    await press(page, 'Создать команду');
    await press(page, 'Сообщества команды');
    await tick(page, 'Город у моря');
    await press(page, 'Подключить выбранные (1)');
    await expect(page.getByText('Доступ к ВКонтакте работает')).toBeVisible();
    const { groups } = await account.request<Settings>('GET', '/settings');
    expect(groups.map(({ group_id }) => group_id).toSorted()).toEqual(
      [KITCHEN, SHELTER, TOWN].map(String).toSorted(),
    );
    const posts = (await account.garage()).map(({ target_group }) => target_group);
    expect(posts.toSorted()).toEqual([String(TOWN), String(TOWN), '77'].toSorted());
    // The phone has it as the active one all the while.
    await openTab(page, 'Гараж');
    await expect(button(page, 'Выбрать группу гаража: Город у моря')).toBeVisible();
  });
});
