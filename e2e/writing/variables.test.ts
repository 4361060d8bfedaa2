/*
 * Checks where a variable such as {море} turns into its value: on the wall, in a story, in a
 * renewed pin and in the preview, while the editor goes on showing its name. The tests type
 * through the screen, change values with warmTo behind the app's back, and read the outcome from
 * the wall or the log of calls to VK. Most start from the shared data, in which море is 6; the
 * group about missing values brings its own.
 */
import type { Page } from '@playwright/test';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { inTown, section } from '../garageTab';
import { addPhotos, answer, button, isKept, openTab, tick } from '../user';

const sea = { id: generateUuidv7(), name: 'море', value: '6' };
/**
 * VK marks a community as owner by a negative id. The pinned post stands second here but first on
 * the wall, so editPost takes 0 for post 900 and 1 for post 901.
 */
const posts = [
  wallPost({ id: 901, owner_id: -TOWN, text: 'Пора купаться' }),
  wallPost({ id: 900, owner_id: -TOWN, text: 'Вода 5 °C, нас 100', is_pinned: 1 }),
];
test.use({ data: { ...connectedAccount(), variables: [sea], vk: { posts } } });

const warmTo = (account: TestAccount, value: string) =>
  account.request('PUT', `/variables/${sea.id}`, { name: sea.name, value });

const readWall = async (account: TestAccount) => (await account.wall(TOWN)).map(({ text }) => text);

async function editPost(page: Page, index: number) {
  await button(page, 'Действия с записью').nth(index).click();
  await button(page, 'Редактировать').click();
}

/**
 * The token goes into the pattern unescaped. Without the u flag JavaScript reads braces around a
 * word literally, but a name of digits, such as {5}, would be taken for a quantifier and throw.
 */
async function insert(page: Page, token: string) {
  await button(page, 'Переменные').click();
  await button(page, new RegExp(`^${token},`)).click();
}

test('a published post shows a variable’s value, also if that changes while the reply is lost', async ({
  page,
  account,
}) => {
  await openTab(page, 'Стена');
  await editPost(page, 1);
  const text = page.getByLabel('Текст поста');
  await text.fill('Купаемся! Вода ');
  await button(page, 'Переменные').click();
  await button(page, /^{море},/).click();
  await expect(text).toHaveValue('Купаемся! Вода {море}');

  // The edit reaches the wall as «Вода 6», but its reply is held while the value becomes 7, and is
  // then lost. Filled in again, the text would read «Вода 7» and no longer equal the wall. The app
  // must still report success, and the log must show one edit.
  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', held: 'reply', lost: 'reply' });
  await button(page, 'Сохранить').click();
  // The value may change only after the edit has arrived, or the wall would get 7 from the start.
  await expect.poll(() => readWall(account)).toContain('Купаемся! Вода 6');
  await warmTo(account, '7');
  await account.letGo();
  await expect(page.getByText('Запись обновлена')).toBeVisible();
  expect(await account.vkLog('wall.edit')).toHaveLength(1);
});

test('a story that is published by hand shows a variable’s value', async ({ page, account }) => {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await page.getByLabel('Текст поста').fill('Вода уже {море} °C. Приходите!');
  await addPhotos(page, button(page, 'Фото'), 'sea-1');
  await expect(page.getByRole('button', { name: /^Открыть фото/ })).toBeVisible();
  await button(page, 'История').last().tap();
  await button(page, 'Опубликовать историю').tap();
  await expect(page.getByText('История опубликована')).toBeVisible();
  const stories = await account.request('GET', `/vk/stories?group_id=${TOWN}&days=1`);
  // The title is the first sentence with its value filled in; «Приходите!» is not part of it.
  expect(stories).toMatchObject([{ title: 'Вода уже 6 °C.' }]);
});

test('a pin that is corrected on the wall keeps its variables, and is renewed as corrected', async ({
  page,
  account,
}) => {
  await account.request('POST', '/vk/pinned/config', {
    group_id: String(TOWN),
    text: 'Вода {море} °C, нас {подписчики}',
    ...{ republish_cycle_minutes: 30, interval_minutes: 5, current_post_id: 900 },
  });
  await openTab(page, 'Стена');
  await expect(page.getByText('Вода 5 °C')).toBeVisible();
  // The list on screen doesn't know of the renewal.
  await account.finishWork();
  await editPost(page, 0);
  const text = page.getByLabel('Текст поста');
  // The editor has to offer the names and not the values from the wall: a saved 6 would stay 6 at
  // later renewals.
  await expect(text).toHaveValue('Вода {море} °C, нас {подписчики}');
  await text.fill('Море {море} °C, нас {подписчики}');
  await isKept(page, 'Море {море} °C, нас {подписчики}');

  // The phone ends the app, and the server renews the pin once more.
  await account.finishWork();
  await openTab(page, 'Стена');
  await editPost(page, 0);
  // The draft must be found although the pin was renewed after it was typed.
  await expect(text).toHaveValue('Море {море} °C, нас {подписчики}');
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Запись обновлена')).toBeVisible();
  // The number of followers is not set in this test, so any digits will do.
  expect((await readWall(account))[0]).toMatch(/^Море 6 °C, нас \d+$/);

  // «Море 8» shows two things at once: the corrected wording is what gets renewed, and море is
  // still a variable in it.
  await warmTo(account, '8');
  await account.finishWork();
  expect((await readWall(account))[0]).toMatch(/^Море 8 °C, нас \d+$/);
});

test('a new post goes out with the values that its preview shows', async ({ page, account }) => {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').click();
  await page.getByLabel('Текст поста').fill('Вода ');
  await insert(page, '{море}');
  await button(page, 'Предпросмотр новости').click();
  await expect(page.getByText('Вода 6', { exact: true })).toBeVisible();
  // The composer behind has a «Назад» of its own; the last one belongs to the preview.
  await button(page, 'Назад').last().click();
  await button(page, 'В VK').click();
  await answer(page, 'Отправить');
  await expect.poll(() => readWall(account)).toContain('Вода 6');
});

test.describe('with a variable that has no value', () => {
  // The variable ветер exists without a value, while тел is not among the variables at all.
  // Readers would see the bare name in both cases.
  const wind = { id: generateUuidv7(), name: 'ветер', value: '' };
  const post = { post_text: 'Ветер {ветер} м/с', auto_comment_text: 'Звоните: {тел}' };
  test.use({ data: { ...inTown([post]), variables: [wind] } });

  test('every way to publish at once says that readers would see its name', async ({ page }) => {
    const question = page.getByRole('alertdialog');
    // Expects a warning for the post and one for its comment, then cancels, so that nothing is
    // published and the next way can be tried.
    const isWarned = async () => {
      await expect(question).toContainText('Вместо значения читатели увидят «{ветер}»');
      await expect(question).toContainText(/В комментарии .* увидят «{тел}»/);
      await answer(page, 'Отмена');
    };
    await openTab(page, 'Гараж');
    await section(page, 'Без таймера').click();
    await button(page, 'Отправить').click();
    await isWarned();
    await button(page, 'Открыть запись').click();
    await button(page, 'Отправить').last().click();
    await isWarned();
    await button(page, 'Назад').last().click();

    await button(page, 'Создать запись').click();
    await page.getByLabel('Текст поста').fill('Дует {ветер}');
    // With the timer ticked, «В VK» still publishes at once, so the question has to mention the
    // ignored time besides the two names.
    await tick(page, 'Таймер');
    await tick(page, 'Комментарий и закрыть');
    await page.getByLabel('Комментарий', { exact: true }).fill('Звоните: {тел}');
    await button(page, 'В VK').click();
    await expect(question).toContainText('Выбранное время не учитывается');
    await isWarned();
  });
});

test('an editor of a team is offered no variables: the service fills in those of the owner', async ({
  page,
  account,
  baseURL,
}) => {
  // The signed-in user is the editor; the owner is a second account on the same service.
  const owner = await testAccount(baseURL ?? '', { data: connectedAccount() });
  await testTeam(owner, account, TOWN);
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').click();
  // The button is seen in the user's own garage first, so that its absence further down is due to
  // the team.
  await expect(button(page, 'Переменные')).toBeVisible();
  await button(page, 'Назад').click();

  await button(page, /^Выбрать группу гаража/).click();
  await page.getByRole('radio', { name: /команда «Редакция»/ }).click();
  await button(page, 'Создать запись').click();
  await page.getByLabel('Текст поста').fill('Вода {море}');
  await expect(button(page, 'Переменные')).toBeHidden();
  await button(page, 'Предпросмотр новости').click();
  // In the field and in the preview.
  await expect(page.getByText('Вода {море}', { exact: true })).toHaveCount(2);
});
