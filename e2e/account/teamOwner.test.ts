import type { Page } from '@playwright/test';
import type { TeamWorkspace } from '@/records/team';
import { KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { testAccount } from '../../service/testing/testAccount';
import { joinTeam, testTeam } from '../../service/testing/testTeam';
import { expect, test } from '../fixtures';
import { button, leaveApp, openTab, press, returnToApp, tick, waitInVain } from '../user';

async function openTeams(page: Page) {
  await openTab(page, 'Ещё');
  await press(page, 'Команда');
}

test('an owner makes a team, connects communities, invites an editor, narrows and ends his access', async ({
  page,
  baseURL,
}) => {
  const editor = await testAccount(baseURL ?? '', { data: { acceptsInvitations: true } });
  await openTeams(page);
  await page.getByLabel('Название, например «Редакция»').fill('Редакция');
  await press(page, 'Создать команду');

  await press(page, 'Сообщества команды');
  await tick(page, 'Город у моря');
  await tick(page, 'Тёплая кухня');
  await tick(page, 'Приют «Добрая лапа»');
  await press(page, 'Подключить выбранные (3)');
  await expect(page.getByText('Доступ к ВКонтакте работает')).toHaveCount(3);
  await press(page, 'Назад');

  await press(page, 'Пригласить редактора');
  await page.getByLabel('Почта коллеги в RAZUDE').fill(` ${editor.email} `);
  await tick(page, 'Город у моря');
  await tick(page, 'Тёплая кухня');
  await tick(page, 'Приют «Добрая лапа»');

  // The half-written invitation must not offer a community that has left the team.
  await press(page, 'Назад');
  await press(page, 'Сообщества команды');
  await press(page, 'Действия с группой «Приют „Добрая лапа“»');
  await press(page, 'Отключить от команды');
  await press(page, 'Отключить');
  await expect(page.getByText('Доступ к ВКонтакте работает')).toHaveCount(2);
  await press(page, 'Назад');
  await press(page, 'Пригласить редактора');
  await press(page, 'Отправить приглашение');
  await expect(button(page, new RegExp(`${editor.email}. Ждём ответа`))).toBeVisible();
  await editor.finishWork();
  await leaveApp(page);
  await returnToApp(page);
  await press(page, `${editor.email}. Редактор. Анна Смирнова · Группы: 2 из 2`);
  await tick(page, 'Тёплая кухня');
  await press(page, 'Сохранить доступ');
  await expect(page.getByText(/больше не сможет работать с: Тёплая кухня\./)).toBeVisible();
  await press(page, 'Сохранить');
  await expect(page.getByRole('checkbox')).toHaveCount(1);
  await press(page, 'Исключить из команды');
  await press(page, 'Исключить');

  await page.getByRole('switch', { name: 'Редакторы могут вести рекламные записи' }).tap();
  await expect(page.getByText('Маркировка идёт через ваше подключение к ОРД')).toBeVisible();
  await press(page, 'История командной работы');
  await expect(page.getByText('Исключение из команды · готово')).toBeVisible();
  await expect(page.getByText('Изменён доступ к группам · готово')).toBeVisible();
  await press(page, 'Назад');

  await press(page, 'Закрыть команду');
  await button(page, 'Закрыть команду').last().tap();
  await expect(page.getByText('Команд пока нет')).toBeVisible();
});

test('a new team opens although the service spells its name in another way', async ({
  page,
  account,
}) => {
  await openTeams(page);
  const team = await account.request('POST', '/team/workspaces', { name: 'Моя редакция' });
  await account.fault({ method: 'POST', path: '/team/workspaces', status: 201, body: team });
  await page.getByLabel('Название, например «Редакция»').fill('Моя  редакция');
  await press(page, 'Создать команду');
  await expect(button(page, 'Закрыть команду')).toBeVisible();
});

test('a request that fails in the background takes neither the page nor the keyboard away', async ({
  page,
  account,
}) => {
  await account.request('POST', '/team/workspaces', { name: 'Редакция' });
  await openTeams(page);
  await press(page, 'Редакция');
  await press(page, 'Пригласить редактора');
  const email = page.getByLabel('Почта коллеги в RAZUDE');
  await email.pressSequentially('anna@');
  // The next round of what an open page asks for every few seconds.
  await account.fault({ method: 'GET', path: '/team/*', lost: 'request', times: 20 });
  const path = '/team/state';
  const asked = (await account.log('GET', path)).length;
  await expect.poll(async () => (await account.log('GET', path)).length).toBeGreaterThan(asked + 1);
  await page.keyboard.type('example.com');
  await expect(email).toHaveValue('anna@example.com');
});

test('connecting stops at the first community of which nobody knows whether it is connected', async ({
  page,
  account,
}) => {
  const { id } = await account.request<TeamWorkspace>('POST', '/team/workspaces', {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${id}/communities`;
  await openTeams(page);
  await press(page, 'Редакция');
  await press(page, 'Сообщества команды');
  await tick(page, 'Город у моря');
  await tick(page, 'Тёплая кухня');
  await account.fault({ method: 'POST', path, lost: 'request', outage: 60_000 });
  await press(page, 'Подключить выбранные (2)');
  await waitInVain(page, /: не удалось понять, подключилась ли группа/);
  expect(await account.log('POST', path)).toHaveLength(1);
  await account.clearFaults();
  await press(page, 'Подключить выбранные (2)');
  await expect(page.getByText('Доступ к ВКонтакте работает')).toHaveCount(2);
});

test('communities that the service refuses are asked for again from the invitation', async ({
  page,
  account,
  baseURL,
}) => {
  const editor = await testAccount(baseURL ?? '');
  const { path } = await testTeam(account, editor, TOWN);
  const body = { detail: 'Сервис обновляется' };
  await account.fault({ path: `${path}/communities`, status: 503, body, times: 99 });
  await openTeams(page);
  await press(page, 'Редакция');
  await expect(page.getByText('Не загрузились. Сервис обновляется')).toBeVisible();
  await press(page, 'Пригласить редактора');
  await account.clearFaults();
  await press(page, 'Повторить');
  await expect(page.getByRole('checkbox', { name: 'Город у моря' })).toBeVisible();
});

test('communities are connected although the owner leaves the team, and a refusal finds him', async ({
  page,
  account,
}) => {
  const { id } = await account.request<TeamWorkspace>('POST', '/team/workspaces', {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${id}/communities`;
  await openTeams(page);
  await press(page, 'Редакция');
  await press(page, 'Сообщества команды');
  await tick(page, 'Город у моря');
  await tick(page, 'Тёплая кухня');
  await tick(page, 'Приют «Добрая лапа»');
  await account.fault(
    { method: 'POST', path, held: 'request' },
    { method: 'POST', path, status: 409, body: { detail: 'Группу ведёт другая команда' } },
  );
  await press(page, 'Подключить выбранные (3)');
  await press(page, 'Назад');
  await press(page, 'Назад');
  await expect(page.getByText('Вы владелец')).toBeVisible();
  await account.letGo();
  await expect(
    page.getByText(/^Не подключено к команде: .+ Группу ведёт другая команда$/),
  ).toBeVisible();
  await expect.poll(() => account.request<unknown[]>('GET', path)).toHaveLength(2);
});

test('a team is created once, although its form is opened again before the reply', async ({
  page,
  account,
}) => {
  await openTeams(page);
  const name = page.getByLabel('Название, например «Редакция»');
  await name.fill('Редакция');
  await account.fault({ method: 'POST', path: '/team/workspaces', held: 'reply' });
  await press(page, 'Создать команду');
  await press(page, 'Назад');
  await press(page, 'Команда');
  await expect(name).toHaveValue('Редакция');
  await account.letGo();
  await expect(name).toHaveValue('');
  await expect(button(page, 'Редакция')).toBeVisible();
});

test('the switch for ads asks for the same again while nobody knows whether it was set', async ({
  page,
  account,
}) => {
  const { id } = await account.request<TeamWorkspace>('POST', '/team/workspaces', {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${id}/editors-ads`;
  await openTeams(page);
  await press(page, 'Редакция');
  const ads = page.getByRole('switch', { name: 'Редакторы могут вести рекламные записи' });
  await account.fault(
    { method: 'PUT', path, lost: 'reply' },
    { method: 'GET', path: '/team/*', lost: 'request', times: 999 },
  );
  await ads.tap();
  await waitInVain(page, /^Возможно, права редакторов на рекламу не изменены/);
  await ads.tap();
  await expect.poll(async () => (await account.log('PUT', path)).length).toBe(2);
  await account.clearFaults();
  await expect(ads).toBeChecked();
  expect((await account.log('PUT', path)).map(({ body }) => body)).toEqual([
    { editors_ads: true },
    { editors_ads: true },
  ]);
});

test('what two devices of the owner close for an editor stays closed', async ({
  page,
  account,
  baseURL,
}) => {
  const editor = await testAccount(baseURL ?? '');
  const { path, communities, findEditor } = await testTeam(account, editor, TOWN, KITCHEN, SHELTER);
  const [town, kitchen] = communities.map(({ id }) => id);

  await openTeams(page);
  await press(page, 'Редакция');
  await press(page, new RegExp(`${editor.email}. Редактор`));
  await tick(page, 'Тёплая кухня');
  // This device doesn't learn of the other one's change before its own is on the way.
  await account.fault({ method: 'GET', path: `${path}/members`, held: 'request', times: 5 });
  await press(page, 'Сохранить доступ');
  await account.request('PATCH', `${path}/members/${(await findEditor())?.id}`, {
    community_ids: [town, kitchen],
  });
  await press(page, 'Сохранить');
  await account.letGo();
  await expect.poll(async () => (await findEditor())?.community_ids).toEqual([town]);
  await expect(page.getByRole('checkbox')).toHaveCount(1);
});

test('an invitation that is accepted while its owner withdraws it is said to be accepted', async ({
  page,
  account,
  baseURL,
}) => {
  const { workspace, community } = await testTeam(account, await testAccount(baseURL ?? ''), TOWN);
  const invited = await testAccount(baseURL ?? '', { data: { acceptsInvitations: true } });
  await account.request('POST', `/team/workspaces/${workspace.id}/invitations`, {
    email: invited.email,
    community_ids: [community.id],
  });
  await openTeams(page);
  await press(page, 'Редакция');
  await press(page, /Ждём ответа/);
  await invited.finishWork();
  await press(page, 'Отозвать приглашение');
  await expect(page.getByText(`Приглашение для ${invited.email} уже принято`)).toBeVisible();
  await expect(button(page, /Редактор\./)).toHaveCount(2);
});

test('a team that is open in another tab stays as it is when access to this one ends', async ({
  page,
  account,
}) => {
  const team = await joinTeam(account, [TOWN]);
  await account.request('POST', '/team/workspaces', { name: 'Афиша' });
  await openTab(page, 'Гараж');
  await press(page, 'Команда');
  await press(page, 'Афиша');
  await press(page, 'История командной работы');
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await page.getByText('Приглашения, участники и сообщества').filter({ visible: true }).tap();
  await press(page, 'Редакция');
  await expect(page.getByText('Доступ к ВКонтакте работает')).toBeVisible();
  await team.removeEditor();
  await press(page, 'Обновить сообщества');
  await expect(page.getByText('Ваш доступ к команде изменился')).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await expect(page.getByText('Команда создана · готово')).toBeVisible();
});

test('a team whose reply was lost is found again under the name that the service has given it', async ({
  page,
  account,
}) => {
  const path = '/team/workspaces';
  await openTeams(page);
  await page.route(`**${path}`, async (route) => {
    if (route.request().method() !== 'POST') return route.fallback();
    await account.request('POST', path, { name: 'Редакция города' });
    await route.abort();
  });
  await page.getByLabel('Название, например «Редакция»').fill('Редакция  города');
  await press(page, 'Создать команду');
  await expect(page.getByText('Команда «Редакция города» уже создана.')).toBeVisible();
});
