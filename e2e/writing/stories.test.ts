/*
 * Follows stories from the garage and from the composer until they are out, both beside a post and
 * alone. Several tests delay or break a single request, such as a save, an upload or a deletion,
 * and then ask the service what it has stored, since the screen alone cannot show a duplicate. The
 * data is a seeded garage item or a connected account, and small helpers carry the taps and the
 * reads of stored records.
 */
import type { Page } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import type { Story } from '@/records/posts/story';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { picture } from '../../service/pictures/pictures';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { inHours, inTown, openGarage, section, uuid } from '../garageTab';
import { button, openTab } from '../user';

const photos = [1, 2].map((number) => ({ type: 'photo', url: picture('town', number) }));
const fair = { post_text: 'Ярмарка в субботу! Ждём всех', post_attachments: photos };

/**
 * Several buttons can bear the same name, as when a story is confirmed under the name that opened
 * its dialog; the last match in the document is the one tapped.
 */
const press = (page: Page, name: string) => button(page, name).last().tap();
const title = (page: Page) => page.getByRole('textbox', { name: 'Заголовок' });
const stored = (account: TestAccount) => account.request<GarageItem>('GET', `/garage/${uuid(1)}`);
const stories = (account: TestAccount) => account.request<Story[]>('GET', '/vk/stories?days=2');

async function configure(page: Page) {
  await press(page, 'Дополнительно');
  await press(page, 'Настроить историю');
  await expect(page.getByLabel('Превью истории')).toBeVisible();
}

test.describe('a post with a story', () => {
  test.use({ data: inTown([{ ...fair, story_enabled: true }]) });

  test('keeps the last title and photo, however quickly its editor is left', async ({
    page,
    account,
  }) => {
    await account.fault({ method: 'PATCH', path: '/garage/*', delay: 700, times: 5 });
    await openGarage(page);
    await section(page, 'Без таймера').tap();
    await press(page, 'Открыть запись');
    await configure(page);
    await expect(title(page)).toHaveValue('Ярмарка в субботу!');
    await title(page).fill('Ярмарка');
    // One slowed save is on record before the next edit, so a newer title follows an older one to
    // the same item and has to win, although the editor is left right after it.
    await expect.poll(() => account.log('PATCH')).toHaveLength(1);
    await title(page).fill('Ярмарка мёда');
    await page.getByLabel('Фото 2', { exact: true }).tap();
    await press(page, 'Назад');
    await press(page, 'Назад');
    await press(page, 'Выйти');
    await press(page, 'Открыть запись');
    await configure(page);
    await expect(title(page)).toHaveValue('Ярмарка мёда');
    const { post_attachments } = await stored(account);
    const expected = { story_title: 'Ярмарка мёда', story_photo_url: post_attachments[1]?.url };
    // A slow save may still be running, so the record is polled. The field is then read once more,
    // in case a finished save put an older title back.
    await expect.poll(() => stored(account)).toMatchObject(expected);
    await expect(title(page)).toHaveValue('Ярмарка мёда');
  });

  test('takes its title from the text again once the two differ only in a blank', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').tap();
    await press(page, 'Открыть запись');
    await configure(page);
    // The blank at the end is not stored. Once the editor is left, the title equals the one taken
    // from the text, so null is kept instead of a copy.
    await title(page).fill('Ярмарка в субботу! ');
    await expect.poll(() => stored(account)).toMatchObject({ story_title: 'Ярмарка в субботу!' });
    await press(page, 'Назад');
    await expect.poll(() => stored(account)).toMatchObject({ story_title: null });
  });
});

test.describe('a post that is out', () => {
  // The post stands on the wall of TOWN, as vk_post_id says, while KITCHEN is the active community
  // and target_group is empty. The story has to follow the post and not the active community.
  const sent = {
    ...fair,
    status: 'sent',
    scheduled_at: inHours(-1),
    vk_post_id: `-${TOWN}_1200`,
    story_error: 'ВКонтакте не ответил',
    target_group: null,
  };
  const { settings } = connectedAccount({ active_group_id: String(KITCHEN) });
  test.use({ data: { ...inTown([sent]), settings } });

  // In both cases the story does get published and only the answer goes wrong, so a blind repeat
  // would publish it twice.
  for (const [name, fault] of Object.entries({
    'a lost reply': { lost: 'reply' },
    'a gateway that gives up': { status: 504, acts: true },
  } as const)) {
    test(`gets one story in its own community in spite of ${name}`, async ({ page, account }) => {
      await account.fault({ method: 'POST', path: '/vk/story/upload', ...fault });
      await openGarage(page);
      await press(page, 'Редактировать');
      await press(page, 'Опубликовать историю');
      await expect(page.getByText('Выйдет сразу · Город у моря')).toBeVisible();
      await press(page, 'Опубликовать историю');
      await expect(page.getByText('История опубликована')).toBeVisible();
      await expect(page.getByText('Опубликовать историю')).toBeHidden();
      // An array in toMatchObject must match in length too, so a second story would fail here.
      expect(await stories(account)).toMatchObject([
        { group_id: String(TOWN), vk_post_id: sent.vk_post_id, title: 'Ярмарка в субботу!' },
      ]);
    });
  }
});

test.describe('without the right to publish stories', () => {
  // The scopes cover the wall and photos but not stories, so the post can go out and its story
  // cannot.
  const account = connectedAccount({ vk_auth: { kind: 'vkid', scopes: ['wall', 'photos'] } });
  test.use({ data: account });

  test('the post stands, the missing story is told, and only the story is offered again', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Гараж');
    await press(page, 'Создать запись');
    await page.getByLabel('Текст поста').fill(fair.post_text);
    await press(page, 'Пост + история');
    await expect(page.getByText('Для истории нужно фото')).toBeVisible();
    await press(page, 'По URL');
    await page.getByPlaceholder('https://').fill('https://example.com/fair.jpg');
    await press(page, 'Добавить');
    await press(page, 'Пост + история');
    await press(page, 'В VK');
    await expect(page.getByText('Новость и история будут опубликованы немедленно.')).toBeVisible();
    await press(page, 'Отправить');
    await expect(page.getByText('Пост вышел, история не вышла')).toBeVisible();
    await press(page, 'Открыть в Гараже');
    await press(page, 'Редактировать');
    await expect(page.getByText(/^Пост вышел, история не вышла: /)).toBeVisible();
    // Sending the whole post again would put it on the wall twice, so no such button may be left;
    // the count of POSTs at the end checks the same.
    await expect(page.getByRole('button', { name: /^(Отправить|Повторить)$/ })).toBeHidden();
    await press(page, 'Опубликовать историю');
    await press(page, 'Опубликовать историю');
    await press(page, 'Как войти через ВКонтакте');
    expect(await account.log('POST', '/posts')).toHaveLength(1);
  });
});

test('after the first of two photos the second one goes out once, though the app ends meanwhile', async ({
  page,
  account,
}) => {
  const choose = async (name: string) => {
    await press(page, 'История');
    await page.getByLabel(name, { exact: true }).tap();
    await press(page, 'Опубликовать историю');
  };
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  for (const name of ['fair', 'rink']) {
    await press(page, 'По URL');
    await page.getByPlaceholder('https://').fill(`https://example.com/${name}.jpg`);
    await press(page, 'Добавить');
  }
  await choose('Фото 1');
  await expect(page.getByText('История опубликована')).toBeVisible();
  // The upload is carried out and only its reply is kept back, so the story exists while the app
  // does not know it.
  await account.fault({ method: 'POST', path: '/vk/story/upload', held: 'reply' });
  await choose('Фото 2');
  await expect.poll(() => stories(account)).toHaveLength(2);

  // Leaving the page ends the app before the reply is released. The poll above made sure that the
  // second story was stored by then.
  await page.goto('about:blank');
  await account.letGo();
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  await expect(page.getByText('Черновик восстановлен')).toBeVisible();
  // The restored draft offers the same photo again, and this attempt has to find the story already
  // out instead of adding a third.
  await choose('Фото 2');
  await expect(page.getByText('История уже вышла')).toBeVisible();
  expect(await stories(account)).toHaveLength(2);
});

test('a story alone goes out without words, and nothing stands on the wall', async ({
  page,
  account,
}) => {
  await openTab(page, 'Гараж');
  await press(page, 'Создать запись');
  await press(page, 'По URL');
  await page.getByPlaceholder('https://').fill('https://example.com/fair.jpg');
  await press(page, 'Добавить');
  await press(page, 'История');
  await press(page, 'Назад');
  await page.getByRole('radio', { name: 'История', exact: true }).tap();
  await press(page, 'Настроить историю');
  await title(page).fill('Ярмарка');
  // The blanks and the scheme in capitals are deliberate: the stored link has to come out trimmed
  // and with its scheme in small letters.
  await page.getByPlaceholder('Страница сообщества').fill(' HTTPS://example.com ');
  await press(page, 'Назад');
  await press(page, 'В VK');
  await press(page, 'Опубликовать');
  await expect(page.getByText('История опубликована')).toBeVisible();
  expect(await stories(account)).toMatchObject([
    { kind: 'pure', title: 'Ярмарка', link_url: 'https://example.com', vk_post_id: null },
  ]);
});

test.describe('a story alone in the garage', () => {
  test.use({ data: inTown([{ ...fair, story_enabled: true, story_only: true }]) });

  test('can be opened and deleted as soon as it is out', async ({ page, account }) => {
    await openGarage(page);
    await section(page, 'Без таймера').tap();
    await press(page, 'Открыть запись');
    await press(page, 'Опубликовать');
    await press(page, 'Опубликовать');
    await expect(page.getByText('Открыть в VK')).toBeVisible();
    // The deletion takes effect though its reply is lost, and the screen must still come to show
    // it.
    await account.fault({ method: 'DELETE', path: '/vk/stories/*', lost: 'reply' });
    await press(page, 'Удалить историю');
    await press(page, 'Удалить');
    await expect(page.getByText('Только история · удалена')).toBeVisible();
    await expect(page.getByText('Открыть в VK')).toBeHidden();
    // A deleted story stays in the list and is known by its deleted_at.
    expect(await stories(account)).toMatchObject([{ deleted_at: expect.any(String) }]);
  });
});
