/*
 * Checks how edits to the account's settings live between the page, the service and a second
 * device. Edits to communities gather unsaved until «Сохранить», and the tests follow them through
 * refused fields, lost or late replies, restarts, an ended sign-in and changes made elsewhere. The
 * page is driven by visible names, while the account object plays the other device, reads what was
 * stored and injects faults. A fault must be set before the action it is to hit and cleared or let
 * go before the step that has to succeed.
 */
import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { COAST, KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { communityKey } from '../../service/vk/demoKeys';
import { expect, test } from '../fixtures';
import { button, isKept, openTab } from '../user';

/**
 * A label can match elements other than the field itself, so the match is narrowed to inputs.
 */
const field = (page: Page, name: string) =>
  page.getByLabel(name, { exact: true }).and(page.locator('input'));
/** A community's row in the list. */
const community = (page: Page, name: string) =>
  button(page, name).filter({ hasText: /id\s|не сохранено/ });
/**
 * Only a visible button counts, so a count of zero is how the tests say that nothing on screen is
 * left to save.
 */
const save = (page: Page) => button(page, 'Сохранить').filter({ visible: true });

const stored = (account: TestAccount) => account.request<Settings>('GET', '/settings');
/**
 * Groups are keyed by group_id, which is a string. Looking one up with a number, as in [77] or
 * [KITCHEN], works because JavaScript turns property keys into strings.
 */
const loadGroups = async (account: TestAccount) =>
  Object.fromEntries((await stored(account)).groups.map((group) => [group.group_id, group]));

/**
 * Called again in the middle of a test, this stands for a restart of the app: whatever is still
 * there afterwards was kept outside the page's memory.
 */
async function openCommunities(page: Page) {
  await openTab(page, 'Ещё');
  await button(page, 'Сообщества VK').tap();
}

/**
 * This only adds the community to the unsaved edits; the service learns of it with «Сохранить». If
 * the link is refused the form stays open with the name filled in, so a caller can mend the link
 * and confirm again.
 */
async function addCommunity(page: Page, link: string, name: string) {
  await button(page, 'Добавить сообщество').tap();
  await field(page, 'ID или ссылка VK').fill(link);
  await field(page, 'Название').fill(name);
  await button(page, 'Добавить').last().tap();
}

test('a community is added with its key, hashtags and watermark', async ({ page, account }) => {
  await openCommunities(page);
  await addCommunity(page, 'https://vk.com/wall-77_1', 'Кино');
  await expect(page.getByText('Это не похоже на сообщество')).toBeVisible();
  // A link to a wall post is refused, but here the path names the community and the post is only
  // in the query, so 77 is taken as the id.
  await field(page, 'ID или ссылка VK').fill('https://m.vk.ru/club77?w=wall-77_1');
  await button(page, 'Добавить').last().tap();

  await community(page, 'Кино').tap();
  await field(page, 'Ключ сообщества').fill(communityKey(77));
  await field(page, 'Хештеги сообщества').fill('#кино');
  await page.getByRole('switch', { name: 'Водяной знак' }).tap();
  // A blank text means the community's name, as an empty one does.
  await field(page, 'Текст (по умолчанию — название сообщества)').fill(' ');
  await page.getByRole('radio', { name: 'Фон тесьмы: белый' }).tap();
  await save(page).tap();
  await expect(page.getByText('Настройки сохранены')).toBeVisible();
  await expect(save(page)).toHaveCount(0);
  expect((await loadGroups(account))[77]).toMatchObject({
    display_name: 'Кино',
    community_token: communityKey(77),
    hashtags: '#кино',
    watermark_enabled: true,
    watermark_text: null,
    watermark_bg_color: '#FFFFFF',
  });
});

test('two devices save at the same moment, and all of it stays', async ({ page, account }) => {
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  await field(page, 'Хештеги сообщества').fill('#рецепты');
  await button(page, 'Назад').tap();
  await community(page, 'Приют «Добрая лапа»').tap();
  await button(page, 'Удалить сообщество').tap();
  await expect(page.getByRole('alertdialog')).toContainText('Навсегда удалятся его ключ, хештеги');
  await button(page, 'Удалить').last().tap();

  // Another device reads the settings now, and saves them while this one's save is on its way.
  const elsewhere = await stored(account);
  // The reply is held, not the request, so the service has already stored this save when the other
  // device writes. The poll below waits for that: three communities less the removed one make two.
  await account.fault({ method: 'POST', path: '/settings', held: 'reply' });
  await save(page).tap();
  await expect.poll(async () => Object.keys(await loadGroups(account))).toHaveLength(2);
  // This list was read before the save, so it still holds the removed shelter and the kitchen's
  // old hashtags. Neither may come back, while the new key and utm_source, which really changed
  // there, must stay.
  await account.request('POST', '/settings', {
    utm_source: 'telegram',
    groups: elsewhere.groups.map((group) =>
      group.group_id === String(TOWN) ? { ...group, community_token: 'новый' } : group,
    ),
  });
  await account.letGo();
  await expect(page.getByText('Настройки сохранены')).toBeVisible();

  const groups = await loadGroups(account);
  // Both sides are sorted as strings, so the order of the keys doesn't matter.
  expect(Object.keys(groups).sort()).toEqual([String(TOWN), String(KITCHEN)].sort());
  expect(groups[KITCHEN]?.hashtags).toBe('#рецепты');
  expect(groups[TOWN]?.community_token).toBe('новый');
  expect((await stored(account)).utm_source).toBe('telegram');
  expect(groups[SHELTER]).toBeUndefined();
});

test('one refused field is named; mended, all pages are saved', async ({ page, account }) => {
  await openCommunities(page);
  await page.getByRole('radio', { name: '3 дня' }).tap();
  await community(page, 'Тёплая кухня').tap();
  await field(page, 'Хештеги сообщества').fill('#кухня');
  await button(page, 'Назад').tap();
  await community(page, 'Город у моря').tap();
  // A key made for the kitchen is put on the town's card, so the service's answer must be traced
  // to one page and one field. The edits on the other pages wait until it is mended, and then a
  // single save stores them all.
  await field(page, 'Ключ сообщества').fill(communityKey(KITCHEN));
  await save(page).tap();
  await expect(page.getByText('«Город у моря → Ключ сообщества»')).toBeVisible();

  await field(page, 'Ключ сообщества').fill(communityKey(TOWN));
  await save(page).tap();
  await expect(page.getByText('Настройки сохранены')).toBeVisible();
  expect((await loadGroups(account))[KITCHEN]?.hashtags).toBe('#кухня');
  expect((await stored(account)).comments_days).toBe(3);
});

for (const reception of ['without', 'with'] as const) {
  test(`an unsaved community outlives the app, started ${reception} reception`, async ({
    page,
    account,
  }) => {
    await openCommunities(page);
    await addCommunity(page, 'poberezhie', 'Кино');
    // The edit has to be kept before the app is opened afresh, or the restart could overtake it.
    await isKept(page, 'Кино');
    // With every settings request lost, the unsaved community must be listed from what the device
    // itself keeps.
    if (reception === 'without')
      await account.fault({ path: '/settings', lost: 'request', times: 99 });
    await openCommunities(page);
    await expect(page.getByText('не сохранено — нажмите «Сохранить»')).toBeVisible();
    await account.clearFaults();
    await save(page).tap();
    await expect(page.getByText('Настройки сохранены')).toBeVisible();
    const ids = Object.keys(await loadGroups(account));
    // Three communities were there and one was added, which makes four.
    expect(ids).toHaveLength(4);
    // The short name was only a way to type it.
    expect(ids).toContain(String(COAST));
    await openCommunities(page);
    // After one more restart the community comes from the service, and the kept edit must be gone,
    // or it would be offered for saving again.
    await expect(community(page, 'Кино')).toBeVisible();
    await expect(save(page)).toHaveCount(0);
  });
}

test('what was typed just before the service ended the sign-in waits for the same person', async ({
  page,
  account,
}) => {
  // A locator is looked up anew at each use, so it can be made before the card is open and still
  // serves after signing in again.
  const hashtags = field(page, 'Хештеги сообщества');
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  // A 401 alone could be cured by refreshing the sign-in. Refusing the refresh as well ends it and
  // brings up the sign-in form.
  await account.fault(
    { path: '/vk/proxy', status: 401, times: 9 },
    { method: 'POST', path: '/auth/refresh', status: 401 },
  );
  await hashtags.fill('#рецепты');
  await page.getByRole('tab', { name: 'Стена' }).tap();
  await page.getByPlaceholder('Email').fill(account.email);
  await page.getByPlaceholder('Пароль').fill(account.password);
  // Faults left in place would end the new sign-in just like the old one.
  await account.clearFaults();
  await button(page, 'Войти').tap();
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await button(page, 'Сообщества VK').tap();
  await community(page, 'Тёплая кухня').tap();
  await expect(hashtags).toHaveValue('#рецепты');
});

test('edits whose save the app didn’t live to see end don’t undo newer ones later', async ({
  page,
  account,
}) => {
  const hashtags = field(page, 'Хештеги сообщества');
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  await hashtags.fill('#рецепты');
  await isKept(page, '#рецепты');
  // The service stores the edit at once but answers three seconds later. The poll sees it stored,
  // and the restart comes before the app can learn that its save succeeded.
  await account.fault({ method: 'POST', path: '/settings', replyDelay: 3000 });
  await save(page).tap();
  await expect.poll(async () => (await loadGroups(account))[KITCHEN]?.hashtags).toBe('#рецепты');
  await openCommunities(page);
  // The kept edit equals what is stored, so there is nothing left to save.
  await expect(save(page)).toHaveCount(0);

  const { groups } = await stored(account);
  await account.request('POST', '/settings', {
    groups: groups.map((group) => ({ ...group, hashtags: '#новое' })),
  });
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  // Had the old edit been held on to, it would now cover the newer value, and the next save would
  // undo it.
  await expect(hashtags).toHaveValue('#новое');
  await expect(save(page)).toHaveCount(0);

  // What is typed into a community that is removed elsewhere goes with it, and not without a word.
  await hashtags.fill('#рецепты');
  // Removal works by leaving the community out of the list that is posted.
  const others = groups.filter(({ group_id }) => group_id !== String(KITCHEN));
  await account.request('POST', '/settings', { groups: others });
  await save(page).tap();
  await expect(page.getByText('«Тёплая кухня» больше нет в Razude')).toBeVisible();
  // Added again, also after a restart, it has them back.
  await openCommunities(page);
  // The community is typed by its short name this time, so the kept hashtags must find it by what
  // that name resolves to.
  await addCommunity(page, 'vk.com/teplaya_kuhnya', 'Тёплая кухня');
  await community(page, 'Тёплая кухня').tap();
  await expect(hashtags).toHaveValue('#рецепты');
});

test('without the settings the tab says so, and one can still sign out', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/settings', lost: 'request', times: 99 });
  await openTab(page, 'Ещё');
  await expect(button(page, 'Повторить')).toBeVisible();
  await expect(button(page, 'Сообщества VK')).toHaveCount(0);
  await button(page, 'Вход ВКонтакте').tap();
  await expect(page.getByText('Лог ошибок')).toBeVisible();
  // Without the settings it isn't known whether VK is connected, so neither connecting nor
  // disconnecting may be offered.
  await expect(page.getByText(/Войти через ВКонтакте|Отключить/)).toHaveCount(0);
  await button(page, 'Назад').tap();
  await account.clearFaults();
  await button(page, 'Повторить').tap();
  await expect(button(page, 'Сообщества VK')).toBeVisible();
  await button(page, 'Аккаунт').tap();
  await button(page, 'Выйти из аккаунта').tap();
  await button(page, 'Выйти').last().tap();
  await expect(button(page, 'Войти')).toBeVisible();
});

test('back asks before edits are dropped, and closes one layer at a time', async ({ page }) => {
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  // An emptied name is an unsaved edit. Escape then goes from the card to the list, from the other
  // tab back to the list, and only on the third press, when the edits would be dropped, does it
  // ask.
  await field(page, 'Название').fill('');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('heading', { name: 'Сообщества VK' })).toBeVisible();
  await page.getByRole('tab', { name: 'Стена' }).tap();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('heading', { name: 'Сообщества VK' })).toBeVisible();
  await page.keyboard.press('Escape');
  await button(page, 'Не сохранять').tap();
  await expect(save(page)).toHaveCount(0);
  await button(page, 'Сообщества VK').tap();
  // The old name is back, so the edit was really dropped.
  await expect(community(page, 'Тёплая кухня')).toBeVisible();
});

test('a switch saves at once, but not what waits for «Сохранить»; the last press counts', async ({
  page,
  account,
}) => {
  await openCommunities(page);
  await community(page, 'Тёплая кухня').tap();
  await field(page, 'Хештеги сообщества').fill('#рецепты');
  // A push leads away from the half-filled card.
  await page.evaluate(() =>
    dispatchEvent(new CustomEvent('noticetap', { detail: { type: 'bot_settings' } })),
  );
  await expect(save(page)).toBeVisible();
  await button(page, 'Уведомления').tap();

  // The reply comes late and is then lost, so the second press falls while the first save is still
  // open. The switch must end as last pressed, on, both on screen and in storage.
  await account.fault({ method: 'POST', path: '/settings', replyDelay: 500, lost: 'reply' });
  const errors = page.getByRole('switch', { name: 'Ошибки' });
  await errors.tap();
  await expect.poll(async () => (await stored(account)).notify_errors).toBe(false);
  await errors.tap();
  await expect.poll(async () => (await stored(account)).notify_errors).toBe(true);
  await expect(errors).toBeChecked();
  // The hashtags are still empty in storage: the switch sent its own change and left the waiting
  // edit alone.
  expect((await loadGroups(account))[KITCHEN]?.hashtags).toBe('');
  await save(page).tap();
  await expect(save(page)).toHaveCount(0);
  expect((await loadGroups(account))[KITCHEN]?.hashtags).toBe('#рецепты');
});

// These communities have no community_token, so going online has to ask for one first.
test.describe('without keys', () => {
  test.use({
    data: connectedAccount({
      secretary_bot_enabled: true,
      groups: [
        { group_id: String(KITCHEN), display_name: 'Тёплая кухня' },
        { group_id: String(TOWN), display_name: 'Город у моря' },
      ],
    }),
  });

  test('what needs a key leads to the field for it, each time', async ({ page }) => {
    await page.goto('/');
    // Each name is the button that ends its round. The first round leaves the key field by another
    // button and the later ones by going back, and every time the prompt must lead to the field
    // again.
    for (const next of ['Настроить бота', 'Назад', 'Назад']) {
      await page.getByRole('tab', { name: 'Стена' }).tap();
      await page.getByRole('switch', { name: /Онлайн/i }).tap();
      await button(page, 'Добавить ключ').tap();
      await expect(page.getByRole('heading', { name: 'Город у моря', exact: true })).toBeVisible();
      await expect(field(page, 'Ключ сообщества')).toBeInViewport();
      await button(page, next).tap();
    }
    await expect(page.getByRole('heading', { name: 'Сообщества VK' })).toBeVisible();
  });
});

test('why the settings can’t be loaded stays on screen while they are asked for again', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/settings', status: 403, body: { detail: 'Закрыто' }, times: 99 });
  await openTab(page, 'Ещё');
  await button(page, 'Вход ВКонтакте').tap();
  const problem = page.getByText('Закрыто').filter({ visible: true });
  await expect(problem).toBeVisible();
  await account.clearFaults();
  // Clearing first lets the next request through to be held instead of refused. The poll then
  // waits until the log shows it running, so the check below falls inside the new attempt.
  await account.fault({ path: '/settings', held: 'request' });
  await expect
    .poll(async () => (await account.log('GET', '/settings')).some(({ isRunning }) => isRunning))
    .toBe(true);
  // This looks once, without the retries of expect(locator), because a message that vanished and
  // came back would pass a retried check.
  expect(await problem.isVisible()).toBe(true);
  await account.letGo();
  await expect(page.getByText('Анна Смирнова')).toBeVisible();
});
