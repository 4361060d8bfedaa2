import type { Page } from '@playwright/test';
import type { CommentGuardConfig, GuardEvent } from '@/records/settings/guard';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { demoPeople, FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { wallComment, wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { answer, button as anyButton, leaveApp, openTab, openWallPost, returnToApp } from '../user';

const [DMITRY, MARINA] = [FIRST_PERSON + 1, FIRST_PERSON + 2];
const base = `/vk/comment-guard/${TOWN}`;

const button = (page: Page, name: string | RegExp) =>
  anyButton(page, name).filter({ visible: true });

const vk = {
  posts: [wallPost({ id: 900, owner_id: -TOWN, text: 'Город просыпается' })],
  comments: [
    wallComment({ id: 901, owner_id: -TOWN, post_id: 900, from_id: DMITRY, text: 'Купите слона' }),
  ],
};

const guarded = (comment_guard: Partial<CommentGuardConfig>) => ({
  ...connectedAccount({
    groups: connectedGroups().map((group) => ({ ...group, comment_guard })),
  }),
  vk,
});

test.use({ data: guarded({ enabled: true }) });

const stopWords = (page: Page) => page.getByRole('textbox', { name: 'Стоп-слова' });

const openGuard = (page: Page, tab = 'rules') =>
  page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: TOWN, tab })}`);

const journal = async (account: TestAccount) =>
  (await account.request<{ items: GuardEvent[] }>('GET', `${base}/events`)).items;

const banned = async (account: TestAccount) => {
  const { items } = await account.request<{ items: { owner_id: number }[] }>(
    'GET',
    `${base}/banned`,
  );
  return items.map(({ owner_id }) => owner_id);
};

const loadRules = async (account: TestAccount) =>
  (await account.request<{ config: CommentGuardConfig }>('GET', `${base}/config`)).config;

async function openThread(page: Page) {
  await openTab(page, 'Стена');
  await openWallPost(page, 'Город просыпается');
}

async function deleteAndBan(page: Page) {
  await button(page, 'Удалить комментарий, Дмитрий Волков').click();
  await button(page, 'неделя').click();
  await button(page, 'Удалить и заблокировать на неделю').click();
}

test('a comment is deleted and its author banned once, though the reply got lost', async ({
  page,
  account,
}) => {
  await openThread(page);
  await account.fault({ method: 'POST', path: `${base}/comments/delete-and-ban`, lost: 'reply' });
  await deleteAndBan(page);
  await expect(page.getByText('Комментарий удалён, автор заблокирован на неделю')).toBeVisible();
  await expect(page.getByText('Купите слона')).toHaveCount(0);
  expect(await banned(account)).toEqual([DMITRY]);
  expect(await journal(account)).toMatchObject([{ comment_id: 901, action: 'deleted_banned' }]);
});

test('who wrote a comment that a colleague has deleted meanwhile is banned all the same', async ({
  page,
  account,
}) => {
  await openThread(page);
  await button(page, 'Удалить комментарий, Дмитрий Волков').click();
  await button(page, 'неделя').click();
  await account.vk('wall.deleteComment', { owner_id: -TOWN, comment_id: 901 });
  await button(page, 'Удалить и заблокировать на неделю').click();
  await expect(page.getByText('Комментарий удалён, автор заблокирован на неделю')).toBeVisible();
  expect(await banned(account)).toEqual([DMITRY]);
});

test('a ban that fails after its sheet was closed is told, with the name', async ({
  page,
  account,
}) => {
  await openGuard(page, 'banned');
  await button(page, 'Добавить в чёрный список').click();
  await page.getByLabel('Ссылка на страницу ВКонтакте').first().fill(`vk.com/id${MARINA}`);
  await button(page, 'Найти').click();
  const body = { detail: 'ВК не дал прав на блокировку' };
  await account.fault({ path: `${base}/ban`, held: 'request', status: 403, body });
  await button(page, 'Заблокировать на неделю').click();
  await button(page, 'Готово').click();
  await expect(button(page, 'Готово')).toHaveCount(0);
  await account.letGo();
  const told = 'Блокировка не удалась: Марина Ковалёва. ВК не дал прав на блокировку';
  await expect(page.getByText(told)).toBeVisible();
});

for (const [action, told] of [
  ['failed', 'ВКонтакте отказал'],
  ['pending', 'неизвестно, удалён ли комментарий'],
] as const) {
  test(`a comment whose deletion is ${action} comes back into sight`, async ({ page, account }) => {
    await openThread(page);
    const event = { id: 'e1', comment_id: 901, object_id: 900, action, error: 'ВКонтакте отказал' };
    await account.fault({ path: `${base}/comments/delete-and-ban`, status: 200, body: event });
    await deleteAndBan(page);
    await expect(page.getByRole('alertdialog')).toContainText(told);
    await answer(page, 'OK');
    // For another try the sheet stays open, and the comment is behind it.
    const name = 'Удалить комментарий, Дмитрий Волков';
    await expect(page.getByRole('button', { name, includeHidden: true })).toBeVisible();
  });
}

test.describe('somebody without a name', () => {
  const people = demoPeople().map((person) => ({ ...person, first_name: '', last_name: '' }));
  test.use({ data: { ...guarded({ enabled: true }), vk: { ...vk, people } } });

  test('is told to the journal by his number', async ({ page, account }) => {
    await openTab(page, 'Стена');
    await button(page, 'Действия со стеной').click();
    await button(page, 'Комментарии').click();
    await button(page, 'Удалить комментарий, ?').click();
    await button(page, 'неделя').click();
    await button(page, 'Удалить и заблокировать на неделю').click();
    await expect(page.getByText('автор заблокирован на неделю')).toBeVisible();
    const sent = await account.log('POST', `${base}/comments/delete-and-ban`);
    expect(sent).toMatchObject([{ body: { from_name: `id${DMITRY}` } }]);
  });
});

test.describe('somebody banned for ever', () => {
  const ban = { group_id: TOWN, owner_id: DMITRY, date: 1, end_date: 0, reason: 0, comment: '' };
  const event = {
    group_id: String(TOWN),
    comment_id: 899,
    object_id: 900,
    from_id: DMITRY,
    from_name: 'Дмитрий Волков',
    text: 'Реклама',
  };
  test.use({ data: { ...guarded({ enabled: true }), bans: [ban], guardEvents: [event] } });

  test('is not offered for a ban by a week anywhere', async ({ page }) => {
    const told = page.getByText('Уже в чёрном списке навсегда').filter({ visible: true });
    await openThread(page);
    await button(page, 'Удалить комментарий, Дмитрий Волков').click();
    await expect(told).toBeVisible();

    await openGuard(page, 'journal');
    await button(page, 'Заблокировать').click();
    await expect(told).toBeVisible();

    await page.getByRole('tab', { name: 'Чёрный список' }).click();
    await button(page, 'Добавить в чёрный список').click();
    await page.getByLabel('Ссылка на страницу ВКонтакте').first().fill(`vk.com/id${DMITRY}`);
    await button(page, 'Найти').click();
    await expect(told).toBeVisible();
    await expect(button(page, /^Заблокировать/)).toHaveCount(0);
  });
});

test('two devices add stop words at once, and all survive', async ({ page, account }) => {
  await openGuard(page);
  const field = stopWords(page);
  await field.fill('казин*, м*, ');
  await expect(page.getByText('Со звёздочкой — не меньше трёх букв')).toBeVisible();
  await expect(field).toHaveValue('м*');
  await field.fill('ставки');
  await account.request('PUT', `${base}/config`, {
    ...(await loadRules(account)),
    stop_words: [{ pattern: 'займ' }],
  });
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Сохранено')).toBeVisible();
  await expect(button(page, 'Настроить займ')).toBeVisible();
  const { stop_words } = await loadRules(account);
  expect(stop_words.map(({ pattern }) => pattern).sort()).toEqual(['займ', 'казин*', 'ставки']);
});

test('a stop word answers with its own text; who used it is banned from the journal, and forgiven', async ({
  page,
  account,
}) => {
  await openGuard(page);
  await stopWords(page).fill('казино,');
  await button(page, 'Настроить казино').click();
  await page.getByRole('switch', { name: 'Как у всех стоп-слов' }).click();
  await page.getByLabel('Ответ от имени сообщества').fill('Здесь не место:');
  await button(page, '{слово}').click();
  await button(page, '{имя}').click();
  await button(page, 'Готово').click();
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Сохранено')).toBeVisible();
  await account.happens('comments', { group: TOWN, person: 1, post: 900, text: 'Лучшее казино' });
  const { items } = await account.vk<{ items: { text: string }[] }>('wall.getComments', {
    owner_id: -TOWN,
    post_id: 900,
  });
  expect(items.at(-1)?.text).toBe(`Здесь не место: казино [id${DMITRY}|Дмитрий]`);

  const openPart = (name: string) => page.getByRole('tab', { name }).click();
  await openPart('Журнал');
  await button(page, 'Заблокировать').click();
  await button(page, 'месяц').click();
  await button(page, 'Заблокировать на месяц').click();
  await expect(page.getByText('Автор заблокирован на месяц', { exact: true })).toBeVisible();
  expect(await banned(account)).toEqual([DMITRY]);
  await button(page, 'Убрать из журнала').click();
  await answer(page, 'Убрать');
  await expect(page.getByText('Журнал пуст')).toBeVisible();
  expect(await journal(account)).toEqual([]);

  await openPart('Чёрный список');
  await button(page, 'Разблокировать').click();
  await answer(page, 'Разблокировать');
  await expect(page.getByText('Никто не заблокирован')).toBeVisible();
  expect(await banned(account)).toEqual([]);
});

test('rules that are refused after their page was left are named', async ({ page, account }) => {
  await openGuard(page);
  await stopWords(page).fill('слон,');
  const body = { detail: 'Слишком много правил' };
  await account.fault({
    method: 'PUT',
    path: `${base}/config`,
    held: 'request',
    status: 422,
    body,
  });
  await button(page, 'Сохранить').click();
  await page.getByRole('tab', { name: 'Журнал' }).click();
  await expect(page.getByText('Журнал пуст')).toBeVisible();
  await account.letGo();
  const told = 'Правила модератора. Не удалось сохранить: Слишком много правил';
  await expect(page.getByText(told)).toBeVisible();
});

test('unsaved rules wait for their own community', async ({ page }) => {
  await openGuard(page);
  await stopWords(page).fill('слон');
  await page.waitForTimeout(1500);
  const other = connectedGroups().find(({ group_id }) => group_id !== String(TOWN));
  await page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: other?.group_id })}`);
  await expect(page.getByText(other?.display_name ?? '')).toBeVisible();
  await expect(stopWords(page)).toHaveValue('');
  await openGuard(page);
  await expect(stopWords(page)).toHaveValue('слон');

  await page.getByRole('tab', { name: 'Журнал' }).click();
  await answer(page, 'Остаться');
  await expect(stopWords(page)).toHaveValue('слон');
  await page.getByRole('tab', { name: 'Журнал' }).click();
  await answer(page, 'Не сохранять');
  await expect(page.getByText('Журнал пуст')).toBeVisible();
});

test.describe('a rule with a star', () => {
  const rules = { enabled: true, stop_words: [{ pattern: '*ставк*', action: null }] };
  test.use({ data: guarded(rules) });

  test('catches a comment, and the journal brings it back under its post', async ({
    page,
    account,
  }) => {
    const text = 'Есть ли доставка?';
    await account.happens('comments', { group: TOWN, person: 2, post: 900, text });
    await openGuard(page, 'journal');
    await expect(page.getByText('стоп-слово: *ставк*')).toBeVisible();
    await account.fault({ path: `${base}/events/*`, lost: 'reply' });
    await button(page, 'Восстановить').click();
    await answer(page, 'Вернуть');
    await expect(page.getByText('Комментарий восстановлен')).toBeVisible();
    await openThread(page);
    await expect(page.getByText(text)).toBeVisible();
  });

  for (const where of ['here', 'on another device']) {
    test(`a comment deleted here is seen again once it is restored ${where}`, async ({
      page,
      account,
    }) => {
      await openThread(page);
      await deleteAndBan(page);
      await expect(page.getByText('Комментарий удалён')).toBeVisible();
      await expect(page.getByText('Купите слона')).toHaveCount(0);
      const [event] = await journal(account);
      if (where === 'here') {
        await openGuard(page, 'journal');
        // VK can't confirm at once that the comment is back.
        await account.fault({ path: '/vk/proxy', vk: 'wall.getComment', status: 500 });
        await button(page, 'Восстановить').click();
        await answer(page, 'Вернуть');
        await expect(page.getByText('Комментарий восстановлен')).toBeVisible();
      } else await account.request('POST', `${base}/events/${event?.id}/restore`);
      await openThread(page);
      await expect(page.getByText('Купите слона')).toBeVisible();
      expect(await banned(account)).toEqual([]);
    });
  }
});

test.describe('a community stored by its short name', () => {
  const named = connectedGroups().map((group) =>
    group.group_id === String(TOWN) ? { ...group, group_id: 'gorod_u_morya' } : group,
  );
  const connected = connectedAccount({ groups: named, active_group_id: 'gorod_u_morya' });

  test.describe('has recent comments', () => {
    test.use({ data: { ...connected, vk } });

    test('whose authors can be banned there', async ({ page, account }) => {
      await openTab(page, 'Стена');
      await button(page, 'Действия со стеной').click();
      await button(page, 'Комментарии').click();
      await deleteAndBan(page);
      await expect(page.getByText('автор заблокирован на неделю')).toBeVisible();
      expect(await account.vk('groups.getBanned', { group_id: TOWN })).toMatchObject({ count: 1 });
    });
  });

  test.use({ data: connected });

  test('can’t ban itself; a person found by a link is banned there', async ({ page, account }) => {
    const push = { type: 'comment_guard', group_id: 'gorod_u_morya', tab: 'banned' };
    await page.goto(`/?push=${JSON.stringify(push)}`);
    await button(page, 'Добавить в чёрный список').click();
    const link = page.getByLabel('Ссылка на страницу ВКонтакте').first();
    await link.fill(`vk.com/club${TOWN}`);
    await button(page, 'Найти').click();
    await expect(page.getByText('Нельзя заблокировать своё сообщество')).toBeVisible();
    await link.fill(`@id${DMITRY}`);
    await button(page, 'Найти').click();
    await button(page, 'навсегда').click();
    // The chosen term stays for whoever is found next.
    await link.fill(`@id${MARINA}`);
    await button(page, 'Найти').click();
    const detail = 'ВК не дал прав на блокировку';
    await account.fault({ path: '/vk/comment-guard/*/ban', status: 403, body: { detail } });
    await button(page, 'Заблокировать навсегда').click();
    await answer(page, 'Заблокировать');
    await expect(page.getByRole('alert')).toHaveText(detail);
    await button(page, 'Заблокировать навсегда').click();
    await answer(page, 'Заблокировать');
    await expect(page.getByText('Блокировка навсегда: Марина Ковалёва')).toBeVisible();
    await expect(button(page, 'Разблокировать')).toBeVisible();
    const said = await account.happens('comments', {
      group: TOWN,
      person: 2,
      post: 1200,
      text: 'Я тут',
    });
    expect(said).toBeNull();
  });
});

test('a stop word removed on another device takes its sheet along, and comes back without it', async ({
  page,
  account,
}) => {
  const config = await loadRules(account);
  const stop_words = [{ pattern: 'казино', action: null }];
  await account.request('PUT', `${base}/config`, { ...config, stop_words });
  await openGuard(page);
  await button(page, 'Настроить казино').tap();
  const sheet = page.getByRole('heading', { name: 'Стоп-слово «казино»' });
  await expect(sheet).toBeVisible();
  await leaveApp(page);
  await account.request('PUT', `${base}/config`, { ...config, stop_words: [] });
  await returnToApp(page);
  await expect(sheet).toHaveCount(0);
  // The button that opened it has gone, too: screen readers are beside it.
  await expect(page.locator(':focus')).toHaveText(/^\d+ \/ 200/);
  await stopWords(page).fill('казино,');
  await expect(button(page, 'Настроить казино')).toBeVisible();
  await page.waitForTimeout(500);
  await expect(sheet).toHaveCount(0);
});
