/*
 * Follows two kinds of VK markup in the text of one garage post: a link to a community opens
 * inside the app, a link to a wall record in a popup.
 */
import { TOWN } from '../../service/demo/communities';
import { expect, test } from '../fixtures';
import { inTown, openGarage, section } from '../garageTab';

test.use({
  data: inTown([
    { post_text: `Ведёт [gorod_u_morya|Город у моря], подробности в [wall-${TOWN}_2|записи].` },
  ]),
});

test('a VK link in a post opens its page in the app, and a post of VK in the browser', async ({
  page,
  context,
}) => {
  await context.route('https://vk.com/**', (route) => route.fulfill({ body: 'VK' }));
  await openGarage(page);
  await section(page, 'Без таймера, 1').click();

  await page.getByRole('link', { name: 'Город у моря' }).click();
  await expect(page.getByRole('heading', { name: 'Город у моря' })).toBeVisible();
  await page.keyboard.press('Escape');

  // The wait for the popup begins before the tap, because a popup that opened ahead of the
  // listener would be missed.
  const opened = page.waitForEvent('popup');
  await page.getByRole('link', { name: 'записи' }).click();
  await expect(await opened).toHaveURL(`https://vk.com/wall-${TOWN}_2`);
  await expect(section(page, 'Без таймера, 1')).toBeVisible();
});
