import type { Page } from '@playwright/test';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button, isKept, isStill, openTab } from '../user';

test.use({ data: connectedAccount({ secretary_bot_enabled: true }) });

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const save = (page: Page) => button(page, 'Сохранить').filter({ visible: true });

const stored = async (account: TestAccount) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  return groups.find(({ group_id }) => group_id === String(KITCHEN))?.bot as BotConfigV2 | null;
};

async function openBot(page: Page) {
  await openTab(page, 'Ещё');
  await openBotPage(page);
}

async function openBotPage(page: Page) {
  await button(page, 'Бот-секретарь').tap();
  await button(page, 'Тёплая кухня').tap();
}

/** A message of the bot in the test dialogue. */
const said = (page: Page, text: string) =>
  page.getByRole('button', { name: /^Сообщение бота/ }).filter({ hasText: text });

/** Adds a button that asks what the guest wants, and leaves the sheet with that question open. */
async function addChoice(page: Page) {
  await button(page, '+ Своя кнопка').tap();
  await field(page, 'Подпись кнопки меню').fill('Столик');
  await button(page, '+ Шаг').tap();
  await page.getByRole('button', { name: 'Кнопки-варианты' }).tap();
  await field(page, 'Текст вопроса').fill('Где вам удобно?');
  await field(page, 'Подпись варианта 1').fill('На веранде');
}

test('a bot with a nested list is built, tried, corrected in the middle of the trial and saved', async ({
  page,
  account,
}) => {
  await openBot(page);
  await addChoice(page);
  await button(page, 'Что дальше у варианта 1').tap();
  // What is chosen already only folds the choices.
  await page.getByRole('radio', { name: 'Задать следующий вопрос' }).tap();
  await button(page, 'Что дальше у варианта 1').tap();
  await page.getByRole('radio', { name: 'Спросить ещё по-своему' }).tap();
  await expect(page.getByText('Если «На веранде»')).toBeVisible();
  await button(page, 'Изменить вопрос 1: Как к вам обращаться?').last().tap();
  await field(page, 'Текст вопроса').fill('Сколько вас будет?');
  await button(page, 'Готово').tap();

  await page.getByRole('switch', { name: 'Включить кнопку «Столик»' }).tap();
  await button(page, 'Столик').tap();
  await field(page, 'Сообщение подписчика').fill('Аня');
  await button(page, 'Отправить').tap();
  await button(page, 'На веранде').tap();
  await expect(said(page, 'Сколько вас будет?')).toBeVisible();

  await said(page, 'Сколько вас будет?').tap();
  await field(page, 'Текст вопроса').fill('На сколько человек?');
  await button(page, 'Готово').tap();
  await expect(said(page, 'На сколько человек?')).toBeVisible();
  await field(page, 'Сообщение подписчика').fill('Двое');
  await button(page, 'Отправить').tap();
  await expect(page.getByText('Здесь вам пришло бы уведомление')).toBeVisible();

  await save(page).tap();
  await expect.poll(async () => (await stored(account))?.scenarios.length).toBe(4);
  const { scenarios } = (await stored(account)) as BotConfigV2;
  expect(scenarios.slice(2)).toMatchObject([
    { label: 'Столик', enabled: true, steps: [{}, { prompt: 'Где вам удобно?' }] },
    { in_menu: false, steps: [{ prompt: 'На сколько человек?' }] },
  ]);

  await button(page, 'Удалить кнопку').tap();
  await expect(page.getByRole('alertdialog')).toContainText('Вместе с ней удалятся 3 вопроса');
  await answer(page, 'Да, удалить кнопку');
  await save(page).tap();
  await expect.poll(async () => (await stored(account))?.scenarios.length).toBe(2);
});

test.describe('a bot with a journal', () => {
  const settings = { secretary_bot_enabled: true, secretary_bot_journal_enabled: true };
  const dialog = {
    peer_id: FIRST_PERSON,
    name: 'Анна Белова',
    started_at: new Date().toISOString(),
    steps: [{ label: 'Реклама' }, { label: 'Материалы' }],
    outcome: { kind: 'draft', label: 'Черновик в Гараже' },
  };
  test.use({ data: { ...connectedAccount(settings), botJournal: { [KITCHEN]: [dialog] } } });

  test('tells its price, gets a button from a template, and shows what people did', async ({
    page,
    account,
  }) => {
    await openBot(page);
    await button(page, 'Развернуть кнопку меню «Реклама»').tap();
    await field(page, 'Цена').fill('500 ₽');
    await field(page, 'Цена').blur();
    await button(page, '📣 Реклама').tap();
    await said(page, 'Стоимость: 500 ₽').tap();
    await field(page, 'Текст сообщения').fill('Пост на сутки — [цена]');
    await button(page, 'Готово').tap();
    await expect(said(page, 'Пост на сутки — 500 ₽')).toBeVisible();

    await button(page, '+ Из шаблона').tap();
    const second = page.getByRole('button', { name: /Рекламная кнопка уже добавлена/ });
    await expect(second).toBeDisabled();
    await button(page, '🗓 Заказ или запись').tap();
    await save(page).tap();
    await expect
      .poll(async () => (await stored(account))?.scenarios)
      .toMatchObject([
        { price: '500 ₽', intro: 'Пост на сутки — {price}' },
        {},
        { template: 'order', enabled: false },
      ]);

    await button(page, 'Что делали люди →').tap();
    await expect(page.getByText('Анна Белова')).toBeVisible();
    await expect(page.getByText('Реклама → Материалы')).toBeVisible();
    await expect(page.getByText('Черновик в Гараже')).toBeVisible();
  });
});

test('before a new bot is switched on, it tells which buttons people will see, and offers the others', async ({
  page,
}) => {
  await openBot(page);
  await button(page, '+ Своя кнопка').tap();
  await expect(page.getByText('Люди увидят кнопки: «Реклама», «Предложить новость»')).toBeVisible();
  await button(page, 'Показать кнопку «Своя кнопка»').tap();
  await expect(page.getByText(/^Люди увидят кнопки: .*«Своя кнопка»$/)).toBeVisible();
  await expect(page.getByRole('switch', { name: 'Включить кнопку «Своя кнопка»' })).toBeChecked();
});

test('a test dialogue whose request has failed goes on after a retry', async ({
  page,
  account,
}) => {
  await openBot(page);
  await expect(said(page, 'Здравствуйте!')).toBeVisible();
  await account.fault({ path: `/bot/${KITCHEN}/simulate`, lost: 'reply' });
  await button(page, '📰 Предложить новость').tap();
  await button(page, 'Пробный чат не ответил. Повторить').tap();
  await field(page, 'Сообщение подписчика').fill('Открыли мост');
  await account.fault({ path: `/bot/${KITCHEN}/simulate`, lost: 'request' });
  await button(page, 'Отправить').tap();
  await button(page, 'Пробный чат не ответил. Повторить').tap();
  await expect(said(page, 'Принято!')).toBeVisible();
  // The retry has sent what was in the field.
  await expect(field(page, 'Сообщение подписчика')).toHaveValue('');
});

test('a late answer of the test dialogue leaves the field in sight that is being typed into', async ({
  page,
  account,
}) => {
  await openBot(page);
  await button(page, '📰 Предложить новость').tap();
  await expect(field(page, 'Сообщение подписчика')).toBeVisible();
  await field(page, 'Сообщение подписчика').fill('Открыли мост');
  await account.fault({ path: `/bot/${KITCHEN}/simulate`, held: 'reply' });
  await button(page, 'Отправить').tap();
  await button(page, 'Развернуть кнопку меню «Реклама»').tap();
  const price = field(page, 'Цена');
  await price.fill('500');
  await isStill(price);
  const place = await price.boundingBox();
  await account.letGo();
  await expect(said(page, 'Принято!')).toBeAttached();
  await isStill(price);
  expect((await price.boundingBox())?.y).toBeCloseTo(place?.y ?? 0, -1);
});

test('what was typed into a sheet is there again after a push led away, and after the app was killed', async ({
  page,
  account,
}) => {
  await openBot(page);
  await addChoice(page);
  await isKept(page, 'На веранде');
  await page.evaluate(() =>
    dispatchEvent(new CustomEvent('noticetap', { detail: { type: 'bot_settings' } })),
  );
  await openBotPage(page);
  await expect(field(page, 'Подпись варианта 1')).toHaveValue('На веранде');
  await openBot(page);
  await expect(field(page, 'Подпись варианта 1')).toHaveValue('На веранде');
  await button(page, 'Готово').tap();
  await save(page).tap();
  await expect
    .poll(async () => (await stored(account))?.scenarios.at(-1))
    .toMatchObject({ steps: [{}, { options: [{ label: 'На веранде' }, { label: 'Нет' }] }] });
  // It was saved, so nothing of it comes back.
  await openBot(page);
  await expect(said(page, 'Здравствуйте!')).toBeVisible();
  await expect(button(page, 'Готово')).toHaveCount(0);
});

test('the way to a problem leads into a sheet, and is walked once', async ({ page, account }) => {
  await openBot(page);
  await addChoice(page);
  await button(page, 'Готово').tap();
  await button(page, 'Изменить вопрос 2: Где вам удобно?').tap();
  await button(page, 'Удалить вариант 2').tap();
  await answer(page, 'Удалить вариант');
  await expect(button(page, 'Готово')).toBeDisabled();
  await button(page, '+ Вариант').tap();
  await button(page, 'Готово').tap();

  // Another version of the service has a rule that the app doesn't know.
  const detail = [
    {
      loc: ['body', 'groups', 0, 'bot', 2, 'scenarios', 2, 'steps', 1, 'prompt'],
      msg: 'Слишком грубо',
    },
  ];
  await account.fault({ method: 'POST', path: '/settings', status: 422, body: { detail } });
  await save(page).tap();
  await expect(page.getByText('Кнопка «Столик», вопрос 2: Слишком грубо')).toBeVisible();
  await button(page, 'Показать').tap();
  await expect(field(page, 'Текст вопроса')).toBeFocused();
  await field(page, 'Текст вопроса').fill('Где вас посадить?');
  await button(page, 'Готово').tap();
  await expect(page.getByText('Слишком грубо')).toHaveCount(0);
  await button(page, 'Развернуть кнопку меню «Реклама»').tap();
  await field(page, 'Подпись кнопки меню').fill('Рекламодателям');
  await expect(button(page, 'Развернуть кнопку меню «Столик»')).toBeVisible();
  await save(page).tap();
  await expect
    .poll(async () => (await stored(account))?.scenarios.map(({ label }) => label))
    .toEqual(['Рекламодателям', 'Предложить новость', 'Столик']);
});

test('a sheet over a tested button leaves it switched off, and asks before it drops edits', async ({
  page,
}) => {
  await openBot(page);
  await button(page, '+ Своя кнопка').tap();
  await button(page, '▶ Проверить').last().tap();
  await said(page, 'Как к вам обращаться?').tap();
  await field(page, 'Текст вопроса').fill('Ваше имя?');
  // A tap beside a sheet that has only just opened doesn't count.
  await expect(async () => {
    await page.touchscreen.tap(200, 10);
    await expect(page.getByRole('alertdialog')).toBeVisible({ timeout: 500 });
  }).toPass();
  await answer(page, 'Остаться');
  await page.keyboard.press('Escape');
  await expect(said(page, 'Ваше имя?')).toBeVisible();
  await expect(
    page.getByRole('switch', { name: 'Включить кнопку «Своя кнопка»' }),
  ).not.toBeChecked();
});

test('a button that lacks something isn’t switched on, and leads to the field for it', async ({
  page,
}) => {
  await openBot(page);
  await button(page, '+ Своя кнопка').tap();
  await button(page, 'Удалить вопрос 1').tap();
  await answer(page, 'Удалить вопрос');
  await page.getByRole('radio', { name: 'В обсуждение' }).tap();
  const toggle = page.getByRole('switch', { name: 'Включить кнопку «Своя кнопка»' });
  await toggle.tap();
  const link = field(page, 'Ссылка на обсуждение');
  await expect(link).toBeFocused();
  await expect(toggle).not.toBeChecked();
  // Shown as typed until the field is left: an "https://" in front of the first letter would be typed twice.
  await link.pressSequentially('https://vk.com/topic-1_2');
  await expect(link).toHaveValue('https://vk.com/topic-1_2');
  await link.fill('vk.com/topic-1_2');
  const end = field(page, 'Ответ в конце');
  await end.fill(' ');
  await expect(link).toHaveValue('https://vk.com/topic-1_2');
  await link.focus();
  // VK refuses a message of blanks: the bot says what it says without a text.
  await expect(end).toHaveValue('');
  await toggle.tap();
  await expect(toggle).toBeChecked();
});

test('a sheet says when it doesn’t know the bot’s own texts, and loads them again', async ({
  page,
  account,
}) => {
  await account.fault({ path: `/bot/${KITCHEN}/flow`, status: 500 });
  await openBot(page);
  await said(page, 'Здравствуйте!').tap();
  const failure = page.getByText('Не удалось загрузить подсказки для текста');
  await expect(failure).toBeVisible();
  await button(page, 'Повторить подсказки').tap();
  await expect(failure).toHaveCount(0);
});

test('an answer that was typed is back after a look at the other choices', async ({ page }) => {
  await openBot(page);
  await addChoice(page);
  const choose = async (name: string) => {
    await button(page, 'Что дальше у варианта 1').tap();
    await page.getByRole('radio', { name }).tap();
  };
  await choose('Ответить и закончить');
  await field(page, 'Ответ варианта 1').fill('Ждём на веранде');
  await choose('Задать следующий вопрос');
  await expect(field(page, 'Ответ варианта 1')).toHaveCount(0);
  await choose('Ответить и закончить');
  await expect(field(page, 'Ответ варианта 1')).toHaveValue('Ждём на веранде');
});

test('a late answer of the tested bot leaves the field in sight of whoever types on', async ({
  page,
  account,
}) => {
  await openBot(page);
  await button(page, '+ Своя кнопка').tap();
  await field(page, 'Подпись кнопки меню').fill('Столик');
  await button(page, '+ Шаг').tap();
  await page.getByRole('button', { name: 'Вопрос — ответ текстом' }).tap();
  await field(page, 'Текст вопроса').fill('Где вам удобно?\n'.repeat(60));
  await button(page, 'Готово').tap();
  await page.getByRole('switch', { name: 'Включить кнопку «Столик»' }).tap();
  await button(page, 'Столик').tap();
  const input = field(page, 'Сообщение подписчика');
  await input.fill('Аня');
  await account.fault({ path: '*/simulate', held: 'reply' });
  await button(page, 'Отправить').tap();
  await input.pressSequentially(' и Петя');
  await account.letGo();
  await expect(said(page, 'Где вам удобно?')).toBeVisible();
  await isStill(input);
  await expect(input).toBeInViewport();
});

test('an option added from the trial starts its dialogue over, and it says why', async ({
  page,
}) => {
  await openBot(page);
  await addChoice(page);
  await button(page, 'Готово').tap();
  await page.getByRole('switch', { name: 'Включить кнопку «Столик»' }).tap();
  await button(page, 'Столик').tap();
  await field(page, 'Сообщение подписчика').fill('Аня');
  await button(page, 'Отправить').tap();
  await said(page, 'Где вам удобно?').tap();
  await expect(page.getByText('Меню обновлено')).toHaveCount(0);
  await button(page, '+ Вариант').tap();
  await field(page, 'Подпись варианта 2').fill('В зале');
  await button(page, 'Готово').tap();
  await expect(page.getByText('Меню обновлено')).toBeVisible();
});
