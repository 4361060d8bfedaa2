import type { Page } from '@playwright/test';
import { BIRTHDAY_IMAGE_URL_PATTERN, type BirthdayConfigRead } from '@/records/settings/birthday';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button, isKept } from '../user';

const path = (group: number) => `/vk/birthday/${group}/config`;

const load = (account: TestAccount, group = TOWN) =>
  account.request<BirthdayConfigRead>('GET', path(group));

const push = (group_id: number) => ({ type: 'birthday_error', group_id });
const openGreetings = (page: Page) => page.goto(`/?push=${JSON.stringify(push(TOWN))}`);
const tapPush = (page: Page, group: number) =>
  page.evaluate(
    (detail) => void dispatchEvent(new CustomEvent('noticetap', { detail })),
    push(group),
  );

const text = (page: Page) => page.getByRole('textbox', { name: 'Текст', exact: true });
const saved = (page: Page) => page.getByText('Сохранено');

async function pickPicture(page: Page, name: string) {
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Выбрать картинку').tap();
  const gallery = await chooser;
  // The greetings wait for it, but aren't being saved.
  await expect(button(page, 'Сохранить')).toBeDisabled();
  await expect(button(page, 'Сохранить')).not.toHaveAttribute('aria-busy', 'true');
  const buffer = await page.screenshot();
  await gallery.setFiles({ name, mimeType: 'image/jpeg', buffer });
}

test('greetings switched on stay on, though the reply gets lost while another device changes their time', async ({
  page,
  account,
}) => {
  await openGreetings(page);
  await page.getByRole('switch', { name: 'Поздравления с днём рождения' }).tap();
  await expect(page.getByText(/^Первый пост — (сегодня|завтра) в 09:00$/)).toBeVisible();
  await text(page).fill('Сегодня праздник');

  await account.fault({ method: 'PUT', path: path(TOWN), held: 'reply', lost: 'reply' });
  await button(page, 'Сохранить').tap();
  await expect.poll(async () => (await load(account)).config.enabled).toBe(true);
  const { config } = await load(account);
  await account.request('PUT', path(TOWN), { ...config, post_time: '18:30' });
  await account.letGo();
  await expect(saved(page)).toBeVisible();
  await expect(button(page, 'Время: 18:30')).toBeVisible();
  await expect(button(page, 'Сохранить')).toBeDisabled();
  expect((await load(account)).config).toMatchObject({ enabled: true, post_time: '18:30' });

  await account.finishWork();
  await openGreetings(page);
  await text(page).fill('Недописанное');
  await button(page, /именинник/).tap();
  await expect(page.getByText(/^Сегодня праздник/)).toBeVisible();
  // Back closes the post alone.
  await page.keyboard.press('Escape');
  await expect(text(page)).toHaveValue('Недописанное');
});

test('a picture on its way outlives the app, and is saved with the greetings', async ({
  page,
  account,
}) => {
  await openGreetings(page);
  await account.fault({ path: '/uploads', held: 'request', times: 2 });
  await pickPicture(page, 'Праздник.JPEG');
  await button(page, 'Назад').tap();
  await answer(page, 'Остаться');
  await isKept(page, 'Праздник.JPEG');
  await openGreetings(page);
  await button(page, 'Сохранить').tap();
  await account.letGo();
  await expect(saved(page)).toBeVisible();
  await expect(button(page, 'Убрать картинку')).toBeVisible();
  expect((await load(account)).config.image_url).toMatch(BIRTHDAY_IMAGE_URL_PATTERN);
});

test('a picture that could not be uploaded keeps nothing else from being saved', async ({
  page,
  account,
}) => {
  await openGreetings(page);
  await account.fault({ path: '/uploads', status: 413 });
  await pickPicture(page, 'Плакат.jpg');
  await expect(page.getByText(/^Не удалось загрузить картинку: Слишком большой/)).toBeVisible();
  await pickPicture(page, 'Плакат.avif');
  await expect(page.getByText(/^Не удалось загрузить картинку: нужен файл JPEG/)).toBeVisible();
  await text(page).fill('Соседи, ура!');
  await button(page, 'Сохранить').tap();
  await expect.poll(async () => (await load(account)).config.text).toBe('Соседи, ура!');
});

test('a push for another community leaves the greetings of both as they are', async ({
  page,
  account,
}) => {
  await openGreetings(page);
  await text(page).fill('Соседи, ура!');
  await account.fault({ method: 'PUT', path: path(TOWN), held: 'request' });
  await button(page, 'Сохранить').tap();
  await tapPush(page, KITCHEN);
  await expect(page.getByText('Тёплая кухня').filter({ visible: true })).toBeVisible();
  await expect(text(page)).toHaveValue('');
  await account.letGo();
  await expect(saved(page)).toBeVisible();
  await expect(text(page)).toHaveValue('');
  await text(page).fill('Пирог каждому');
  await button(page, 'Сохранить').tap();
  await expect.poll(async () => (await load(account, KITCHEN)).config.text).toBe('Пирог каждому');
  expect((await load(account)).config.text).toBe('Соседи, ура!');
});
