/*
 * Presses the shortcuts on the first screen and checks that each does what its label says, and
 * that nothing is published without a question that tells the truth. The helpers at the top read
 * the service's own lists, so a message on the screen is not taken as proof. Two posts in the town
 * are the usual data, and the groups below add shortcuts, parsers or a stranger's post to them.
 * Several tests hold or lose a request to see what a press does when the app knows too little.
 */
import type { Page } from '@playwright/test';
import type { Shortcut } from '@/records/shortcuts';
import { KITCHEN } from '../../service/demo/communities';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { inTown, openGarage, section, uuid } from '../garageTab';
import { answer, button } from '../user';

/**
 * Hidden buttons are left out, and the last of the visible ones is taken where a name occurs
 * twice.
 */
const press = (page: Page, name: string | RegExp) =>
  button(page, name).filter({ visible: true }).last().tap();

/**
 * Gives the labels in the service's order, which is what the reordering has to change.
 */
async function shortcuts(account: TestAccount) {
  const { items } = await account.request<{ items: Shortcut[] }>('GET', '/shortcuts');
  return items.map(({ label }) => label);
}

async function sentPosts(account: TestAccount) {
  const items = await account.garage();
  return items.filter(({ status }) => status === 'sent').map(({ post_text }) => post_text);
}

const source = {
  include_source: true,
  source_url: 'https://vk.com/id501',
  source_group_name: 'Анна Белова',
};
/**
 * The first post has a signature and a source, which the question before publishing must mention.
 * The second is plain.
 */
const twoPosts = inTown([
  { post_text: 'Каток открыт', signed: true, ...source },
  { post_text: 'Ярмарка в субботу' },
]);

test.use({ data: twoPosts });

test('three shortcuts are made, put into another order twice in a row, and do what they say', async ({
  page,
  account,
}) => {
  await page.goto('/');
  const add = async (type: RegExp) => {
    await press(page, 'Добавить ярлык');
    await press(page, type);
  };
  await add(/^Опубликовать следующий/);
  await press(page, 'Сохранить');
  await add(/^Сообщество/);
  // A shortcut to a community can't be saved before one is chosen. The choice also fills in the
  // name.
  await expect(button(page, 'Сохранить')).toBeDisabled();
  await page.getByRole('radio', { name: /^Тёплая кухня/ }).tap();
  await expect(page.getByLabel('Название')).toHaveValue('Тёплая кухня');
  await press(page, 'Сохранить');
  await add(/^Ссылка/);
  await page.getByLabel('Название').fill('Афиша');
  // Typed without a scheme; the shortcut must open it with https.
  await page.getByLabel('URL', { exact: true }).fill('example.com/afisha');
  await press(page, 'Сохранить');
  await expect(button(page, 'Афиша')).toBeVisible();

  await press(page, 'Настроить быстрые ярлыки');
  // The first new order is held on its way, so the second move is made before the first is stored.
  // Its reply is then lost as well.
  await account.fault({
    method: 'PUT',
    path: '/shortcuts/reorder',
    held: 'request',
    lost: 'reply',
  });
  // The link was made last and stands third. One press puts it second, the next puts it first,
  // where there is no button for moving up any more.
  await press(page, 'Выше: Афиша');
  await press(page, 'Выше: Афиша');
  await expect(button(page, 'Выше: Афиша')).toHaveCount(0);
  await account.letGo();
  const order = ['Афиша', 'Опубликовать следующий', 'Тёплая кухня'];
  await expect.poll(() => shortcuts(account)).toEqual(order);

  await page.getByRole('tab', { name: 'Le' }).click();
  await expect(button(page, 'Удалить: Афиша')).toBeHidden();
  // The route is set on the context, because the link opens a page of its own that routes of this
  // page would not reach.
  await page.context().route('https://example.com/**', (route) => route.fulfill({ body: 'Афиша' }));
  // The wait begins before the press, or the new page could open unnoticed.
  const opened = page.waitForEvent('popup');
  await press(page, 'Афиша');
  expect((await opened).url()).toBe('https://example.com/afisha');
  await page.getByPlaceholder('Ссылка на пост VK или Telegram').fill('wall-1_2');
  await expect(page.getByText('В: Город у моря')).toBeVisible();
  await press(page, 'Тёплая кухня');
  await expect(page.getByText('В: Тёплая кухня')).toBeVisible();
  await press(page, 'Опубликовать следующий');
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Вместе с ним: подпись админа');
  await expect(question).toContainText('Источник: Анна Белова');
  await answer(page, 'Отправить');
  // The community in use is now the kitchen, but the post belongs to the town and must go there.
  await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
  expect(await sentPosts(account)).toEqual(['Каток открыт']);
});

test.describe('with a shortcut for what was copied', () => {
  const shortcut = { shortcut_type: 'clipboard_post', label: 'Из буфера' };
  test.use({ data: { ...twoPosts, shortcuts: [shortcut] } });

  test('it begins a post, to which more is pasted', async ({ page, context }) => {
    await context.grantPermissions(['clipboard-read', 'clipboard-write']);
    // Writes to the clipboard from inside the page, which is why the test asks for the permissions
    // first.
    const copy = (text: string) =>
      page.evaluate((copied) => navigator.clipboard.writeText(copied), text);
    await page.goto('/');
    await copy('Каток открыт');
    await press(page, 'Из буфера');
    await expect(page.getByLabel('Текст поста')).toHaveValue('Каток открыт');
    await copy('Вход свободный');
    await press(page, 'Буфер');
    // The second text goes on a new line and does not replace the first.
    await expect(page.getByLabel('Текст поста')).toHaveValue('Каток открыт\nВход свободный');
  });
});

test.describe('with a shortcut that publishes', () => {
  const shortcut = { shortcut_type: 'publish_next', label: 'Дальше' };
  test.use({ data: { ...twoPosts, shortcuts: [shortcut] } });

  test('a press after a lost reply and a restart asks what became of the first post, and sends no other', async ({
    page,
    account,
  }) => {
    await page.goto('/');
    // The service publishes the post, but its reply is held, so the app is closed without knowing
    // the outcome.
    await account.fault({ method: 'POST', path: `/garage/${uuid(1)}/send-now`, held: 'reply' });
    await press(page, 'Дальше');
    await answer(page, 'Отправить');
    // The app may be closed only after the service has sent the post; otherwise there might be
    // nothing to find out.
    await expect.poll(() => sentPosts(account)).toHaveLength(1);
    await page.goto('about:blank');
    await account.letGo();
    await page.goto('/');
    await press(page, 'Дальше');
    // This press only clears up the first post. Taking the next one at once would publish a post
    // that the user did not mean.
    await expect(page.getByText(/^Пост «Каток открыт» уже вышел/)).toBeVisible();
    expect(await sentPosts(account)).toEqual(['Каток открыт']);
    await press(page, 'Дальше');
    await answer(page, 'Отправить');
    await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
    // Both posts are out by now, so there is nothing left to ask about.
    await press(page, 'Дальше');
    await expect(page.getByText('Нет ожидающих постов')).toBeVisible();
    await answer(page, 'OK');
  });

  test('a post with unsaved edits goes out only after a question', async ({ page, account }) => {
    await openGarage(page);
    await section(page, 'Без таймера, 2').click();
    await button(page, /Город у моря/)
      .nth(1)
      .click();
    await page.getByLabel('Текст поста').fill('Каток закрыт');
    await page.getByRole('tab', { name: 'Le' }).tap();
    await press(page, 'Дальше');
    await expect(page.getByRole('alertdialog')).toContainText('без ваших несохранённых правок');
    await answer(page, 'Отмена');
    // The question alone must not send anything; that is checked before the second try.
    expect(await sentPosts(account)).toEqual([]);
    await press(page, 'Дальше');
    await answer(page, 'Отправить');
    // What goes out is the stored text, not the one typed into the form.
    await expect.poll(() => sentPosts(account)).toEqual(['Каток открыт']);
  });
});

test.describe('with a post for another community, which a stranger has written to the bot', () => {
  // The text has a placeholder for which there is a variable, and the comment has one for which
  // there is none. The question must warn of both, and count the attachments by kind: two photos
  // and a poll.
  const letter = {
    post_text: 'Продам гараж. Ветер {ветер} м/с',
    auto_comment_text: 'Звоните: {тел}',
    post_attachments: ['photo', 'photo', 'poll'].map((type) => ({ type, url: '/uploads/a.jpg' })),
    target_group: String(KITCHEN),
  };
  const shortcut = { shortcut_type: 'publish_next', label: 'Дальше' };
  const variables = [{ id: uuid(5), name: 'ветер', value: '' }];
  test.use({ data: { ...inTown([letter]), shortcuts: [shortcut], variables } });

  test('it goes out only after a question that shows what it is, and where it goes', async ({
    page,
    account,
  }) => {
    await page.goto('/');
    await press(page, 'Дальше');
    const question = page.getByRole('alertdialog');
    await expect(question).toContainText('«Продам гараж. Ветер {ветер} м/с»');
    await expect(question).toContainText('фото (2), опрос');
    await expect(question).toContainText('Вместо значения читатели увидят «{ветер}»');
    await expect(question).toContainText('увидят «{тел}»');
    await expect(question).toContainText('Сообщество: Тёплая кухня');
    await answer(page, 'Отмена');
    expect(await sentPosts(account)).toEqual([]);

    // Eleven is one over the limit of ten. The app must say so instead of asking a question whose
    // answer could only fail.
    const attachments = Array(11).fill({ type: 'photo', url: '/uploads/a.jpg' });
    await account.request('PATCH', `/garage/${uuid(1)}`, { attachments });
    await press(page, 'Дальше');
    await expect(page.getByText(/«Продам гараж.*»: Максимум 10 вложений/)).toBeVisible();
  });
});

test.describe('with a parser whose community was disconnected', () => {
  // The parser's only community is not among the connected ones, so a run would make posts for a
  // place that the app does not show.
  test.use({
    data: {
      ...twoPosts,
      parsers: [{ id: uuid(7), name: 'Закаты', parser_type: 'vk_search', default_groups: ['5'] }],
      shortcuts: [{ shortcut_type: 'run_parser', label: 'Закаты', params: { parser_id: uuid(7) } }],
    },
  });

  test('its shortcut makes no posts that nobody would see', async ({ page, account }) => {
    await page.goto('/');
    await press(page, 'Закаты');
    await expect(page.getByText(/^Сообщество парсера больше не подключено/)).toBeVisible();
    // The message is not enough: no run may have been asked for.
    expect(await account.log('POST', `/parsers/${uuid(7)}/run-now`)).toEqual([]);
  });
});

test.describe('with a parser for the active community', () => {
  // An empty list of communities means the one in use when the parser runs.
  const parser = { id: uuid(7), name: 'Закаты', parser_type: 'vk_search', default_groups: [] };
  const shortcut = { shortcut_type: 'run_parser', label: 'Закаты', params: { parser_id: uuid(7) } };
  test.use({ data: { ...twoPosts, parsers: [parser], shortcuts: [shortcut] } });

  test('it runs for the one that the user has just chosen', async ({ page, account }) => {
    const run = `/parsers/${uuid(7)}/run-now`;
    await page.goto('/');
    await press(page, 'Следующее сообщество');
    await press(page, 'Закаты');
    await expect.poll(() => account.log('POST', run)).toHaveLength(1);
    const paths = (await account.log()).map(({ path }) => path);
    // indexOf gives -1 when the change was never sent, and -1 would pass the comparison below.
    // This line rules that out.
    expect(paths.indexOf('/settings/active-group')).toBeGreaterThan(0);
    // The change has to be sent before the run, or the parser would still work for the old
    // community.
    expect(paths.indexOf('/settings/active-group')).toBeLessThan(paths.indexOf(run));
  });
});

test.describe('before the settings are there', () => {
  const shortcuts = [
    { shortcut_type: 'switch_group', label: 'Кухня', params: { group_id: String(KITCHEN) } },
    { shortcut_type: 'run_parser', label: 'Закаты', params: { parser_id: uuid(7) } },
  ];
  const parser = {
    id: uuid(7),
    name: 'Закаты',
    parser_type: 'vk_search',
    default_groups: [String(KITCHEN)],
  };
  test.use({ data: { ...twoPosts, parsers: [parser], shortcuts } });

  test('no community is called disconnected', async ({ page, account }) => {
    // Holds the settings however often they are asked for, so the app does not yet know which
    // communities are connected.
    await account.fault({ method: 'GET', path: '/settings', held: 'request', times: 9 });
    await page.goto('/');
    await press(page, 'Кухня');
    await expect(page.getByText('Секунду…')).toBeVisible();
    // Pressed while the settings are still held. The press must wait for them and then start the
    // run once, neither getting lost nor reporting a missing community.
    await press(page, 'Закаты');
    await account.letGo();
    const run = () => account.log('POST', `/parsers/${uuid(7)}/run-now`);
    await expect.poll(run).toHaveLength(1);
  });
});
