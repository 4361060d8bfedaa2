/*
 * Checks what an editor meets when he works in the garage of a team that belongs to another
 * account, next to a garage of his own. The page is driven as the editor, while `owner` and `team`
 * change the same data from outside: posts are edited or deleted, the VK connection is cut, access
 * is withdrawn. Races are made repeatable with `account.fault`, which has to be set before the
 * action whose request it should catch and is released later by `letGo`. Results are read from the
 * screen and, where the saved post matters, from `owner.garage()`.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import { test as base, expect } from '../fixtures';
import { inHours, inTown, openGarage, section, uuid } from '../garageTab';
import { share } from '../share';
import {
  answer,
  button,
  isKept,
  isStill,
  leaveApp,
  openTab,
  returnToApp,
  waitInVain,
} from '../user';

/**
 * Taken from what `testTeam` resolves to, so the fixture and `tapPush` follow that helper when it
 * changes.
 */
type Team = Awaited<ReturnType<typeof testTeam>>;

/** The account on screen is an editor, who also has the team's community as his own; the owner works elsewhere. */
const test = base.extend<{ owner: TestAccount; team: Team }>({
  // The owner's data is fixed here, so a `test.use({ data })` further down changes the editor's
  // account and leaves this one post in place. The tests address it as `uuid(1)`. Returning the
  // promise of `use` keeps the fixture open until the test ends.
  owner: ({ baseURL }, use) =>
    testAccount(baseURL ?? '', { data: inTown([{ post_text: 'Субботник в парке' }]) }).then(use),
  team: [({ owner, account }, use) => testTeam(owner, account, TOWN).then(use), { auto: true }],
});

const field = (page: Page) => page.getByLabel('Текст поста');
/**
 * The button's name ends with the chosen group, so matching its beginning finds it whatever is
 * chosen, and the tests read the current choice from the rest of the name.
 */
const groupChoice = (page: Page) => button(page, /^Выбрать группу гаража/);
const teamGroup = 'Город у моря, команда «Редакция»';

/**
 * The radio needs an exact name because «Город у моря» is also the beginning of the team's entry.
 * Waiting for the button to carry the new name keeps the next step from acting on the previous
 * garage.
 */
async function chooseGroup(page: Page, name: string) {
  await groupChoice(page).tap();
  await page.getByRole('radio', { name, exact: true }).tap();
  await expect(button(page, `Выбрать группу гаража: ${name}`)).toBeVisible();
}

async function openTeamGarage(page: Page) {
  await openGarage(page);
  await chooseGroup(page, teamGroup);
}

/**
 * Expects the team's garage to be open and the owner's post to have no time yet. Waiting for the
 * text in the field matters, since a test that types earlier could have its words replaced when
 * the post arrives.
 */
async function openPost(page: Page) {
  await section(page, 'Без таймера').tap();
  await page.getByRole('button', { name: /^Город у моря .*таймер/ }).tap();
  await expect(field(page)).toHaveValue('Субботник в парке');
}

/**
 * Imitates a tap on a notification while the app is running, by dispatching the event on the
 * page's window. The detail is passed as an argument because the function runs in the browser and
 * can't see variables of the test.
 */
const tapPush = (page: Page, { workspace, community }: Team) =>
  page.evaluate((detail) => dispatchEvent(new CustomEvent('noticetap', { detail })), {
    type: 'shared_post_error',
    workspace_id: workspace.id,
    community_id: community.id,
    item_id: uuid(1),
  });

/** Resolves once requests were sent, and all are answered for half a second. */
async function waitForRest(page: Page) {
  // The count may fall below zero: a request that began before the listeners were added is
  // subtracted at its end without having been added. The check therefore accepts zero or less.
  let running = 0;
  // Starting at infinity makes the difference below minus infinity, so the wait can't succeed
  // before a first request has ended. After that, a last end at 1000 ms fails the check at 1400
  // and passes it at 1501.
  let endedAt = Number.POSITIVE_INFINITY;
  page.on('request', () => {
    running += 1;
  });
  for (const end of ['requestfinished', 'requestfailed'] as const) {
    // The cast satisfies the overloads of `page.on`, which take one event name each and not a
    // union of two.
    page.on(end as 'requestfinished', () => {
      running -= 1;
      endedAt = Date.now();
    });
  }
  await expect.poll(() => running <= 0 && Date.now() - endedAt > 500).toBe(true);
}

/** Everything that the app stores on the phone. */
const getStored = (page: Page) => page.evaluate(() => JSON.stringify({ ...localStorage }));

test('an editor writes for his team, plans, and finds its garage again after a restart', async ({
  page,
  owner,
}) => {
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await expect(page.getByText('В: Город у моря · команда «Редакция»')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Подпись админа' }).tap();
  // The signature shown to readers is the owner's name, so the editor has to confirm it before the
  // box takes effect.
  await expect(page.getByRole('alertdialog')).toContainText('имя владельца команды, а не ваше');
  await answer(page, 'Показать подпись');
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();

  // Choosing a picture counts as leaving the app; on the way back there may be no connection.
  const picture = await page.request.get('/uploads/drawn/sea-1-900x700.svg');
  // The wait begins before the tap, or the event could be missed. It is awaited only after the app
  // was left and the connection cut, so the file is handed over while the phone is offline.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Фото').tap();
  await leaveApp(page);
  await page.context().setOffline(true);
  const buffer = await picture.body();
  await (await chooser).setFiles({ name: 'sea.svg', mimeType: 'image/svg+xml', buffer });
  await returnToApp(page);
  await expect(page.getByText('Ждёт связи')).toBeVisible();
  await expect(field(page)).toHaveValue('Концерт на набережной');
  await page.context().setOffline(false);
  // The photo can be opened once the connection is back, without being picked a second time.
  await expect(page.getByRole('button', { name: /^Открыть фото/ })).toBeVisible();

  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await expect(page.getByText('Концерт на набережной')).toBeVisible();
  // The post is looked up in the owner's garage, since that is where an editor's work for the team
  // is stored. Matching an array also fixes its length and order: the new post comes first and the
  // old one is untouched.
  expect(await owner.garage()).toMatchObject([
    {
      post_text: 'Концерт на набережной',
      status: 'scheduled',
      post_attachments: [{ type: 'photo' }],
    },
    { post_text: 'Субботник в парке' },
  ]);
  await button(page, 'Отправить').first().tap();
  await expect(page.getByRole('alertdialog')).toContainText('Город у моря · команда «Редакция»');
  await expect(page.getByRole('alertdialog')).toContainText('увидят: имя владельца команды');
  // Cancelling leaves the post unsent, so it still counts as the one with a timer after the
  // restart.
  await answer(page, 'Отмена');

  await openTab(page, 'Гараж');
  await expect(section(page, 'С таймером, 1')).toBeVisible();
  await expect(groupChoice(page)).toHaveAccessibleName(/команда «Редакция»$/);
});

test('an editor whose sign-in ends while he types is back in his team with his text afterwards', async ({
  page,
  account,
}) => {
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await isKept(page, 'Концерт на набережной');
  // Both steps are needed to end the session: the expired token makes the app ask for a new one,
  // and the 401 refuses it.
  await account.fault({ path: '/auth/refresh', status: 401 });
  await account.expireAccessToken();
  await button(page, 'Сохранить').tap();
  await page.getByPlaceholder('Email').fill(account.email);
  await page.getByPlaceholder('Пароль').fill(account.password);
  await button(page, 'Войти').tap();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(groupChoice(page)).toHaveAccessibleName(/команда «Редакция»$/);
  // Opening a new post brings back the unsaved text, as the save before the sign-in never went
  // through.
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Концерт на набережной');
});

for (const isBack of [false, true]) {
  test(`a refusal finds an editor who has gone on to his own garage (and back: ${isBack})`, async ({
    page,
    account,
  }) => {
    await openTeamGarage(page);
    await section(page, 'Без таймера').tap();
    // The refusal is held until the editor has changed garages. It has to reach him both when he
    // is in his own garage and when he has returned to that of the team, which the two runs of
    // this loop cover.
    await account.fault({
      path: '/shared-garage/*/send-now',
      held: 'request',
      status: 409,
      headers: { 'x-team-error': 'owner_connection' },
      body: { detail: 'Владельцу нужно заново войти в VK' },
    });
    await button(page, 'Отправить').tap();
    await answer(page, 'Отправить');
    await chooseGroup(page, 'Город у моря');
    if (isBack) await chooseGroup(page, teamGroup);
    await account.letGo();
    await expect(page.getByText(/Владельцу нужно заново войти в VK$/)).toBeVisible();
  });
}

test('two who edit one post choose whose version stays', async ({ page, owner }) => {
  await openTeamGarage(page);
  await openPost(page);
  await field(page).fill('Субботник в парке в десять');
  // The owner changes the post after the editor has opened it, so the save starts from an outdated
  // version and the app has to ask which one stays.
  await owner.request('PATCH', `/garage/${uuid(1)}`, { text: 'Субботник отменён' });
  await button(page, 'Сохранить').tap();
  await button(page, 'Оставить мои правки').tap();
  // Polling is needed because the save is still on its way when the button has been tapped.
  await expect
    .poll(() => owner.garage())
    .toMatchObject([{ post_text: 'Субботник в парке в десять' }]);

  // The same conflict with a deletion in place of an edit. There is no version left to choose, so
  // the typed text goes into another post, which the notice offers to open.
  await owner.request('DELETE', `/garage/${uuid(1)}`);
  await field(page).fill('Субботник в парке в девять');
  await button(page, 'Сохранить').tap();
  await expect(page.getByText(/^Пост удалили, ваши правки/)).toBeVisible();
  await button(page, 'Открыть').tap();
  await expect(field(page)).toHaveValue('Субботник в парке в девять');
});

test('what was typed in a new post that the owner has deleted meanwhile becomes another one', async ({
  page,
  owner,
}) => {
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  // After the save the post is fetched anew, which would tell of the deletion before anything was typed.
  const rest = waitForRest(page);
  await button(page, 'Сохранить').tap();
  await expect(button(page, 'В корзину')).toBeVisible();
  await rest;
  // New posts come first in the owner's list, so the first element is the one just created, not
  // the post from the fixture.
  const [created] = await owner.garage();
  await owner.request('DELETE', `/garage/${created?.id}`);
  await field(page).fill('Концерт в парке');
  await button(page, 'Сохранить').tap();
  await expect(page.getByText(/^Пост удалили, ваши правки/)).toBeVisible();
  await button(page, 'Открыть').tap();
  await expect(field(page)).toHaveValue('Концерт в парке');
});

test('access that ends while he types leaves the editor his text, and the phone nothing else', async ({
  page,
  team,
}) => {
  // The notice at the end says that the text was copied, and the browser lets a page use the
  // clipboard without asking once this is granted.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await openTeamGarage(page);
  await section(page, 'Без таймера').tap();
  // The team's post has to be on screen first. Otherwise the later check that the phone keeps
  // nothing of it could pass simply because it was never loaded.
  await expect(page.getByText('Субботник в парке')).toBeVisible();
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await isKept(page, 'Концерт на набережной');
  await team.removeEditor();
  await button(page, 'Сохранить').tap();
  const notice = page.getByText(/^Доступ к группе закрыт\. Ваш текст скопирован/);
  await expect(notice).toBeVisible();
  await button(page, 'Понятно').tap();
  await expect(notice).toBeHidden();
  await expect(groupChoice(page)).toHaveAccessibleName('Выбрать группу гаража: Город у моря');
  // Neither entries of the team nor the text of its post may remain. The editor's own words are
  // not part of this check, because they are meant to survive and open in a new post of his own
  // garage.
  expect(await getStored(page)).not.toMatch(/shared:|Субботник/);

  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Концерт на набережной');
});

test('access that ended while the app was closed leaves the editor what he had not saved', async ({
  page,
  team,
}) => {
  await openTeamGarage(page);
  await openPost(page);
  await field(page).fill('Субботник в парке в десять');
  await isKept(page, 'Субботник в парке в десять');
  // Leaving for a blank page closes the app, so the withdrawal happens unseen and is discovered at
  // the next start.
  await page.goto('about:blank');
  await team.removeEditor();
  await openTab(page, 'Гараж');
  await expect(page.getByText(/^Доступ к группе команды закрыт/)).toBeVisible();
  await expect(groupChoice(page)).toHaveAccessibleName('Выбрать группу гаража: Город у моря');
  // The word «Субботник» isn't looked for here, unlike in the test before: the editor's unsaved
  // text begins with it and is rightly kept.
  expect(await getStored(page)).not.toContain('shared:');
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Субботник в парке в десять');
});

test('what another tab adds to his own garage, or shows there, is not looked for in that of the team', async ({
  page,
  account,
}) => {
  const [post] = await account.wall(KITCHEN);
  await account.happens('suggests', { group: TOWN, person: 3, text: 'Потерялся кот' });
  await openTeamGarage(page);
  await page.getByRole('tab', { name: 'Стена' }).tap();
  await button(page, 'Предложенные посты: 1').tap();
  await expect(button(page, 'Одобрить')).toBeVisible();

  // The suggested post was opened in his own garage, so the team has to be chosen again before the
  // second half of the test.
  await chooseGroup(page, teamGroup);
  await page.getByRole('tab', { name: 'Le' }).tap();
  const link = `https://vk.com/wall-${KITCHEN}_${post?.id}`;
  await page.getByPlaceholder('Ссылка на пост VK или Telegram').fill(link);
  await button(page, 'В Гараж').last().tap();
  await expect(page.getByText('Отправлено в гараж')).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(section(page, 'Без таймера, 1')).toBeVisible();
  // The team's garage also holds exactly one post without a timer, so the count alone would not
  // tell the two garages apart.
  await expect(groupChoice(page)).toHaveAccessibleName('Выбрать группу гаража: Город у моря');
});

test('a push about a post of his own shows his garage, though that of the team was chosen a moment ago', async ({
  page,
  account,
}) => {
  await openTeamGarage(page);
  await account.request('POST', '/garage/from-message', { text: 'Сдам комнату', attachments: [] });
  // The notice names no workspace or community, in contrast to the one in `tapPush`, and so
  // concerns his own garage.
  const detail = { type: 'bot_lead' };
  await page.evaluate((detail) => dispatchEvent(new CustomEvent('noticetap', { detail })), detail);
  await section(page, 'Без таймера, 1').tap();
  await expect(page.getByText('Сдам комнату')).toBeVisible();
});

test('what comes into his own garage late leaves that of the team on screen if he has chosen it since', async ({
  page,
  account,
}) => {
  const [post] = await account.wall(KITCHEN);
  await page.goto('/');
  const link = `https://vk.com/wall-${KITCHEN}_${post?.id}`;
  await page.getByPlaceholder('Ссылка на пост VK или Telegram').fill(link);
  await expect(page.getByText('В: ')).toBeVisible();
  // Holding the reply leaves time to go to the garage and choose the team. The late success may
  // announce itself, but it must not switch the garage under the editor.
  await account.fault({ method: 'POST', path: '/posts', held: 'reply' });
  await button(page, 'В Гараж').last().tap();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await chooseGroup(page, teamGroup);
  await account.letGo();
  await expect(page.getByText('Отправлено в гараж')).toBeVisible();
  // The list is given time to settle first, since a wrong switch could come shortly after the
  // message.
  await isStill(section(page, 'Без таймера, 1'));
  await expect(groupChoice(page)).toHaveAccessibleName(new RegExp(teamGroup));
});

test('with all communities shown, a new post asks for its own', async ({ page, owner }) => {
  await openGarage(page);
  await groupChoice(page).tap();
  await page.getByRole('radio', { name: 'Все' }).tap();
  await button(page, 'Создать запись').tap();
  const question = page.getByText('Группа для новой записи');
  await expect(question).toBeVisible();
  // Closing the question must leave no post behind. The final count of two confirms it: the
  // owner's first post and the one written after the second attempt.
  await page.keyboard.press('Escape');
  await expect(question).toBeHidden();
  await button(page, 'Создать запись').tap();
  await page.getByRole('radio', { name: teamGroup }).tap();
  await field(page).fill('Концерт на набережной');
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await owner.garage()).toHaveLength(2);
});

test('a new post that waits for the check of the teams is given up for another community', async ({
  page,
  account,
}) => {
  await openGarage(page);
  await chooseGroup(page, 'Все');
  // The check of the teams is held before the garage is opened again, so the app knows the
  // remembered choice «Все» but not yet which teams exist. A new post has to wait in that state.
  await account.fault({ path: '/team/workspaces', held: 'request', times: 9 });
  await openGarage(page);
  await expect(groupChoice(page)).toHaveAccessibleName(/Все$/);
  await button(page, 'Создать запись').tap();
  await expect(page.getByText('Секунду…')).toBeVisible();
  await chooseGroup(page, 'Тёплая кухня');
  await account.letGo();
  // This button is awaited after the release so that the late answer has had its chance to bring
  // the question back. Checking right after `letGo` for something absent would pass too early.
  await expect(button(page, 'Команда')).toBeVisible();
  await expect(page.getByText('Группа для новой записи')).toBeHidden();
  await expect(field(page)).toBeHidden();
});

test('a notification opens the post of a team, and asks before it closes another', async ({
  page,
  team,
}) => {
  const push = {
    type: 'shared_post_published',
    workspace_id: team.workspace.id,
    community_id: team.community.id,
    item_id: uuid(1),
  };
  // Here the notice starts the app through the address, while `tapPush` reaches an app that is
  // already open. Both have to lead to the same post.
  await page.goto(`/?push=${encodeURIComponent(JSON.stringify(push))}`);
  await expect(field(page)).toHaveValue('Субботник в парке');
  await button(page, 'Назад').tap();

  await chooseGroup(page, 'Тёплая кухня');
  await button(page, 'Создать запись').tap();
  await field(page).fill('Пирог с вишней');
  await tapPush(page, team);
  await expect(page.getByText(/откроется кнопкой «\+» в вашем Гараже/)).toBeVisible();
  // The same tap is answered in both ways: staying keeps the unsaved text in the field, and
  // leaving opens the team's post in its place.
  await answer(page, 'Остаться');
  await expect(field(page)).toHaveValue('Пирог с вишней');
  await tapPush(page, team);
  await answer(page, 'Выйти');
  await expect(field(page)).toHaveValue('Субботник в парке');
  await expect(page.getByRole('alertdialog')).toBeHidden();

  await button(page, 'Назад').tap();
  await button(page, 'Поиск').tap();
  await page.getByLabel('Поиск по тексту').fill('Пирог');
  await expect(page.getByText('Ничего не найдено')).toBeVisible();
  // The search for «Пирог» matches nothing in the garage. Following the notice has to clear it, or
  // going back would lead to an empty list instead of the section.
  await tapPush(page, team);
  await button(page, 'Назад').tap();
  await expect(section(page, 'Без таймера')).toBeVisible();

  await team.removeEditor();
  await tapPush(page, team);
  await expect(page.getByText('Эта группа вам больше недоступна')).toBeVisible();
});

test('the time of a post never gets lost unnoticed', async ({ page, owner, account, team }) => {
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await isKept(page, 'Концерт на набережной');

  // After a restart it is there before the editor's rights are known.
  await account.fault({ path: `${team.garage}/profile`, held: 'request' });
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await expect(page.getByRole('checkbox', { name: 'Таймер' })).toBeChecked();
  await account.letGo();

  // Without the owner's VK connection no time can be set. The editor is made to leave the tab and
  // return so that the app learns of it while his draft is open.
  await owner.request('POST', '/vk-connect/vkid/disconnect');
  await page.getByRole('tab', { name: 'Лента' }).tap();
  // Waiting for the other tab to be selected makes sure that the garage was really left before it
  // is tapped again.
  await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(page.getByRole('checkbox', { name: 'Таймер' })).toBeHidden();
  await expect(page.getByText(/назначить время сейчас нельзя/)).toBeVisible();
  await button(page, 'Сохранить').tap();
  // The time is dropped only after this answer, and the saved post then has to be pending with no
  // date.
  await answer(page, 'Без времени');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect((await owner.garage())[0]).toMatchObject({ status: 'pending', scheduled_at: null });
});

test('what an editor types stays when the right to change the post goes', async ({
  page,
  owner,
}) => {
  // A post with a time falls under «С таймером», so `openPost`, which looks among those without
  // one, can't be used here.
  const planned = { scheduled_at: inHours(5) };
  await owner.request('PATCH', `/garage/${uuid(1)}`, planned);
  await openTeamGarage(page);
  await section(page, 'С таймером').tap();
  const card = page.getByRole('button', { name: /^Город у моря .*таймер/ });
  await card.tap();
  await field(page).fill('Субботник в парке в десять');
  await owner.request('POST', '/vk-connect/vkid/disconnect');
  await page.getByRole('tab', { name: 'Лента' }).tap();
  await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(page.getByText(/^Правки пока не сохранить/)).toBeVisible();
  // Going back with changes that can't be saved must not discard them: the same card, opened
  // again, shows the typed text and not the owner's.
  await button(page, 'Назад').tap();
  await card.tap();
  await expect(field(page)).toHaveValue('Субботник в парке в десять');
});

test.describe('without communities of his own', () => {
  test.use({
    data: {
      variables: [{ name: 'ветер', value: '5 м/с' }],
      templates: [{ title: 'Погода', text: 'На набережной {ветер}' }],
    },
  });

  test('a template brings the values of his variables, which the owner doesn’t have', async ({
    page,
    account,
  }) => {
    // The failing request first brings up the offer to retry. After the faults are cleared, the
    // retry loads the values and `{ветер}` in the template becomes «5 м/с». That value exists in
    // the editor's data alone.
    await account.fault({ path: '/variables', status: 400, times: 9 });
    await openGarage(page);
    await button(page, 'Создать запись').tap();
    await button(page, 'Шаблоны').tap();
    await expect(button(page, 'Повторить')).toBeVisible();
    await account.clearFaults();
    await button(page, 'Повторить').tap();
    await button(page, 'Погода').tap();
    await expect(field(page)).toHaveValue('На набережной 5 м/с');
  });

  test('an editor finds himself in the garage of his team, also with a text from another app', async ({
    page,
    team,
  }) => {
    await openGarage(page);
    await expect(groupChoice(page)).toHaveAccessibleName(/команда «Редакция»$/);
    await share(page, { text: 'Концерт на набережной' });
    await expect(field(page)).toHaveValue('Концерт на набережной');
    await expect(page.getByText('В: Город у моря · команда «Редакция»')).toBeVisible();
    // The wait is set up before the tap, because a quick reply could arrive before a later wait
    // had begun.
    const saved = page.waitForResponse((reply) => reply.request().method() === 'POST');
    await button(page, 'Сохранить и закрыть').tap();
    await saved;
    // The list is loaded again. If that were refused, a sheet would say so and cover the tabs.
    await page.waitForResponse(/\/items\?/);
    await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();

    // The access ends while nothing is open: only the garage goes.
    await team.removeEditor();
    await page.getByRole('tab', { name: 'Лента' }).tap();
    await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await expect(page.getByText('Концерт на набережной')).toBeHidden();
    // The message of an empty queue shows that his own garage, which has no posts, has taken the
    // place of the team's.
    await expect(page.getByText('Очередь пуста')).toBeVisible();
  });
});

test.describe('an editor without communities of his own', () => {
  test.use({ data: connectedAccount({ groups: [], active_group_id: null }) });

  test('can write for his team after a start on a slow line', async ({ page, account }) => {
    await openGarage(page);
    await expect(section(page, 'Без таймера, 1')).toBeVisible();
    await account.fault({ path: '/team/workspaces', held: 'request', times: 9 });
    await openGarage(page);
    // The app first has to give up on the held check and say so. The test then goes on from that
    // failed start, not from a check that is merely slow.
    await waitInVain(page, /^Не получилось проверить доступ к группе команды/);
    await account.letGo();
    await account.clearFaults();
    // Jumping ahead fires the timers that are due within these thirty seconds, at most once each,
    // without waiting for them in real time.
    await page.clock.fastForward(30_000);
    await section(page, 'Без таймера, 1').tap();
    await button(page, 'Создать запись').tap();
    await field(page).fill('Каток открыт');
    await button(page, 'Сохранить и закрыть').tap();
    await expect(section(page, 'Без таймера, 2')).toBeVisible();
  });
});

test.describe('an editor with one community of his own', () => {
  const posts = Array.from({ length: 30 }, (_, index) => ({ post_text: `Каток ${index}` }));
  // `group_id` is text while `KITCHEN` is converted from another type, so the comparison needs
  // `String`. Leaving one community makes the team's group the first thing there is to choose
  // between.
  const groups = connectedGroups().filter(({ group_id }) => group_id === String(KITCHEN));
  test.use({
    data: {
      ...connectedAccount({ groups, active_group_id: String(KITCHEN) }),
      garage: posts.map((post) => ({ ...post, target_group: String(KITCHEN) })),
    },
  });

  test('reads on where he is when his teams are loaded late', async ({ page, account }) => {
    await account.fault({ path: '/team/workspaces', held: 'request', times: 9 });
    await openGarage(page);
    await section(page, 'Без таймера, 30').tap();
    await page.mouse.move(180, 500);
    // The list is scrolled well down before the teams arrive, so that anything inserted above it
    // would push the post being read.
    await page.mouse.wheel(0, 1500);
    const post = page.getByText('Каток 12', { exact: true });
    await isStill(post);
    // The position is measured relative to the viewport, once the scrolling has come to rest. An
    // equal box afterwards means that neither the new group button nor a reload of the list has
    // moved what he reads.
    const place = await post.boundingBox();
    await account.clearFaults();
    await account.letGo();
    // Its appearance marks the moment when the teams have been loaded, so the second measurement
    // is not taken too early.
    await expect(groupChoice(page)).toBeVisible();
    await isStill(post);
    expect(await post.boundingBox()).toEqual(place);
  });
});
