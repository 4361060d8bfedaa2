import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { confirmEmail, inviteToTeam, joinTeam } from '../../service/testing/testTeam';
import { expect, test } from '../fixtures';
import { button, leaveApp, openTab, press, returnToApp } from '../user';

// The account on screen is an editor, who needs no VK of his own.
test.use({ data: {} });

async function openTeam(page: Page) {
  await openTab(page, 'Ещё');
  await press(page, 'Команда');
  await press(page, 'Редакция');
}

/** Not in the garage, on the tab beside this one. */
const community = (page: Page, name: string) => page.getByText(name).filter({ visible: true });

const lostAccess = (page: Page) => page.getByText('Ваш доступ к команде изменился');

test('an editor confirms his address, accepts, sees his communities and the history, and leaves', async ({
  page,
  account,
}) => {
  await inviteToTeam(account, [TOWN]);
  await page.goto('/');
  await expect(page.getByText('Вместе с владельцем вы будете вести группу').first()).toBeVisible();
  await expect(button(page, 'Принять')).toBeDisabled();
  await press(page, 'Получить код');
  const code = page.getByLabel('Код из письма');
  await expect(code).toBeVisible();
  await leaveApp(page);
  await returnToApp(page);
  await code.fill('12-34 56');
  await press(page, 'Подтвердить почту');
  await press(page, 'Принять');
  await expect(page.getByText('Вы в команде «Редакция»')).toBeVisible();
  await expect(button(page, 'Принять')).toBeHidden();

  await openTeam(page);
  await expect(community(page, 'Город у моря')).toBeVisible();
  await expect(community(page, 'Тёплая кухня')).toBeHidden();
  await press(page, 'История командной работы');
  await expect(page.getByText('Приглашение принято · готово')).toBeVisible();
  await press(page, 'Назад');

  await press(page, 'Выйти из команды');
  await press(page, 'Выйти');
  await expect(lostAccess(page)).toBeVisible();
  await expect(page.getByText('Команд пока нет')).toBeVisible();
  // What other pages knew of teams was dropped too, and is there again.
  await press(page, 'Назад');
  await expect(button(page, 'Команда')).toBeVisible();
});

test('a wrong code is refused at once, though the app may load nothing for a minute', async ({
  page,
  account,
}) => {
  await inviteToTeam(account, [TOWN]);
  await page.goto('/');
  await account.fault({ method: 'POST', path: '/team/email/request', status: 429 });
  await press(page, 'Получить код');
  await expect(page.getByText('Слишком много запросов')).toBeVisible();
  await press(page, 'Получить код');
  await page.getByLabel('Код из письма').fill('000000');
  await press(page, 'Подтвердить почту');
  await expect(page.getByText('Неверный или устаревший код')).toBeVisible();
  await press(page, 'Отправить код ещё раз');
  await expect(page.getByLabel('Код из письма')).toHaveValue('');
});

test('a code can be typed although nobody knows whether it was sent', async ({ page, account }) => {
  await inviteToTeam(account, [TOWN]);
  await page.goto('/');
  const path = '/team/email/request';
  await account.fault({ path, lost: 'reply' }, { path, status: 200 });
  await press(page, 'Получить код');
  await expect(page.getByText('Неизвестно, отправлен ли код')).toBeVisible();
  await expect(page.getByLabel('Код из письма')).toBeVisible();
  // Here the service may answer with nothing.
  await press(page, 'Отправить код ещё раз');
  await expect(page.getByText('Код отправлен ещё раз')).toBeVisible();
});

test('the garage knows a new team at once, although the reply to the answer was lost', async ({
  page,
  account,
}) => {
  await inviteToTeam(account, [TOWN]);
  await confirmEmail(account);
  await openTab(page, 'Гараж');
  await press(page, 'Команда, есть приглашение');
  await account.fault({ method: 'POST', path: '/team/invitations/*', lost: 'reply' });
  await press(page, 'Принять');
  await expect(page.getByText('Вы в команде «Редакция»')).toBeVisible();
  await press(page, 'Назад');
  await expect(button(page, /^Выбрать группу гаража: Город у моря/)).toBeVisible();
});

test('an invitation that is withdrawn while it is accepted says so and goes', async ({
  page,
  account,
}) => {
  const team = await inviteToTeam(account, [TOWN]);
  await confirmEmail(account);
  await page.goto('/');
  await expect(button(page, 'Принять')).toBeVisible();
  // The other tabs load the invitations too, a moment after the start.
  await account.fault({ method: 'GET', path: '/team/invitations', held: 'request', times: 9 });
  await team.withdrawInvitation();
  await press(page, 'Принять');
  await account.letGo();
  await expect(page.getByText('Приглашение в команду «Редакция» отозвано')).toBeVisible();
  await expect(button(page, 'Принять')).toBeHidden();
});

test('an invitation that has run out while it was on screen says so', async ({ page, account }) => {
  await inviteToTeam(account, [TOWN]);
  await confirmEmail(account);
  await account.hideClock();
  await page.clock.install();
  await page.goto('/');
  await expect(button(page, 'Принять')).toBeEnabled();
  await page.clock.setSystemTime(Date.now() + 8 * 24 * 3_600_000);
  await press(page, 'Принять');
  await expect(page.getByText('Приглашение в команду «Редакция» истекло')).toBeVisible();
  await expect(button(page, 'Принять')).toBeDisabled();
});

test('nothing of a team can be read once the access was narrowed or taken away', async ({
  page,
  account,
}) => {
  const team = await joinTeam(account, [TOWN, KITCHEN]);
  await openTeam(page);
  const secrets = page.getByText(/Редакция|Тёплая кухня|Город у моря/).filter({ visible: true });
  await expect(secrets).toHaveCount(3);

  // In the background, with a question open above the page.
  await press(page, 'Выйти из команды');
  const question = page.getByText('Выйти из команды «Редакция»?');
  await expect(question).toBeVisible();
  await leaveApp(page);
  await expect(secrets).toHaveCount(0);
  await account.fault({ path: '/team/state', held: 'request', times: 9 });
  await returnToApp(page);
  await expect(page.getByRole('heading', { name: 'Данные команды скрыты' })).toBeVisible();
  await expect(secrets).toHaveCount(0);
  await account.letGo();
  await expect(question).toBeVisible();

  await leaveApp(page);
  await team.narrow([TOWN]);
  await returnToApp(page);
  await expect(lostAccess(page)).toBeVisible();
  await expect(question).toBeHidden();
  await press(page, 'Редакция');
  await expect(community(page, 'Город у моря')).toBeVisible();
  await expect(community(page, 'Тёплая кухня')).toBeHidden();

  // While the page is open.
  await team.removeEditor();
  await press(page, 'Обновить сообщества');
  await expect(page.getByText('Команд пока нет')).toBeVisible();
  await expect(secrets).toHaveCount(0);
});

test('an invited editor comes past the VK login to the garage of his team', async ({
  page,
  account,
}) => {
  await inviteToTeam(account, [TOWN]);
  await confirmEmail(account);
  await page.goto('/?wizard');
  await press(page, 'Вход для редакторов');
  await account.fault({ path: '/team/workspaces/*/communities', status: 502 });
  await press(page, 'Принять');
  await expect(page.getByText('Проверьте интернет')).toBeVisible();
  await press(page, 'Редакция');
  await expect(page.getByRole('tab', { name: 'Гараж', selected: true })).toBeVisible();
  await expect(button(page, /^Выбрать группу гаража: Город у моря/)).toBeVisible();
  // An editor needs no VK of his own, at no later start either.
  const settings = page.waitForResponse(/\/settings$/);
  await page.reload();
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
  await settings;
  await expect(button(page, 'Добавить ярлык')).toBeVisible();
  await expect(page.getByText('Войдите через ВКонтакте')).toHaveCount(0);
});

test('before the setup, the way to his communities leads an owner back to it', async ({ page }) => {
  await page.goto('/?wizard');
  await press(page, 'Вход для редакторов');
  await page.getByPlaceholder(/^Название/).fill('Редакция');
  await press(page, 'Создать команду');
  await press(page, 'Сообщества команды');
  await press(page, 'Открыть сообщества VK');
  await expect(button(page, 'Вход для редакторов')).toBeVisible();
});

test('who opened the settings without reception finds the way to his teams there later', async ({
  page,
}) => {
  await openTab(page, 'Гараж');
  await page.route('**/team/state', (route) => route.abort());
  const failed = page.waitForEvent('requestfailed');
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await failed;
  await expect(button(page, 'Аккаунт')).toBeVisible();
  await expect(button(page, 'Команда')).toBeHidden();
  await page.unroute('**/team/state');
  await page.getByRole('tab', { name: 'Лента' }).tap();
  await expect(page.getByRole('tab', { name: 'Лента', selected: true })).toBeVisible();
  await page.getByRole('tab', { name: 'Ещё' }).tap();
  await expect(button(page, 'Команда')).toBeVisible();
});

test('who goes back while his team is loading stays in the setup', async ({ page, account }) => {
  await inviteToTeam(account, [TOWN]);
  await confirmEmail(account);
  await page.goto('/?wizard');
  await press(page, 'Вход для редакторов');
  await account.fault({ path: '/team/workspaces/*/communities', held: 'request' });
  await press(page, 'Принять');
  await expect(page.getByText('Вы в команде «Редакция»')).toBeVisible();
  await press(page, 'Назад');
  const loaded = page.waitForResponse(/communities$/);
  await account.letGo();
  await loaded;
  await press(page, 'Вход для редакторов');
  await expect(page.getByText('Вы редактор · Открыть Гараж')).toBeVisible();
});
