/*
 * Checks the editing of posts already published on the wall, above all what becomes of the typed
 * text when something goes wrong. The tests open the same seeded post through `openEditor`, unless
 * a group brings its own, and then change the service behind the app or lose a request or reply.
 * What the service holds afterwards is compared with what the screen claims. Text that can no
 * longer be saved must survive as a draft, a new post or on the clipboard.
 */
import type { Page } from '@playwright/test';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import { vkDoc, vkLink, vkPhoto, vkPoll, vkVideo } from '../../service/vk/vkRecords';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { addPhotos, answer, button, isKept, openTab, openWallPost, tick } from '../user';

/**
 * The order matters: the editor numbers its attachments from 1, so the video is number 2, and the
 * first test expects the other four in this same order.
 */
const attachments = [
  vkPhoto(-TOWN, 'town', 1),
  vkVideo(-TOWN, 'sea', 2, 'Набережная'),
  vkDoc(-TOWN, 5, 'Афиша.pdf'),
  vkPoll(-TOWN, 7, 'Идёте?', ['Да', 'Нет']),
  vkLink('https://example.com/fair', 'Ярмарка', 'example.com'),
];
/**
 * The seeded text says "Ярморка" while the tests type "Ярмарка", so the old wording and the new
 * can be told apart on the screen.
 */
const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Ярморка в субботу', attachments })];
test.use({ data: { ...connectedAccount(), vk: { posts } } });

/**
 * Expects a wall with a single post, since it presses the menu button without choosing a card. The
 * heading shows that the editor is open before a test starts typing.
 */
async function openEditor(page: Page) {
  await openTab(page, 'Стена');
  await button(page, 'Действия с записью').click();
  await button(page, 'Редактировать').click();
  await expect(page.getByRole('heading', { name: 'Редактирование' })).toBeVisible();
}

test('a published post takes all changes and loses only the attachment that was removed, though the reply is lost', async ({
  page,
  account,
}) => {
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Ярмарка в субботу');
  await button(page, 'Удалить вложение 2').click();
  await answer(page, 'Удалить');
  await addPhotos(page, button(page, 'Фото').first(), 'cat-2');
  // The photo must be uploaded before the save, or there would be nothing yet to attach.
  await expect(page.getByText('Загружено 1 из 1')).toBeVisible();
  await tick(page, 'Закрыть комментарии');
  await tick(page, 'Пометить как рекламу');
  const link = 'https://example.com/fair';
  await page.getByLabel('Источник', { exact: true }).fill(link);
  await button(page, 'Спорт').click();

  // The back button asks before it discards the photo.
  await page.keyboard.press('Escape');
  await answer(page, 'Остаться');

  // The service applies the edit but its reply never arrives. The app must find out that the post
  // was changed rather than report a failure.
  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'reply' });
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Запись обновлена')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Редактирование' })).toBeHidden();
  await expect(page.getByText('Ярмарка в субботу')).toBeVisible();

  // Read from the service, not from the screen, to see what was really stored.
  const [now] = await account.wall(TOWN);
  expect(now).toMatchObject({
    comments: { can_post: 0 },
    marked_as_ads: 1,
    copyright: { link },
    topic_id: 23,
  });
  // Skips the second entry, the removed video, which leaves photo, document, poll and link.
  const [first, , ...others] = attachments;
  const kept = [first, ...others].map((each) => each && getWallAttachmentRef(each));
  const references = now?.attachments.map(getWallAttachmentRef) ?? [];
  expect(references.slice(0, 4)).toEqual(kept);
  // Comparing the whole rest with a list of one also proves that nothing was attached twice.
  expect(references.slice(4)).toEqual([expect.stringContaining('photo')]);
  // With its access key.
  const [sent] = await account.vkLog('wall.edit');
  expect(sent).toMatchObject({ attachments: expect.stringContaining(String(references[4])) });
});

test('a post that a colleague changed meanwhile is replaced only after a question', async ({
  page,
  account,
}) => {
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Моё');
  const params = { owner_id: -TOWN, post_id: 900, message: 'Коллеги' };
  // Changes the post after the editor has loaded it, so the app's copy is out of date without its
  // knowledge.
  await account.vk('wall.edit', params);
  await button(page, 'Сохранить').click();
  await answer(page, 'Отмена');
  await expect(page.getByLabel('Текст поста')).toHaveValue('Моё');
  // The colleague's edit isn't counted in this log, so an empty list means that the app sent
  // nothing after "Отмена".
  expect(await account.vkLog('wall.edit')).toEqual([]);
});

test('a correction that was begun before its post was deleted opens as a new post', async ({
  page,
  account,
}) => {
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Ярмарка в воскресенье');
  // Waits until the draft has been stored. Otherwise the wall could be opened again before there
  // is anything to offer.
  await isKept(page, 'Ярмарка в воскресенье');
  await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
  await openTab(page, 'Стена');
  await expect(page.getByText('Пост на стене уже не изменить')).toBeVisible();
  // The post can't be edited any more, so its draft must open with the corrected text in it
  // instead of being dropped.
  await button(page, 'Открыть').click();
  await expect(page.getByLabel('Текст поста')).toHaveValue('Ярмарка в воскресенье');
});

test('what was written for a post that somebody deleted is left on the clipboard', async ({
  page,
  account,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Ярмарка в субботу');
  // Deleted while the editor is open, so the app learns of it only when it saves.
  await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
  await button(page, 'Сохранить').click();
  await expect(page.getByText(/^Этого поста на стене уже нет. Ваш текст скопирован/)).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Ярмарка в субботу');
  await button(page, 'Назад').click();
  // The text was copied but never saved, so leaving still has to be confirmed.
  await answer(page, 'Выйти');
  await expect(page.getByText('Ярморка в субботу')).toBeHidden();
});

test('what was typed into a published post outlives the app', async ({ page, account }) => {
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Ярмарка в воскресенье');
  await isKept(page, 'Ярмарка в воскресенье');
  // Goes through the wall again, so the text can come only from the stored draft: the post itself
  // still has the old wording.
  await openEditor(page);
  await expect(page.getByLabel('Текст поста')).toHaveValue('Ярмарка в воскресенье');

  // An own save whose reply was lost isn't taken for somebody else's change.
  const post = { owner_id: -TOWN, post_id: 900 };
  // Puts the very text of the draft on the wall from outside, which is how things stand after a
  // save without a reply. The save that follows must go through without the question about a
  // colleague's change.
  await account.vk('wall.edit', { ...post, message: 'Ярмарка в воскресенье' });
  await button(page, 'Сохранить').click();
  await expect(page.getByText('Запись обновлена')).toBeVisible();

  // After a restart such a save doesn't count as unsaved either.
  await openEditor(page);
  await page.getByLabel('Текст поста').fill('Ярмарка в среду');
  await isKept(page, 'Ярмарка в среду');
  await account.vk('wall.edit', { ...post, message: 'Ярмарка в среду' });
  await openEditor(page);
  await expect(page.getByLabel('Текст поста')).toHaveValue('Ярмарка в среду');
  // The draft and the post now agree, so leaving needs no answer; a question here would keep the
  // heading on the screen.
  await button(page, 'Назад').click();
  await expect(page.getByRole('heading', { name: 'Редактирование' })).toBeHidden();
});

test.describe('a post that names the reader who has written it', () => {
  // Any person will do who is not the one using the app, so that a replaced name would show in the
  // stored post.
  const signer_id = FIRST_PERSON + 3;
  const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Ярмарка', signer_id })];
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('never names an administrator in his place without a question', async ({
    page,
    account,
  }) => {
    const readSigner = async () => (await account.wall(TOWN))[0]?.signer_id;
    const signature = page.getByRole('checkbox', { name: 'Подпись автора' });
    await openEditor(page);
    // Off and on again before saving: the box ends as it began, so the same signer must remain
    // rather than an administrator.
    await signature.tap();
    await signature.tap();
    await expect(signature).toBeChecked();
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Запись обновлена')).toBeVisible();
    expect(await readSigner()).toBe(signer_id);

    await openEditor(page);
    await signature.tap();
    // This time the edit itself never reaches the service. Unlike with a lost reply, the post is
    // unchanged, and the app can only say that the outcome is unknown.
    await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'request' });
    await button(page, 'Сохранить').tap();
    await expect(page.getByText(/неизвестно, сохранились ли правки/)).toBeVisible();
    // By now his name may be gone.
    await page.getByRole('checkbox', { name: 'Подпись админа' }).tap();
    await answer(page, 'Не включать');
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Запись обновлена')).toBeVisible();
    // The second save did get through with the signature off, so the post has no signer left.
    expect(await readSigner()).toBeUndefined();
  });
});

test.describe('a post with two links, which VK takes only one of', () => {
  const links = ['a', 'b'].map((name) =>
    vkLink(`https://example.com/${name}`, name, 'example.com'),
  );
  const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Ярморка', attachments: links })];
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  test('is changed only by who knows that they may be lost', async ({ page }) => {
    await openEditor(page);
    await page.getByLabel('Текст поста').fill('Ярмарка');
    // Takes the place of the imported `answer` within this test and presses a button of the open
    // question by its name.
    const answer = (name: string) =>
      page.getByRole('alertdialog').getByRole('button', { name }).click();
    await button(page, 'Сохранить').click();
    // Declining must keep the typed text, and the next attempt must ask again instead of taking
    // the first question as settled.
    await answer('Отмена');
    await expect(page.getByLabel('Текст поста')).toHaveValue('Ярмарка');
    await button(page, 'Сохранить').click();
    await answer('Всё равно сохранить');
    await expect(page.getByText('Запись обновлена')).toBeVisible();
  });
});

test('an answer begun under a post that is deleted is left on the clipboard', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await openTab(page, 'Стена');
  await openWallPost(page, 'Ярморка в субботу');
  await page.getByPlaceholder('Комментарий').fill('Начало в десять');
  // The card on the wall has the same button; the one of the open post comes last.
  await button(page, 'Действия с записью').last().click();
  await button(page, 'Удалить').click();
  await answer(page, 'Удалить');
  // Deleting the post takes the field with the unsent comment away, so the text has to be copied
  // before it is lost.
  await expect(page.getByText(/^Запись удалена. Ваш текст скопирован/)).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Начало в десять');
});
