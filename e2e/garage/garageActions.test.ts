import type { Page } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoQueue } from '../../service/demo/garage';
import { expect, test } from '../fixtures';
import { inHours, inTown, onDay, openGarage, section, uuid } from '../garageTab';
import { answer, button, isKept, isStill, openTab, waitInVain } from '../user';

const conflict = {
  status: 409,
  headers: { 'x-team-error': 'version_conflict', 'x-edit-rev': '7' },
  body: { detail: 'Запись только что изменили' },
};

/** The line of a card that names its community: it opens the post, and selects it when held. */
const cardHead = (page: Page, number: number) =>
  page.getByRole('button', { name: /Город у моря/ }).nth(number);

/** Holds the first card until it is selected, however busy the machine is. */
async function select(page: Page) {
  await cardHead(page, 1).hover();
  await page.mouse.down();
  await expect(page.getByText('Выбрано: 1')).toBeVisible();
  await page.mouse.up();
}

test.describe('one post', () => {
  test.use({ data: inTown([{ post_text: 'Субботник в парке' }]) });

  test('goes out only after the question, and not when somebody has changed it', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await button(page, 'Отправить').click();
    await answer(page, 'Отмена');
    expect(await account.log('POST', `/garage/${uuid(1)}/send-now`)).toEqual([]);

    await account.fault({ method: 'POST', path: '/garage/*/send-now', ...conflict });
    await button(page, 'Отправить').click();
    await answer(page, 'Отправить');
    await expect(page.getByText('Запись изменилась — посмотрите и повторите')).toBeVisible();

    await button(page, 'Отправить').click();
    await answer(page, 'Отправить');
    await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
    await expect(page.getByText('Субботник в парке')).toBeHidden();
  });

  test('is followed by a new one that neither the search nor the filter hides', async ({
    page,
  }) => {
    await openGarage(page);
    await button(page, 'Поиск').tap();
    await page.getByLabel('Поиск по тексту').fill('суббот');
    await page.getByRole('switch', { name: 'Только реклама' }).tap();
    await button(page, 'Создать запись').tap();
    await page.getByLabel('Текст поста').fill('Каток открыт');
    await button(page, 'Сохранить и закрыть').tap();
    await expect(section(page, 'Без таймера, 2')).toBeVisible();
  });

  test('stays found when a new one is saved after its composer was left', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await button(page, 'Создать запись').tap();
    await page.getByLabel('Текст поста').fill('Каток открыт');
    await account.fault({ method: 'POST', path: '/posts', held: 'reply' });
    await button(page, 'Сохранить и закрыть').tap();
    await page.keyboard.press('Escape');
    await button(page, 'Поиск').tap();
    await page.getByLabel('Поиск по тексту').fill('суббот');
    await account.letGo();
    await expect(page.getByText('Новость добавлена в гараж: «Каток открыт»')).toBeVisible();
    await expect(page.getByLabel('Поиск по тексту')).toHaveValue('суббот');
    await page.getByRole('tab', { name: 'Стена' }).tap();
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await expect(page.getByText('Каток открыт', { exact: true })).toBeVisible();
  });

  test('that is back from the trash ends no later search', async ({ page }) => {
    await openGarage(page);
    await section(page, 'Без таймера').tap();
    await button(page, 'Удалить').tap();
    await button(page, 'Корзина гаража').tap();
    await button(page, 'Вернуть').tap();
    await answer(page, 'Восстановить');
    await expect(page.getByText('Корзина пуста')).toBeVisible();
    await button(page, 'Назад').tap();
    await button(page, 'Поиск').tap();
    await page.getByLabel('Поиск по тексту').fill('суббот');
    await page.getByRole('tab', { name: 'Стена' }).tap();
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await expect(page.getByRole('tab', { selected: true })).toHaveAccessibleName(/Гараж/);
    await expect(page.getByLabel('Поиск по тексту')).toHaveValue('суббот');
  });

  test('leads to the VK login once that is gone', async ({ page, account }) => {
    await account.request('POST', '/vk-connect/vkid/disconnect');
    await openGarage(page);
    await button(page, 'Посты не выйдут, пока вы не войдёте через ВКонтакте').click();
    await expect(page.getByRole('heading', { name: 'Вход ВКонтакте' })).toBeVisible();
  });

  test('deleted without a connection comes back with it, and the user hears why', async ({
    page,
    context,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await context.setOffline(true);
    await button(page, 'Удалить').click();
    await waitInVain(page, /^Возможно, не удалён пост «Субботник в парке»\. Нет связи/);
    await context.setOffline(false);
    await expect(page.getByText('Субботник в парке', { exact: true })).toBeVisible();
  });
});

test.describe('a post that VK did not answer for in time', () => {
  const fail_reason = "HTTPSConnectionPool(host='api.vk.com', port=443): Read timed out.";
  test.use({ data: inTown([{ post_text: 'Афиша', status: 'failed', fail_reason }]) });

  test('may be out, which the user reads before he repeats it', async ({ page }) => {
    await openGarage(page);
    await expect(page.getByText(/^ВКонтакте не ответил вовремя, и пост мог выйти/)).toBeVisible();
    await button(page, 'Повторить').click();
    const question = page.getByRole('alertdialog');
    await expect(question).toContainText('Проверьте стену сообщества');
  });
});

test.describe('a post on its way out', () => {
  test.use({ data: inTown([{ post_text: 'Субботник в парке' }, { post_text: 'Афиша' }]) });

  test('offers nothing else, also when the list is loaded anew and the reply is lost', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера, 2').click();
    await account.fault(
      { method: 'POST', path: '/garage/*/send-now', held: 'reply', lost: 'reply' },
      { method: 'GET', path: '/garage/*', status: 503 },
    );
    await button(page, 'Отправить').first().click();
    await answer(page, 'Отправить');
    await expect(page.getByText('Отправляется…')).toBeVisible();
    await button(page, 'Удалить').click();
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
    await expect(page.getByText('Отправляется…')).toBeVisible();
    await expect(button(page, 'Отправить')).toHaveCount(0);
    await account.letGo();
    await expect(page.getByText(/узнаём, вышел ли пост/)).toBeVisible();
    await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
    await expect(page.getByText('Очередь пуста')).toBeVisible();
  });
});

test.describe('while a parser runs', () => {
  const parsers = [{ id: uuid(9), name: 'Афиша', default_groups: [String(KITCHEN)] }];
  const run = `/parsers/${uuid(9)}/run-now`;
  test.use({
    data: { ...inTown([{ post_text: 'Субботник' }, { post_text: 'Ярмарка' }]), parsers },
  });

  test('the garage in front stays as it is, and shows the new posts when the user comes back', async ({
    page,
    account,
  }) => {
    await account.fault({ path: run, held: 'reply' });
    await openTab(page, 'Ещё');
    await page.getByRole('tab', { name: 'Парсеры' }).tap();
    await button(page, 'Запустить сейчас').tap();
    await answer(page, 'Запустить');
    await expect.poll(() => account.log('POST', run)).toHaveLength(1);
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await button(page, 'Поиск').tap();
    const search = page.getByLabel('Поиск по тексту');
    // It takes the focus a moment later, which would end the holding of the card.
    await expect(search).toBeFocused();
    await search.fill('суббот');
    await expect(page.getByText('Найдено: 1')).toBeVisible();
    await select(page);

    await account.finishWork();
    await account.letGo();
    await expect(page.getByText('Парсинг завершён: создано 3')).toBeVisible();
    await expect.poll(() => account.log('GET', '/garage')).toHaveLength(2);
    await expect(page.getByText('Выбрано: 1')).toBeVisible();
    await expect(search).toHaveValue('суббот');
    await expect(button(page, 'Выбрать группу гаража: Город у моря')).toBeVisible();

    await page.getByRole('tab', { name: 'Стена' }).tap();
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await expect(section(page, 'Без таймера, 5')).toBeVisible();
  });
});

test.describe('a post whose time comes while it is on screen', () => {
  test.use({
    data: {
      ...inTown([{ post_text: 'Салют', status: 'scheduled', scheduled_at: inHours(1) }]),
      ...connectedAccount({ vk_auto_refresh_interval: 0 }),
    },
  });

  test('is not sent a second time', async ({ page, account }) => {
    await page.clock.install();
    await openGarage(page);
    await section(page, 'С таймером, 1').click();
    await button(page, 'Отправить').click();
    await page.clock.fastForward('01:01:00');
    await account.request('POST', `/garage/${uuid(1)}/send-now`);
    await answer(page, 'Отправить');
    await expect(page.getByText('Салют')).toBeHidden();
    const posts = await account.wall(TOWN);
    expect(posts.filter(({ text }) => text === 'Салют')).toHaveLength(1);
  });
});

test.describe('a post being edited', () => {
  test.use({ data: inTown([{ post_text: 'Субботник в парке' }]) });

  test('keeps its unsaved words when the shown tab is touched', async ({ page }) => {
    await openGarage(page);
    await button(page, 'Показать календарём').click();
    await button(page, '1 Без таймера').click();
    await page.getByText('Субботник в парке').click();
    await cardHead(page, 0).click();
    const text = page.getByRole('textbox', { name: 'Текст поста' });
    await text.fill('Субботник у реки');

    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await answer(page, 'Остаться');
    await expect(text).toHaveValue('Субботник у реки');
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await answer(page, 'Выйти');
    await expect(text).toBeHidden();
    await expect(page.getByText('Ожидают размещения')).toBeVisible();
  });

  test('is not sent without a word about edits that the app kept when it was closed', async ({
    page,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await cardHead(page, 1).click();
    await page.getByRole('textbox', { name: 'Текст поста' }).fill('Субботник у реки');
    await isKept(page, 'Субботник у реки');
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await button(page, /^Отправить, «/).click();
    await expect(page.getByText(/немедленно, без ваших несохранённых правок\./)).toBeVisible();
  });
});

test.describe('a planned post', () => {
  test.use({
    data: inTown(
      Array.from({ length: 300 }, (_, index) =>
        index === 150
          ? { post_text: 'Ярмарка', status: 'scheduled', scheduled_at: inHours(30) }
          : { post_text: `${index}. ${'Длинный рассказ о выходных. '.repeat(index % 8)}` },
      ),
    ),
  });

  test('loses its time and is shown where it went', async ({ page, account }) => {
    await openGarage(page);
    await expect(section(page, 'Без таймера, 299')).toBeVisible();
    await section(page, 'С таймером, 1').click();
    await account.fault({ method: 'PATCH', path: '/garage/*', status: 500 });
    await page.getByText('сбросить').click();
    await expect(page.getByText(/Ошибка сервера/)).toBeVisible();
    await expect(page.getByText('сбросить')).toBeVisible();

    await page.getByText('сбросить').click();
    await expect(section(page, 'Без таймера, 300')).toBeVisible();
    await expect(page.getByText('Ярмарка')).toBeInViewport();
    await expect(section(page, 'С таймером')).toHaveCount(0);
  });
});

test.describe('a garage of 300 posts', () => {
  test.use({
    data: inTown(
      Array.from({ length: 300 }, (_, index) => ({ post_text: `Новость ${index + 1}` })),
    ),
  });

  test('shows on return what a colleague has planned, and stays where it was left', async ({
    page,
    account,
  }) => {
    await page.clock.install();
    await openGarage(page);
    await section(page, 'Без таймера, 300').click();
    const left = page.getByText('Новость 30', { exact: true });
    await page.mouse.move(180, 500);
    await expect(async () => {
      await page.mouse.wheel(0, 300);
      await expect(left).toBeInViewport({ timeout: 50 });
    }).toPass({ intervals: [50] });
    await isStill(left);
    const place = await left.boundingBox();
    await page.getByRole('tab', { name: 'Стена' }).click();
    const planned = { scheduled_at: inHours(30), status: 'scheduled' };
    await account.request('PATCH', `/garage/${uuid(120)}`, planned);
    await page.clock.fastForward('00:31');
    const before = (await account.log('GET', '/garage')).length;
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await expect(section(page, 'Без таймера, 299')).toBeVisible();
    await isStill(left);
    expect(await left.boundingBox()).toEqual(place);
    expect((await account.log('GET', '/garage')).length - before).toBe(5);
    await section(page, 'Без таймера, 299').click();
    await expect(section(page, 'С таймером, 1')).toBeVisible();
  });
});

test.describe('a post without a time', () => {
  test.use({ data: inTown([{ post_text: 'Афиша', target_group: null }]) });

  test('says as long as it has to that a time already past was not taken', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await button(page, 'Время').click();
    await page.getByLabel('Время', { exact: true }).last().fill('00:00');
    await button(page, 'ОК').click();
    await expect(page.getByText('00:00 · не сохранено')).toBeVisible();
    await button(page, 'Дата').click();
    const tomorrow = new Date(Date.now() + 27 * 3_600_000).toISOString().slice(0, 10);
    await page.getByLabel('Дата', { exact: true }).last().fill(tomorrow);
    await button(page, 'ОК').click();
    await expect(section(page, 'С таймером, 1')).toBeVisible();
    await expect(page.getByText('завтра в 00:00')).toBeVisible();
    await expect(page.getByText('не сохранено')).toHaveCount(0);
    // The item keeps the community that its card names, even if another one is active by tomorrow.
    await expect
      .poll(() => account.request<GarageItem>('GET', `/garage/${uuid(1)}`))
      .toMatchObject({ target_group: String(TOWN) });
  });
});

test.describe('a post for the day after tomorrow', () => {
  const scheduled_at = onDay(2, 11, 35).toISOString();
  test.use({ data: inTown([{ post_text: 'Афиша', status: 'scheduled', scheduled_at }]) });

  test('doesn’t go out while its new time is still being chosen', async ({ page, account }) => {
    await account.hideClock();
    await page.clock.install({ time: onDay(1, 11, 33) });
    await openGarage(page);
    await section(page, 'С таймером').click();
    await button(page, 'завтра').click();
    const today = onDay(1, 12).toISOString().slice(0, 10);
    await page.getByLabel('Дата', { exact: true }).last().fill(today);
    await button(page, 'ОК').click();
    await expect(page.getByText('сегодня в 11:35 · не сохранено')).toBeVisible();
    await button(page, '11:35').click();
    await page.getByLabel('Время', { exact: true }).last().fill('19:00');
    await button(page, 'ОК').click();
    await expect(page.getByText('не сохранено')).toBeHidden();
    const times = async () =>
      (await account.log('PATCH', `/garage/${uuid(1)}`)).map(({ body }) => body);
    const chosen = expect.objectContaining({ scheduled_at: onDay(1, 19).toISOString() });
    await expect.poll(times).toEqual([chosen]);
  });
});

test.describe('several posts', () => {
  test.use({ data: inTown(['Афиша', 'Каток', 'Ярмарка'].map((post_text) => ({ post_text }))) });

  test('are selected, deleted together and come back from the trash', async ({
    page,
    account,
    context,
  }) => {
    test.slow();
    await openGarage(page);
    await section(page, 'Без таймера').click();
    const selected = page.getByText(/Выбрано/);
    await select(page);
    await page.getByRole('switch', { name: 'Только реклама' }).click();
    await expect(selected).toHaveCount(0);
    await page.getByRole('switch', { name: 'Только реклама' }).click();
    await select(page);
    await page.keyboard.press('Escape');
    await expect(selected).toHaveCount(0);
    await select(page);
    await expect(selected).toHaveText('Выбрано: 1');
    await page.getByRole('checkbox', { name: /Ярмарка/ }).click();
    await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
    await expect(page.getByRole('checkbox', { name: /Каток/ })).not.toBeChecked();
    await page.getByRole('toolbar').getByText('Удалить').click();
    await answer(page, 'Удалить');
    await expect(page.getByText('Перемещено в корзину: 2')).toBeVisible();
    await expect(section(page, 'Без таймера, 1')).toBeVisible();

    await page.getByRole('tab', { name: 'Стена' }).click();
    await page.getByText('Открыть корзину').click();
    await expect(page.getByRole('tab', { selected: true })).toHaveAccessibleName(/Гараж/);
    await expect(page.getByText('Удалено: ')).toHaveCount(2);
    await context.setOffline(true);
    await button(page, 'Вернуть').first().click();
    await answer(page, 'Восстановить');
    await expect(page.getByText(/Нет связи с сервером/).first()).toBeVisible();
    const retry = page.getByRole('button', { name: /Повторить/ });
    await expect(retry).toBeVisible();
    await context.setOffline(false);
    await retry.click();
    await account.fault({ method: 'POST', path: '/trash/restore/*', held: 'request' });
    await button(page, 'Вернуть').first().click();
    await answer(page, 'Восстановить');
    await expect(button(page, 'Очистить')).toBeDisabled();
    await account.letGo();
    await expect(page.getByText('Удалено: ')).toHaveCount(1);

    await account.fault({
      method: 'DELETE',
      path: '/trash/garage/*',
      status: 500,
      held: 'request',
    });
    await button(page, 'Удалить').click();
    await answer(page, 'Удалить');
    await expect(page.getByText('Корзина пуста')).toBeVisible();
    await account.letGo();
    await expect(page.getByText('Удалено: ')).toHaveCount(1);
    await button(page, 'Очистить').click();
    await answer(page, 'Очистить');
    await expect(page.getByText('Корзина пуста')).toBeVisible();
    await page.getByRole('tab', { name: 'Стена' }).click();
    await expect(page.getByRole('tab', { selected: true })).toHaveAccessibleName('Стена');
    await page.keyboard.press('Escape');
    await expect(page.getByText('Корзина пуста')).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(section(page, 'Без таймера, 2')).toBeVisible();
  });
});

test.describe('with the trash off', () => {
  test.use({
    data: { ...inTown([{ post_text: 'Афиша' }]), ...connectedAccount({ trash_enabled: false }) },
  });

  test('a deletion for good is asked about', async ({ page, account }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await button(page, 'Удалить').click();
    await expect(page.getByText('Корзина отключена. Действие необратимо.')).toBeVisible();
    await answer(page, 'Отмена');
    expect(await account.log('DELETE')).toEqual([]);
    await button(page, 'Удалить').click();
    await answer(page, 'Удалить');
    await expect(page.getByText('Очередь пуста')).toBeVisible();
  });
});

test.describe('a post that another phone changes behind a question', () => {
  test.use({
    data: {
      ...inTown([{ post_text: 'Афиша' }]),
      ...connectedAccount({ trash_enabled: false }),
    },
  });

  test('is not deleted for good once the list is loaded anew', async ({ page, account }) => {
    await page.clock.install();
    await openGarage(page);
    await section(page, 'Без таймера, 1').click();
    await button(page, 'Удалить').click();
    await account.request('PATCH', `/garage/${uuid(1)}`, { text: 'Афиша на июль' });
    await page.clock.fastForward('10:00');
    await expect(page.getByText('Афиша на июль')).toBeVisible();
    await answer(page, 'Удалить');
    await expect(page.getByText(/Запись изменилась/)).toBeVisible();
    expect(await account.request('GET', '/garage')).toMatchObject({ total: 1 });
  });

  for (const action of ['Удалить', 'Отправить']) {
    test(`is left by «${action}» in the editor`, async ({ page, account }) => {
      await page.clock.install();
      await openGarage(page);
      await section(page, 'Без таймера, 1').click();
      await page.getByRole('button', { name: /^Город у моря .*таймер/ }).click();
      const text = page.getByRole('textbox', { name: 'Текст поста' });
      await expect(text).toHaveValue('Афиша');
      await button(page, action).click();
      await account.request('PATCH', `/garage/${uuid(1)}`, { text: 'Афиша на июль' });
      await page.clock.fastForward('10:00');
      await expect(text).toHaveValue('Афиша на июль');
      await answer(page, action);
      await expect(page.getByText(/Запись изменилась/)).toBeVisible();
      expect(await account.request('GET', '/garage')).toMatchObject({
        items: [{ status: 'pending' }],
      });
    });
  }
});

test.describe('a section deleted for good', () => {
  test.use({
    data: {
      ...inTown(['Афиша', 'Каток', 'Ярмарка'].map((post_text) => ({ post_text }))),
      ...connectedAccount({ trash_enabled: false }),
    },
  });

  test('leaves the post that another phone has changed while the question was open', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера, 3').click();
    await button(page, 'Удалить все (3)').click();
    await account.request('PATCH', `/garage/${uuid(2)}`, { text: 'Каток открыт до полуночи' });
    await answer(page, 'Удалить');
    await expect(page.getByText(/Часть записей не удалена/)).toBeVisible();
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
    await expect(page.getByText('Каток открыт до полуночи')).toBeVisible();
    const left = await account.request<{ items: GarageItem[] }>('GET', '/garage');
    expect(left.items).toMatchObject([{ post_text: 'Каток открыт до полуночи' }]);
  });
});

test.describe('a garage that two phones share', () => {
  test.use({ data: inTown([{ post_text: 'Афиша' }]) });

  test('is up to date when its tab is opened again, and recovers from a lost first load', async ({
    page,
    account,
  }) => {
    await page.clock.install();
    await account.fault({ method: 'GET', path: '/garage', lost: 'request' });
    await openGarage(page);
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
    await page.getByRole('tab', { name: 'Стена' }).click();
    await account.request('POST', '/garage/from-message', { text: 'Каток', attachments: [] });
    await page.clock.fastForward('00:31');
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await expect(section(page, 'Без таймера, 2')).toBeVisible();
  });
});

test.describe('a suggested post', () => {
  test.use({ data: { ...connectedAccount(), vkQueue: demoQueue() } });

  test('stays when VK refuses to publish it, and leaves once published', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Предложенные, 1').click();
    await account.fault({
      method: 'POST',
      path: '/vk/*/approve',
      status: 400,
      body: { detail: 'Стена закрыта' },
    });
    await button(page, 'Одобрить').click();
    await answer(page, 'Одобрить');
    await expect(page.getByText('Стена закрыта')).toBeVisible();
    await button(page, 'Одобрить').click();
    await answer(page, 'Одобрить');
    await expect(page.getByText('Пост одобрен и опубликован')).toBeVisible();
    await expect(section(page, 'Предложенные')).toHaveCount(0);
  });
});
