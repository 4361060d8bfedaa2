import type { Page } from '@playwright/test';
import { connectedAccount } from '../service/demo/connectedAccount';
import type { InitialOrder } from '../service/parsers/orders';
import { screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';

const COUNT = 1000;
const sentence = 'Подскажите, когда будет готово и что ещё прислать? ';

const order: InitialOrder = {
  title: 'Рынок',
  client: Array.from({ length: COUNT }, (_, index) => ({
    sender: index % 3 === 0 ? 'client' : 'staff',
    text: `Сообщение ${index + 1}. ${sentence.repeat(index % 5)}`,
  })),
};

/** Only once for each page. */
async function openChat(page: Page) {
  if (page.url() !== 'about:blank') return;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Ещё' }).click();
  await page.getByRole('tab', { name: 'Парсеры' }).click();
  await page.getByRole('button', { name: 'Магазин парсеров' }).click();
  await page.getByRole('button', { name: /^Открыть переписку/ }).click();
  await page.getByText(`Сообщение ${COUNT}.`).waitFor();
}

screenBench(
  `order chat of ${COUNT}: a letter typed while it reloads`,
  async (page) => {
    await openChat(page);
    // The reply arrives while the letter is drawn.
    let reply = () => {};
    await page.route('**/store/orders/*/messages', async (route) => {
      const response = await route.fetch();
      await new Promise<void>((done) => {
        reply = done;
      });
      await route.fulfill({ response });
    });
    const request = page.waitForRequest('**/store/orders/*/messages');
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await request;
    setTimeout(() => reply(), 300);
    const time = await measureKeyPress(page, page.getByPlaceholder('Сообщение…'));
    reply();
    await page.unroute('**/store/orders/*/messages');
    return time;
  },
  { data: { ...connectedAccount(), orders: [order] } },
);
