import type { Page } from '@playwright/test';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { FIRST_PERSON } from '../service/demo/people';
import { newDialog } from '../service/vk/dialogs';
import { unixTime, type VkMessage } from '../service/vk/vkRecords';
import { screenBench } from './benches';
import { measureKeyPress } from './measureKeyPress';
import { scrollAndWatch } from './scrollAndWatch';

const COUNT = 5000;
const PEER = FIRST_PERSON + 3;

const sentence = 'Подскажите, во сколько завтра начало и где оставить машину? ';

const messages = Array.from({ length: COUNT }, (_, index): VkMessage => {
  const out = index % 3 === 0 ? 1 : 0;
  return {
    id: index + 1,
    conversation_message_id: index + 1,
    version: index + 1,
    peer_id: PEER,
    from_id: out ? -TOWN : PEER,
    date: unixTime((COUNT - index) * 20),
    out,
    text: `Сообщение ${index + 1}. ${sentence.repeat(index % 5)}`,
    attachments: [],
    fwd_messages: [],
    random_id: 0,
  };
});

const dialogs = [newDialog({ group_id: TOWN, peer_id: PEER, messages })];
const options = { data: { ...connectedAccount(), vk: { dialogs } } };
const name = (what: string) => `chat of ${COUNT}: ${what}`;

const openInbox = async (page: Page) => {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Стена' }).click();
  await page.getByRole('button', { name: 'Действия со стеной' }).click();
  await page.getByRole('button', { name: 'Сообщения сообществу' }).click();
  await page.getByRole('button', { name: /^Сергей Лебедев/ }).waitFor();
};

screenBench(
  name('from the list to its newest message'),
  async (page) => {
    await openInbox(page);
    await page.waitForTimeout(500);
    const start = Date.now();
    await page.getByRole('button', { name: /^Сергей Лебедев/ }).click();
    await page.getByText(`Сообщение ${COUNT}.`).waitFor();
    return Date.now() - start;
  },
  options,
);

/** Scrolls back until a fifth is loaded; only once for each page. */
async function openLoaded(page: Page) {
  if (page.url() !== 'about:blank') return;
  await openInbox(page);
  await page.getByRole('button', { name: /^Сергей Лебедев/ }).click();
  await page.getByText(`Сообщение ${COUNT}.`).waitFor();
  const oldest = page.getByText(new RegExp(`^Сообщение ${(COUNT / 5) * 4}\\.`));
  while (!(await oldest.isVisible())) {
    await page.evaluate(() => {
      const list = [...document.querySelectorAll('div')]
        .filter((each) => each.clientHeight > 300 && each.scrollHeight > each.clientHeight + 100)
        .at(-1);
      if (list) list.scrollTop += 1500;
    });
    await page.waitForTimeout(30);
  }
}

screenBench(
  name('blank screen in a fast scroll'),
  async (page) => {
    await openLoaded(page);
    return page.evaluate(scrollAndWatch);
  },
  { ...options, unit: '%' },
);

screenBench(
  name('a letter typed'),
  async (page) => {
    await openLoaded(page);
    return measureKeyPress(page, page.getByPlaceholder('Сообщение...'));
  },
  options,
);
