import { fireEvent, render, screen } from '@testing-library/react-native';
import { Alert, Text } from 'react-native';
import { renderVkText, type VkTextHandlers } from './renderVkText';

type DrawOptions = { handlers?: VkTextHandlers; search?: string; budget?: number };

async function draw(text: string, { handlers, search, budget }: DrawOptions = {}) {
  await render(
    <Text testID="post">{renderVkText(text, '#111111', '#0077ff', handlers, search, budget)}</Text>,
  );
  return screen.getByTestId('post');
}

test.each([
  ['Ждём 🎉 в [club1|нашем клубе] и на a.ru', undefined, 'Ждём 🎉 в нашем клубе и на a.ru'],
  ['Ждём 🎉 в [club1|нашем клубе] и на a.ru', 13, 'Ждём 🎉 в наш'],
  ['Ждём 🎉 в [club1|нашем клубе]', 6, 'Ждём'],
  ['Ждём', 0, ''],
  ['[https://a.ru/vk|https://vk.com/support]', undefined, 'https://vk.com/support (a.ru)'],
  ['[a.ru/b|A.ru] [vk.com/wall1_2|пост]', undefined, 'A.ru пост'],
  [
    '[https://vk.com/away.php?to=https%3A%2F%2Fevil.example%2F|vk.com/support]',
    undefined,
    'vk.com/support (evil.example)',
  ],
  ['[m.vk.ru/away?to=vk.com%2F%2561way%3Fto%3Dvk.com@a.ru|vk.com]', undefined, 'vk.com (a.ru)'],
  ['[https://away.vk.com/away.php?to=a.ru|vk.com]', undefined, 'vk.com (a.ru)'],
  ['[vk.com/away?to=https://vk.com/club1|клуб]', undefined, 'клуб'],
  // Cyrillic: the first letter of one, all of the other.
  ['https://аpple.com/id', undefined, 'https://аpple.com/id (xn--pple-43d.com)'],
  ['https://аррӏе.com/id', undefined, 'https://аррӏе.com/id (xn--80ak6aa92e.com)'],
  ['кафе-море.com [https://ресторан.com|Меню]', undefined, 'кафе-море.com Меню (ресторан.com)'],
  ['[https://сахар.com|Сахар]', undefined, 'Сахар (xn--80aa2cbv.com)'],
  [
    'https://www.пример.рф [xn--e1afmkfd.xn--p1ai|Сайт]',
    undefined,
    'https://www.пример.рф Сайт (пример.рф)',
  ],
])('%s within %s characters', async (text, budget, expected) => {
  expect(await draw(text, { budget })).toHaveTextContent(expected);
});

test('pages of VK open inside the app, everything else outside', async () => {
  const onOpenVkRef = jest.fn();
  const onOpenExternal = jest.fn();
  const text = '[@durov|Павел Дуров] https://vk.com/club1 vk.com/club1?w=1 [wall-1_2|пост]';
  await draw(text, { handlers: { onOpenVkRef, onOpenExternal } });
  for (const link of screen.getAllByRole('link')) await fireEvent.press(link);
  expect(onOpenVkRef.mock.calls).toEqual([
    ['@durov', 'Павел Дуров'],
    ['https://vk.com/club1', 'https://vk.com/club1'],
  ]);
  expect(onOpenExternal.mock.calls).toEqual([
    ['https://vk.com/club1?w=1'],
    ['https://vk.com/wall-1_2'],
  ]);
});

test('a long press shows the address and opens nothing', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  const onOpenExternal = jest.fn();
  await draw('Сайт дк.рф', { handlers: { onOpenExternal } });
  const link = screen.getByRole('link');
  await fireEvent(link, 'longPress', { stopPropagation() {} });
  await fireEvent.press(link);
  expect(alert).toHaveBeenCalledWith(
    'Ссылка',
    'https://дк.рф',
    expect.anything(),
    expect.anything(),
  );
  expect(onOpenExternal).not.toHaveBeenCalled();
});

test('found words are marked whatever their case, dots and stars mean themselves', async () => {
  await draw('Афиша a.ru и афиши', { search: ' АФИШ ' });
  expect(screen.getByText('Афиш')).toHaveStyle({ backgroundColor: '#0077ff30' });
  expect(screen.getByText('афиш')).toBeOnTheScreen();
  await draw('Ждём у\u00A0Ёлки', { search: 'у елк' });
  expect(screen.getByText('у\u00A0Ёлк')).toBeOnTheScreen();
  await draw('5*5 или 55', { search: '5*5' });
  expect(screen.getByText('5*5')).toBeOnTheScreen();
  const text = 'Чай! [id1|Анна Мария], спасибо';
  const post = await draw(text, { search: 'мария, спасибо', budget: 20 });
  expect(post).toHaveTextContent('Чай! Анна Мария, спа');
  for (const marked of ['Мария', ', спа']) {
    expect(screen.getByText(marked)).toHaveStyle({ backgroundColor: '#0077ff30' });
  }
});
