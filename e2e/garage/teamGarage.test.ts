import type { Page } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import type { TeamMember } from '@/records/team';
import { TOWN } from '../../service/demo/communities';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import { test as base, expect, photo } from '../fixtures';
import { inTown, openGarage, section, uuid } from '../garageTab';
import { share } from '../share';
import { answer, button, isKept, leaveApp, openTab, returnToApp } from '../user';

type Team = Awaited<ReturnType<typeof testTeam>> & { removeEditor: () => Promise<unknown> };

/** The account on screen is an editor, who also has the team's community as his own; the owner works elsewhere. */
const test = base.extend<{ owner: TestAccount; team: Team }>({
  owner: ({ baseURL }, use) =>
    testAccount(baseURL ?? '', { data: inTown([{ post_text: 'Субботник в парке' }]) }).then(use),
  team: async ({ owner, account }, use) => {
    const team = await testTeam(owner, account, TOWN);
    const members = `/team/workspaces/${team.workspace.id}/members`;
    const removeEditor = async () => {
      const all = await owner.request<TeamMember[]>('GET', members);
      await owner.request('DELETE', `${members}/${all.find(({ role }) => role === 'editor')?.id}`);
    };
    await use({ ...team, removeEditor });
  },
});

const field = (page: Page) => page.getByLabel('Текст поста');
const groupChoice = (page: Page) => button(page, /^Выбрать группу гаража/);
const teamGroup = 'Город у моря, команда «Редакция»';

async function chooseGroup(page: Page, name: string) {
  await groupChoice(page).tap();
  await page.getByRole('radio', { name, exact: true }).tap();
  await expect(button(page, `Выбрать группу гаража: ${name}`)).toBeVisible();
}

async function openTeamGarage(page: Page) {
  await openGarage(page);
  await chooseGroup(page, teamGroup);
}

async function openPost(page: Page) {
  await section(page, 'Без таймера').tap();
  await page.getByRole('button', { name: /^Город у моря .*таймер/ }).tap();
  await expect(field(page)).toHaveValue('Субботник в парке');
}

const getPosts = async (account: TestAccount) =>
  (await account.request<{ items: GarageItem[] }>('GET', '/garage')).items;

const tapPush = (page: Page, { workspace, community }: Team) =>
  page.evaluate((detail) => dispatchEvent(new CustomEvent('noticetap', { detail })), {
    type: 'shared_post_error',
    workspace_id: workspace.id,
    community_id: community.id,
    item_id: uuid(1),
  });

/** Everything that the app stores on the phone. */
const getStored = (page: Page) => page.evaluate(() => JSON.stringify({ ...localStorage }));

test('an editor writes for his team, plans, and finds its garage again after a restart', async ({
  page,
  team,
  owner,
}) => {
  expect(team.workspace.name).toBe('Редакция');
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await expect(page.getByText('В: Город у моря · команда «Редакция»')).toBeVisible();
  await photo(page, 'team-composer');
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();

  // Choosing a picture counts as leaving the app; on the way back there may be no connection.
  await leaveApp(page);
  await page.context().setOffline(true);
  await returnToApp(page);
  await expect(field(page)).toHaveValue('Концерт на набережной');
  await page.context().setOffline(false);

  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await expect(page.getByText('Концерт на набережной')).toBeVisible();
  await photo(page, 'team-garage');
  expect(await getPosts(owner)).toMatchObject([
    { post_text: 'Концерт на набережной', status: 'scheduled' },
    { post_text: 'Субботник в парке' },
  ]);
  await openTab(page, 'Гараж');
  await expect(section(page, 'С таймером, 1')).toBeVisible();
  await expect(groupChoice(page)).toHaveAccessibleName(/команда «Редакция»$/);
});

test('two who edit one post choose whose version stays', async ({ page, team, owner }) => {
  await openTeamGarage(page);
  await openPost(page);
  await field(page).fill('Субботник в парке в десять');
  await owner.request('PATCH', `/garage/${uuid(1)}`, { text: 'Субботник отменён' });
  await button(page, 'Сохранить').tap();
  await button(page, 'Оставить мои правки').tap();
  await expect
    .poll(() => getPosts(owner))
    .toMatchObject([{ post_text: 'Субботник в парке в десять' }]);

  await owner.request('DELETE', `/garage/${uuid(1)}`);
  await field(page).fill('Субботник в парке в девять');
  await button(page, 'Сохранить').tap();
  await expect(page.getByText(/Запись с вашими правками удалили/)).toBeVisible();
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Субботник в парке в девять');
  expect(team.garage).toContain('/shared-garage/');
});

test('access that ends while he types leaves the editor his text, and the phone nothing else', async ({
  page,
  team,
}) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await openTeamGarage(page);
  await section(page, 'Без таймера').tap();
  await expect(page.getByText('Субботник в парке')).toBeVisible();
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await isKept(page, 'Концерт на набережной');
  await team.removeEditor();
  await button(page, 'Сохранить').tap();
  const notice = page.getByText(/^Доступ к группе закрыт\. Ваш текст скопирован/);
  await expect(notice).toBeVisible();
  await photo(page, 'team-access-ended');
  await button(page, 'Понятно').tap();
  await expect(notice).toBeHidden();
  await expect(groupChoice(page)).toHaveAccessibleName('Выбрать группу гаража: Город у моря');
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
  await page.goto('about:blank');
  await team.removeEditor();
  await openTab(page, 'Гараж');
  await expect(page.getByText(/^Доступ к группе команды закрыт/)).toBeVisible();
  await expect(groupChoice(page)).toHaveAccessibleName('Выбрать группу гаража: Город у моря');
  expect(await getStored(page)).not.toContain('shared:');
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Субботник в парке в десять');
});

test('with all communities shown, a new post asks for its own', async ({ page, team, owner }) => {
  expect(team.workspace.name).toBe('Редакция');
  await openGarage(page);
  await groupChoice(page).tap();
  await page.getByRole('radio', { name: 'Все' }).tap();
  await button(page, 'Создать запись').tap();
  await expect(page.getByText('Группа для новой записи')).toBeVisible();
  await photo(page, 'team-new-record');
  await page.getByRole('radio', { name: teamGroup }).tap();
  await field(page).fill('Концерт на набережной');
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect(await getPosts(owner)).toHaveLength(2);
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
  await page.goto(`/?push=${encodeURIComponent(JSON.stringify(push))}`);
  await expect(field(page)).toHaveValue('Субботник в парке');
  await button(page, 'Назад').tap();

  await chooseGroup(page, 'Тёплая кухня');
  await button(page, 'Создать запись').tap();
  await field(page).fill('Пирог с вишней');
  await tapPush(page, team);
  await answer(page, 'Остаться');
  await expect(field(page)).toHaveValue('Пирог с вишней');
  await tapPush(page, team);
  await answer(page, 'Выйти');
  await expect(field(page)).toHaveValue('Субботник в парке');
  await expect(page.getByRole('alertdialog')).toBeHidden();

  await button(page, 'Назад').tap();
  await team.removeEditor();
  await tapPush(page, team);
  await expect(page.getByText('Эта группа вам больше недоступна')).toBeVisible();
});

test('the time of a post never gets lost unnoticed', async ({ page, team, owner }) => {
  await openTeamGarage(page);
  await button(page, 'Создать запись').tap();
  await field(page).fill('Концерт на набережной');
  await page.getByRole('checkbox', { name: 'Таймер' }).tap();
  await owner.request('POST', '/vk-connect/vkid/disconnect');
  await page.getByRole('tab', { name: 'Лента' }).tap();
  await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(page.getByRole('checkbox', { name: 'Таймер' })).toBeHidden();
  await button(page, 'Сохранить').tap();
  await answer(page, 'Без времени');
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  expect((await getPosts(owner))[0]).toMatchObject({ status: 'pending', scheduled_at: null });
  expect(team.garage).toContain('/shared-garage/');
});

test.describe('without communities of his own', () => {
  test.use({ data: {} });

  test('an editor finds himself in the garage of his team, also with a text from another app', async ({
    page,
    team,
  }) => {
    expect(team.workspace.name).toBe('Редакция');
    await openGarage(page);
    await expect(groupChoice(page)).toHaveAccessibleName(/команда «Редакция»$/);
    await share(page, { text: 'Концерт на набережной' });
    await expect(field(page)).toHaveValue('Концерт на набережной');
    await expect(page.getByText('В: Город у моря · команда «Редакция»')).toBeVisible();
    await button(page, 'Сохранить и закрыть').tap();
    await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();

    // The access ends while nothing is open: only the garage goes.
    await team.removeEditor();
    await page.getByRole('tab', { name: 'Лента' }).tap();
    await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await expect(page.getByText('Концерт на набережной')).toBeHidden();
    await expect(page.getByText('Очередь пуста')).toBeVisible();
  });
});
