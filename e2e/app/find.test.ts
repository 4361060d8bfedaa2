import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoQueue } from '../../service/demo/garage';
import { expect, test } from '../fixtures';
import { answer, button, isStill } from '../user';

const neighbour = { parser_type: 'vk_wall', source_url: 'https://vk.com/poberezhie' };
test.use({
  data: {
    ...connectedAccount(),
    parsers: [{ name: 'Побережье сегодня', ...neighbour }],
    vkQueue: demoQueue(),
  },
});

test('a find waits in the garage and gets its day, beside what VK holds; sent and pinned it is on the wall', async ({
  page,
  account,
}) => {
  const press = (name: string | RegExp) =>
    button(page, name).filter({ visible: true }).last().tap();
  const tab = (name: string) => page.getByRole('tab', { name }).tap();
  await page.goto('/');
  await tab('Стена');
  await expect(page.getByText('Закат сегодня')).toBeVisible();
  await tab('Лента');
  await button(page, 'В Гараж').first().tap();
  await expect(button(page, 'Добавлено')).toHaveCount(1);
  await button(page, /^Комментарии: [1-9]/)
    .filter({ visible: true })
    .first()
    .tap();
  await press('Текст в новость');
  await expect(page.getByLabel('Текст поста')).toHaveValue('Отправлю маме.');
  await isStill(page.getByLabel('Текст поста'));
  await press('Назад');
  await answer(page, 'Выйти');
  await press('Назад');

  await tab('Гараж');
  await press('Показать календарём');
  await press('1 Без таймера');
  await page
    .getByText(/^Закат над дальним/)
    .filter({ visible: true })
    .last()
    .tap();
  await press('Дата');
  const day = new Date(Date.now() + 3 * 86_400_000).toLocaleDateString('sv');
  await page.locator('input[type=date]').fill(day);
  await press('ОК');
  await press('Назад');
  // The day that was chosen, tomorrow's post at VK.
  await expect(button(page, '2 Таймер')).toBeVisible();

  // The wall leads to what readers suggest, whatever the garage showed before.
  await tab('Стена');
  await press('Предложенные посты: 1');
  await expect(button(page, 'Одобрить')).toBeVisible();
  await press('Изменить');
  await press('Перенести в Гараж');
  await answer(page, 'Перенести');
  await expect(page.getByText(/^Пост перенесён в Гараж/)).toBeVisible();
  await press('Сохранить и закрыть');
  await expect(page.getByRole('heading', { name: 'С таймером, 2' })).toBeVisible();
  const items = await account.garage();
  expect(items.map(({ status }) => status)).toEqual(['scheduled', 'scheduled']);

  await button(page, 'Отправить').last().tap();
  await answer(page, 'Отправить');
  await expect(button(page, 'Последний пост: только что')).toBeVisible();
  await tab('Стена');
  await button(page, 'Действия с записью').first().tap();
  await press('Закрепить');
  await expect(page.getByText('Запись закреплена')).toBeVisible();
  await tab('Le');
  await press('Закреп');
  const [pinned] = await account.wall(TOWN);
  await expect(page.getByLabel('Текст поста')).toHaveValue(pinned?.text ?? '');
});
