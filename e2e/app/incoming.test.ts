/*
 * Plays the phone's part towards the app, handing it tapped pushes and content shared from other
 * programs. A running app gets a push as a window event, a starting one through the push parameter
 * of its address; shared items arrive through the share helper or are put straight into
 * globalThis.sharedContent. The tests then read the selected tab, the heading or window above it
 * and the composer's text, with most care for unsaved text and for things that must not open
 * twice. Events are not queued, so a page has to be loaded before a push is sent to it. The tests
 * at the end read the counts on the tab bar.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { communityKey, ownKey } from '../../service/vk/demoKeys';
import { expect, test } from '../fixtures';
import { inTown, openGarage, section } from '../garageTab';
import { share } from '../share';
import { button, leaveApp, returnToApp } from '../user';

type PushData = Record<string, unknown>;

/**
 * The event is dispatched on window inside the page and reaches just the listeners that exist at
 * that moment. The data is serialized on its way into the browser, so it has to be plain values.
 */
const tapPush = (page: Page, data: PushData) =>
  page.evaluate((detail) => void dispatchEvent(new CustomEvent('noticetap', { detail })), data);

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const composerText = (page: Page) => page.getByRole('textbox', { name: 'Текст поста' });

async function expectTab(page: Page, name: string) {
  // The app's tabs come first, before those of a page.
  await expect(page.getByRole('tab', { selected: true }).first()).toHaveAccessibleName(name);
}

/**
 * Waiting for the network to fall quiet keeps a following tapPush from firing before its listener
 * exists. The check for "Le" makes this unfit for an address that opens another place; such tests
 * call goto themselves.
 */
async function start(page: Page, address = '/') {
  await page.goto(address);
  await expectTab(page, 'Le');
  // The other screens, and what listens for pushes, are loaded after the first one.
  await page.waitForLoadState('networkidle');
}

test('a tap on a push opens the place it is about', async ({ page }) => {
  // The tab is the one that must be selected once the overlay, if there is one, has been closed.
  // Without an overlay the push leads to the tab itself.
  const places: [type: string, tab: string, overlay?: string][] = [
    ['shared_post_published', 'Гараж'],
    ['shared_post_error', 'Гараж'],
    ['shared_story_published', 'Гараж'],
    ['shared_story_error', 'Гараж'],
    ['team_invitation', 'Гараж'],
    ['bot_lead', 'Гараж'],
    ['new_suggested', 'Гараж'],
    ['post_published', 'Гараж'],
    ['story_published', 'Гараж'],
    ['post_error', 'Гараж'],
    ['story_error', 'Гараж'],
    ['new_message', 'Le', 'ID 45'],
    ['community_message', 'Le', 'ID 45'],
    ['bot_settings', 'Ещё'],
    ['vk_token_invalid', 'Ещё'],
    ['ord_reports', 'Ещё', 'ОРД-отчёты'],
    ['ord_error', 'Ещё', 'ОРД-отчёты'],
    ['parser_order', 'Ещё', 'Магазин парсеров'],
    ['parser_message', 'Ещё', 'Магазин парсеров'],
    ['comment_guard', 'Ещё', 'Модератор'],
    ['birthday_error', 'Ещё', 'Поздравления'],
    ['offer_updated', 'Le'],
    ['push_test', 'Le'],
  ];
  // The same ids go with each type, so a push may carry ids that its place has no use for. The
  // peer_id of 45 is what the expected name "ID 45" comes from.
  const ids = { group_id: TOWN, peer_id: 45, workspace_id: 'w1', community_id: 'c1' };

  await start(page);
  for (const [type, tab, overlay] of places) {
    await test.step(type, async () => {
      await tapPush(page, { type, ...ids });
      if (overlay) {
        // The title of a conversation leads to the person's profile.
        const person = page.getByRole('button', { name: `${overlay}, открыть профиль` });
        // An overlay is recognised either by its heading or, for a conversation, by the profile
        // button. The two must not match at once, because a locator that finds two elements fails
        // the visibility check.
        await expect(heading(page, overlay).or(person)).toBeVisible();
        await page.keyboard.press('Escape');
      }
      await expectTab(page, tab);
      // From the parsers to the settings.
      if (type.startsWith('parser_')) await page.keyboard.press('Escape');
      // All types share one page, so each round has to end on "Le" or the next would start from
      // the wrong place. The presses add up: parser_order needs three (overlay, settings, tab),
      // ord_reports two, bot_lead one and offer_updated none.
      if (tab !== 'Le') await page.keyboard.press('Escape');
      await expectTab(page, 'Le');
    });
  }
});

test('a tap on a push closes the window and the sheet that would cover its place', async ({
  page,
}) => {
  await start(page);
  await page.getByRole('tab', { name: 'Ещё' }).click();
  // "Le" has such a row too.
  await expectTab(page, 'Ещё');
  await button(page, 'Поддержка').click();
  await expect(button(page, 'Написать в приложении')).toBeVisible();
  // The support sheet is still open here. Selecting the tab beneath it would not be enough, which
  // is why the sheet's button must be hidden as well.
  await tapPush(page, { type: 'post_published' });
  await expectTab(page, 'Гараж');
  await expect(button(page, 'Написать в приложении')).toBeHidden();

  await button(page, /^Выбрать группу гаража/).click();
  await expect(button(page, 'Тёплая кухня')).toBeVisible();
  await tapPush(page, { type: 'bot_settings' });
  await expectTab(page, 'Ещё');
  await expect(button(page, 'Тёплая кухня')).toBeHidden();
});

test('a push about a post shows it, though another community is active and a search is open', async ({
  page,
  account,
}) => {
  // The suggestion goes to KITCHEN while the garage shows an empty queue, so the section can
  // appear only if the push changes the community. The search for "котёнок" does not match "Пирог
  // с вишней" either and would go on hiding the post if it stayed in force.
  await account.happens('suggests', { group: KITCHEN, person: 3, text: 'Пирог с вишней' });
  await openGarage(page);
  await expect(page.getByText('Очередь пуста')).toBeVisible();
  await button(page, 'Поиск').tap();
  await page.getByLabel('Поиск по тексту').fill('котёнок');
  await expect(page.getByText('Ничего не найдено')).toBeVisible();
  await tapPush(page, { type: 'new_suggested' });
  await expect(section(page, 'Предложенные, 1')).toBeVisible();

  // The garage was loaded a moment ago.
  await account.request('POST', '/garage/from-message', { text: 'Сдам комнату', attachments: [] });
  // The post was made by a direct request to the service, so the open page knows nothing of it. It
  // shows up only if the tap loads the garage again, however fresh the last load is.
  await tapPush(page, { type: 'bot_lead' });
  await expect(section(page, 'Без таймера, 1')).toBeVisible();
});

test.describe('a failed post of another community', () => {
  // The failed post belongs to KITCHEN, while the garage opens on the town, as the test checks
  // first. The tap therefore has to change the community too.
  test.use({
    data: inTown([{ post_text: 'Пирог', status: 'failed', target_group: String(KITCHEN) }]),
  });

  test('is shown after a tap on its push, once the text that is being written is left', async ({
    page,
  }) => {
    await openGarage(page);
    await expect(button(page, 'Выбрать группу гаража: Город у моря')).toBeVisible();
    await button(page, 'Показать календарём').click();
    await button(page, 'Создать запись').click();
    await composerText(page).fill('Ярмарка');
    await tapPush(page, { type: 'post_error' });
    // The tap must not replace the composer while it holds unsaved text. Its place is remembered,
    // though: after Escape and "Выйти" the failed post appears without a second tap.
    await expect(composerText(page)).toHaveValue('Ярмарка');
    await page.keyboard.press('Escape');
    await button(page, 'Выйти').click();
    await expect(section(page, 'Ошибки, 1')).toBeVisible();
  });
});

test('a tap that starts the app opens its place once', async ({ page }) => {
  await page.goto(`/?push=${encodeURIComponent('{"type":"ord_error"}')}`);
  await expect(heading(page, 'ОРД-отчёты')).toBeVisible();
  // The reload stands for a restart after the tap has been dealt with. Ending on "Le" shows that
  // the push is not acted on again.
  await page.reload();
  await expectTab(page, 'Le');
});

test.describe('signed out', () => {
  test.use({ startSignedIn: false });

  test('a tap waits for the sign-in', async ({ page, account }) => {
    // The push comes with the address before anyone is signed in, so it has to outlast the whole
    // sign-in form and take effect afterwards.
    await page.goto(`/?push=${encodeURIComponent('{"type":"birthday_error"}')}`);
    await page.getByRole('textbox').first().fill(account.email);
    await page.getByRole('textbox').nth(1).fill(account.password);
    await page.getByRole('button', { name: 'Войти' }).click();
    await expect(heading(page, 'Поздравления')).toBeVisible();
  });
});

test('what other apps share becomes a new post', async ({ page }) => {
  await start(page);
  await share(
    page,
    { text: 'Ярмарка в субботу' },
    { weblink: 'https://example.com/%D0%BC%D1%91%D0%B4' },
  );
  // The two shared items become one text, joined by a line break, and the percent-encoded end of
  // the link is made readable: %D0%BC%D1%91%D0%B4 turns into "мёд".
  await expect(composerText(page)).toHaveValue('Ярмарка в субботу\nhttps://example.com/мёд');

  // The text is unsaved: neither a push nor pictures for another post may take it away unasked.
  await tapPush(page, { type: 'post_published' });
  await expect(composerText(page)).toHaveValue(/^Ярмарка/);
  const pictures = ['pie-1', 'cat-2'].map((name) => ({
    picture: `/uploads/drawn/${name}-900x700.svg`,
  }));
  // Pictures would start another post, so the app asks first. "Остаться" keeps the text and drops
  // this share, which is why the pictures are shared again before "Выйти" is tried.
  await share(page, ...pictures);
  await page.getByRole('button', { name: 'Остаться' }).click();
  await expect(composerText(page)).toHaveValue(/^Ярмарка/);

  await share(page, ...pictures);
  await page.getByRole('button', { name: 'Выйти' }).click();
  await expect(composerText(page)).toHaveValue('');
  // Only what has been uploaded can be opened.
  await expect(page.getByRole('button', { name: /^Открыть фото/ })).toHaveCount(2);
});

test('what is shared while pictures are still being read waits for its turn', async ({ page }) => {
  await start(page);
  // A gate held by the test: the picture's request stays pending until resolve is called and is
  // then aborted. The first share thus comes to nothing, and the text can be shown only if the
  // failure lets the next one through.
  const reading = Promise.withResolvers<void>();
  await page.route('**/slow.svg', async (route) => {
    await reading.promise;
    await route.abort();
  });
  await page.evaluate(() => {
    const contentUri = '/slow.svg';
    globalThis.sharedContent = [{ contentUri, mimeType: 'image/jpeg', source: contentUri }];
  });
  // The wait is set up before the event that causes the request; set up afterwards, it could miss
  // it. Awaiting it below makes sure that reading has begun when the second share arrives.
  const isRead = page.waitForRequest('**/slow.svg');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await isRead;
  await share(page, { text: 'Ищем котёнку дом' });
  reading.resolve();
  await expect(composerText(page)).toHaveValue('Ищем котёнку дом');
});

test('a shared file without a readable text is refused aloud', async ({ page }) => {
  await page.goto('/');
  await share(page, { text: '' });
  await expect(page.getByText(/^Из этого не сделать пост/)).toBeVisible();
  await expectTab(page, 'Le');
});

test('a share that starts the app is taken once, however often the app is restarted', async ({
  page,
}) => {
  // An init script runs before the page's own scripts on each load, reloads included. The same
  // item is therefore offered again at every start, and the app itself has to recognise it.
  await page.addInitScript(() => {
    globalThis.sharedContent = [{ text: 'Ищем котёнку дом', source: 'Ищем котёнку дом' }];
  });
  await page.goto('/');
  await expect(composerText(page)).toHaveValue('Ищем котёнку дом');
  await page.reload();
  await expect(page.getByText(/^Этим вы уже делились/)).toBeVisible();
  await expectTab(page, 'Le');
  await page.getByRole('tab', { name: 'Гараж' }).click();
  // A shared draft that was never edited is kept too.
  await page.getByRole('button', { name: 'Создать запись' }).click();
  await expect(composerText(page)).toHaveValue('Ищем котёнку дом');
  // Days later the same thing may be worth another post.
  await page.reload();
  // The notice about a repeated share is no dead end: its button starts the post after all.
  await page.getByRole('button', { name: 'Начать пост' }).click();
  await expect(composerText(page)).toHaveValue('Ищем котёнку дом');
});

test.describe('another post open', () => {
  test.use({ data: inTown([{ post_text: 'Афиша' }]) });

  test('a shared text is saved without a question about the post beneath', async ({ page }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await page.getByRole('button', { name: /^Город у моря .*таймер/ }).click();
    await composerText(page).fill('Афиша на субботу');
    await share(page, { text: 'Ищем котёнку дом' });
    // The shared text gets a composer of its own above the edited post, so there are two for the
    // moment and the last is the upper one. Saving it must bring back the first with its unsaved
    // edit intact.
    await expect(composerText(page).last()).toHaveValue('Ищем котёнку дом');
    await page.getByRole('button', { name: 'Сохранить и закрыть' }).last().click();
    await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
    await expect(composerText(page)).toHaveCount(1);
    await expect(composerText(page)).toHaveValue('Афиша на субботу');
    await expect(page.getByRole('alertdialog')).toBeHidden();
  });
});

test('a shared VK key goes to the connection, or the user learns where it belongs', async ({
  page,
}) => {
  // The address ends in the parameter's name, so that it can be continued in two ways: "="
  // directly for a personal key, "_" with the community's id for a community key. Between them
  // comes a bare community key, which gets a dialog rather than the connection page.
  const address = 'https://oauth.vk.com/blank.html#access_token';
  await start(page);
  await share(page, { text: `${address}=${ownKey}&expires_in=0` });
  await expect(page.getByRole('alertdialog')).toContainText('Личные ключи больше не вставляются');
  await page.getByRole('button', { name: 'OK' }).click();

  await share(page, { text: communityKey(TOWN) });
  await expect(page.getByRole('alertdialog')).toContainText('Добавление ключа сообщества');
  await page.getByRole('button', { name: 'OK' }).click();

  await share(page, { text: `${address}_${TOWN}=${communityKey(TOWN)}&expires_in=0` });
  await expect(heading(page, 'Вы скопировали ключ сообщества')).toBeVisible();
});

test.describe('with unread answers', () => {
  test.use({
    data: {
      ...connectedAccount(),
      orders: [{ id: 'o1', unread: 2 }, { id: 'o2' }, { id: 'o3', unread: 98 }],
      shortcuts: [
        { shortcut_type: 'community_messages', label: 'Сообщения', params: { group_id: KITCHEN } },
      ],
    },
  });

  test('the tab bar counts them', async ({ page }) => {
    await page.goto('/');
    await expect(page.getByRole('tab', { name: 'Ещё' })).toContainText('99+');
    // The pattern covers the tab's whole text, so it must consist of digits alone; the exact
    // number is left open.
    await expect(page.getByRole('tab', { name: 'Le' })).toContainText(/^\d+$/);
  });
});

test('the tab bar counts what was suggested while the app was away, though the garage was never opened', async ({
  page,
  account,
}) => {
  // The clock has to be replaced before the page loads, so that the app's timers run on it. The
  // minute spent away then passes at once.
  await page.clock.install();
  await start(page);
  const garage = page.getByRole('tab', { name: 'Гараж' });
  await expect(garage).toHaveText('Гараж');
  await leaveApp(page);
  await account.happens('suggests', { group: TOWN, person: 3, text: 'Потерялся кот' });
  await page.clock.fastForward(60_000);
  await returnToApp(page);
  // The text is compared in full: the label with the count of 1 directly behind it.
  await expect(garage).toHaveText('Гараж1');
});
