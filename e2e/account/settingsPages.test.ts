import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { button as anyButton, isKept, openTab } from '../user';

const button = (page: Page, name: string) => anyButton(page, name).filter({ visible: true }).last();
const field = (page: Page, name: string) => page.getByLabel(name, { exact: true }).last();
const stored = (account: TestAccount) => account.request<Settings>('GET', '/settings');
/** What the service really holds, by what it can do with it. */
const hasKey = async (account: TestAccount) =>
  (await account.request<{ ok: boolean }>('GET', '/ai/balance')).ok;

async function open(page: Page, ...rows: string[]) {
  await openTab(page, 'Ещё');
  for (const row of rows) await button(page, row).tap();
}

async function save(page: Page) {
  await button(page, 'Сохранить').tap();
  // A touch sends the notice away, so that the next one is another.
  await page.getByText('Настройки сохранены').tap();
  await expect(page.getByText('Настройки сохранены')).toHaveCount(0);
}

test.describe('AI', () => {
  test.use({ data: connectedAccount({ ai_provider: 'proxyapi', ai_model: 'openai/gpt-4o-mini' }) });

  test('a key is typed, saved, left alone, kept after all, and replaced', async ({
    page,
    account,
  }) => {
    await open(page, 'ИИ');
    const key = field(page, 'Ключ API ProxyAPI');
    await key.fill('sk-first');
    await expect(page.getByText('Сохраните ключ, чтобы увидеть баланс.')).toBeVisible();
    await expect(page.getByText('Сохраните ключ, чтобы загрузить модели.')).toBeVisible();
    await save(page);
    await expect(page.getByText('412,50 ₽')).toBeVisible();
    await expect(key).toHaveValue('***');

    // Neither focusing the key nor saving something else changes it.
    await key.focus();
    await expect(key).toHaveValue('');
    await page.getByRole('radio', { name: 'Модель GPT-4o', exact: true }).tap();
    await expect(key).toHaveValue('***');
    await save(page);
    expect(await hasKey(account)).toBe(true);
    expect((await stored(account)).ai_model).toBe('openai/gpt-4o');

    await key.pressSequentially('s');
    await key.press('Backspace');
    await expect(page.getByText('Сохранённый будет удалён')).toBeVisible();
    await button(page, 'Оставить сохранённый').tap();
    await expect(button(page, 'Сохранить')).toHaveCount(0);

    await key.pressSequentially('sk-second');
    await expect(key).toHaveValue('sk-second');
    await expect(page.getByText('412,50 ₽')).toHaveCount(0);
    await save(page);
    await expect(page.getByText('412,50 ₽')).toBeVisible();
  });
});

test.describe('keys for two AI providers', () => {
  const keys = { ai_api_key_openrouter: 'sk-or-key', ai_api_key_proxyapi: 'sk-key' };
  test.use({ data: connectedAccount({ ai_provider: 'openrouter', ...keys }) });

  test('a long list shows the chosen model, also when it was loaded before', async ({
    page,
    account,
  }) => {
    const others = Array.from({ length: 20 }, (_, i) => ({ id: `${i}`, name: `Модель ${i}` }));
    const chosen = { id: 'openai/gpt-4o-mini', name: 'Недорогая' };
    for (const models of [others, [...others, chosen]]) {
      await account.fault({ path: '/ai/models', status: 200, body: { ok: true, models } });
    }
    await open(page, 'ИИ');
    await expect(page.getByText('Модель 0')).toBeVisible();
    await button(page, 'ProxyAPI').tap();
    await expect(page.getByText('Недорогая')).toBeInViewport();
    await button(page, 'OpenRouter').tap();
    await page.getByText('Модель 0').scrollIntoViewIfNeeded();
    await button(page, 'ProxyAPI').tap();
    await expect(page.getByText('Недорогая')).toBeInViewport();
  });
});

test.describe('own buttons', () => {
  const emoji = { label: 'Эмодзи', prompt: 'Добавь эмодзи', enabled: true };
  const short = { label: 'Короче', prompt: 'Сократи', enabled: false };
  const pair = { find: '(с)', replace: '©' };
  test.use({
    data: connectedAccount({
      ai_provider: 'proxyapi',
      ai_api_key_proxyapi: 'sk-key',
      ai_custom_buttons: [short],
      text_replacements: [pair],
    }),
  });

  test('one is made while another device adds its own, and works in a post', async ({
    page,
    account,
  }) => {
    await open(page, 'Инструменты', 'Кнопки под текстовым вводом', 'Создать кнопку');
    await field(page, 'Название').fill('Вопрос');
    await expect(button(page, 'Сохранить')).toBeDisabled();
    await field(page, 'Промт').fill('Задай вопрос');
    // The app ends, and what was typed is still there.
    await isKept(page, 'Задай вопрос');
    await open(page, 'Инструменты', 'Кнопки под текстовым вводом', 'Создать кнопку');
    await expect(field(page, 'Промт')).toHaveValue('Задай вопрос');
    await account.request('POST', '/settings', { ai_custom_buttons: [emoji, short] });
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Кнопка создана')).toBeVisible();
    const made = { label: 'Вопрос', prompt: 'Задай вопрос', enabled: true };
    const labels = async () =>
      (await stored(account)).ai_custom_buttons.map(({ label }) => label).sort();
    expect(await labels()).toEqual(['Вопрос', 'Короче', 'Эмодзи']);
    await expect(button(page, 'Создать кнопку')).toHaveCount(0);

    // Another device moves the button in the list before the form is saved.
    await button(page, 'Короче').tap();
    await field(page, 'Промт').fill('Сократи вдвое');
    await account.request('POST', '/settings', { ai_custom_buttons: [made, emoji, short] });
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Кнопка обновлена')).toBeVisible();
    expect(await labels()).toEqual(['Вопрос', 'Короче', 'Эмодзи']);
    expect((await stored(account)).ai_custom_buttons).toContainEqual({
      ...short,
      prompt: 'Сократи вдвое',
    });

    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await button(page, 'Создать запись').tap();
    await page.getByLabel('Текст поста').fill('Пост');
    await expect(button(page, 'Короче')).toHaveCount(0);
    await button(page, 'Вопрос').tap();
    await expect(page.getByLabel('Текст поста')).toHaveValue(/А что думаете вы/);
  });

  test('one stays when another device saves an old list with one of its own', async ({
    page,
    account,
  }) => {
    await account.request('POST', '/settings', { ai_custom_buttons: [short] });
    await open(page, 'Инструменты', 'Кнопки под текстовым вводом', 'Создать кнопку');
    await field(page, 'Название').fill('Вопрос');
    await field(page, 'Промт').fill('Задай вопрос');
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Кнопка создана')).toBeVisible();
    await account.request('POST', '/settings', { ai_custom_buttons: [short, emoji] });
    await expect
      .poll(async () => (await stored(account)).ai_custom_buttons.map(({ label }) => label).sort())
      .toEqual(['Вопрос', 'Короче', 'Эмодзи']);
  });

  test('one too many, made on two phones, holds back no other setting', async ({
    page,
    account,
  }) => {
    await account.request('POST', '/settings', { ai_custom_buttons: [short, emoji] });
    await open(page, 'Инструменты', 'Кнопки под текстовым вводом', 'Создать кнопку');
    await field(page, 'Название').fill('Вопрос');
    await field(page, 'Промт').fill('Задай вопрос');
    const theirs = { ...short, label: 'Чужая' };
    await account.request('POST', '/settings', { ai_custom_buttons: [short, emoji, theirs] });
    await button(page, 'Сохранить').tap();
    await expect(page.getByText(/Удалите лишнюю/)).toBeVisible();
    await page.getByRole('switch', { name: 'Показывать значок' }).tap();
    await expect.poll(async () => (await stored(account)).editor_buttons_show_icon).toBe(false);
    await button(page, 'Чужая').tap();
    await button(page, 'Удалить').tap();
    await button(page, 'Удалить').tap();
    await expect
      .poll(async () => (await stored(account)).ai_custom_buttons.map(({ label }) => label).sort())
      .toEqual(['Вопрос', 'Короче', 'Эмодзи']);
  });

  test('pairs typed here join those of another device', async ({ page, account }) => {
    await open(page, 'Инструменты', 'Кнопки под текстовым вводом', 'Замена');
    await button(page, 'Добавить пару').tap();
    await field(page, 'что').fill('--');
    await field(page, 'на что').fill('—');
    await button(page, 'Добавить пару').tap();
    const theirs = { find: 'тчк', replace: '.' };
    await account.request('POST', '/settings', { text_replacements: [pair, theirs] });
    await page.keyboard.press('Escape');
    await expect(page.getByText('Пар: 3')).toBeVisible();
    expect((await stored(account)).text_replacements).toEqual([
      pair,
      { find: '--', replace: '—' },
      theirs,
    ]);
  });
});

test('half a key waits for «Сохранить» while a switch saves', async ({ page, account }) => {
  await account.request('POST', '/settings', {
    ...{ ai_provider: 'proxyapi', ai_api_key_proxyapi: 'sk-good' },
  });
  await open(page, 'ИИ');
  await field(page, 'Ключ API ProxyAPI').pressSequentially('sk-h');
  await isKept(page, 'sk-h');
  // After a restart the half-typed key has been restored.
  await open(page, 'Уведомления');
  await page.getByRole('switch', { name: 'Размещённые' }).tap();
  await expect.poll(async () => (await stored(account)).notify_posted).toBe(true);
  const sent = await account.log('POST', '/settings');
  expect(sent.map(({ body }) => (body as Settings).ai_api_key_proxyapi)).toEqual(['***']);
  await button(page, 'Назад').tap();
  await button(page, 'ИИ').tap();
  await expect(field(page, 'Ключ API ProxyAPI')).toHaveValue('sk-h');
});

test('a signature is shown as it will look, and one of blanks is none', async ({
  page,
  account,
}) => {
  await open(page, 'Публикация');
  await field(page, 'Для внешних сайтов').fill('Взято с {url}');
  await expect(page.getByText('Получится: Взято с https://example.com/news')).toBeVisible();
  await field(page, 'Для сообществ ВКонтакте').fill('  ');
  await save(page);
  const { source_template, vk_source_template } = await stored(account);
  expect([source_template, vk_source_template]).toEqual(['Взято с {url}', '']);
});

test('a deletion time is asked about before it is set or shortened', async ({ page, account }) => {
  const hours = async () => (await stored(account)).garage_auto_delete_hours;
  await open(page, 'Гараж');
  await button(page, '3 дня').tap();
  await button(page, 'Отмена').tap();
  expect(await hours()).toBe(null);
  await button(page, '3 дня').tap();
  await button(page, 'Удалять').tap();
  await expect.poll(hours).toBe(72);
  await button(page, '3 дня').tap();
  await button(page, 'Откл.').tap();
});
