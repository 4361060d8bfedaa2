import type { Page } from '@playwright/test';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { picture } from '../service/pictures/pictures';
import type { TestAccount } from '../service/testAccount';
import { expect, photo, test } from './fixtures';
import { signedIn } from './signedIn';

const links =
  'Афиша: https://example.com/a%20b?q=%D1%87%D0%B0%D0%B9%26%D0%BA%D0%BE%D1%84%D0%B5&r=1%262 и https://example.com/%D1%87%D0%B0%D0%B9';

const garage = (posts: Record<string, unknown>[]) => ({
  ...connectedAccount(),
  garage: posts.map((post) => ({ target_group: String(TOWN), ...post })),
});

const photos = Array.from({ length: 10 }, (_, index) => ({
  type: 'photo',
  url: picture((['sea', 'town', 'hills', 'cat'] as const)[index % 4] ?? 'sea', index + 1),
}));

/** Opens the only post of the account. */
async function openPost(page: Page, section?: string) {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Гараж' }).click();
  if (section) await page.getByRole('heading', { name: section }).click();
  await page.getByRole('button', { name: /^Город у моря .*(таймер|Ошибка)/ }).click();
  await expect(textOf(page)).toBeVisible();
}

const textOf = (page: Page) => page.getByRole('textbox', { name: 'Текст поста' });
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function stored(account: TestAccount) {
  const { items } = await account.request<{ items: Record<string, unknown>[] }>('GET', '/garage');
  return items;
}

const looks = {
  plain: { post_text: 'Кто знает, где в городе чинят зонты?' },
  pictures: { post_text: 'Десять видов нашего города', post_attachments: photos },
  failed: {
    post_text: 'Что подарить соседке на новоселье?',
    status: 'failed',
    scheduled_at: new Date(Date.now() - 3_600_000).toISOString(),
    fail_reason: 'Слишком много публикаций за сутки. Попробуйте завтра',
    source_url: 'https://example.com/%D1%81%D0%BE%D0%B2%D0%B5%D1%82',
    include_source: true,
  },
};

for (const [name, post] of Object.entries(looks)) {
  test.describe(name, () => {
    test.use({ data: garage([post]) });
    test(`a look at a post: ${name}`, async ({ page }) => {
      await openPost(page, name === 'failed' ? undefined : 'Без таймера');
      await photo(page, `editor-${name}`);
      await press(page, 'Дополнительно');
      await page.getByText('Геопозиция').scrollIntoViewIfNeeded();
      await photo(page, `editor-${name}-options`);
    });
  });
}
