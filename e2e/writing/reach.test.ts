/*
 * Checks the reach forecast in two places: in the composer, where it follows the draft as it
 * changes, and in the calculator, where the factors are picked by hand. Both rest on data fetched
 * from the service, so the tests hold back, empty or refuse that reply to see how the screen does
 * without it, and compare the percentages shown after known choices.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { addPhotos, button, openTab } from '../user';

test.use({
  data: {
    ...connectedAccount(),
    shortcuts: [{ shortcut_type: 'reach_calculator', label: 'Калькулятор', sort_order: 0 }],
  },
});

const field = (page: Page) => page.getByLabel('Текст поста');
const forecast = (page: Page) => button(page, /^Прогноз охвата: /);

async function openComposer(page: Page) {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
}

test('the forecast follows the text, the pictures, the time and the community of a post', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/reach-calculator/data', held: 'request' });
  await openComposer(page);
  await field(page).fill('Ярмарка в субботу, цена входа 300 ₽: https://example.com');
  const timer = page.getByRole('checkbox', { name: 'Таймер' });
  // The place of the timer is measured while the coefficients are held back, and again with the
  // forecast on screen: its appearance must not push the controls down.
  const timerPlace = await timer.boundingBox();
  await account.letGo();
  await expect(forecast(page)).toBeVisible();
  expect((await timer.boundingBox())?.y).toBe(timerPlace?.y);

  await forecast(page).tap();
  await expect(button(page, 'Штрафы −40%')).toBeVisible();
  await expect(page.getByText('Стоп-слова: цена')).toBeVisible();
  await expect(page.getByText('Убрать внешние ссылки')).toBeVisible();
  await button(page, 'Штрафы −40%').tap();
  await expect(page.getByRole('alertdialog')).toContainText('Внешние ссылки (не на vk.com)');
  await button(page, 'OK').tap();

  // With no link and no stop word the penalties go from −40% to 0%, and this text earns a bonus of
  // 5%.
  await field(page).fill('Ярмарка в субботу. Придёте?');
  await expect(button(page, 'Штрафы 0%')).toBeVisible();
  await expect(button(page, 'Бонусы +5%')).toBeVisible();

  await addPhotos(page, button(page, 'Фото'), 'town-1', 'sea-2');
  await expect(button(page, 'Формат +15%')).toBeVisible();

  await timer.tap();
  for (const [time, effect] of [
    ['03:00', '−55%'],
    ['20:00', '+25%'],
  ] as const) {
    await button(page, /^Время: /).tap();
    await page.getByLabel('Время', { exact: true }).fill(time);
    await button(page, 'ОК').tap();
    await expect(button(page, `Время ${effect}`)).toBeVisible();
  }

  // The next reply is held before the community changes, so that the forecast can be seen to
  // vanish: figures for one community must not stand under another.
  await account.fault({ path: '/reach-calculator/data', held: 'request' });
  const inTown = await forecast(page).getAttribute('aria-label');
  await button(page, 'Группа публикации: Город у моря. Сменить группу').tap();
  await page.getByRole('radio', { name: 'Тёплая кухня' }).dispatchEvent('click');
  await expect(forecast(page)).toBeHidden();
  await account.letGo();
  await expect(forecast(page)).toBeVisible();
  expect(await forecast(page).getAttribute('aria-label')).not.toBe(inTown);
  const asked = await account.log('GET', '/reach-calculator/data');
  // Two requests in all, one for each community: changes of text, pictures and time are counted
  // without asking the service again.
  expect(asked.map(({ query }) => query.group_id)).toEqual([String(TOWN), String(KITCHEN)]);
});

test('a reply without coefficients leaves the editor as it is, without a forecast', async ({
  page,
  account,
}) => {
  // Status 200 with an empty object gets past a check of the status alone, so only the contents
  // show that there is nothing to count with.
  await account.fault({ path: '/reach-calculator/data', held: 'request', status: 200, body: {} });
  await openComposer(page);
  await field(page).fill('Ярмарка');
  await account.letGo();
  const replies = () => account.log('GET', '/reach-calculator/data');
  await expect.poll(async () => (await replies()).map(({ status }) => status)).toEqual([200]);
  // Typing goes on after the reply is in, key by key, so the editor has to cope with each change
  // while it has no coefficients.
  await field(page).pressSequentially(' в субботу', { delay: 50 });
  await page.waitForTimeout(500);
  await expect(field(page)).toHaveValue('Ярмарка в субботу');
  await expect(forecast(page)).toBeHidden();
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
});

test('the calculator begins with the community, and counts what is chosen by hand', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/reach-calculator/data', status: 403, body: { detail: 'Нельзя' } });
  await page.goto('/');
  await button(page, 'Калькулятор').tap();
  await expect(page.getByText('Нельзя')).toBeVisible();
  await button(page, 'Повторить').tap();

  const base = page.getByLabel('Средний охват последних 10 постов');
  await base.fill('1 000');
  await button(page, 'Стабильный').tap();
  await button(page, '2–4 в день').tap();
  await button(page, 'Обычная').tap();
  await button(page, 'Клип').tap();
  await button(page, '20:00, +30%').tap();
  const penalty = page.getByRole('switch', { name: 'Внешние ссылки, −30%' });
  await penalty.tap();
  // A percentage is a change, so 0% means a factor of 1: 1000 × 2 × 0.7 × 1.3 = 1820, shown as
  // 1.8К and 182%. Without the penalty it is 2 × 1.3 = 2.6, hence 260%.
  await expect(
    page.getByText('1.0К × +100% × 0% × 0% × 0% × −30% × 0% × +30% = 1.8К'),
  ).toBeVisible();
  await expect(page.getByText('182% от базового охвата')).toBeVisible();
  await penalty.tap();
  await expect(page.getByText('260% от базового охвата')).toBeVisible();
});
