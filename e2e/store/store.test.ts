/*
 * Plays the ordering of a parser from both sides: the customer in the fixture's page, the staff in
 * a page with a session of its own. The helpers at the top walk through the menus, while orders
 * asks the service directly, so that a result can be checked apart from what a page shows. Several
 * tests set a fault on a request, act, and then compare the screen with what the service holds. A
 * fault has to be set before the press that meets it, and a held request waits for letGo.
 */
import type { Browser, Page } from '@playwright/test';
import type { OrderMessage, ParserOrder } from '@/records/parserOrders';
import type { Parser } from '@/records/parsers';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { signedIn } from '../signedIn';
import { button, isKept, openTab, waitInVain } from '../user';

/**
 * A page made by the browser itself gets a new context, so the staff's storage and cookies never
 * mix with those of the customer's page.
 */
const openStaffPage = async (browser: Browser, baseURL: string | undefined, staff: TestAccount) =>
  browser.newPage(signedIn(baseURL ?? '', staff));

/** A member of the staff who serves these customers only. */
const hire = (baseURL: string | undefined, ...customers: TestAccount[]) =>
  testAccount(baseURL ?? '', {
    data: {
      ...connectedAccount(),
      role: 'superadmin',
      customers: customers.map(({ email }) => email),
    },
  });

async function openStore(page: Page) {
  await openTab(page, 'Ещё');
  await page.getByRole('tab', { name: 'Парсеры' }).click();
  await button(page, 'Магазин парсеров').click();
}

async function openOrders(page: Page) {
  await openTab(page, 'Ещё');
  await button(page, 'Инструменты').click();
  await button(page, 'Заказы парсеров').click();
}

/**
 * Starts from the tab again, so a desk that already shows an order can call this to open it
 * afresh.
 */
async function openOrder(page: Page, name: string | RegExp) {
  await openOrders(page);
  await button(page, name).click();
}

async function say(page: Page, placeholder: string, text: string) {
  await page.getByPlaceholder(placeholder).fill(text);
  await button(page, 'Отправить сообщение').click();
}

const orders = (account: TestAccount) => account.request<ParserOrder[]>('GET', '/store/orders');

const picture = {
  name: 'sample.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8DwHwAFBQIAX8jx0gAAAABJRU5ErkJggg==',
    'base64',
  ),
};

test('a parser from its order to its delivery, with one order and one message whose replies are lost', async ({
  page,
  account,
  browser,
  baseURL,
}) => {
  // Triples the time limit, as this one test goes through the whole life of an order in two pages.
  test.slow();
  const staff = await hire(baseURL, account);
  await openStore(page);
  await expect(page.getByText('Заказов пока нет')).toBeVisible();
  // The spaces around the address are deliberate: the logged request below must hold 'rynok.ru'
  // without them.
  await page.getByPlaceholder('Ссылка на сайт').fill(' rynok.ru ');
  await page.getByPlaceholder(/^Что собирать/).fill('Цены на рыбу');
  await isKept(page, 'Цены на рыбу');
  // What is typed outlives the app.
  await openStore(page);
  await expect(page.getByPlaceholder(/^Что собирать/)).toHaveValue('Цены на рыбу');
  // The service takes the order but the page hears nothing back. The log must still show a single
  // POST, so the page has to find out in some other way than by sending again.
  await account.fault({ method: 'POST', path: '/store/request', lost: 'reply' });
  await button(page, 'Отправить заявку').click();
  await expect(page.getByText('Заявка отправлена — ждите решения')).toBeVisible();
  await expect(page.getByText('На рассмотрении')).toHaveCount(1);
  await expect(page.getByPlaceholder('Ссылка на сайт')).toHaveValue('');
  expect((await account.log('POST', '/store/request')).map(({ body }) => body)).toEqual([
    { source_url: 'rynok.ru', request_details: 'Цены на рыбу' },
  ]);

  const desk = await openStaffPage(browser, baseURL, staff);
  await openOrder(desk, /rynok\.ru/);
  await expect(desk.getByText('Статус: requested')).toBeVisible();
  await button(desk, 'Берём').click();
  await expect(desk.getByText('Статус: accepted')).toBeVisible();
  await say(desk, 'Ответ клиенту…', 'Здравствуйте!');
  await expect(desk.getByText('Здравствуйте!')).toBeVisible();

  await button(page, /^Открыть переписку/).click();
  await expect(page.getByText('Здравствуйте!')).toBeVisible();
  // Polled, because the message can be on screen before the service has counted it as read.
  await expect.poll(async () => (await orders(account))[0]?.unread).toBe(0);
  // The same words stand there from before.
  await say(page, 'Сообщение…', 'Спасибо');
  await expect(page.getByText('Спасибо')).toHaveCount(1);
  await expect(page.getByPlaceholder('Сообщение…')).toHaveValue('');
  // The lost reply now concerns a text equal to an earlier one. Two copies must result: one would
  // mean that the old message was taken for the new, three that it was sent twice.
  await account.fault({ method: 'POST', path: '/store/orders/*/messages', lost: 'reply' });
  await say(page, 'Сообщение…', 'Спасибо');
  await expect(page.getByPlaceholder('Сообщение…')).toHaveValue('');
  await expect(page.getByText('Спасибо')).toHaveCount(2);
  // The wait begins before the click and is awaited after it; begun later, it could miss the
  // event.
  const dialog = page.waitForEvent('filechooser');
  await button(page, 'Отправить фото').click();
  await (await dialog).setFiles(picture);
  await expect(button(page, 'Открыть фото')).toHaveCount(1);
  await expect(desk.getByText('Спасибо')).toHaveCount(2);
  await expect(button(desk, 'Открыть фото')).toHaveCount(1);

  const [order] = await orders(account);
  await account.happens('pays', { order: order?.id });
  // The order was paid for behind the desk's back, so it is opened again before the delivery.
  await openOrder(desk, /rynok\.ru/);
  await button(desk, 'Выдать парсер').click();
  await desk.getByPlaceholder('Название парсера').fill('Рыба');
  // The delivery happens although its reply is lost. The customer's list at the end must hold one
  // parser, not two.
  await staff.fault({ method: 'POST', path: '/admin/*/deliver', lost: 'reply' });
  await button(desk, 'Подтвердить выдачу').click();
  await expect(desk.getByText('Парсер выдан')).toBeVisible();
  await expect(desk.getByText('Статус: active')).toBeVisible();

  await button(page, 'Назад').click();
  await button(page, 'Магазин парсеров').click();
  // Stands for the customer coming back to the app, upon which the page is to show the delivery.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(page.getByText('Готово — парсер у вас')).toBeVisible();
  await button(page, 'Назад').click();
  await expect(page.getByText('Рыба', { exact: true })).toBeVisible();
  expect(await account.request<Parser[]>('GET', '/parsers')).toHaveLength(1);
});

test('an order changed after its reply was lost is not taken for the one that has arrived', async ({
  page,
  account,
}) => {
  await openStore(page);
  await page.getByPlaceholder('Ссылка на сайт').fill('rynok.ru');
  const details = page.getByPlaceholder(/^Что собирать/);
  await details.fill('Цены на рыбу');
  // Both faults are needed: the first hides that the order arrived, and the second keeps the page
  // from finding it in the list. With skip 1 the first reading passes and the next 50 are lost.
  await account.fault(
    { method: 'POST', path: '/store/request', lost: 'reply' },
    // Those after the one that precedes the order.
    { method: 'GET', path: '/store/orders', lost: 'request', skip: 1, times: 50 },
  );
  await button(page, 'Отправить заявку').click();
  await expect(page.getByText(/^Возможно, не удалось отправить заявку/)).toBeVisible();
  // The text now differs from the order the service already has. Once the faults are gone, the
  // second press must report the earlier order and keep the new text in the field, without
  // creating a second order.
  await details.fill('Цены на рыбу и мясо');
  await account.clearFaults();
  await button(page, 'Отправить заявку').click();
  await expect(page.getByText(/^Прежняя заявка всё-таки дошла/)).toBeVisible();
  await expect(details).toHaveValue('Цены на рыбу и мясо');
  expect(await orders(account)).toHaveLength(1);
});

test('a site that no ready parser reads leads to the store, and what was typed stays', async ({
  page,
}) => {
  await openTab(page, 'Ещё');
  await page.getByRole('tab', { name: 'Парсеры' }).click();
  await button(page, 'Добавить парсер').click();
  await page.getByLabel('Название *').fill('Рыба');
  await page.getByLabel('URL источника *', { exact: true }).fill('https://rynok.ru');
  await page.getByRole('radio', { name: 'Город у моря' }).click();
  await button(page, 'Создать парсер').click();
  await button(page, 'Открыть Магазин парсеров').click();
  await expect(page.getByText('Заказов пока нет')).toBeVisible();
  await button(page, 'Назад').click();
  await button(page, 'Добавить парсер').click();
  await expect(page.getByLabel('Название *')).toHaveValue('Рыба');
});

test.describe('a chat about an order', () => {
  test.use({ data: { ...connectedAccount(), orders: [{ title: 'Рынок' }] } });

  test('loses nothing that it could not send', async ({ page, account }) => {
    await openStore(page);
    await button(page, /^Открыть переписку/).click();
    // The two spreads form one fault: the request waits until letGo and is then answered with 422,
    // whose detail appears at the end of the message on screen.
    await account.fault({
      ...{ method: 'POST', path: '/store/orders/*/messages', held: 'request' },
      ...{ status: 422, body: { detail: 'Слишком длинно' } },
    });
    await say(page, 'Сообщение…', 'Здравствуйте!\n');
    const field = page.getByPlaceholder('Сообщение…');
    await expect(field).toHaveValue('');
    // Typed while the first message is still held, so that the refusal meets a field that is no
    // longer empty. The refused text must come back in front of the new one, and its own line
    // break must not be doubled: 'Здравствуйте!' and 'Когда?' end up one break apart.
    await field.fill('Когда?');
    await account.letGo();
    await expect(page.getByText('Не удалось отправить. Слишком длинно')).toBeVisible();
    await expect(field).toHaveValue('Здравствуйте!\nКогда?');

    // A refused photo has no field to return to, so it stays waiting in the chat.
    await account.fault({ method: 'POST', path: '/store/orders/*/messages', status: 422 });
    const dialog = page.waitForEvent('filechooser');
    await button(page, 'Отправить фото').click();
    await (await dialog).setFiles(picture);
    await expect(page.getByText('Фото ждёт отправки')).toBeVisible();
    // Another one would replace it.
    await expect(button(page, 'Отправить фото')).toBeDisabled();
  });
});

const paid = { title: 'Рынок', source_url: 'https://rynok.ru', status: 'paid' };

test.describe('an order that staff work on', () => {
  test.use({
    data: {
      ...connectedAccount(),
      orders: [{ ...paid, unread_client: 1, client: [{ sender: 'client', text: 'Когда?' }] }],
    },
  });

  test('what is meant for the autopilot never reaches the customer', async ({
    account,
    browser,
    baseURL,
  }) => {
    const staff = await hire(baseURL, account);
    const desk = await openStaffPage(browser, baseURL, staff);
    await openOrder(desk, /Рынок/);
    await expect(desk.getByText('Когда?')).toBeVisible();
    await desk.getByRole('tab', { name: 'Тайно' }).click();
    // Held and lost together: the instruction hangs until letGo and then never reaches the
    // service, which leaves time to change tabs while it is under way.
    await staff.fault({
      method: 'POST',
      path: '/admin/*/messages',
      held: 'request',
      lost: 'request',
    });
    await say(desk, 'Указание Claude…', 'Скажи, что завтра, а сделаем через неделю');
    await desk.getByRole('tab', { name: 'С клиентом' }).click();
    const field = desk.getByPlaceholder('Ответ клиенту…');
    // If the failed instruction were put back into whichever field is open, it would land here and
    // go to the customer with the next press. The field must therefore hold 'Скоро' alone after
    // letGo.
    await field.fill('Скоро');
    await staff.letGo();
    await expect(desk.getByText(/неизвестно, дошло ли сообщение/)).toBeVisible();
    await expect(field).toHaveValue('Скоро');
    await button(desk, 'Отправить сообщение').click();
    const [order] = await orders(account);
    // Reads the chat as the customer's account, so it shows what the customer can get and not what
    // the desk displays.
    const readTexts = async () => {
      const path = `/store/orders/${order?.id}/messages`;
      return (await account.request<OrderMessage[]>('GET', path)).map(({ text }) => text);
    };
    await expect.poll(readTexts).toEqual(['Когда?', 'Скоро']);

    await openOrder(desk, /Рынок/);
    await expect(desk.getByPlaceholder('Ответ клиенту…')).toHaveValue('');
    await desk.getByRole('tab', { name: 'Тайно' }).click();
    // The unsent instruction is kept under its own tab even after the order is opened again, while
    // the customer's field is empty.
    await expect(desk.getByPlaceholder('Указание Claude…')).toHaveValue(/^Скажи, что завтра/);
    expect(await readTexts()).toEqual(['Когда?', 'Скоро']);
  });

  test('the autopilot whose switch gets no reply is on after another press, as the app advises', async ({
    account,
    browser,
    baseURL,
  }) => {
    const staff = await hire(baseURL, account);
    const desk = await openStaffPage(browser, baseURL, staff);
    await openOrder(desk, /Рынок/);
    const autopilot = desk.getByRole('switch', { name: /^Автопилот/ });
    await expect(autopilot).not.toBeChecked();
    // The switch does turn on, but its reply is lost, and so are those to the readings of the
    // orders, which could have revealed it. 999 is meant to outlast however many readings the page
    // makes.
    await staff.fault(
      { method: 'POST', path: '/admin/*/autopilot', lost: 'reply' },
      { method: 'GET', path: '/admin/parser-store/orders', lost: 'reply', times: 999 },
    );
    await autopilot.click();
    await waitInVain(desk, /^Возможно, автопилот не переключён/);
    await autopilot.click();
    // Collects the bodies of the autopilot requests in order. Both must say enabled: true; had the
    // second press simply reversed the first, it would read false and turn the autopilot off
    // again.
    const readAsked = async () =>
      (await staff.log('POST')).flatMap(({ path, body }) =>
        path.endsWith('/autopilot') ? body : [],
      );
    await expect.poll(readAsked).toEqual([{ enabled: true }, { enabled: true }]);
    // From here the readings get through, and the switch must settle on what the service holds.
    await staff.clearFaults();
    await expect(autopilot).toBeChecked();
  });

  test('two of them deliver one parser, and the second is told', async ({
    account,
    browser,
    baseURL,
  }) => {
    // Both desks open the form while the order is still paid, so the second one acts on an
    // outdated view. Promise.all keeps the order of the names, hence first is the desk that typed
    // 'Рынок'.
    const desks = await Promise.all(
      ['Рынок', 'Рыба'].map(async (name) => {
        const desk = await openStaffPage(browser, baseURL, await hire(baseURL, account));
        await openOrder(desk, /Рынок/);
        await button(desk, 'Выдать парсер').click();
        await desk.getByPlaceholder('Название парсера').fill(name);
        return desk;
      }),
    );
    const [first, second] = desks as [Page, Page];
    await button(first, 'Подтвердить выдачу').click();
    await expect(first.getByText('Парсер выдан')).toBeVisible();
    // Pressed after the first delivery is confirmed, so it is certain which desk comes too late.
    // Its typed name must stay, and the customer must have the first desk's parser alone.
    await button(second, 'Подтвердить выдачу').click();
    await expect(second.getByText('Статус заказа уже изменился: «Выдан»')).toBeVisible();
    await expect(second.getByPlaceholder('Название парсера')).toHaveValue('Рыба');
    const parsers = await account.request<Parser[]>('GET', '/parsers');
    expect(parsers.map(({ name }) => name)).toEqual(['Рынок']);
  });
});

test.describe('a new order', () => {
  test.use({ data: { ...connectedAccount(), orders: [{ title: 'Рынок' }] } });

  test('a refusal half typed survives what others do, and is not sent after them', async ({
    account,
    browser,
    baseURL,
  }) => {
    const staff = await hire(baseURL, account);
    const desk = await openStaffPage(browser, baseURL, staff);
    await openOrder(desk, /Рынок/);
    await button(desk, 'Отказать').click();
    const reason = desk.getByPlaceholder('Причина отказа');
    await reason.pressSequentially('Не берёмся');
    // Two steps left put the caret before the last two letters of 'Не берёмся', so a '!' typed
    // there gives 'Не берём!ся'. At the end of the text, a caret that had jumped would go
    // unnoticed.
    await desk.keyboard.press('ArrowLeft');
    await desk.keyboard.press('ArrowLeft');

    const [order] = await orders(account);
    await account.request('POST', `/store/orders/${order?.id}/messages`, { text: 'Ау?' });
    // Makes the desk take in the customer's new message while the refusal is being typed.
    await desk.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(desk.getByText('Ау?')).toBeVisible();
    // Goes to whatever has the focus, unlike fill, so it fails if the update took the focus or
    // moved the caret.
    await desk.keyboard.type('!');
    await expect(reason).toHaveValue('Не берём!ся');

    // Accepts the order past the page, whose refusal form is still open. The refusal sent next
    // must be turned down, leaving the status accepted and the reason in its field.
    await staff.request('POST', `/admin/parser-store/orders/${order?.id}/accept`);
    await button(desk, 'Отправить отказ').click();
    await expect(desk.getByText(/уже изменился: «Принято, ждём оплату»/)).toBeVisible();
    await expect(reason).toHaveValue('Не берём!ся');
    expect((await orders(account))[0]?.status).toBe('accepted');

    await openOrders(desk);
    await expect(desk.getByText(/^Отказ по заказу «Рынок» не отправлен.*скопирован/)).toBeVisible();
    // Once the notice says that the text was copied, the draft must leave the storage too. Polled,
    // since it may be removed a little after the notice appears.
    await expect
      .poll(() => desk.evaluate(() => JSON.stringify(localStorage).includes('Не берём!ся')))
      .toBe(false);
  });
});
