import type { Page } from '@playwright/test';
import { expect, test } from '../fixtures';
import { button } from '../user';

test.use({ startSignedIn: false, data: {} });

const field = (page: Page, name: string) => page.getByPlaceholder(name, { exact: true });
const isIn = (page: Page) => expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();

test('signs in: a wrong password, no network and a hasty finger cost nothing', async ({
  page,
  account,
}) => {
  await page.goto('/');
  await field(page, 'Email').fill(` ${account.email} `);
  await field(page, 'Email').press('Enter');
  await expect(field(page, 'Пароль')).toBeFocused();
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Неверная почта или пароль');
  await expect(field(page, 'Пароль')).toHaveValue('wrong');

  await page.context().setOffline(true);
  await field(page, 'Пароль').fill(account.password);
  await button(page, 'Войти').tap();
  await expect(page.getByRole('alert')).toHaveText(/^Нет связи с сервером/);
  await page.context().setOffline(false);

  await account.fault({ path: '/auth/login', held: 'request' });
  const sentBefore = (await account.log('POST', '/auth/login')).length;
  await button(page, 'Войти').dblclick();
  await expect(button(page, 'Вход...')).toBeDisabled();
  await field(page, 'Пароль').press('Enter');
  await account.letGo();
  await isIn(page);
  expect(await account.log('POST', '/auth/login')).toHaveLength(sentBefore + 1);
});

test('registers once both consents are given; a taken e-mail is told beside its field', async ({
  page,
  account,
}) => {
  await page.goto('/');
  await page.getByText('Зарегистрироваться').tap();
  await field(page, 'Имя').fill('Анна Смирнова');
  await field(page, 'Email').fill(account.email);
  await field(page, 'Пароль (мин. 6 символов)').fill('12345');
  await page.getByRole('checkbox', { name: /^Даю согласие/ }).tap();

  const terms = page.getByRole('checkbox', { name: /^Принимаю оферту/ });
  const opened = page.waitForEvent('popup');
  await page.getByRole('link', { name: 'оферту' }).tap();
  await expect((await opened).getByRole('heading', { name: 'Оферта' })).toBeVisible();
  await expect(terms).not.toBeChecked();
  await expect(button(page, 'Зарегистрироваться')).toBeDisabled();
  await page.getByText('Принимаю').tap({ position: { x: 5, y: 5 } });
  await expect(terms).toBeChecked();

  await button(page, 'Зарегистрироваться').tap();
  await expect(page.getByText('Пароль слишком короткий')).toBeVisible();
  await field(page, 'Пароль (мин. 6 символов)').fill('новый пароль');
  await button(page, 'Зарегистрироваться').tap();
  await expect(page.getByText('Аккаунт с такой почтой уже есть')).toBeVisible();
  await expect(field(page, 'Email')).toBeFocused();

  await field(page, 'Email').fill(`new-${account.email}`);
  await page.context().setOffline(true);
  await button(page, 'Зарегистрироваться').tap();
  await expect(page.getByRole('alert')).toHaveText(/^Нет связи с сервером/);
  await page.context().setOffline(false);
  await button(page, 'Зарегистрироваться').tap();
  await isIn(page);
});

test('sets a new password with the code from the letter', async ({ page, account }) => {
  await page.goto('/');
  await page.getByText('Забыли пароль?').tap();
  await field(page, 'Email').fill(`x${account.email}`);
  await button(page, 'Отправить код').tap();
  await page.getByText('Изменить').tap();
  await field(page, 'Email').fill(account.email);
  await page.context().setOffline(true);
  await button(page, 'Отправить код').tap();
  await expect(page.getByRole('alert')).toHaveText(/^Нет связи с сервером/);
  await page.context().setOffline(false);
  // The letter may have come although the reply was lost.
  await page.getByText('Ввести код').tap();
  await expect(field(page, 'Код из письма')).toBeVisible();
  await page.getByText('Изменить').tap();
  await account.fault({ path: '/auth/password/forgot', held: 'request' });
  await button(page, 'Отправить код').tap();
  await expect(button(page, 'Отправляем...')).toBeDisabled();
  await field(page, 'Email').fill('somebody@else');
  await account.letGo();
  await expect(page.getByText(account.email)).toBeVisible();

  await field(page, 'Код из письма').fill('11-11 119');
  await expect(field(page, 'Код из письма')).toHaveValue('111111');
  await field(page, 'Новый пароль').fill(' новый пароль ');
  // While another code is on its way, nothing else is sent, and nothing else is told to have worked.
  await account.fault({ path: '/auth/password/forgot', held: 'request' });
  await page.getByText('Отправить код ещё раз').tap();
  await expect(button(page, 'Меняем...')).toBeDisabled();
  await field(page, 'Новый пароль').press('Enter');
  await account.letGo();
  await expect(page.getByText('Код отправлен ещё раз')).toBeVisible();
  await expect(page.getByText('Пароль изменён')).toHaveCount(0);
  // The field has room for the new code.
  await expect(field(page, 'Код из письма')).toHaveValue('');
  await field(page, 'Код из письма').fill('111111');
  await button(page, 'Сменить пароль').tap();
  await expect(page.getByRole('alert')).toHaveText('Неверный или устаревший код');
  await field(page, 'Код из письма').fill('123456');
  await button(page, 'Сменить пароль').tap();

  await expect(page.getByText('Пароль изменён, войдите с новым')).toBeVisible();
  await expect(field(page, 'Email')).toHaveValue('');
  await field(page, 'Email').fill(account.email);
  await field(page, 'Пароль').fill(' новый пароль ');
  await button(page, 'Войти').tap();
  await isIn(page);
});
