import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoGarage, demoQueue } from '../../service/demo/garage';
import { picture } from '../../service/pictures/pictures';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { inHours, inTown, openGarage, section, uuid } from '../garageTab';
import { button } from '../user';

const photos = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    type: 'photo',
    url: picture((['sea', 'town', 'hills', 'cat'] as const)[index % 4] ?? 'sea', index + 1),
  }));

const longText =
  'Друзья, в субботу встречаемся на набережной! Берите пледы, термосы и хорошее настроение. Программа: в 12:00 открытие, в 13:00 мастер-класс по воздушным змеям, в 15:00 концерт, а вечером — кино под открытым небом. Подробности: https://example.com/afisha и у [club1|организаторов].';

test.describe('every kind of post', () => {
  test.use({
    data: {
      ...inTown([
        { post_text: 'Кто знает, где в городе чинят зонты?' },
        { post_text: null, post_attachments: photos(1), watermark_enabled: true },
        { post_text: longText, post_attachments: photos(10), is_ad: true },
        {
          post_text: 'Перенесли из ВК',
          origin_vk_ref: 'wall-1_2',
          fail_reason: 'слишком много публикаций за сутки',
          post_attachments: [
            { type: 'video' },
            { type: 'photo', url: picture('pie', 1) },
            { type: 'doc', url: 'https://example.com/a.pdf' },
            { type: 'doc', url: 'https://example.com/b.pdf' },
            { type: 'poll' },
          ],
        },
        {
          post_text: 'Субботник переносится',
          status: 'deleted_from_vk',
          scheduled_at: inHours(-70),
        },
        { post_text: 'Закат дня', status: 'scheduled', scheduled_at: inHours(2), story_only: true },
        { post_text: 'В очереди', status: 'queued', scheduled_at: inHours(3) },
        {
          post_text: 'Выпускает сам ВК',
          status: 'vk_managed',
          scheduled_at: inHours(26),
          vk_post_id: `-${TOWN}_1`,
        },
        ...[50, 74, 24 * 400].map((hours) => ({
          post_text:
            'Каждую субботу гуляем с [club1|Доброй лапой]. https://example.com/%D1%81%D0%BE%D0%B1%D0%B0%D0%BA%D0%B8',
          status: 'scheduled',
          scheduled_at: inHours(hours),
          parent_id: uuid(999),
        })),
        {
          post_text: 'Что подарить соседке на новоселье?',
          status: 'failed',
          scheduled_at: inHours(-3),
          fail_reason: 'ВКонтакте не принял пост: слишком много публикаций за сутки',
        },
        {
          post_text: 'Муся уехала домой!',
          post_attachments: photos(5),
          status: 'sent',
          scheduled_at: inHours(-48),
          sent_to: ['Город у моря', 'Приют «Добрая лапа»', 'Тёплая кухня'],
          publish_warning: 'Пост вышел без водяного знака: картинка слишком маленькая',
          story_error: 'VK не принял картинку',
          stats: { views: 1, likes: 45, comments: 3, reposts: 1200, reach_total: 12345 },
        },
      ]),
      vkQueue: demoQueue(),
    },
  });

  test('is drawn in its section', async ({ page }) => {
    test.slow();
    await openGarage(page);
    await expect(section(page, 'Ошибки, 1')).toBeVisible();
    await expect(section(page, 'Вышли с замечанием, 1')).toBeVisible();
    await section(page, 'Ошибки').click();
    await section(page, 'Вышли с замечанием').click();
    await section(page, 'Без таймера, 5').click();
    await expect(page.getByText('Перенесли из ВК')).toBeVisible();
    await section(page, 'Без таймера').click();
    await section(page, 'С таймером, 7').click();
    await expect(page.getByText('3 поста')).toBeVisible();
    await section(page, 'С таймером').click();
    await section(page, 'Предложенные, 1').click();
    await expect(button(page, 'Одобрить')).toBeVisible();
  });
});

test.describe('120 posts', () => {
  test.use({
    data: inTown(
      Array.from({ length: 120 }, (_, index) => ({
        post_text: `Запись ${index + 1}${index % 40 === 39 ? ' про маяк' : ''}`,
        is_ad: index === 119,
      })),
    ),
  });

  const pages = async (account: TestAccount) =>
    (await account.log('GET', '/garage')).map(({ query }) => query.offset);

  test('opens, closes, and pins the header of the section being read', async ({ page }) => {
    await openGarage(page);
    const pending = section(page, 'Без таймера, 120');
    await pending.click();
    await expect(page.getByText('Запись 1', { exact: true })).toBeVisible();
    await page.mouse.move(200, 500);
    await page.mouse.wheel(0, 6000);
    await expect(page.getByText('Запись 1', { exact: true })).not.toBeInViewport();
    await expect(pending).toBeInViewport();
    await pending.click();
    await expect(page.getByText(/^Запись/)).toHaveCount(0);
    await expect(pending).toBeInViewport();
  });

  test('finds posts by their text, on pages not loaded before too', async ({ page, account }) => {
    await account.fault({ path: '/garage', times: 1 }, { path: '/garage', times: 2, delay: 500 });
    await openGarage(page);
    await page.getByRole('button', { name: 'Поиск', exact: true }).click();
    const field = page.getByPlaceholder('Поиск по тексту...');
    await expect(field).toBeFocused();
    await field.fill('МАЯК');
    await expect(page.getByText('Найдено: 3')).toBeVisible();
    expect(await pages(account)).toEqual(['0', '50', '100']);
    await expect(section(page, 'Без таймера, 3')).toBeVisible();
    await expect(page.getByText('Запись 120')).toBeVisible();
    await section(page, 'Без таймера, 3').click();
    await expect(page.getByText('Запись 120')).toHaveCount(0);
    await field.fill('причал');
    await expect(page.getByText('Ничего не найдено')).toBeVisible();

    await page.keyboard.press('Escape');
    await expect(field).toHaveCount(0);
    await section(page, 'Без таймера, 120').click();
    await expect(page.getByText('Запись 1', { exact: true })).toBeVisible();
    await page.getByRole('switch', { name: 'Только реклама' }).click();
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
  });

  test('keeps up with fast typing on a slow phone', async ({ page }) => {
    test.slow();
    await openGarage(page);
    await section(page, 'Без таймера, 120').click();
    await page.getByRole('button', { name: 'Поиск', exact: true }).click();
    const field = page.getByPlaceholder('Поиск по тексту...');
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 6 });
    for (let delay = 0; delay < 60; delay += 15) {
      await field.pressSequentially('маяк', { delay });
      for (const _ of 'маяк') await field.press('Backspace', { delay });
    }
    await expect(section(page, 'Без таймера, 120')).toBeVisible();
  });

  test('a page that fails is not asked for again until the list is reloaded', async ({
    page,
    account,
  }) => {
    await account.fault({ path: '/garage' }, { path: '/garage', lost: 'request', times: 9 });
    await openGarage(page);
    const problem = page.getByRole('button', { name: /Повторить обновление Гаража/ });
    await expect(problem).toBeVisible();
    await expect(section(page, 'Без таймера, 50')).toBeVisible();
    const asked = await pages(account);
    await page.waitForTimeout(1500);
    expect(await pages(account)).toEqual(asked);

    await account.clearFaults();
    await problem.click();
    await expect(section(page, 'Без таймера, 120')).toBeVisible();
  });
});

test.describe('long texts', () => {
  test.use({
    data: inTown(
      Array.from({ length: 40 }, (_, index) => ({
        post_text: `${'Очень длинная запись. '.repeat(12)}Конец ${index + 1}.`,
      })),
    ),
  });

  test('one is read to its end, and no other opens with it', async ({ page }) => {
    await openGarage(page);
    await section(page, 'Без таймера, 40').click();
    await page.getByRole('button', { name: 'Читать дальше' }).first().click();
    await expect(page.getByText('Конец 1.')).toBeVisible();
    await page.mouse.move(200, 500);
    for (let screen = 0; screen < 6; screen++) {
      await page.mouse.wheel(0, 900);
      await page.waitForTimeout(100);
    }
    await expect(page.getByText('Конец 1.')).not.toBeAttached();
    await expect(page.getByText(/Конец/)).toHaveCount(0);
  });
});

test.describe('several communities', () => {
  test.use({ data: { ...connectedAccount(), garage: demoGarage() } });

  test('the chosen one is shown, after a restart too', async ({ page, account }) => {
    await openGarage(page);
    await page.getByRole('button', { name: 'Выбрать группу гаража: Город у моря' }).click();
    await page.getByRole('radio', { name: 'Тёплая кухня' }).click();
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
    await expect.poll(() => account.log('PUT', '/settings/active-group')).toHaveLength(1);
    await page.reload();
    await page.getByRole('tab', { name: 'Гараж' }).click();
    await page.getByRole('button', { name: 'Выбрать группу гаража: Тёплая кухня' }).click();
    await page.getByRole('radio', { name: 'Все', exact: true }).click();
    await expect(section(page, 'Без таймера, 4')).toBeVisible();
  });
});

test.describe('a refresh that fails', () => {
  test.use({ data: inTown([{ post_text: 'Кто знает, где чинят зонты?' }]) });

  test('leaves the list as it is', async ({ page, account }) => {
    await page.clock.install();
    await openGarage(page);
    await section(page, 'Без таймера, 1').click();
    await account.fault({ path: '/garage', times: 9, status: 503 });
    await page.clock.runFor('05:30');
    const problem = page.getByRole('button', { name: /Повторить обновление Гаража/ });
    await expect(problem).toBeVisible();
    await expect(page.getByText('Кто знает, где чинят зонты?')).toBeVisible();

    await account.clearFaults();
    await problem.click();
    await expect(problem).not.toBeAttached();
  });
});

test.describe('an empty garage', () => {
  test.use({ data: connectedAccount() });

  test('keeps its error and «new post» while a failed first load is repeated', async ({
    page,
    account,
  }) => {
    await account.fault(
      { path: '/garage', status: 503, times: 3 },
      { path: '/garage', held: 'request' },
    );
    await openGarage(page);
    const problem = page.getByText(/^Сервер временно недоступен/);
    await expect(problem).toBeVisible();
    await expect.poll(async () => (await account.log('GET', '/garage')).length).toBe(4);
    expect(await page.getByRole('button', { name: 'Создать запись' }).isVisible()).toBe(true);
    await account.letGo();
    await expect(page.getByText('Очередь пуста')).toBeVisible();
    await expect(problem).toBeHidden();
  });

  test('says so, but only after the service did', async ({ page, account }) => {
    await account.fault({
      path: '/garage',
      status: 403,
      times: 1,
      body: { detail: 'Доступ закрыт' },
    });
    await openGarage(page);
    await expect(page.getByText('Доступ закрыт')).toBeVisible();
    await expect(page.getByText('Очередь пуста')).toHaveCount(0);
    await page.getByRole('button', { name: 'Повторить' }).click();
    await expect(page.getByText('Очередь пуста')).toBeVisible();
  });
});

test.describe('a community whose posts are all out', () => {
  test.use({
    data: inTown([
      { post_text: 'Вышел', status: 'sent', sent_to: ['Город у моря'], scheduled_at: inHours(-2) },
      { post_text: 'Ждёт в другом', target_group: String(KITCHEN) },
    ]),
  });

  test('has an empty queue, while a search only counts what it finds', async ({ page }) => {
    await openGarage(page);
    await expect(page.getByText('Очередь пуста')).toBeVisible();
    await page.getByRole('button', { name: 'Поиск' }).click();
    await page.getByLabel('Поиск по тексту').fill('Вышел');
    await expect(page.getByText('Найдено: 0')).toBeVisible();
    await expect(page.getByText('Очередь пуста')).toHaveCount(0);
  });
});
