import type { Locator, Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { communityKey, ownKey } from '../../service/vk/demoKeys';
import { expect, test } from '../fixtures';
import { share } from '../share';
import { answer, button, press } from '../user';

test.use({ data: {} });

const login = 'Войти через ВКонтакте';

/** Touches a button that leads to VK, and gives VK's window. */
async function goToVk(page: Page, name: string) {
  const opened = page.waitForEvent('popup');
  await press(page, name);
  return opened;
}

async function openComposer(page: Page) {
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await press(page, 'Создать запись');
}

test.describe('a new user', () => {
  test.use({ startSignedIn: false });

  test('comes from registration to a published post in eleven touches', async ({ page }) => {
    let touches = 0;
    const touch = (target: Locator) => {
      touches += 1;
      return target.tap();
    };
    await page.goto('/');
    await page.getByText('Зарегистрироваться').tap();
    await page.getByPlaceholder('Имя').fill('Анна');
    await page.getByPlaceholder('Email').fill(`${crypto.randomUUID()}@example.com`);
    await page.getByPlaceholder(/^Пароль/).fill('secret-123');
    await page.getByText('Принимаю').tap({ position: { x: 5, y: 5 } });
    await page.getByRole('checkbox', { name: /^Даю согласие/ }).tap();
    await press(page, 'Зарегистрироваться');

    await touch(page.getByRole('tab', { name: 'Гараж' }));
    await touch(button(page, 'Создать запись'));
    await page.getByLabel('Текст поста').fill('Открываем веранду');
    await touch(button(page, login));
    const opened = page.waitForEvent('popup');
    await touch(button(page, login));
    const vk = await opened;
    await touch(button(vk, 'Разрешить'));
    await touch(button(vk, 'Да, это я'));
    await expect(page.getByText('Вы вошли как Анна Смирнова')).toBeVisible();
    await touch(button(page, 'Далее'));
    await touch(page.getByRole('checkbox', { name: 'Город у моря' }));
    await touch(button(page, 'Подключить выбранные (1) и продолжить'));

    // The post begun before is still there, and goes where the user has just come from.
    await expect(page.getByLabel('Текст поста')).toHaveValue('Открываем веранду');
    await expect(page.getByText('В: Город у моря')).toBeVisible();
    await touch(button(page, 'В VK'));
    await touch(button(page, 'Отправить'));
    await expect(page.getByText(/^Новость отправлена в VK/)).toBeVisible();
    expect(touches).toBe(11);
  });
});

test('a newcomer soon sees how to begin, though nobody answers whether he is in a team', async ({
  page,
  account,
}) => {
  await account.fault({ path: '/team/state', held: 'request', times: 9 });
  await page.goto('/');
  await expect(button(page, login)).toBeVisible();
});

test('Android ends the app while VK is open: the next start knows of the login', async ({
  page,
  context,
}) => {
  await page.goto('/');
  await openComposer(page);
  await press(page, login);
  const vk = await goToVk(page, login);
  await press(vk, 'Разрешить');
  await page.close();
  await press(vk, 'Да, это я');
  await expect(vk.getByText('Готово')).toBeVisible();

  const next = await context.newPage();
  await next.goto('/');
  await openComposer(next);
  await press(next, 'Добавить сообщество');
  await expect(next.getByRole('checkbox', { name: 'Город у моря' })).toBeVisible();
});

test.describe('a login that VK has ended', () => {
  const ended = {
    vk_token_invalid_at: new Date().toISOString(),
    vk_token_invalid_reason: 'relogin',
  };
  test.use({ data: connectedAccount(ended) });

  test('is renewed: a closed window counts for nothing, another page shows what it can’t do', async ({
    page,
    account,
  }) => {
    await page.goto('/');
    await openComposer(page);
    await press(page, login);
    await expect(page.getByText(/^Вход ВКонтакте истёк\. Войдите снова/)).toBeVisible();
    await expect(button(page, 'Далее')).toBeHidden();

    await (await goToVk(page, login)).close();
    await expect(page.getByText(/^Вход отменён/)).toBeVisible();
    await expect(button(page, 'Далее')).toBeHidden();

    const vk = await goToVk(page, login);
    await press(vk, 'Другая страница');
    await press(vk, 'Дмитрий Волков');
    await press(vk, 'Разрешить');
    await press(vk, 'Да, это я');
    await expect(page.getByText(/нет прав в сообществах: Город у моря, Приют/)).toBeVisible();

    const again = await goToVk(page, 'Это не я');
    await press(again, 'Анна Смирнова');
    await press(again, 'Разрешить');
    await press(again, 'Да, это я');
    await expect(page.getByText('Вы вошли как Анна Смирнова')).toBeVisible();
    await expect(page.getByText(/нет прав/)).toBeHidden();
    await press(page, 'Далее');
    await expect(page.getByLabel('Текст поста')).toBeVisible();
    const { vk_token_invalid_at } = await account.request<Settings>('GET', '/settings');
    expect(vk_token_invalid_at).toBeNull();
  });
});

test.describe('without a community', () => {
  test.use({ data: connectedAccount({ groups: [] }) });

  test('one that can’t be connected is told of on whichever page the user is by then', async ({
    page,
    account,
  }) => {
    await page.goto('/');
    await openComposer(page);
    await press(page, 'Добавить сообщество');
    await page.getByRole('checkbox', { name: 'Город у моря' }).tap();
    const refused = { status: 403, body: { detail: 'Тариф не позволяет' } };
    await account.fault({ method: 'POST', path: '/settings', held: 'request', ...refused });
    await press(page, /^Подключить выбранные/);
    await press(page, 'Пропустить пока');
    await account.letGo();
    await expect(page.getByText('Сообщество не подключено. Тариф не позволяет')).toBeVisible();
  });
});

const address = (id: number) =>
  `https://oauth.vk.com/blank.html#access_token_${id}=${communityKey(id)}&expires_in=0`;

test.describe('without communities’ keys', () => {
  const groups = [
    { group_id: String(KITCHEN), display_name: 'Тёплая кухня' },
    { group_id: String(TOWN), display_name: 'Город у моря' },
  ];
  test.use({ data: connectedAccount({ groups }) });

  test('a key goes to its own community only, shared or typed', async ({ page, account }) => {
    const keys = async () =>
      (await account.request<Settings>('GET', '/settings')).groups.map(
        (group) => group.community_token,
      );
    await page.goto('/');
    await share(page, { text: address(TOWN) });
    await expect(page.getByText(/^vk1\.a\.….{4}$/)).toBeVisible();
    await press(page, 'Не сейчас');

    await press(page, 'Получить ключ');
    await page.getByLabel('Ключ сообщества', { exact: true }).fill(address(KITCHEN));
    await press(page, 'Проверить ключ');
    await expect(page.getByText(/^Это ключ сообщества «Тёплая кухня», а нужен/)).toBeVisible();

    await share(page, { text: address(TOWN) });
    await expect(button(page, 'Проверить ключ')).toBeHidden();
    await account.fault({ path: '/verify/vk-token', lost: 'request' });
    await press(page, 'Вставить');
    // Without a connection the key waits in its field, also while another one is offered.
    await expect(button(page, 'Проверить ключ')).toBeVisible();
    await share(page, { text: address(KITCHEN) });
    await press(page, 'Не сейчас');
    await press(page, 'Проверить ключ');
    await press(page, 'Сохранить');
    await expect(page.getByText('Ключ получен')).toBeVisible();

    await press(page, 'Получить ключ');
    await page.getByLabel('Ключ сообщества', { exact: true }).fill('vk1.a.');
    await page.keyboard.press('Escape');
    await press(page, 'Пропустить пока');
    await answer(page, 'Остаться');
    await press(page, 'Пропустить пока');
    await answer(page, 'Выйти');
    expect(await keys()).toEqual(['', communityKey(TOWN)]);

    // A key for a community that isn't connected yet leads to the community step first.
    await share(page, { text: address(SHELTER) });
    await press(page, 'Добавить сообщество');
    await page.getByRole('checkbox', { name: 'Приют' }).tap();
    await press(page, /^Подключить выбранные/);
    await press(page, 'Вставить');
    await press(page, 'Сохранить');
    await press(page, 'Готово');
    expect(await keys()).toEqual(['', communityKey(TOWN), communityKey(SHELTER)]);
  });
});

test.describe('with a community that is stored by its short name', () => {
  const groups = [{ group_id: 'gorod_u_morya', display_name: 'Город у моря' }];
  test.use({ data: connectedAccount({ groups }) });

  test('a shared key finds it, once VK can tell its number', async ({ page, account }) => {
    await account.fault({ path: '/vk/proxy', vk: 'groups.getById', status: 403, times: 99 });
    await page.goto('/');
    await share(page, { text: address(TOWN) });
    await expect(page.getByText(/^Не удалось узнать у ВКонтакте/)).toBeVisible();
    await account.clearFaults();
    await press(page, 'Повторить');
    await expect(page.getByText(/^vk1\.a\.….{4}$/)).toBeVisible();
    await press(page, 'Вставить');
    await press(page, 'Сохранить');
    await expect(page.getByText('Ключ получен')).toBeVisible();
    const settings = await account.request<Settings>('GET', '/settings');
    expect(settings.groups[0]?.community_token).toBe(communityKey(TOWN));
  });
});

test.describe('with VK but no community', () => {
  test.use({ data: connectedAccount({ groups: [] }) });

  test('a key waits until its own community is connected, another one first', async ({
    page,
    account,
  }) => {
    await page.goto('/');
    await press(page, 'Добавить сообщество');
    await share(page, { text: address(SHELTER) });
    await press(page, 'Добавить сообщество');
    await press(page, /Ввести ссылку вручную/);
    const name = page.getByPlaceholder('Название');
    await name.fill('Город у моря');
    await page.getByPlaceholder(/^Ссылка на сообщество/).fill('vk.com/gorod_u_morya');
    await press(page, 'Далее');
    await press(page, 'Добавить сообщество');
    await expect(name).toHaveValue('');
    await page.getByRole('checkbox', { name: 'Приют «Добрая лапа»' }).tap();
    await press(page, /^Подключить выбранные/);
    await press(page, 'Вставить');
    await press(page, 'Сохранить');
    await expect(page.getByText('Ключ получен')).toBeVisible();
    const { groups } = await account.request<Settings>('GET', '/settings');
    expect(groups.map((group) => [group.group_id, group.community_token])).toEqual([
      [String(TOWN), ''],
      [String(SHELTER), communityKey(SHELTER)],
    ]);
  });
});

test('whoever leaves the wizard while it adds a community hears that it failed', async ({
  page,
  account,
}) => {
  await account.request('POST', '/settings', { vk_token: ownKey });
  await page.goto('/');
  await press(page, 'Добавить сообщество');
  await page.getByRole('checkbox', { name: 'Город у моря' }).tap();
  const body = { detail: 'Сообщество занято' };
  await account.fault({ method: 'POST', path: '/settings', held: 'request', status: 422, body });
  await press(page, /^Подключить выбранные/);
  // One ticked now would not be connected.
  await expect(page.getByRole('checkbox', { name: 'Тёплая кухня' })).toBeDisabled();
  await press(page, 'Пропустить пока');
  await expect(button(page, 'Пропустить пока')).toBeHidden();
  await account.letGo();
  await expect(page.getByText('Сообщество занято')).toBeVisible();
});

test('a key shared while a login waits comes first and leaves the login be', async ({ page }) => {
  await page.goto('/');
  await openComposer(page);
  await press(page, login);
  const vk = await goToVk(page, login);
  await share(page, { text: address(TOWN) });
  await press(page, 'Пропустить пока');
  await expect(page.getByText('Ждём ответ ВКонтакте…')).toBeVisible();
  await press(vk, 'Разрешить');
  await press(vk, 'Да, это я');
  await expect(page.getByText('Вы вошли как Анна Смирнова')).toBeVisible();
});

test('a build that asks for VK first lets a new account in once it is connected', async ({
  page,
}) => {
  await page.goto('/?wizard');
  await expect(button(page, 'Пропустить пока')).toBeHidden();
  const vk = await goToVk(page, login);
  await press(vk, 'Разрешить');
  await press(vk, 'Да, это я');
  await press(page, 'Далее');
  await press(page, 'Пропустить пока');
  await expect(page.getByText('Вход ВКонтакте: есть · Сообществ: 0')).toBeVisible();
  await press(page, 'Начать работу');
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
});

test('a key shared while a new account is set up is saved once its community is there', async ({
  page,
}) => {
  await page.goto('/?wizard');
  await expect(button(page, login)).toBeVisible();
  await share(page, { text: address(TOWN) });
  await press(page, 'Добавить сообщество');
  const vk = await goToVk(page, login);
  await press(vk, 'Разрешить');
  await press(vk, 'Да, это я');
  await press(page, 'Далее');
  await page.getByRole('checkbox', { name: 'Город у моря' }).tap();
  await press(page, /^Подключить выбранные/);
  await press(page, 'Вставить');
  await press(page, 'Сохранить');
  await press(page, 'Готово');
  await expect(page.getByText(/Ключ сообщества: 1 из 1/)).toBeVisible();
});
