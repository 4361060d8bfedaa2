/*
 * Photographs the parser store from both sides: the customer's through `store`, the staff's
 * through `orders`. The staff screens take `asStaff` as their data, since the role comes from
 * there. `failToSend` plays a whole exchange in an open chat and therefore follows the step that
 * opens it.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoData } from '../../../service/demo/demoAccount';
import { down, fail, pause, type Screen, type } from '../Screen';

const store = ['Ещё', 'Парсеры', 'Магазин парсеров'];
/** Somebody of the staff who is the only customer too. */
const asStaff = { ...demoData(), role: 'superadmin', customers: [] };
const orders = ['Ещё', 'Инструменты', 'Заказы парсеров'];

/** Picks a photo, which the service then doesn't take, nor a text. */
async function failToSend(page: Page) {
  // `fail` returns a step, so inside a function it is called with the page. It comes first because
  // everything sent below has to meet it.
  await fail('POST', '/store/orders/*/messages')(page);
  // The waiting starts before the press and is awaited after it: the chooser may open during the
  // click, and an event that has passed can't be caught.
  const dialog = page.waitForEvent('filechooser');
  await page.getByLabel('Отправить фото').click();
  const body =
    '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect fill="teal" width="9" height="9"/></svg>';
  // The picture is given from memory, so the run needs no file on the disk.
  await (await dialog).setFiles({
    name: 'fish.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from(body),
  });
  // The text goes out after the photo, so the chat has two messages that weren't taken.
  await page.getByPlaceholder('Сообщение…').fill('Вот такая рыба');
  await page.getByLabel('Отправить сообщение').click();
}

export const storeScreens: Screen[] = [
  { name: 'store', steps: store },
  { name: 'store-orders', steps: [...store, down] },
  { name: 'store-none', steps: store, data: connectedAccount() },
  { name: 'store-chat', steps: [...store, 'Открыть переписку: Цены на рынке'] },
  {
    name: 'store-unsent',
    steps: [...store, 'Открыть переписку: Цены на рынке', failToSend, pause],
  },
  {
    name: 'store-parser',
    steps: [
      ...['Ещё', 'Парсеры', 'Добавить парсер', type('Название *', 'Рынок'), 'Своё'],
      type('URL источника *', 'https://rynok39.ru'),
      'Город у моря',
      'Создать парсер',
    ],
  },
  { name: 'staff-orders', steps: orders, data: asStaff },
  { name: 'staff-new', steps: [...orders, 'Афиша филармонии'], data: asStaff },
  { name: 'staff-reject', steps: [...orders, 'Афиша филармонии', 'Отказать'], data: asStaff },
  {
    name: 'staff-deliver',
    steps: [...orders, 'Расписание электричек', 'Выдать парсер'],
    data: asStaff,
  },
  { name: 'staff-chat', steps: [...orders, 'Цены на рынке', down], data: asStaff },
  {
    name: 'staff-secret',
    steps: [...orders, 'Цены на рынке', /* The tab */ 'Тайно (я↔Claude)'],
    data: asStaff,
  },
];
