import type { Page } from '@playwright/test';
import type { OrdReport } from '@/records/ord';
import { waitingReport } from '../../scripts/sweep/journeys/account/ordReport';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { inHours, inTown, section, uuid } from '../garageTab';
import { answer, button, isKept, isStill, openTab, press, tick } from '../user';

type StoredReport = OrdReport & { submissions: number };

async function openReport(page: Page, name: RegExp) {
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await press(page, /^ОРД-отчёты/);
  await press(page, name);
}

test.describe('an advertisement', () => {
  test.use({ data: connectedAccount({ ord_enabled: true }) });

  test('gets its requisites, goes out, and its report is submitted with the amount typed last', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await press(page, 'Создать запись');
    await page.getByLabel('Текст поста').fill('Посуда со скидкой: https://example.com/sale');
    await tick(page, 'Реклама');
    await account.fault({ path: '/ai/suggest-kktu', held: 'request' });
    await press(page, 'Подобрать ИИ');
    // Or the advertisement would go out without it.
    await expect(button(page, 'В VK')).toBeDisabled();
    await page.getByLabel('Код ККТУ').fill('1.5.2');
    await account.letGo();
    await expect(button(page, 'Подобрать ИИ')).toBeEnabled();
    // The suggestion comes too late.
    await expect(page.getByLabel('Код ККТУ')).toHaveValue('1.5.2');
    await page.getByLabel('Рекламодатель', { exact: true }).fill('ИП Громов');
    await page.getByLabel('ИНН рекламодателя').fill('390512345678');
    await press(page, 'Дата договора: Выбрать дату');
    await press(page, 'ОК');
    await press(page, 'Дата окончания размещения: Выбрать дату');
    await press(page, 'ОК');
    await press(page, 'Добавить целевую ссылку');
    await expect(page.getByText(/^Введите ссылку, например/)).toBeVisible();
    // Not added by its "+".
    await page.getByLabel('Новая целевая ссылка').fill('shop.ru');
    await press(page, 'В VK');
    await press(page, 'Отправить');
    await expect(page.getByText('Новость отправлена в VK')).toBeVisible();

    const items = await account.garage();
    expect(items).toMatchObject([
      {
        ord_advertiser_type: 'ip',
        ord_target_urls: ['https://example.com/sale', 'https://shop.ru'],
        erid: expect.any(String),
      },
    ]);
    await account.finishWork();
    expect((await account.wall(TOWN)).some(({ text }) => text.includes('Посуда'))).toBe(false);

    await openReport(page, /^Посуда со скидкой/);
    await page.getByLabel('Номер акта (чек Мой налог)').fill('204');
    await page.getByLabel('Сумма, ₽').fill('1500');
    await press(page, 'Подать сейчас');
    await expect(page.getByText('Данные отчёта отправлены в Яндекс ОРД')).toBeVisible();
    expect(await account.request('GET', '/ord/reports')).toMatchObject([
      { status: 'submitted', act_number: '204', amount: '1500', submissions: 1 },
    ]);
  });

  test('never goes out as a story, which would have no mark', async ({ page }) => {
    await openTab(page, 'Гараж');
    await press(page, 'Создать запись');
    await tick(page, 'Реклама');
    await button(page, 'История').last().tap();
    await expect(page.getByText('Истории к рекламе — в следующей версии')).toBeVisible();
  });
});

test.describe('a report', () => {
  test.use({ data: { ...connectedAccount({ ord_enabled: true }), ordReports: [waitingReport] } });

  test('that another device has submitted is not submitted again', async ({ page, account }) => {
    await page.goto('/');
    await openReport(page, /^Посуда со скидкой/);
    const [report] = await account.request<StoredReport[]>('GET', '/ord/reports');
    await account.request('POST', `/ord/reports/${report?.id}/submit`);
    await press(page, 'Подать сейчас');
    await expect(page.getByText('Отчёт уже подан')).toBeVisible();
    expect(await account.request('GET', '/ord/reports')).toMatchObject([{ submissions: 1 }]);
  });
});

test.describe('a report whose act is being filled in', () => {
  test.use({
    data: { ...connectedAccount({ ord_enabled: true }), ordReports: [waitingReport] },
    permissions: ['clipboard-read', 'clipboard-write'],
  });

  test('gives the typed number back when another device submits it', async ({ page, account }) => {
    await page.goto('/');
    await openReport(page, /^Посуда со скидкой/);
    await page.getByLabel('Номер акта (чек Мой налог)').fill('205');
    await isKept(page, '205');
    const [report] = await account.request<StoredReport[]>('GET', '/ord/reports');
    await account.request('POST', `/ord/reports/${report?.id}/submit`);
    await page.reload();
    await openReport(page, /^Посуда со скидкой/);
    await expect(page.getByText(/^Отчёт уже подан, без ваших правок.*скопирован/)).toBeVisible();
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('205');
  });
});

test.describe('an advertisement whose placement is over', () => {
  test.use({ data: inTown([{ post_text: 'Посуда', is_ad: true, ord_delete_at: inHours(-1) }]) });

  test("doesn't go out, for it would be deleted at once", async ({ page, account }) => {
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера, 1').tap();
    await press(page, 'Отправить');
    await answer(page, 'Отправить');
    await expect(page.getByText(/Размещение закончится раньше, чем реклама выйдет/)).toBeVisible();
    expect(await account.log('POST', `/garage/${uuid(1)}/send-now`)).toEqual([]);
  });
});

test.describe('an advertisement while the registry is switched off', () => {
  test.use({ data: inTown([{ post_text: 'Посуда', is_ad: true }]) });

  test('says who can help, and can become an ordinary post and back', async ({ page, account }) => {
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера, 1').tap();
    await press(page, 'Открыть запись');
    await press(page, 'Дополнительно');
    await expect(page.getByText(/^ОРД выключен.* поможет поддержка$/)).toBeVisible();
    await tick(page, 'Реклама');
    await expect.poll(() => account.garage()).toMatchObject([{ is_ad: false }]);
    await tick(page, 'Реклама');
    await expect.poll(() => account.garage()).toMatchObject([{ is_ad: true }]);
  });
});

test.describe('a stored advertisement', () => {
  test.use({
    data: {
      ...inTown([
        {
          post_text: 'Посуда со скидкой',
          is_ad: true,
          bot_answers: [{ question: 'Кто рекламодатель?', answer: 'Магазин «Очаг»' }],
        },
      ]),
      settings: connectedAccount({ ord_enabled: true }).settings,
    },
  });

  async function openRequisites(page: Page) {
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера, 1').tap();
    await press(page, 'Открыть запись');
    await press(page, 'Дополнительно');
  }

  test('keeps the requisites that were typed, however its editor is left', async ({
    page,
    account,
  }) => {
    await openRequisites(page);
    // Half a code isn't sent, but stays on the device, and keeps nothing else from being saved.
    await page.getByLabel('Код ККТУ').fill('1.5');
    await page.getByLabel('Новая целевая ссылка').fill('shop.r');
    await isKept(page, '1.5');
    await isKept(page, ' shop.r');
    await openRequisites(page);
    await expect(page.getByLabel('Новая целевая ссылка')).toHaveValue('shop.r');
    await page.getByLabel('Новая целевая ссылка').fill('shop.ru');
    await expect(page.getByLabel('Код ККТУ')).toHaveValue('1.5');
    await page.getByLabel('Текст поста').fill('Посуда со скидкой до пятницы');
    await press(page, 'Сохранить и закрыть');
    const toast = page.getByText(/^Проверьте код ККТУ .* Остальное сохранено$/);
    await expect(toast).toBeVisible();
    expect(await account.request('GET', '/garage')).toMatchObject({
      items: [{ post_text: 'Посуда со скидкой до пятницы', ord_kktu_code: null }],
    });
    // It slides over "Назад".
    await isStill(toast);
    await press(page, 'Назад');
    await answer(page, 'Остаться');
    await page.getByLabel('Код ККТУ').fill('1.5.2');
    await page.getByLabel('ИНН рекламодателя').fill('390512345678');
    await press(page, 'Сохранить и закрыть');
    await expect(button(page, 'Создать запись')).toBeVisible();
    expect(await account.request('GET', '/garage')).toMatchObject({
      items: [
        {
          ord_kktu_code: '1.5.2',
          ord_advertiser_inn: '390512345678',
          ord_target_urls: ['https://shop.ru'],
        },
      ],
    });
  });

  test('keeps the requisites that another device has added meanwhile', async ({
    page,
    account,
  }) => {
    await openRequisites(page);
    await account.request('PATCH', `/garage/${uuid(1)}`, { ord_advertiser_inn: '390512345678' });
    await page.getByLabel('Рекламодатель', { exact: true }).fill('ИП Громов');
    await press(page, 'Сохранить реквизиты');
    await press(page, 'Оставить мои правки');
    await expect
      .poll(() => account.request('GET', '/garage'))
      .toMatchObject({
        items: [{ ord_advertiser_name: 'ИП Громов', ord_advertiser_inn: '390512345678' }],
      });
  });

  test('loses the answers of the bot, though the reply is lost', async ({ page, account }) => {
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера, 1').tap();
    await press(page, 'Открыть запись');
    await expect(page.getByText('Магазин «Очаг»')).toBeVisible();
    await account.fault({ path: `/garage/${uuid(1)}/bot-answers`, lost: 'reply' });
    await press(page, 'Удалить ответы');
    await answer(page, 'Удалить ответы');
    await expect(page.getByText('Магазин «Очаг»')).toBeHidden();
    expect(await account.request('GET', '/garage')).toMatchObject({
      items: [{ post_text: 'Посуда со скидкой', bot_answers: null }],
    });
  });
});
