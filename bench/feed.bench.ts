import type { Page } from '@playwright/test';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { unixTime, vkPhoto } from '../service/vk/vkRecords';
import { wallPost } from '../service/vk/wallRecords';
import { screenBench } from './benches';
import { scrollAndWatch } from './scrollAndWatch';

const COUNT = 1000;

/** Posts with pictures and texts of all lengths. */
const posts = Array.from({ length: COUNT }, (_, index) =>
  wallPost({
    id: COUNT - index,
    owner_id: -TOWN,
    date: unixTime(index * 20),
    text: `Находка ${index + 1}. ${'Лодки вернулись с косы, на пирсе свежая рыба. '.repeat(index % 6)}`,
    attachments: Array.from({ length: 1 + (index % 6) }, (_, photo) =>
      vkPhoto(-TOWN, 'sea', 1 + ((index + photo) % 9)),
    ),
  }),
);

screenBench(
  `feed of ${COUNT}: blank screen in a fast scroll`,
  async (page) => {
    await openWhole(page);
    return page.evaluate(scrollAndWatch);
  },
  {
    data: {
      ...connectedAccount(),
      vk: { posts },
      parsers: [{ name: 'Находки', parser_type: 'vk_search', keyword: 'находка' }],
    },
    unit: '%',
  },
);

/** Opens the feed and loads all its posts; only once for each page. */
async function openWhole(page: Page) {
  if (page.url() !== 'about:blank') return;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Лента' }).click();
  await page.getByText('Находка 1.').waitFor();
  await page.mouse.move(180, 500);
  const last = page.getByText(`Находка ${COUNT}.`);
  while (!(await last.isVisible())) {
    await page.mouse.wheel(0, 20_000);
    await page.waitForTimeout(100);
  }
}
