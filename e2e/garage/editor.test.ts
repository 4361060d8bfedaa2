import type { Page } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { inTown, openGarage, section, sevenPosts, uuid } from '../garageTab';
import {
  addPhotos,
  answer,
  button,
  holdPlace,
  isKept,
  leaveApp,
  returnToApp,
  waitInVain,
} from '../user';

const textField = (page: Page) => page.getByRole('textbox', { name: 'Текст поста' });
const card = (page: Page) => page.getByRole('button', { name: /^Город у моря .*таймер/ });

/** Opens the editor of the account's only post. */
async function openPost(page: Page) {
  await openGarage(page);
  await section(page, 'Без таймера').click();
  await card(page).click();
  await expect(textField(page)).toBeVisible();
}

const stored = (account: TestAccount) =>
  account.request<Record<string, unknown>>('GET', `/garage/${uuid(1)}`);

const saves = async (account: TestAccount) =>
  (await account.log('PATCH', `/garage/${uuid(1)}`)).map(({ query, body }) => [query.if_rev, body]);

test.describe('a post with options', () => {
  const post = {
    post_text: 'Афиша',
    signed: true,
    auto_comment_text: 'Ждём вас с десяти',
    close_comments: true,
  };
  test.use({ data: inTown([post]) });

  test("tells what acts on it; the community's comment can be taken away", async ({
    page,
    account,
  }) => {
    await openPost(page);
    const options = 'Подпись админа · Комментарии закрыты · Комментарий от сообщества';
    await expect(page.getByText(options)).toBeVisible();
    await button(page, 'Дополнительно').click();
    await page.getByRole('checkbox', { name: 'Комментарий и закрыть' }).click();
    await expect(page.getByText(/Комментарии под постом будут открыты/)).toBeVisible();
    await button(page, 'Убрать').click();
    await expect(page.getByText('Ждём вас с десяти')).toBeHidden();
    const opened = { auto_comment_text: null, close_comments: false };
    await expect.poll(() => stored(account)).toMatchObject(opened);
  });
});

test.describe('where clocks change twice a year', () => {
  test.use({ timezoneId: 'Europe/Berlin', data: inTown([{ post_text: 'Афиша' }]) });

  const year = new Date().getFullYear() + 1;
  const times = async (account: TestAccount) =>
    (await account.garage()).map(({ scheduled_at }) => scheduled_at);
  const atNoon = [`${year}-07-15T10:00:00.000Z`, `${year}-01-15T11:00:00.000Z`];

  async function createSeries(page: Page) {
    await openPost(page);
    await page.getByRole('checkbox', { name: 'Расписание' }).click();
    const days = `15.01.${year} в 12:00\n15.07.${year} в 12:00`;
    await page.getByRole('textbox', { name: 'Расписание публикаций' }).fill(days);
    await button(page, 'Создать публикации по расписанию').click();
    await button(page, 'Создать').click();
  }

  test('a series keeps its hour though the app ended before the reply', async ({
    page,
    account,
  }) => {
    await account.fault({ method: 'POST', path: '/garage/schedule', held: 'reply' });
    await createSeries(page);
    await expect.poll(() => account.garage()).toHaveLength(2);
    await page.goto('/');
    await expect.poll(() => times(account)).toEqual(atNoon);
  });

  test('a series gets its hour as soon as the garage can be loaded again', async ({
    page,
    account,
  }) => {
    await account.fault({ path: '/garage/schedule', lost: 'reply', outage: 60_000 });
    await createSeries(page);
    await waitInVain(page, /^Не удалось узнать, созданы ли публикации/);
    await account.clearFaults();
    await expect.poll(() => times(account)).toEqual(atNoon);
  });
});

test.describe('one post', () => {
  test.use({ data: inTown([{ post_text: 'Афиша' }]) });

  test('is not called sent while nobody knows whether it is out', async ({ page, account }) => {
    await openPost(page);
    await account.fault({ method: 'POST', path: '/garage/*/send-now', lost: 'request' });
    await button(page, 'Отправить').click();
    await answer(page, 'Отправить');
    await expect(page.getByText(/узнаём, вышел ли пост/).last()).toBeVisible();
    await expect(page.getByText('Отправлен', { exact: true })).toBeHidden();
  });

  test('is edited by two people: neither version is lost', async ({ page, account, browser }) => {
    test.slow();
    const other = await (await browser.newContext()).newPage();
    await other.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await Promise.all([openPost(page), openPost(other)]);
    const choice = (where: Page) => where.getByText('Запись только что изменили');

    await textField(other).fill('Афиша на субботу');
    await button(other, 'Сохранить').click();
    await expect.poll(() => stored(account)).toMatchObject({ post_text: 'Афиша на субботу' });

    await textField(page).fill('Афиша на воскресенье');
    await button(page, 'Сохранить').click();
    await expect(choice(page)).toBeVisible();
    expect(await stored(account)).toMatchObject({ post_text: 'Афиша на субботу' });
    await button(page, 'Оставить мои правки').click();
    await expect(choice(page)).toBeHidden();
    expect(await stored(account)).toMatchObject({ post_text: 'Афиша на воскресенье' });

    await textField(other).fill('Афиша на понедельник');
    await button(other, 'Сохранить').click();
    await button(other, 'Посмотреть новую версию').click();
    await expect(other.getByText('Ваш текст скопирован')).toBeVisible();
    await expect(textField(other)).toHaveValue('Афиша на воскресенье');
    expect(await other.evaluate(() => navigator.clipboard.readText())).toBe('Афиша на понедельник');
    await textField(other).fill('Афиша на оба дня');
    await button(other, 'Сохранить и закрыть').click();
    await expect(textField(other)).toBeHidden();
    expect(await stored(account)).toMatchObject({ post_text: 'Афиша на оба дня' });

    await textField(page).fill('Афиша на месяц');
    await button(page, 'Сохранить и закрыть').click();
    await button(page, 'Оставить мои правки').click();
    await expect.poll(() => stored(account)).toMatchObject({ post_text: 'Афиша на месяц' });
    await expect(textField(page)).toBeHidden();
    await other.context().close();
  });

  test('takes a photo that was just added along to a colleague’s version', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await addPhotos(page, button(page, 'Фото'), 'sea-1');
    await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
    const attachments = [{ type: 'photo', url: 'https://example.com/a.jpg' }];
    const theirs = { text: 'Афиша на субботу', attachments };
    await account.request('PATCH', `/garage/${uuid(1)}`, theirs);
    await button(page, 'Сохранить').click();
    await button(page, 'Посмотреть новую версию').click();
    await expect(textField(page)).toHaveValue('Афиша на субботу');
    await button(page, 'Сохранить и закрыть').click();
    await expect(textField(page)).toBeHidden();
    expect(await stored(account)).toMatchObject({
      post_text: 'Афиша на субботу',
      post_attachments: [...attachments, { type: 'photo' }],
    });
  });

  test('deleted on another device while it is edited leaves the new text on the clipboard', async ({
    page,
    account,
    context,
  }) => {
    await context.grantPermissions(['clipboard-read', 'clipboard-write']);
    await openPost(page);
    await textField(page).fill('Афиша на субботу');
    await account.request('DELETE', `/garage/${uuid(1)}`);
    await button(page, 'Сохранить').click();
    await expect(page.getByText('Пост удалили. Ваш текст скопирован')).toBeVisible();
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Афиша на субботу');
    await expect(textField(page)).toHaveValue('Афиша на субботу');
  });

  test('deleted while the app was closed leaves the unsaved text for a new post', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await textField(page).fill('Афиша на субботу');
    await isKept(page, 'Афиша на субботу');
    await account.request('DELETE', `/garage/${uuid(1)}`);
    await openGarage(page);
    await expect(button(page, 'Открыть')).toBeVisible();
    await button(page, 'Открыть').click();
    await expect(textField(page)).toHaveValue('Афиша на субботу');
  });

  test('gives cleared words back although the app was closed', async ({ page }) => {
    await openPost(page);
    await textField(page).fill('Афиша на субботу');
    await button(page, 'Очистить').click();
    await isKept(page, 'stepBack');
    await openPost(page);
    await expect(textField(page)).toHaveValue('');
    await button(page, 'Вернуть').click();
    await expect(textField(page)).toHaveValue('Афиша на субботу');
  });

  test('options pressed in a row and the save behind them arrive one after another', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await account.fault({ method: 'PATCH', path: '/garage/*', delay: 150, times: 9 });
    await button(page, 'Дополнительно').click();
    await page.getByRole('checkbox', { name: 'Закрыть комментарии' }).click();
    await page.getByRole('checkbox', { name: 'Без уведомлений' }).click();
    await page.getByRole('textbox', { name: 'Источник' }).fill('Городской сайт');
    await textField(page).fill('Новая афиша');
    await button(page, 'Сохранить и закрыть').click();
    await expect(textField(page)).toBeHidden();
    expect(await saves(account)).toEqual([
      ['1', { close_comments: true }],
      ['2', { mute_notifications: true }],
      ['3', { copyright: 'Городской сайт' }],
      ['4', { text: 'Новая афиша' }],
    ]);
  });

  test('a place found once the options are folded is kept; who saves before it is asked', async ({
    page,
    context,
    account,
  }) => {
    await context.grantPermissions(['geolocation']);
    const find = await holdPlace(page);
    await openPost(page);
    await button(page, 'Дополнительно').click();
    await button(page, /^Геопозиция/).click();
    await button(page, 'Сохранить и закрыть').click();
    await answer(page, 'Подождать');
    await button(page, 'Дополнительно').click();
    await find();
    await expect(page.getByText('Геопозиция: 55.75, 37.61')).toBeVisible();
    expect(await stored(account)).toMatchObject({ geo_lat: 55.75, geo_lng: 37.61 });
  });

  test('left and opened again while a change is on its way, it is no conflict with itself', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await account.fault({ method: 'PATCH', path: '/garage/*', held: 'request' });
    await button(page, 'Дополнительно').click();
    await page.getByRole('checkbox', { name: 'Закрыть комментарии' }).click();
    await button(page, 'Назад').click();
    await button(page, 'Выйти').click();
    await card(page).click();
    await button(page, 'Дополнительно').click();
    await expect(page.getByRole('checkbox', { name: 'Закрыть комментарии' })).toBeChecked();
    await page.getByRole('checkbox', { name: 'Без уведомлений' }).click();
    await account.letGo();
    const expected = { close_comments: true, mute_notifications: true };
    await expect.poll(() => stored(account)).toMatchObject(expected);
    expect((await saves(account)).map(([revision]) => revision)).toEqual(['1', '2']);
  });

  test('a save without connection is told, keeps the text and goes through later', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await page.context().setOffline(true);
    const problem = page.getByText(/^Нет связи — неизвестно, сохранились ли правки/);
    await textField(page).fill('Новая афиша');
    await button(page, 'Сохранить').click();
    await expect(problem).toBeVisible();

    await button(page, 'Назад').click();
    await expect(page.getByText('Все изменения будут потеряны. Выйти?')).toBeVisible();
    await button(page, 'Остаться').click();
    // A touch on the shown tab closes editors too.
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await button(page, 'Остаться').click();

    await page.context().setOffline(false);
    await account.fault({ method: 'PATCH', path: '/garage/*', lost: 'reply' });
    await button(page, 'Сохранить').click();
    await expect.poll(() => stored(account)).toMatchObject({ post_text: 'Новая афиша' });
    await textField(page).fill('Самая новая афиша');
    await button(page, 'Сохранить и закрыть').click();
    await expect(textField(page)).toBeHidden();
    expect(await stored(account)).toMatchObject({ post_text: 'Самая новая афиша' });
  });

  test('becomes a series', async ({ page, account }) => {
    await openPost(page);
    await page.getByRole('checkbox', { name: 'Расписание' }).click();
    const days = page.getByRole('textbox', { name: 'Расписание публикаций' });
    await days.fill(sevenPosts);
    await button(page, 'Создать публикации по расписанию').click();
    await expect(page.getByText('Будет создано 7 публикаций')).toBeVisible();
    await expect(
      page.getByText(/^01\.08\.\d\d в 12:00, .* и ещё 2\.\.\.\s+Сообщество: Город у моря$/),
    ).toBeVisible();
    await account.fault({ method: 'POST', path: '/garage/schedule', held: 'request' });
    await button(page, 'Создать').click();
    await expect(button(page, 'Создать публикации по расписанию')).toBeDisabled();
    await account.letGo();
    await expect(page.getByText('Создано 7 публикаций')).toBeVisible();
    await expect(days).toHaveValue('');

    // The series has changed the post: what is saved next is no conflict with that.
    await textField(page).fill('Афиша серии');
    await button(page, 'Сохранить').click();
    const expected = { post_text: 'Афиша серии', status: 'scheduled' };
    await expect.poll(() => stored(account)).toMatchObject(expected);
  });

  test('closes with days written only after their posts are made', async ({ page, account }) => {
    await openPost(page);
    await page.getByRole('checkbox', { name: 'Расписание' }).click();
    await page.getByRole('textbox', { name: 'Расписание публикаций' }).fill(sevenPosts);
    await button(page, 'Сохранить и закрыть').click();
    await answer(page, 'Отмена');
    await expect(textField(page)).toBeVisible();
    await button(page, 'Сохранить и закрыть').click();
    await answer(page, 'Создать');
    await expect(textField(page)).toBeHidden();
    const items = await account.garage();
    expect(items).toHaveLength(7);
  });

  test('becomes one series though the reply is lost, and never with an older text', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await page.getByRole('checkbox', { name: 'Расписание' }).click();
    const days = page.getByRole('textbox', { name: 'Расписание публикаций' });
    await days.fill(sevenPosts);
    await textField(page).fill('Новая афиша');
    await button(page, 'Создать публикации по расписанию').click();
    await expect(page.getByText('Сначала сохраните изменения')).toHaveCount(2);
    await button(page, 'Сохранить').click();
    await expect.poll(() => stored(account)).toMatchObject({ post_text: 'Новая афиша' });

    await account.fault({ path: '/garage/schedule', lost: 'reply', outage: 60_000 });
    await button(page, 'Создать публикации по расписанию').click();
    await button(page, 'Создать').click();
    await waitInVain(page, /^Не удалось узнать, созданы ли публикации/);
    await account.clearFaults();
    // The list of posts shows that they were created.
    await expect(page.getByRole('checkbox', { name: 'Таймер' })).toBeChecked();
    await button(page, 'Создать публикации по расписанию').click();
    await expect(page.getByText('Эти публикации уже созданы')).toBeVisible();
    const items = await account.garage();
    expect(items.map(({ post_text }) => post_text)).toEqual(Array(7).fill('Новая афиша'));
  });

  test('goes to the trash at once, but not with words that are unsaved', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await textField(page).fill('Новая афиша');
    await button(page, 'В корзину').click();
    await button(page, 'Остаться').click();
    await button(page, 'Сохранить').click();
    await expect.poll(() => stored(account)).toMatchObject({ post_text: 'Новая афиша' });
    await textField(page).fill('Лишние слова');
    await isKept(page, 'Лишние слова');
    await button(page, 'В корзину').click();
    await answer(page, 'В корзину');
    await expect(textField(page)).toBeHidden();
    await expect(page.getByText('Запись перемещена в корзину')).toBeVisible();
    // Edits left on the device would be offered as a new post at the next start.
    const kept = () => page.evaluate(() => JSON.stringify(localStorage));
    await expect.poll(kept).not.toContain('Лишние слова');
  });

  test('never goes out without a word about a photo that is not attached yet', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await account.fault({ path: '/uploads', status: 413 });
    await addPhotos(page, button(page, 'Фото'), 'sea-1');
    await expect(button(page, /^Повторить загрузку/)).toBeVisible();
    await button(page, 'Отправить').click();
    await expect(page.getByText('Не загружено: 1. Продолжить без этого?')).toBeVisible();
    await answer(page, 'Отмена');
    await page.getByRole('checkbox', { name: 'Расписание' }).click();
    await page.getByRole('textbox', { name: 'Расписание публикаций' }).fill(sevenPosts);
    await button(page, 'Создать публикации по расписанию').click();
    await answer(page, 'Продолжить');
    await expect(page.getByText('Будет создано 7 публикаций')).toBeVisible();
    await answer(page, 'Отмена');

    await button(page, 'По URL').click();
    await page.getByRole('textbox', { name: 'URL изображения' }).fill('https://example.com/a.jpg');
    await button(page, 'Отправить').click();
    await answer(page, 'Продолжить');
    await expect(page.getByText('Сначала сохраните изменения')).toBeVisible();
    await expect(button(page, 'Отправить')).toBeDisabled();

    // The user has agreed to do without the other photo: it is no edit that came too late.
    await page.getByRole('textbox', { name: 'Расписание публикаций' }).fill('');
    await button(page, 'Сохранить').click();
    await answer(page, 'Продолжить');
    await button(page, 'Отправить').click();
    await answer(page, 'Продолжить');
    await answer(page, 'Отправить');
    await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
    await expect(page.getByText('1/10')).toBeVisible();
  });

  test('is sent only as it is saved', async ({ page, account }) => {
    await openPost(page);
    await textField(page).fill('Новая афиша');
    await expect(page.getByText('Сначала сохраните изменения')).toBeVisible();
    await expect(button(page, 'Отправить')).toBeDisabled();
    await button(page, 'Сохранить').click();
    await button(page, 'Дополнительно').click();
    await page.getByRole('checkbox', { name: 'Подпись админа' }).click();
    await answer(page, 'Показать подпись');
    await button(page, 'Отправить').click();
    await expect(page.getByText(/Читатели увидят: подпись админа\./)).toBeVisible();
    await answer(page, 'Отправить');
    await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
    await expect(textField(page)).toHaveAttribute('readonly');
    expect(await stored(account)).toMatchObject({ post_text: 'Новая афиша', status: 'sent' });
  });
});

test('a post just written: opened again after a failure, edited elsewhere, deleted once', async ({
  page,
  account,
}) => {
  await openGarage(page);
  await button(page, 'Создать запись').click();
  await textField(page).fill('Первая мысль');
  await account.fault(
    { method: 'GET', path: '/garage/*-*', status: 500, times: 99 },
    { method: 'GET', path: '/garage', status: 500, times: 99 },
  );
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Запись сохранена. Не удалось открыть редактор')).toBeVisible();
  await account.clearFaults();
  await button(page, 'Повторить').click();
  await expect(textField(page)).toHaveValue('Первая мысль');

  const list = () => account.request<{ items: GarageItem[] }>('GET', '/garage');
  const { id } = (await list()).items[0] as GarageItem;
  await textField(page).fill('Вторая мысль');
  await account.request('PATCH', `/garage/${id}`, { text: 'Чужая мысль' });
  await button(page, 'Сохранить').click();
  await button(page, 'Оставить мои правки').click();
  await expect(button(page, 'Отправить')).toBeEnabled();
  expect((await list()).items).toMatchObject([{ id, post_text: 'Вторая мысль' }]);

  await account.fault({ method: 'DELETE', path: '/garage/*', held: 'request' });
  await button(page, 'В корзину').click();
  await expect(button(page, 'В корзину')).toBeDisabled();
  await account.letGo();
  await expect(page.getByText('Запись перемещена в корзину')).toBeVisible();
  await expect(textField(page)).toBeHidden();
});

test.describe('links', () => {
  const addresses = [
    'https://example.com/a%20b?q=%D1%87%D0%B0%D0%B9%26%D0%BA%D0%BE%D1%84%D0%B5&r=1%262',
    'https://example.com/%D1%87%D0%B0%D0%B9',
  ];
  test.use({ data: inTown([{ post_text: `Читать: ${addresses.join(' и ')}` }]) });

  test('lead where they did after an edit', async ({ page, account }) => {
    await openPost(page);
    await expect(textField(page)).toHaveValue(/example\.com\/чай$/);
    await textField(page).press('ControlOrMeta+End');
    await textField(page).pressSequentially(' сегодня');
    await button(page, 'Сохранить').click();
    await expect.poll(async () => (await stored(account)).post_text).toMatch(/сегодня$/);
    const { post_text: text } = await stored(account);
    const found = String(text).match(/https:\S+/g) ?? [];
    expect(found.map((address) => new URL(address).href)).toEqual(addresses);
  });
});

test.describe('with AI', () => {
  const { settings } = connectedAccount({ ai_provider: 'proxyapi', ai_api_key_proxyapi: 'key' });
  test.use({ data: { ...inTown([{ post_text: 'афиша' }]), settings } });

  test('a post that went out meanwhile is shown without the words of the AI', async ({
    page,
    account,
  }) => {
    await page.clock.install();
    await openPost(page);
    await account.fault({ method: 'POST', path: '/ai/process', held: 'reply' });
    const reply = page.waitForResponse('**/ai/process');
    await button(page, 'Без ошибок').click();
    await expect(button(page, 'Загрузка…')).toBeDisabled();
    await leaveApp(page);
    await account.request('POST', `/garage/${uuid(1)}/send-now`);
    await page.clock.fastForward(60_000);
    await returnToApp(page);
    await expect(button(page, 'Без ошибок')).toBeHidden();
    await account.letGo();
    await (await reply).finished();
    await button(page, 'Назад').click();
    await expect(textField(page)).toBeHidden();
  });
});

test.describe('a post with a poll', () => {
  const picture = { type: 'photo', url: '/uploads/drawn/sea-1-600x400.svg' };
  const poll = { type: 'poll', vk_ref: `poll-${TOWN}_1`, title: 'Кто идёт?', answers_count: 2 };
  test.use({ data: inTown([{ post_text: 'Афиша', post_attachments: [picture, poll] }]) });

  test('leaves it behind when it moves to another community, and has it again when it returns', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await textField(page).fill('Афиша кухни');
    await button(page, 'Группа публикации: Город у моря. Сменить группу').click();
    await page.getByRole('radio', { name: 'Тёплая кухня' }).click();
    await expect(page.getByText('Опрос откреплён — создан в прежней группе')).toBeVisible();
    expect(await stored(account)).toMatchObject({
      target_group: String(KITCHEN),
      post_attachments: [{ type: 'photo' }],
      post_text: 'Афиша',
    });
    await isKept(page, 'leftBehind":[{');
    await account.request('PUT', '/settings/active-group', { group_id: String(KITCHEN) });
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await button(page, 'Открыть запись').click();
    await button(page, 'Группа публикации: Тёплая кухня. Сменить группу').click();
    await page.getByRole('radio', { name: 'Город у моря' }).click();
    await expect(page.getByText('Кто идёт?')).toBeVisible();
    await button(page, 'Сохранить и закрыть').click();
    await expect(textField(page)).toBeHidden();
    expect(await stored(account)).toMatchObject({
      target_group: String(TOWN),
      post_attachments: [{ type: 'photo' }, poll],
      post_text: 'Афиша кухни',
    });
  });

  test('does not take it along when it is taken off, but not saved yet', async ({
    page,
    account,
  }) => {
    await openPost(page);
    await button(page, 'Удалить вложение 2').click();
    await answer(page, 'Удалить');
    await button(page, 'Группа публикации: Город у моря. Сменить группу').click();
    await page.getByRole('radio', { name: 'Тёплая кухня' }).click();
    const expected = { target_group: String(KITCHEN), post_attachments: [{ type: 'photo' }] };
    await expect.poll(() => stored(account)).toMatchObject(expected);
  });
});

test.describe('a post without a community', () => {
  test.use({ data: inTown([{ post_text: 'Афиша', target_group: null }]) });

  test('stays with the one for which its poll was made', async ({ page, account }) => {
    await openPost(page);
    await button(page, 'Опрос').click();
    await page.getByRole('textbox', { name: 'Вопрос' }).fill('Кто идёт?');
    await page.getByLabel('Вариант 1').fill('Я');
    await page.getByLabel('Вариант 2').fill('Не я');
    await button(page, 'Добавить опрос').click();
    await expect.poll(() => stored(account)).toMatchObject({ target_group: String(TOWN) });
  });
});
