/*
 * Checks who is named when a post reaches the community's wall by way of a suggestion, a message
 * or a link to another post. The tests go through the screens and then compare the wall, read as
 * pairs of text and signer, with what should stand there. The routes through the composer end in
 * one shared helper, which makes sure that no source is set before it sends.
 */
import type { Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import type { QueuedPost } from '../../service/vk/vkQueue';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { openGarage, section } from '../garageTab';
import { answer, button, openTab } from '../user';

const suggestion: QueuedPost = {
  vk_id: 31,
  owner_id: -TOWN,
  text: 'Опубликуйте анонимно, пожалуйста',
  attachments: [],
  date: new Date().toISOString(),
  source: 'suggested',
  group_id: String(TOWN),
  group_name: 'Город у моря',
  from_id: FIRST_PERSON,
  from_name: 'Анна Белова',
  from_photo: '',
};
/**
 * Both walls hold a record 900 with the same text, so a link to KITCHEN has a foreign source,
 * while one to TOWN leads to the community in use.
 */
const posts = [KITCHEN, TOWN].map((owner) =>
  wallPost({ id: 900, owner_id: -owner, text: 'Пирог дня' }),
);
test.use({ data: { ...connectedAccount(), vkQueue: [suggestion], vk: { posts } } });

/** What the readers of the community in use get, the newest post first. */
async function readWall(account: TestAccount) {
  const wall = await account.wall(TOWN);
  // Record 900 was there from the start and is left out, which leaves the posts that the test
  // itself sent. An unsigned post has undefined as its signer.
  return wall.filter(({ id }) => id !== 900).map(({ text, signer_id }) => [text, signer_id]);
}

/** What was opened in the composer goes out as it is: without a source. */
async function sendFromComposer(page: Page) {
  await expect(page.getByRole('checkbox', { name: 'Источник', exact: true })).not.toBeChecked();
  await expect(page.getByPlaceholder('Ссылка на пост VK или Telegram').first()).toBeHidden();
  await button(page, 'В VK').filter({ visible: true }).tap();
  await answer(page, 'Отправить');
  await expect(page.getByText('Новость отправлена в VK')).toBeVisible();
}

test('nobody is named to the readers whom the screen has not named before', async ({
  page,
  account,
}) => {
  await openGarage(page);
  await section(page, 'Предложенные').tap();
  // Approving and publishing each ask first and give the author's name. Both are cancelled here,
  // and the suggestion goes to the garage instead, from where it is sent unsigned.
  await button(page, 'Одобрить').tap();
  await expect(page.getByRole('alertdialog')).toContainText('имя автора: Анна Белова');
  await answer(page, 'Отмена');
  await button(page, 'Ещё').first().tap();
  await page.getByText('Редактировать').tap();
  await button(page, 'Опубликовать').tap();
  await expect(page.getByRole('alertdialog')).toContainText('имя автора: Анна Белова');
  await answer(page, 'Отмена');
  await button(page, 'Перенести в Гараж').tap();
  await expect(page.getByRole('alertdialog')).toContainText('Подпись автора предложения не');
  await answer(page, 'Перенести');
  await expect(page.getByText(/^Пост перенесён в Гараж/)).toBeVisible();
  await button(page, 'Отправить').filter({ visible: true }).tap();
  await answer(page, 'Отправить');
  const expected: unknown[] = [[suggestion.text, undefined]];
  // No message on the screen is awaited after this sending, so the wall is polled. The later
  // checks read it once, after the composer has reported success.
  await expect.poll(() => readWall(account)).toEqual(expected);

  await openTab(page, 'Стена');
  await button(page, 'Действия со стеной').tap();
  await button(page, 'Сообщения сообществу').tap();
  await page.getByRole('button', { name: 'Артём Никитин' }).first().tap();
  await button(page, 'Действия с сообщением').first().tap();
  await button(page, 'В Креатив').tap();
  await expect(page.getByRole('heading', { name: 'Креатив' })).toBeInViewport();
  // The words come from a message in the seeded data, so they are read from the composer before
  // sending and expected on the wall unchanged.
  const text = await page.getByLabel('Текст поста').inputValue();
  await sendFromComposer(page);
  expected.unshift([text, undefined]);
  expect(await readWall(account)).toEqual(expected);

  await openTab(page, 'Le');
  const link = page.getByPlaceholder('Ссылка на пост VK или Telegram').first();
  await link.fill(`https://vk.com/wall-${KITCHEN}_900`);
  await expect(page.getByRole('switch', { name: 'Источник' })).not.toBeChecked();
  await button(page, 'В Креатив').tap();
  await sendFromComposer(page);
  expected.unshift(['Пирог дня', undefined]);
  expect(await readWall(account)).toEqual(expected);
});

test('a community does not name itself as the source of its own post', async ({
  page,
  account,
}) => {
  await openTab(page, 'Le');
  const link = page.getByPlaceholder('Ссылка на пост VK или Telegram').first();
  await link.fill(`https://vk.com/wall-${TOWN}_900`);
  // The switch is turned on by hand, yet the composer must open with its source unchecked, because
  // the link leads to the community that is publishing.
  await page.getByRole('switch', { name: 'Источник' }).tap();
  await button(page, 'В Креатив').tap();
  await sendFromComposer(page);
  expect(await readWall(account)).toEqual([['Пирог дня', undefined]]);
});
