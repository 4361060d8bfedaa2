/*
 * Walks one story through several screens and two people: comments arrive, one author is blocked,
 * the other's words become a post, a colleague plans it and the owner sends it. The steps build on
 * one another, so none can be moved or left out alone. What outsiders do is played with
 * `account.happens`, and the colleague works in a browser context of his own.
 */
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import { expect, test } from '../fixtures';
import { section } from '../garageTab';
import { signedIn } from '../signedIn';
import { answer, button, openTab } from '../user';

test('a subscriber’s words become a post that a colleague plans; a spammer gets no further', async ({
  page,
  account,
  browser,
}) => {
  const [post] = await account.wall(TOWN);
  const comment = (person: number, text: string) =>
    account.happens('comments', { group: TOWN, post: post?.id, person, text });
  await comment(4, 'На променаде снова горят фонари');
  await comment(11, 'Купите подписчиков дёшево');
  // The editor starts without data, so the record he finds in the garage comes from the team.
  const editor = await testAccount(account.serviceUrl, { data: {} });
  await testTeam(account, editor, TOWN);

  await openTab(page, 'Стена');
  await page
    .getByRole('button', { name: /^Комментарии: / })
    .first()
    .tap();
  await button(page, 'Удалить комментарий, Илья Орлов').tap();
  await button(page, 'навсегда').tap();
  await button(page, 'Удалить и заблокировать навсегда').tap();
  await answer(page, 'Заблокировать');
  await expect(page.getByText('Комментарий удалён, автор заблокирован навсегда')).toBeVisible();
  const spam = { person: 11, text: 'Тогда здесь' };
  // Null means that the message was not accepted. The same person still gets through to the other
  // community, which shows that the block holds for this one only.
  expect(await account.happens('writes', { group: TOWN, ...spam })).toBeNull();
  expect(await account.happens('writes', { group: KITCHEN, ...spam })).not.toBeNull();

  await button(page, 'Текст в новость').last().tap();
  await expect(page.getByLabel('Текст поста')).toHaveValue('На променаде снова горят фонари');
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();

  // A separate context has its own storage, so both accounts stay signed in at the same time.
  const context = await browser.newContext(signedIn(account.serviceUrl, editor));
  const colleague = await context.newPage();
  await openTab(colleague, 'Гараж');
  // The number in the section's name is part of the check: there has to be exactly one record, the
  // one just saved by the owner.
  await section(colleague, 'Без таймера, 1').tap();
  await button(colleague, 'Открыть запись').tap();
  await colleague.getByRole('checkbox', { name: 'Таймер' }).tap();
  await button(colleague, 'Сохранить и закрыть').tap();
  await expect(section(colleague, 'С таймером, 1')).toBeVisible();
  await context.close();

  await openTab(page, 'Гараж');
  // The owner set no timer himself; finding the record here shows that the colleague's change has
  // reached him.
  await section(page, 'С таймером, 1').tap();
  await button(page, 'Отправить').tap();
  await answer(page, 'Отправить');
  await expect(page.getByText('Пост размещён в: Город у моря')).toBeVisible();
  await openTab(page, 'Ещё');
  await page.getByRole('tab', { name: 'Статистика' }).tap();
  await page.getByRole('tab', { name: 'Записи' }).tap();
  await expect(page.getByText('На променаде снова горят фонари')).toBeVisible();
});
