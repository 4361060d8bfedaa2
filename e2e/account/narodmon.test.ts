/*
 * Works through the sensor screen with an account that already has the key «old». The first test
 * is one long chain: device numbers are searched, the sensors found become variables, and these
 * are then renamed and deleted, so each step needs the state left by the one before. Requests sent
 * through the account play a second device or read what was really stored. The other tests cover
 * the key alone: while its save is running, and when it is empty.
 */
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { answer, button, openTab } from '../user';

test.use({ data: connectedAccount({ narodmon_api_key: 'old' }) });

test('sensors become variables; a key that is typed but not saved stays typed', async ({
  page,
  account,
}) => {
  await openTab(page, 'Ещё');
  await button(page, 'Инструменты').click();
  await button(page, 'Народмон').click();
  const key = page.getByRole('textbox', { name: 'API-ключ' });
  await expect(key).toHaveValue('old');
  await key.fill('new');
  const devices = page.getByLabel('ID устройства');
  await devices.fill('D12345');
  await button(page, 'Найти датчики').click();
  await expect(page.getByText('Введите ID устройства')).toBeVisible();

  // Another device saves something else meanwhile.
  await account.request('POST', '/settings', { vk_token: 'other', notify_errors: false });
  // The list is stored as numbers, [12345, 67890], and the field is rewritten with a space after
  // the comma. The search saves these ids but not the typed key: storage keeps «old» while the
  // field shows «new». What the other device saved must survive too, so the search may not send
  // back settings it read earlier.
  await devices.fill('12345,67890');
  await button(page, 'Найти датчики').click();
  await expect(page.getByText('Найдено: 4 датчика')).toBeVisible();
  await expect(devices).toHaveValue('12345, 67890');
  await expect(key).toHaveValue('new');
  expect(await account.request('GET', '/settings')).toMatchObject({
    ...{ narodmon_api_key: 'old', narodmon_device_ids: [12345, 67890] },
    ...{ vk_token: 'other', notify_errors: false },
  });

  await account.fault({ path: '/variables/discover-narodmon', status: 400, body: {} });
  await button(page, 'Найти датчики').click();
  // The count of two is the successful search and this failed one. It also proves that «D12345»
  // was turned down without a request, which would have made three.
  await expect.poll(() => account.log('POST', '/variables/discover-narodmon')).toHaveLength(2);
  await expect(button(page, 'Найти датчики')).toBeEnabled();
  // The failed second search must not drop the four sensors found by the first.
  await button(page, 'Синхронизировать').click();
  await expect(page.getByText('Переменные (4)')).toBeVisible();

  await button(page, 'Переименовать {температура_воды}').click();
  // «подписчики» is refused as well, although it isn't among the variables listed at the end.
  for (const taken of ['ветер_у_пирса', 'подписчики']) {
    await page.getByLabel('Новое имя').fill(taken);
    await button(page, 'Переименовать').click();
    await expect(page.getByText(`Переменная {${taken}} уже есть`)).toBeVisible();
  }
  // The braces are taken off before saving: {море} is stored as море.
  await page.getByLabel('Новое имя').fill('{море}');
  // The rename is carried out and only its reply is lost, yet the user must be told that it
  // worked.
  await account.fault({ method: 'PUT', path: '/variables/*', lost: 'reply' });
  await button(page, 'Переименовать').click();
  await expect(page.getByText('Имя обновлено')).toBeVisible();
  await button(page, 'Удалить {ветер_у_пирса}').click();
  await answer(page, 'Удалить');
  await expect(page.getByText('Переменная удалена')).toBeVisible();
  const variables = await account.request<{ name: string }[]>('GET', '/variables');
  // Four variables less the deleted one leave three, and toEqual checks their order too.
  expect(variables.map(({ name }) => name)).toEqual([
    'море',
    'температура_воздуха',
    'датчик_52001',
  ]);
});

test('sensors are looked for once the key is saved', async ({ page, account }) => {
  await openTab(page, 'Ещё');
  await button(page, 'Инструменты').click();
  await button(page, 'Народмон').click();
  await page.getByRole('textbox', { name: 'API-ключ' }).fill('new');
  // Holding the request keeps the save unfinished long enough to see the search button disabled.
  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  await button(page, 'Сохранить ключ').click();
  await expect(button(page, 'Найти датчики')).toBeDisabled();
  await account.letGo();
  await expect(button(page, 'Найти датчики')).toBeEnabled();
});

test('a deleted key is called deleted, and nothing is saved without one', async ({
  page,
  account,
}) => {
  await openTab(page, 'Ещё');
  await button(page, 'Инструменты').click();
  await button(page, 'Народмон').click();
  await page.getByRole('textbox', { name: 'API-ключ' }).fill('');
  await button(page, 'Сохранить ключ').click();
  await expect(page.getByText('API-ключ удалён')).toBeVisible();
  await button(page, 'Сохранить ключ').click();
  await expect(page.getByText('Введите ключ')).toBeVisible();
  // Two presses but one POST: the first deleted the key, the second had nothing to delete.
  expect(await account.log('POST', '/settings')).toHaveLength(1);
});
