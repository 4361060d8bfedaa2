import { changeAccountSession } from '@/core/session/accountSession';
import { readClipboard, writeClipboard } from '@/platform/clipboard';
import { copyOwnText } from './copyOwnText';

test('texts join those that wait in the clipboard, each once, but not what the user has copied since', async () => {
  await Promise.all(['Нет товара', 'Сайт закрыт', 'Сайт закрыт'].map(copyOwnText));
  expect(await readClipboard()).toBe('Нет товара\n\nСайт закрыт');
  await writeClipboard('Адрес');
  await copyOwnText('Не берёмся');
  expect(await readClipboard()).toBe('Не берёмся');
});

test('a text of the former account isn’t put before one of the next', async () => {
  await copyOwnText('Код от склада');
  changeAccountSession('next');
  await copyOwnText('Афиша');
  expect(await readClipboard()).toBe('Афиша');
});
